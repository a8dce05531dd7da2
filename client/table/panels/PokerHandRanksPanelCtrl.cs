/*
 * Fills a list with the POKER_HANDS group, one PokerHandRankItem for each kind of hand. The items
 * are passed on in the group's own order, and a missing group gives an empty list.
 */
namespace Quillmoor.Table.Panels;

public sealed record PokerHandRanksPanelOptions : MetroWidgetItemOptions;

/// <summary>Every kind of hand, the best first.</summary>
public sealed class PokerHandRanksPanelCtrl : MetroWidgetItemCtrl<PokerHandRanksPanelOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    protected override void _SetOptions(PokerHandRanksPanelOptions options) => _list.RenderItems(new DataListOptions
    {
        items = Items.instance.GetGroup("POKER_HANDS")?.items ?? [],
        componentTemplate = R.data.poker.PokerHandRankItem,
        deffered = true,
    });
}
