/*
 * Keeps a small live view of the weekly tournament for the lobby and the table, which opens the
 * tournament window on a click. _SetOptions connects the sources: the clock refreshes only the
 * timer, stats and reward counts only the badge, and the rest goes through _Render, which redraws
 * everything. In the lobby the widget shares its row with PokerLobbyControlsCtrl and tells it how
 * much room to leave. At a table it makes no such calls.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Lobby;

namespace Quillmoor.Competitions.Tournaments;

/// <param name="isPokerRoomMode">True at a table.</param>
public sealed record TournamentStatsWidgetOptions(bool isPokerRoomMode) : WidgetItemOptions;

/// <summary>
/// The weekly tournament in the lobby and at a table: the player's place, the time left, and his neighbours in the division.
/// </summary>
public sealed class TournamentStatsWidgetCtrl : WidgetItemCtrl<TournamentStatsWidgetOptions>
{
    /// <summary>
    /// The width asked of the lobby's controls while the leaderboard is visible; it has to suit the
    /// leaderboard's size in the view.
    /// </summary>
    const double RoomInLobby = 178;

    [Part] readonly Button _contentBox = null!;
    [Part] readonly LeagueArt _leagueIcon = null!;
    [Part] readonly TextBlock _infoLabel = null!;
    [Part] readonly TextBlock _timerLabel = null!;
    [Part] readonly Control _heatModeFire = null!;
    [Part] readonly Control _tournamentRewardsCountBox = null!;
    [Part] readonly TextBlock _tournamentRewardsCount = null!;
    [Part] readonly TournamentStatsWidgetLeaderboardCtrl _leaderboard = null!;

    public static TournamentStatsWidgetCtrl? instance => Shown<TournamentStatsWidgetCtrl>();

    protected override void OnCreated()
    {
        _contentBox.Click += (_, _) => UIController.ShowTournamentWindow();
        // The label's length changes the width of the box, so the lobby's controls are told its
        // right edge anew each time. Before the options are set, the comparison with false fails
        // and nothing is reported.
        _contentBox.SizeChanged += (_, _) =>
        {
            if (Options?.isPokerRoomMode == false) PokerLobbyControlsCtrl.instance?.KeepFreeBeforePurse(_contentBox.Bounds.Right);
        };
    }

    protected override void _SetOptions(TournamentStatsWidgetOptions options)
    {
        Classes.Set("lobby", !options.isPokerRoomMode);
        Follow(Main.instance?.Second, _UpdateTimerLabel);
        Follow(TournamentManager.instance.Changed, _Render);
        // The lobby's mode decides whether there is room for the leaderboard, so a change of mode
        // needs a full redraw.
        if (!options.isPokerRoomMode) Follow(PokerLobbyControlsCtrl.instance?.ModeChanged, _Render);
        Follow(User.instance.InfoChanged, _Render);
        Follow(User.instance.SettingsChanged, _Render);
        Follow(User.instance.StatsChanged, _ShowRewards);
        Follow(User.instance.AtomicChanged, _ShowRewards);
        _Render();
    }

    void _Render()
    {
        var tournament = TournamentManager.instance.currentTournament;
        var division = User.instance.GetTournamentDivision();
        var isAtTable = Options?.isPokerRoomMode == true;
        // At a table the widget shows only while a tournament runs. In the lobby it stays, as its
        // label also says when the next one comes.
        IsVisible = tournament?.status == TournamentBase.Running || !isAtTable;
        _leagueIcon.League = TournamentTexts.EmblemOf(User.instance.GetTournamentLeague());
        var own = division?.GetMemberInfo(User.instance.userId);
        _infoLabel.Text = TournamentTexts.StatusOf(tournament, own);
        _infoLabel.Classes.Set("small", own is null); // a sentence must not reach the dealer's face
        // If the lobby's controls don't exist, the comparison with true still holds and the
        // leaderboard counts as having room.
        var hasRoom = isAtTable || PokerLobbyControlsCtrl.instance?.IsChoosingTable != true;
        _leaderboard.IsVisible = division is not null && hasRoom;
        // Must follow the line that sets the leaderboard's visibility. Passing 0 gives the room
        // back when it is hidden.
        if (!isAtTable) PokerLobbyControlsCtrl.instance?.KeepFree(_leaderboard.IsVisible ? RoomInLobby : 0);
        // Updated even while hidden for lack of room, so it isn't behind when it appears again.
        if (division is not null) _leaderboard.UpdateData();
        _UpdateTimerLabel();
        _ShowRewards();
    }

    void _UpdateTimerLabel()
    {
        var tournament = TournamentManager.instance.currentTournament;
        // the picture changes once an hour, not each second
        var text = tournament is null ? "" : TournamentTexts.TimeOf(tournament, isShort: true);
        if (text != _timerLabel.Text) _timerLabel.Text = text;
        _heatModeFire.IsVisible = tournament?.IsHeatMode() == true;
    }

    void _ShowRewards()
    {
        // Rewards of ended tournaments and milestones ready to collect share one badge: 2 and 1
        // show as 3. The tournament window splits them over two tabs.
        var waiting = User.instance.atomic.tournamentRewardCount + TournamentManager.instance.GetMilestoneRewardCollectCount();
        _tournamentRewardsCountBox.IsVisible = waiting > 0;
        _tournamentRewardsCount.Text = $"{waiting}";
    }
}
