/*
 * Shows the counts of one day in two lists, hands and cards, with buttons to change the day and
 * tabs to change the list. A change of day goes through _OnClickDayNavigationButton to _Render,
 * which gets the record from FairPlay and fills both lists. A change of tab fetches nothing:
 * _ShowKind just picks the list or the message to be seen. _offset counts the days back from
 * today, and _rendering numbers the renders.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Quillmoor.Art;
using Quillmoor.Table.Panels;

namespace Quillmoor.Table.Replays;

public sealed record FairPlayWindowOptions : ClosableWindowOptions
{
    /// <summary>Days back from today.</summary>
    public int currentDayOffset { get; init; }

    /// <summary>True to begin with the cards, not with the hands.</summary>
    public bool showsCards { get; init; }
}

/// <summary>Lets a player check that the deal is fair: how often each hand was made and each card dealt, day by day.</summary>
public sealed class FairPlayWindowCtrl : ClosableWindowCtrl<FairPlayWindowOptions>
{
    [Part] readonly TabStrip _kinds = null!;
    [Part] readonly Button _previousDay = null!;
    [Part] readonly Button _nextDay = null!;
    [Part] readonly TextBlock _day = null!;
    [Part] readonly TextBlock _loadingMessage = null!;
    [Part] readonly DataListCtrl _hands = null!;
    [Part] readonly DataListCtrl _cards = null!;

    int _offset, _rendering;
    bool _isLoading;

    protected override void OnCreated()
    {
        base.OnCreated();
        // The offset grows into the past, so the previous day is +1 and the next one -1.
        _previousDay.Click += (_, _) => _OnClickDayNavigationButton(1);
        _nextDay.Click += (_, _) => _OnClickDayNavigationButton(-1);
        _kinds.SelectionChanged += (_, _) => _ShowKind();
    }

    protected override void _SetOptions(FairPlayWindowOptions options)
    {
        _kinds.SelectedIndex = options.showsCards ? 1 : 0;
        // The next call adds to the offset, so it has to begin at zero: options with 2 then lead
        // to two days ago, whatever day was shown before.
        _offset = 0;
        _OnClickDayNavigationButton(options.currentDayOffset);
    }

    void _OnClickDayNavigationButton(int delta)
    {
        // Stops at today: -1 at offset 0 stays 0.
        _offset = Math.Max(0, _offset + delta);
        Run(_Render);
    }

    async Task _Render()
    {
        // Both are fixed before the wait: the number tells later whether this render is still the
        // newest, and the day keeps label and request on the same date.
        var (rendering, day) = (++_rendering, FairPlay.Today - _offset);
        _day.Text = _offset switch
        {
            0 => Term("common/today"),
            1 => Term("common/yesterday"),
            _ => FairPlay.DateOf(day).ToString("m", LocalizationHandler.Calendar),
        };
        _nextDay.IsEnabled = _offset > 0;
        _loadingMessage.Text = Term("common/loading_please_wait");
        // While this is set _ShowKind hides both lists, so the counts of the last day don't stand
        // under the new date.
        _isLoading = true;
        _ShowKind();

        var record = await FairPlay.GetOrFetchAppRecords(this, day);
        // After two quick clicks the first reply may come last; its number 1 is no longer the
        // current 2, and it ends without touching the lists.
        if (rendering != _rendering) return;
        var kinds = Items.instance.GetGroup("POKER_HANDS")?.items.Select(hand => hand.itemId) ?? [];
        var hands = record is null ? [] : FairPlay.Hands(record, kinds);
        var cards = record is null ? [] : FairPlay.Cards(record);
        _hands.RenderItems(new DataListOptions { itemsList = hands, componentTemplate = R.data.fairPlay.FairPlayHandItem });
        _cards.RenderItems(new DataListOptions { itemsList = cards, componentTemplate = R.data.fairPlay.FairPlayCardItem });
        // Set even when there are counts, since _ShowKind decides whether it is seen: one list may
        // be empty while the other is not. A null record means that no answer came, an empty one
        // that nothing was counted.
        _loadingMessage.Text = Term(record is null ? "common/unknown_error_text" : "common/no_data_avilable_this_date");
        _isLoading = false;
        // Has to follow the filling of both lists, as it goes by their item counts.
        _ShowKind();
    }

    void _ShowKind()
    {
        var shown = _kinds.SelectedIndex == 0 ? _hands : _cards;
        _loadingMessage.IsVisible = _isLoading || shown.GetItemsCount() == 0; // of a hand that nobody has shown only the cards count
        foreach (var list in new[] { _hands, _cards }) list.IsVisible = list == shown && !_loadingMessage.IsVisible;
    }
}

/// <summary>A kind of hand and how often it was made.</summary>
public sealed class FairPlayHandItemCtrl : DataListItemCtrl<FairPlayItemOptions>
{
    [Part] readonly TextBlock _name = null!;
    [Part] readonly CardRowArt _example = null!;
    [Part] readonly ProgressBar _bar = null!;
    [Part] readonly TextBlock _count = null!;
    [Part] readonly TextBlock _percent = null!;

    protected override void _SetOptions(FairPlayItemOptions hand)
    {
        if (Items.instance.GetItem(hand.Id) is not { } conf) return;
        _name.Text = LocalizationHandler.GetLocaleDynaConf(conf, "n", null);
        _example.Cards = string.Join(' ', PokerHandRankItemCtrl.ExampleOf(conf).Select(CardArt.NameOf));
        // The bar compares with the most frequent hand, the percentage with all: of the counts 50,
        // 30 and 20 the second gets a bar of 60 and reads 30 percent.
        _bar.Value = hand.OfMost * 100;
        _count.Text = $"{hand.Count:N0}";
        _percent.Text = $"{hand.Share * 100:N3}%";
    }
}

/// <summary>A card and how often it was dealt.</summary>
public sealed class FairPlayCardItemCtrl : DataListItemCtrl<FairPlayItemOptions>
{
    [Part] readonly CardArt _card = null!;
    [Part] readonly TextBlock _info = null!;

    protected override void _SetOptions(FairPlayItemOptions card)
    {
        _card.Card = CardArt.NameOf(card.Id);
        // If all 52 cards came equally often, each would show about 1.92 percent.
        _info.Text = $"{card.Share * 100:N2}%";
        ToolTip.SetTip(this, $"{card.Count:N0}");
    }
}
