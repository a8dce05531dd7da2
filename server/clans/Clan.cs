using System.Globalization;
using Quillmoor.Server.Competitions;

namespace Quillmoor.Server.Clans;

/// <summary>How a club takes in members; the numbers are those of the game.</summary>
public enum ClanDoor { OnRequest, Open, Closed }

/// <summary>A club as it is stored.</summary>
/// <param name="Id">Its id.</param>
/// <param name="Info">Name, picture, and what it asks of newcomers, as the game reads them.</param>
/// <param name="Stats">Its counters.</param>
public sealed record Clan(string Id, JsonObject Info, JsonObject Stats)
{
    public string Name => Info["n"]!.ToString();

    /// <summary>Nobody is in it any more, and nobody can be.</summary>
    public bool IsOver => Info["st"] is not null;

    public ClanDoor Door => (ClanDoor)int.Parse(Info["rm"]!.ToString(), CultureInfo.InvariantCulture);

    /// <summary>The last week whose result it has.</summary>
    public long EndedWeek
    {
        get => Stat("week");
        set => Stats["week"] = value;
    }

    public long Number(string key) => (long?)Info[key] ?? 0;

    public long Stat(string key) => (long?)Stats[key] ?? 0;
}

/// <summary>Somebody in a club.</summary>
/// <param name="User">Who he is.</param>
/// <param name="Clan">The club's id.</param>
/// <param name="Rank">One of <see cref="ClanRanks"/>.</param>
/// <param name="Tag">A few words beside his name, percent-encoded as all tag lines.</param>
/// <param name="Since">When he came.</param>
/// <param name="Week">The last week in which he has won something for the club.</param>
public sealed record ClanMember(string User, string Clan, int Rank, string Tag, long Since, long Week)
{
    /// <summary>What he has won in that week.</summary>
    internal Score Won { get; init; }
}

/// <summary>What members may do to each other.</summary>
public static class ClanRanks
{
    public const int Leader = 9, Deputy = 8, Manager = 5, Member = 1;

    /// <summary>Answers requests, keeps the wall clean and changes the club.</summary>
    public static bool IsAdmin(int rank) => rank is Leader or Deputy or Manager;

    /// <summary>Why a member may not give another one a rank, or null if he may.</summary>
    public static string? WhyNotGive(int giver, int member, int rank) =>
        !IsAdmin(giver) || giver <= member ? "clury"
        : rank is not (Leader or Deputy or Manager or Member) ? "clurinv"
        : rank == member ? "clurs"
        : giver != Leader && rank >= giver ? "clury"
        : null;
}
