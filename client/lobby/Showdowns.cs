namespace Quillmoor.Lobby;

/// <summary>A knock-out event as the lobby shows it.</summary>
public interface IShowdown
{
    event Action? OnShowdownInfoUpdate;

    event Action? OnShowdownStatusUpdate;

    event Action? OnShowdownStatsUpdate;

    string showdownId { get; }

    /// <summary>"" while players sign up, "a" with open tables, "r" running, "e" ended, "c" cancelled.</summary>
    string status { get; }

    long endTime { get; }

    /// <summary>Whether the player has signed up for it.</summary>
    bool IsViewerIn { get; }

    double GetTimeTillStart();

    /// <summary>The seconds in which a player who is out may join again.</summary>
    double GetReJoinTimeLimit();

    /// <summary>The table that it is played at.</summary>
    Items.ItemConf? GetShowdownTableItemConf();

    /// <summary>One line about its time: when it starts, how long one can still join.</summary>
    string GetTimeStats(string userId);

    string GetPrizePoolStats();

    /// <summary>What a rank wins, as it stands now.</summary>
    long GetPrize(int rank);
}

/// <summary>All showdowns that the server has told of.</summary>
public interface IShowdownManager
{
    /// <summary>The one that the player was last at, or that was chosen last.</summary>
    IShowdown? CurrentShowdown { get; }

    IShowdown? GetCurrentShowdown();

    void SetCurrentShowdown(IShowdown showdown);

    IShowdown? GetShowdown(string showdownId);

    IReadOnlyList<IShowdown> GetShowdownList();

    /// <summary>Asks the server; calls back in any case.</summary>
    void FetchShowdownDataList(Action callback);

    /// <summary>Listens to what happens in a showdown.</summary>
    void AddShowdownRoom(IShowdown showdown);

    void LeaveShowdownRoom(IShowdown showdown);
}

public static class Showdowns
{
    /// <summary>Set by the competitions. While there are none, the lobby says that no showdown is on.</summary>
    public static IShowdownManager? Manager { get; set; }

    public static bool IsOpen(this IShowdown showdown) => showdown.status is "" or "a" or "r";
}
