/*
 * Shows the prize pool, the status and a small ranking of one showdown, and opens its window on a
 * click. Two signals drive it: a change of the showdown renders everything, while the tick of the
 * second refreshes only the two texts, since they depend on the time.
 */
using Avalonia.Controls;

namespace Quillmoor.Competitions.Showdowns;

public sealed record ShowdownStatsWidgetOptions(string showdownId) : WidgetItemOptions;

/// <summary>A showdown at its table: the prize pool, the time, and three places of the ranking that come alive.</summary>
public sealed class ShowdownStatsWidgetCtrl : WidgetItemCtrl<ShowdownStatsWidgetOptions>
{
    [Part] readonly Button _contentBox = null!;
    [Part] readonly NumberTweenCtrl _prizePoolLabel = null!;
    [Part] readonly TextBlock _timerStats = null!;
    [Part] readonly TextBlock _stats = null!;
    [Part] readonly ShowdownStatsWidgetLeaderboardCtrl _leaderboard = null!;

    Showdown? _Showdown => ShowdownManager.instance.GetShowdown(Options?.showdownId);

    public void OnClickContentBox()
    {
        if (_Showdown is { } showdown) UIController.ShowShowdownWindow(showdown.showdownId);
    }

    protected override void OnCreated()
    {
        _contentBox.Click += (_, _) => OnClickContentBox();
        // Followed from creation on, so a tick can come before there are options;
        // _UpdateStatsLabel therefore checks for the showdown itself.
        Follow(Main.instance?.Second, _UpdateStatsLabel);
    }

    protected override void _SetOptions(ShowdownStatsWidgetOptions options)
    {
        if (_Showdown is not { } showdown) return;
        // The leaderboard needs its id before _Render, which asks it to update its data.
        _leaderboard.SetOptions(new ShowdownStatsWidgetLeaderboardOptions { ShowdownId = options.showdownId });
        Follow(showdown.Changed, _Render);
        _Render();
    }

    void _Render()
    {
        _UpdateStatsLabel();
        // The showdown is taken for granted here: _SetOptions calls and registers _Render only
        // after it has found one.
        _prizePoolLabel.AnimateValue(_Showdown!.GetPrizePool());
        _leaderboard.UpdateData();
    }

    /// <summary>
    /// While seating, the lower text counts down to the end of joining and stops at zero, so -5
    /// seconds left still shows as 0. In the other statuses it tells the player's position.
    /// </summary>
    void _UpdateStatsLabel()
    {
        if (_Showdown is not { ShowdownInfo: var info } showdown) return;
        _timerStats.Text = info.status switch
        {
            ShowdownInfo.Seating => Term(showdown.viewer is { HasJoined: true } ? "show_down/wait_to_start" : "show_down/please_join"),
            ShowdownInfo.Ended => Term("show_down/finished_msg"),
            _ => showdown.GetTimeStats(User.instance.userId, true),
        };
        // before there are ranks it is the time that counts
        _stats.Text = info.status == ShowdownInfo.Seating
            ? Util.Duration(Math.Max(0, info.GetJoinTimeLimit()))
            : showdown.GetPositionStats(User.instance.userId);
    }
}
