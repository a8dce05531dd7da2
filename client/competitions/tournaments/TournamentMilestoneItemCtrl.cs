/*
 * Shows one step of the milestone ladder and lets the player collect its reward. _SetOptions draws
 * the row from the step and the player's current stats, and offers the button only while the step
 * is reached and not collected. A click sends one request; a paid reply is tracked and opens the
 * reward window. The row doesn't mark itself as collected: that shows when it is given new
 * options. _isAsking links the two paths, so a redraw can't enable the button during a request.
 */
using Avalonia.Controls;
using Material.Icons;

namespace Quillmoor.Competitions.Tournaments;

/// <param name="Step">The step of the ladder.</param>
/// <param name="TournamentId">The tournament in which it counts.</param>
public sealed record TournamentMilestoneItemOptions(MilestoneStep Step, string TournamentId) : BaseComponentOptions;

/// <summary>A milestone: what it asks for, what it pays, and the button that pays at once.</summary>
public sealed class TournamentMilestoneItemCtrl : DataListItemCtrl<TournamentMilestoneItemOptions>
{
    [Part] readonly Border _row = null!;
    [Part] readonly PathIcon _state = null!;
    [Part] readonly TextBlock _pointsRequiredText = null!;
    [Part] readonly Control _wins = null!;
    [Part] readonly TextBlock _winsRequiredText = null!;
    [Part] readonly TextBlock _infoText = null!;
    [Part] readonly Control _pointsPlace = null!;
    [Part] readonly Gain _reward = null!;
    [Part] readonly Button _collectButton = null!;

    bool _isAsking;

    public void OnClickCollectButton()
    {
        // The flag stops a second click from sending another request before the first is answered.
        if (_isAsking || Item is not { } shown) return;
        if (shown.Step is not { IsReached: true, IsCollected: false } step) return;
        _isAsking = true;
        _collectButton.IsEnabled = false;
        // Taken before the request, so that the reply is logged and tracked under the milestone
        // that was asked for, even if the row shows another step by then.
        var milestone = $"{step.Item.itemId}";
        IO.Api("tournament_milestone/collect_reward", new() { ["trnmid"] = shown.TournamentId, ["mlstid"] = milestone }, reply =>
        {
            // Cleared before the outcome is looked at, so the player can try again after a
            // failure.
            _isAsking = false;
            // Only the button depends on the row. The reward is still tracked and shown when the
            // row is gone.
            if (!IsDestroyed) _collectButton.IsEnabled = true;
            if (!reply.IsDone)
            {
                Util.LogError($"The milestone {milestone} was not paid: {reply.Error}");
                return;
            }
            // A reply that names no payment ends here: there is nothing to track or to show.
            if (reply.json?["_mlst"]?["dbup"] is not JsonObject paid) return;
            Analytics.TrackCustom("tournament_milestone_collect", new() { ["milestone_id"] = milestone }, null,
                includeABTests: true, includeUserdata: true, includeActiveTournamentData: true);
            Analytics.TrackSourceSink("tournament_milestone_collect", paid, milestone);
            var reward = new StatsCollectReward(Term("tournament/milestone_reward"), null, paid);
            UIController.ShowStatsCollectWindow(reward);
        }, User.Signed);
    }

    protected override void OnCreated() => _collectButton.Click += (_, _) => OnClickCollectButton();

    /// <summary>
    /// What the player has is capped at the goal: 150 of 100 reads 100 / 100.
    /// </summary>
    static string _Count(string term, long has, long needs) => $"{Term(term)}{Colon}{Math.Min(has, needs):N0} / {needs:N0}";

    protected override void _SetOptions(TournamentMilestoneItemOptions item)
    {
        var step = item.Step;
        var stats = User.instance.stats;
        var canCollect = step is { IsReached: true, IsCollected: false };
        _row.Classes.Set("now", step.IsNext || canCollect);
        _row.Classes.Set("done", step.IsCollected);
        _state.Data = Icon.Draw(step.IsCollected ? MaterialIconKind.CheckBold : MaterialIconKind.Flag);
        _pointsRequiredText.Text = TournamentTexts.Points(step.Points);
        (_wins.IsVisible, _winsRequiredText.Text) = (step.Wins > 0 && !step.IsCollected, $"{step.Wins:N0}");
        var pointsSoFar = _Count("tournament/milestone_points_required", stats.tournamentPoints, step.Points);
        var winsSoFar = _Count("tournament/milestone_games_won", stats.tournamentWinCount, step.Wins);
        ToolTip.SetTip(_row, $"{pointsSoFar}\n{winsSoFar}");
        // For a step of 500 points and 3 wins, a player with 380 points and 1 win lacks 120
        // points; with 620 points he lacks 2 wins. This is worked out for each row but seen only
        // on the next step, so odd values on the others don't matter.
        var missing = stats.tournamentPoints >= step.Points // then only wins are missing
            ? Util.Count(step.Wins - stats.tournamentWinCount, "common/one_win", "common/several_wins")
            : $"{step.Points - stats.tournamentPoints:N0}";
        (_infoText.IsVisible, _infoText.Text) = (step.IsNext, Term("tournament/points_to_go", ("points", missing)));
        _reward.Show(step.Reward);
        _collectButton.IsVisible = canCollect;
        _pointsPlace.IsVisible = !canCollect; // what counts now is what he gets
        DockPanel.SetDock(_reward, canCollect ? Dock.Left : Dock.Right);
        // The row can be drawn again while a request is under way, and the button must stay
        // disabled until the reply.
        _collectButton.IsEnabled = !_isAsking;
    }
}
