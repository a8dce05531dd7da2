/*
 * Asks for the hall of fame and, even if the request failed, lists the ended showdowns that
 * ShowdownManager holds. The reply itself isn't read here: the rows come from the manager's store,
 * and each change there draws them again.
 */
namespace Quillmoor.Competitions.Showdowns;

public sealed record HallOfFameShowdownWidgetOptions : WidgetItemOptions;

/// <summary>The showdowns that have ended, the latest first.</summary>
public sealed class HallOfFameShowdownWidgetCtrl : WidgetItemCtrl<HallOfFameShowdownWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly EmptyPlace _message = null!;

    /// <summary>
    /// A redraw hands the list the option made first for a showdown, not a new one.
    /// </summary>
    readonly Dictionary<Showdown, HallOfFameShowdownWidgetItemOption> _rows = [];

    protected override void _SetOptions(HallOfFameShowdownWidgetOptions options) => ShowdownManager.instance.GetHallOfFame(_ =>
    {
        // The reply may come when the widget is already gone.
        if (IsDestroyed) return;
        _Show();
        Follow(ShowdownManager.instance.Changed, _Show);
    });

    void _Show()
    {
        var ended = ShowdownManager.instance.GetShowdownList()
            .Where(showdown => showdown.ShowdownInfo.status == ShowdownInfo.Ended)
            .OrderByDescending(showdown => showdown.ShowdownInfo.timeEnd)
            .Select(showdown => _rows.GetValueOrDefault(showdown) ?? (_rows[showdown] = new(showdown)))
            .ToArray();
        _list.RenderItems(new DataListOptions
        {
            items = ended, componentTemplate = R.data.showdown.HallOfFameShowdownWidgetItem, isLive = true,
        });
        _message.IsVisible = ended.Length == 0;
    }
}
