/*
 * Lists the milestones and keeps them in step with the tournament, the player's league and his
 * stats. Each of these changes leads to _Show, which redraws only if something visible differs,
 * and scrolls only if another step has come to the fore.
 */
using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>The ladder of milestones in the player's league: rewards for points, whatever the place.</summary>
public sealed class TournamentMilestonesCtrl : BaseComponent
{
    [Part] readonly ScrollViewer _scroller = null!;
    [Part] readonly DataListCtrl _list = null!;

    MilestoneStep[] _shown = [];
    (long Points, long Wins, string Tournament) _shownFigures;
    int _first = -1;

    protected override void OnCreated()
    {
        Follow(TournamentManager.instance.Changed, _Show);
        Follow(User.instance.InfoChanged, _Show); // another league
        Follow(User.instance.StatsChanged, _Show);
        _Show();
    }

    void _Show()
    {
        var steps = TournamentManager.instance.GetMilestones();
        var (stats, tournament) = (User.instance.stats, TournamentManager.instance.currentTournament?.tournamentId ?? "");
        var figures = (stats.tournamentPoints, stats.tournamentWinCount, tournament);
        // The figures are compared too, because the rows write points and wins that can change
        // while the steps stay equal. The first call gets through even with no steps, since the
        // stored tournament is still null and not "".
        if (_shown.SequenceEqual(steps) && _shownFigures == figures) return;
        (_shown, _shownFigures) = (steps, figures);
        _list.RenderItems(new DataListOptions
        {
            items = [.. steps.Select(step => new TournamentMilestoneItemOptions(step, tournament))],
            componentTemplate = R.data.tournament.TournamentMilestoneItem,
        });
        // what waits to be collected comes first into sight, else the next step with the one before it
        var waiting = Array.FindIndex(steps, step => step is { IsReached: true, IsCollected: false });
        // If the next step has index 4, index 3 comes first; with index 0, or no next step, it is
        // 0.
        var first = waiting >= 0 ? waiting : Math.Max(0, Array.FindIndex(steps, step => step.IsNext) - 1);
        // While the same step leads, the list stays where the player has scrolled it.
        if (first == _first) return;
        _first = first;
        _list.OnNextRenderItemsComplete += () =>
        {
            // The new rows have no valid bounds until the layout has run.
            _scroller.UpdateLayout();
            if (_list.GetInstance(first) is { } row) _scroller.Offset = new Vector(0, row.Bounds.Y);
        };
    }
}
