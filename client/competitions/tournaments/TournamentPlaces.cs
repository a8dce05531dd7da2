using Avalonia.Controls;
using Quillmoor.Lobby;
using Quillmoor.Table;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>Brings the tournament to the lobby and to the tables, and hands the player his prizes when he is in the lobby.</summary>
public sealed class TournamentPlaces
{
    /// <summary>The milestone comes after the points that led to it.</summary>
    const double MilestoneDelay = 10;

    /// <summary>The highest milestone that the player knows of, -1 as long as nothing was compared.</summary>
    int _milestone = -1;

    public static TournamentPlaces instance { get; } = new();

    public void Init()
    {
        PokerRoomCtrl.OnJoinPokerRoom.Listen(_OnTable);
        PokerLobbyControlsCtrl.Opened.Listen(_OnLobby);
        SocketController.OnUserUpdate.Listen(_OnUserUpdate);
        _milestone = -1;
        User.instance.StatsChanged.Listen(_OnStats);
    }

    internal static TournamentStatsWidgetCtrl ShowAt(PokerRoomCtrl table)
    {
        var widget = Util.CreateInstance(R.data.tournament.TournamentStatsWidgetRoom, table.extras);
        widget.SetOptions(new TournamentStatsWidgetOptions(isPokerRoomMode: true));
        return widget;
    }

    /// <summary>Tells once of each milestone that is reached while the game runs.</summary>
    void _OnStats()
    {
        if (User.instance.GetTournamentDivision() is null)
        {
            _milestone = Math.Min(_milestone, 0); // the next tournament begins at the bottom
            return;
        }
        var highest = TournamentManager.instance.GetMilestones().LastOrDefault(step => step.IsReached);
        var (before, now) = (_milestone, highest?.Number ?? 0);
        _milestone = now;
        if (before < 0 || now <= before) return;
        Analytics.TrackCustom("tournament_milestone_reached", new() { ["milestone_id"] = $"{highest!.Item.itemId}" }, null,
            includeABTests: true, includeUserdata: true, includeActiveTournamentData: true);
        var milestone = new SlideInPanelItemTournamentMilestoneOptions(highest.Item, highest.Number);
        UIController.ShowNotice(R.data.coreUtil.SlideInPanelItemTournamentMilestone, milestone, MilestoneDelay);
    }

    static void _OnTable()
    {
        if (PokerRoomCtrl.instance is not { } table) return;
        var isCounted = table is { room.info.showdownId: null or "", tableConf.pokerTableInfo.isPrivateTable: false };
        var widget = _FindIn(table.extras);
        if (!isCounted) widget?.Destroy(); // left from the table that the player was at before
        else if (widget is null) ShowAt(table);
    }

    /// <summary>A stored start doesn't know the tournament: it comes with the server's own data.</summary>
    static void _OnLobby() => User.instance.WaitForFullUserDataInit(() =>
    {
        if (PokerLobbyControlsCtrl.instance is not { } lobby || _FindIn(lobby.extras) is not null) return;
        var widget = Util.CreateInstance(R.data.tournament.TournamentStatsWidget, lobby.extras);
        widget.SetOptions(new TournamentStatsWidgetOptions(isPokerRoomMode: false));
    });

    /// <summary>A field would keep the whole lobby in memory while the player is at a table.</summary>
    static TournamentStatsWidgetCtrl? _FindIn(Panel extras) => extras.Children.OfType<TournamentStatsWidgetCtrl>().FirstOrDefault();

    /// <summary>A prize that has just been won. Who isn't in the lobby finds it there later.</summary>
    static void _OnUserUpdate(SocketResponse response)
    {
        if (response.json?["d"]?["n"] is not JsonObject news || news["feedObj"] is not JsonObject reward) return;
        var isPrize = news.Text("t") is "trnmdvrw" or "trnmwlrw";
        if (isPrize && UIController.GetScene(SceneKind.Lobby) is not null) UIController.ShowTournamentRewardWindow(reward);
    }

    /// <summary>Shows the prizes that wait, one after the other.</summary>
    public static void OfferRewards()
    {
        if (TournamentRewardWindowCtrl.instance is not null) return;
        foreach (var kind in new[] { "trnmdvrw", "trnmwlrw" })
        {
            if (User.instance.tournamentRewards[kind] is JsonObject reward) UIController.ShowTournamentRewardWindow(reward);
        }
    }
}
