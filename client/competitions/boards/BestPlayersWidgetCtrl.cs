using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Competitions.Boards;

/// <param name="Stat">What is ranked.</param>
public sealed record BestPlayersWidgetOptions(string Stat) : WidgetItemOptions;

/// <summary>A board in a side panel. It fills the place that scrolls around it.</summary>
public sealed class BestPlayersWidgetCtrl : WidgetItemCtrl<BestPlayersWidgetOptions>
{
    [Part] readonly LeaderboardWidgetCtrl _board = null!;

    protected override void _SetOptions(BestPlayersWidgetOptions options)
    {
        if (Up<ScrollViewer>() is { } place) Bind(HeightProperty, place.GetObservable(ScrollViewer.ViewportProperty, size => size.Height));
        _board.Open(new BoardQuery(options.Stat), _ => 0);
    }
}
