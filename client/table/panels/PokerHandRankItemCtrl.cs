using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Panels;

/// <summary>
/// One kind of hand with its place, its name and an example; a click tells more. The viewer's present one is lit and
/// scrolled into view.
/// </summary>
public sealed class PokerHandRankItemCtrl : DataListItemCtrl<Items.ItemConf>
{
    [Part] readonly Button _openButton = null!;
    [Part] readonly Border _row = null!;
    [Part] readonly TextBlock _number = null!;
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _description = null!;
    [Part] readonly Panel _cards = null!;

    protected override void OnCreated()
    {
        _openButton.Click += (_, _) => _description.IsVisible = !_description.IsVisible;
        Follow(PokerRoom.HandStrengthInfo.OnUpdateHandStrenth, _OnUpdateHandStrenth);
    }

    protected override void _SetOptions(Items.ItemConf hand)
    {
        _number.Text = $"{GetOptions()!.index + 1:00}";
        _title.Text = LocalizationHandler.GetLocaleDynaConf(hand, "n", null);
        _description.Text = LocalizationHandler.GetLocaleDynaConf(hand, "d", null);
        _description.IsVisible = false;
        _cards.Children.Clear();
        foreach (var card in ExampleOf(hand))
            _cards.Children.Add(new CardArt { Card = PokerCardItemCtrl.NameOf(card), Width = 24, Height = 34 });
        _OnUpdateHandStrenth();
    }

    /// <summary>The example is a set of card items with their places, and a card item is named "C" and its number.</summary>
    public static IEnumerable<int> ExampleOf(Items.ItemConf hand) =>
        Items.instance.GetItemsList(hand.data["LEN"]?["hc"] as JsonObject, hand.itemId)
            .OrderBy(entry => entry.Value)
            .Select(entry => int.TryParse(Items.instance.GetItem(entry.ItemId)?.name.TrimStart('C'), out var card) ? card : 0)
            .Where(card => card > 0);

    void _OnUpdateHandStrenth()
    {
        var present = PokerRoomCtrl.instance?.room?.data.game.handStrengthInfo.handId;
        var isPresent = Item is { } hand && present == hand.itemId;
        _row.Classes.Set("own", isPresent);
        if (!isPresent) return;
        Run(async () =>
        {
            await Wait(1);
            Up<ScrollWindowCtrl>()?.ScrollToItem(this, positionAtTop: false); // the better ones above it are what he wants to see
        });
    }
}
