/*
 * Sums up a replayed hand once it is over. Setting the options fills in the pot, the table cards
 * and a row for each winner; rows for those who won nothing are built only when the player asks
 * for more. Both lists come from the same outcomes, parted by whether anything was won, and each
 * row works out its own cards, chips and description.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table;

namespace Quillmoor.TableExtras;

public sealed record PokerReplayEndWindowOptions : ClosableWindowOptions
{
    /// <summary>The id to show and to copy.</summary>
    public string replayId { get; init; } = "";

    public required PastHand Hand { get; init; }
}

/// <summary>What a replayed hand came to: the pot, who won it and with which cards; the others on request.</summary>
public sealed class PokerReplayEndWindowCtrl : ClosableWindowCtrl<PokerReplayEndWindowOptions>
{
    [Part] readonly Amount _potSize = null!;
    [Part] readonly CardRowArt _tableCards = null!;
    [Part] readonly Panel _winnersList = null!;
    [Part] readonly Panel _otherPlayersList = null!;
    [Part] readonly Button _moreButton = null!;
    [Part] readonly Button _replayId = null!;

    public static PokerReplayEndWindowCtrl? instance => Shown<PokerReplayEndWindowCtrl>();

    public void OnClickMoreButton()
    {
        // One press is enough; the button returns only with new options that contain a player who
        // won nothing.
        _moreButton.IsVisible = false;
        _Render(_otherPlayersList, outcome => outcome.Won == 0);
        // The new rows have no size until they are laid out, so scrolling to the list has to wait
        // for this.
        _otherPlayersList.UpdateLayout();
        _otherPlayersList.BringIntoView();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _moreButton.Click += (_, _) => OnClickMoreButton();
        _replayId.Click += (_, _) =>
        {
            Util.CopyToSystemClipboard(Options!.replayId);
            UIController.Flier(Term("flier/replay_id_copied"));
        };
    }

    protected override void _SetOptions(PokerReplayEndWindowOptions options)
    {
        var hand = options.Hand;
        // The pot is what all players put in: 100, 100 and 50 show as 250.
        _potSize.Text = $"{hand.Outcomes.Sum(outcome => outcome.PutIn):N0}";
        _tableCards.IsVisible = hand.Board.Count > 0;
        // With several winners, the best cards of the first one count. If nobody won, or his best
        // cards aren't known, the board itself takes their place.
        PastCards.Show(_tableCards, hand.Board, hand.Outcomes.FirstOrDefault(outcome => outcome.Won > 0)?.Best is { Count: > 0 } best ? best : hand.Board);
        _Render(_winnersList, outcome => outcome.Won > 0);
        _moreButton.IsVisible = hand.Outcomes.Any(outcome => outcome.Won == 0);
        SoundController.instance.Play("window_success");
    }

    void _Render(Panel list, Func<HandOutcome, bool> isShown)
    {
        // Old rows go first, so rendering a list again replaces its content instead of adding to
        // it.
        Util.DestroyChildren(list);
        foreach (var outcome in Options!.Hand.Outcomes.Where(isShown))
            Util.CreateInstance(R.data.poker.PokerSeatItem_EndWindow, list).SetOptions(new PokerSeatItemEndWindowOptions(outcome, Options.Hand.Board));
    }
}

public sealed record PokerSeatItemEndWindowOptions(HandOutcome Outcome, IReadOnlyList<int> Board) : BaseComponentOptions;

/// <summary>One player of the hand, with the cards that he has shown.</summary>
public sealed class PokerSeatItemEndWindowCtrl : BaseComponent<PokerSeatItemEndWindowOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly CardRowArt _cards = null!;
    [Part] readonly TextBlock _cash = null!;

    protected override void _SetOptions(PokerSeatItemEndWindowOptions options)
    {
        var outcome = options.Outcome;
        _player.Show(outcome.User ?? "", _ => _Describe(outcome, options.Board));
        _player.ShowBest(outcome.Won > 0);
        // Cards that were never shown appear as hidden ones. Without a best hand the player's own
        // cards stand in for it, or none.
        PastCards.Show(_cards, outcome.Cards ?? PastCards.Hidden, outcome.Best.Count > 0 ? outcome.Best : outcome.Cards ?? []);
        // A winner sees all he won, with his stake not taken off: 250 won after putting in 100
        // gives +250, while a loser of 100 gets −100.
        var chips = outcome.Won > 0 ? outcome.Won : -outcome.PutIn;
        // Zero would come out as "+0", so it is left blank.
        _cash.Text = chips == 0 ? null : $"{chips:+#,0;−#,0}";
        _cash.Classes.Set("money", chips > 0);
        _cash.Classes.Set("soft", chips <= 0);
    }

    /// <summary>"Full house, nines over jacks", or how he left the hand.</summary>
    static string _Describe(HandOutcome outcome, IReadOnlyList<int> board)
    {
        var name = PokerGameStatsItemCtrl.DescribeHand(outcome);
        // Without a ranked hand and its cards there is nothing to detail, and the name alone is
        // returned.
        if (outcome.Hand <= 0 || outcome.Best.Count == 0) return name;
        var summary = Util.GetPokerHandSummary(outcome.Hand, 0, null, [.. outcome.Best.Select(card => (JsonNode)card)], [.. board.Select(card => (JsonNode)card)]);
        return summary.Length > 0 ? $"{name}, {summary}" : name;
    }
}
