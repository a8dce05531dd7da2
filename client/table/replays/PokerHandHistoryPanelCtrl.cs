using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table.Felt;

namespace Quillmoor.Table.Replays;

public sealed record PokerHandHistoryPanelOptions : MetroWidgetItemOptions;

/// <summary>The hands played at the open table, the newest first.</summary>
public sealed class PokerHandHistoryPanelCtrl : MetroWidgetItemCtrl<PokerHandHistoryPanelOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly EmptyPlace _empty = null!;

    protected override void OnCreated() => Follow(PokerRoomCtrl.OnHandComplete, _RenderItems);

    protected override void _SetOptions(PokerHandHistoryPanelOptions options) => _RenderItems();

    void _RenderItems()
    {
        PastHand[] hands = [.. HandHistory.Hands.Select(hand => PastHand.OfTable(hand.Time, hand.Hand)).Reverse()];
        _empty.IsVisible = hands.Length == 0;
        PastCards.SetPackOf(_list, PokerRoomCtrl.instance?.tableConf?.itemId ?? 0);
        _list.RenderItems(new DataListOptions { itemsList = hands, componentTemplate = R.data.poker.PokerHandHistoryGroupItem });
    }
}

/// <summary>A hand in the list: when it was, who won it, and the way to its record.</summary>
public sealed class PokerHandHistoryGroupItemCtrl : DataListItemCtrl<PastHand>
{
    [Part] readonly TextBlock _timeInfo = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Control _allFold = null!;
    [Part] readonly Button _replayBtn = null!;
    [Part] readonly Button _statsBtn = null!;

    /// <summary>When a hand ended, on the player's own clock.</summary>
    public static string TimeOf(PastHand hand) =>
        DateTimeOffset.FromUnixTimeSeconds(hand.Time).ToLocalTime().ToString("t", LocalizationHandler.Calendar);

    protected override void OnCreated()
    {
        _replayBtn.Click += (_, _) => UIController.ShowPokerRoomReplay(Item!.ReplayId, -1, "", askedIn: this);
        _statsBtn.Click += (_, _) => UIController.ShowPokerRoomStats(Item!.ReplayId, -1, "");
    }

    protected override void _SetOptions(PastHand hand)
    {
        _timeInfo.Text = TimeOf(hand);
        ToolTip.SetTip(_timeInfo, Util.TimeAgo(hand.Time));
        _allFold.IsVisible = hand.Board.Count == 0;
        _replayBtn.IsVisible = _statsBtn.IsVisible = !string.IsNullOrEmpty(hand.ReplayId);
        _list.RenderItems(new DataListOptions
        {
            itemsList = [.. hand.Outcomes.Select(outcome => new PokerHandHistoryItemOptions(outcome, hand.Board))],
            componentTemplate = R.data.poker.PokerHandHistoryItem,
        });
    }
}

public sealed record PokerHandHistoryItemOptions(HandOutcome Outcome, IReadOnlyList<int> Board) : BaseComponentOptions;

/// <summary>A winner of a past hand, with the cards he won with.</summary>
public sealed class PokerHandHistoryItemCtrl : DataListItemCtrl<PokerHandHistoryItemOptions>
{
    [Part] readonly ProfileButtonCtrl _profileButton = null!;
    [Part] readonly TextBlock _playerName = null!;
    [Part] readonly TextBlock _potValue = null!;
    [Part] readonly CardRowArt _tableCards = null!;
    [Part] readonly CardRowArt _playerCards = null!;

    protected override void _SetOptions(PokerHandHistoryItemOptions options)
    {
        var outcome = options.Outcome;
        _profileButton.SetUser(UserStore.instance.GetUser(outcome.User));
        _playerName.Text = Util.GetPlayerName(outcome.User);
        _potValue.Text = outcome.Won > 0 ? Util.FormatTableChips(outcome.Won) : null;
        var board = options.Board.Count > 0 ? PastCards.WholeBoard(options.Board) : []; // "Everyone folded" stands there otherwise
        PastCards.Show(_tableCards, board, outcome);
        PastCards.Show(_playerCards, outcome.Cards ?? PastCards.Hidden, outcome);
    }
}

/// <summary>Cards of a hand that is over: those that don't count stand back.</summary>
public static class PastCards
{
    const int CardsOnBoard = 5;

    /// <summary>Two cards that nobody has shown.</summary>
    public static IReadOnlyList<int> Hidden { get; } = [PokerCardItemCtrl.FaceDown, PokerCardItemCtrl.FaceDown];

    /// <summary>The board with the cards that never came, face down.</summary>
    public static IReadOnlyList<int> WholeBoard(IReadOnlyList<int> board) =>
        [.. board, .. Enumerable.Repeat(PokerCardItemCtrl.FaceDown, Math.Max(0, CardsOnBoard - board.Count))];

    public static void Show(CardRowArt row, IReadOnlyList<int> cards, IReadOnlyList<int> best)
    {
        row.Cards = _Write(cards);
        row.Dim = _Write(cards.Where(card => card != PokerCardItemCtrl.FaceDown && !best.Contains(card)));
    }

    /// <summary>The same, with marks on the cards that make the player's hand what it is.</summary>
    public static void Show(CardRowArt row, IReadOnlyList<int> cards, HandOutcome outcome)
    {
        Show(row, cards, outcome.Best);
        Mark(row, outcome.Best, outcome.Hand, outcome.User == User.instance.userId ? outcome.Strength : null);
    }

    /// <summary>Marks the cards that make the hand what it is.</summary>
    /// <param name="row">Where they lie.</param>
    /// <param name="best">The five cards of the hand.</param>
    /// <param name="handId">The rank of the hand.</param>
    /// <param name="strength">How strong it is; null if it isn't the viewer's own.</param>
    public static void Mark(CardRowArt row, IReadOnlyList<int> best, int handId, double? strength)
    {
        row.Marked = _Write(WinningCards.Of(best, handId));
        row.Mark = strength;
    }

    /// <summary>Turns the backs of all cards within to those of the pack that is played with at a table.</summary>
    public static void SetPackOf(Control cards, int tableId) =>
        CardArt.SetPack(cards, Items.instance.GetItem(tableId)?.pokerTableInfo?.themeId);

    static string _Write(IEnumerable<int> cards) =>
        string.Join(' ', cards.Select(card => card == PokerCardItemCtrl.FaceDown ? "?" : CardArt.NameOf(card)));
}
