/*
 * Shows the viewer's present hand as a name, a summary, a strength meter and up to five cards.
 * _Update runs when options are set and whenever the hand strength changes, and picks _ShowHand or
 * _ShowNothing from the open room. Both reuse the card pictures that OnCreated adds, so these must
 * exist first.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Panels;

public sealed record PokerHandStrengthPanelOptions : MetroWidgetItemOptions;

/// <summary>How strong the viewer's hand is now, in words and cards.</summary>
public sealed class PokerHandStrengthPanelCtrl : MetroWidgetItemCtrl<PokerHandStrengthPanelOptions>
{
    const int CardCount = 5;

    [Part] readonly TextBlock _handName = null!;
    [Part] readonly TextBlock _handStrength = null!;
    [Part] readonly TextBlock _handSummary = null!;
    [Part] readonly ProgressRingCtrl _handStrengthMeter = null!;
    [Part] readonly Panel _cards = null!;

    /// <summary>The panel that is shown now, or null.</summary>
    public static PokerHandStrengthPanelCtrl? instance => Shown<PokerHandStrengthPanelCtrl>();

    protected override void OnCreated()
    {
        for (var i = 0; i < CardCount; i++) _cards.Children.Add(new CardArt { Width = 52, Height = 74 });
        Follow(PokerRoom.HandStrengthInfo.OnUpdateHandStrenth, _Update);
    }

    protected override void _SetOptions(PokerHandStrengthPanelOptions options) => _Update();

    void _Update()
    {
        var room = PokerRoomCtrl.instance?.room;
        // A handId of -1 means that no hand is known yet, even though the viewer is playing.
        if (room is not null && room.data.IsViewerPlaying() && room.data.game.handStrengthInfo is { handId: not -1 } info)
            _ShowHand(info);
        else
            _ShowNothing(hasSeat: room?.data.seats.viewerSeatId >= 0);
    }

    void _ShowHand(PokerRoom.HandStrengthInfo info)
    {
        // A strength of 0 or less leaves the meter as it was, while the name and cards still
        // change.
        if (info.handStrength > 0) _ShowStrength(info.handStrength);
        // SortCards reorders the array it is given, so it gets a copy and the room's own cards
        // keep their order.
        var cards = (JsonArray?)info.cards?.DeepClone() ?? [];
        Util.SortCards(cards, info.handId);
        int[] sorted = [.. cards.ToInts()];
        var winning = WinningCards.Of(sorted, info.handId);
        // Cards outside the winning ones are dimmed. With two cards so far, places 0 and 1 are
        // filled and 2 to 4 are blank at full opacity, which also clears what an earlier hand left
        // there.
        for (var i = 0; i < CardCount; i++)
        {
            var card = (CardArt)_cards.Children[i];
            card.Card = i < sorted.Length ? PokerCardItemCtrl.NameOf(sorted[i]) : "";
            card.Opacity = i < sorted.Length && !winning.Contains(sorted[i]) ? 0.5 : 1;
        }
        _handName.Text = Items.instance.GetItem(info.handId) is { } hand ? LocalizationHandler.GetLocaleDynaConf(hand, "n", null) : "";
        _handSummary.Text = Util.GetPokerHandSummary(info.handId, 0, null, cards, []).Trim();
    }

    void _ShowNothing(bool hasSeat)
    {
        _handName.Text = Term("room/hand_strength_title");
        _handSummary.Text = Term(hasSeat ? "room/wait_for_cards" : "room/join_poker_table");
        _ShowStrength(0);
        foreach (var card in _cards.Children.OfType<CardArt>()) (card.Card, card.Opacity) = ("", 1);
    }

    void _ShowStrength(double strength)
    {
        // Rounded down, so that 0.999 reads 99% and not 100%.
        _handStrength.Text = $"{Math.Floor(strength * 100):n0}%";
        _handStrengthMeter.AnimateProgress(strength, 0.5);
    }
}
