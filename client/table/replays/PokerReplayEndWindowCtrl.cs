/*
 * Sums up a finished hand from its PastHand. _SetOptions writes the pot, lays out the board and
 * has _Render create a PokerSeatItemEndWindowCtrl for each outcome with winnings; then it starts
 * _RevealCards, which turns the board and afterwards the cards in those rows. Rows for players who
 * won nothing are created only when OnClickMoreButton runs, on a press or from _SetOptions when
 * nobody has won. _Render reads Options and not a parameter, so the options must be in place
 * before either caller runs.
 */
using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Replays;

public sealed record PokerReplayEndWindowOptions : ClosableWindowOptions
{
    /// <summary>The id to show and to copy.</summary>
    public string replayId { get; init; } = "";

    public required PastHand Hand { get; init; }
}

/// <summary>What a replayed hand came to: the pot, who won it and with which cards; the others on request.</summary>
public sealed class PokerReplayEndWindowCtrl : ClosableWindowCtrl<PokerReplayEndWindowOptions>
{
    const double SecondsToTurn = 0.8;

    [Part] readonly Amount _potSize = null!;
    [Part] readonly CardRowArt _tableCards = null!;
    [Part] readonly ScrollViewer _players = null!;
    [Part] readonly Panel _winnersList = null!;
    [Part] readonly Panel _otherPlayersList = null!;
    [Part] readonly Button _moreButton = null!;
    [Part] readonly Button _replayId = null!;
    [Part] readonly Button _replayLog = null!;
    [Part] readonly Button _emailButton = null!;
    [Part] readonly Button _shareButton = null!;

    public static PokerReplayEndWindowCtrl? instance => Shown<PokerReplayEndWindowCtrl>();

    /// <summary>Its shade leaves the controls of the replay free, and is no mask.</summary>
    internal override bool TakesMiddle => true;

    public void OnClickMoreButton()
    {
        (_moreButton.IsVisible, _otherPlayersList.IsVisible) = (false, true);
        // The complement of the winners' filter, Won > 0: a player stands in exactly one of the
        // two lists as long as Won is not negative.
        _Render(_otherPlayersList, outcome => outcome.Won == 0);
        // Avalonia sets Bounds in a layout pass, so without this one Top would not yet count the
        // rows just added.
        _players.UpdateLayout();
        _players.Offset = new Vector(0, _otherPlayersList.Bounds.Top);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _moreButton.Click += (_, _) => OnClickMoreButton();
        // The handlers are attached once and read Options at the press, so they use the id of the
        // hand shown at that moment.
        _replayId.Click += (_, _) =>
        {
            Util.CopyToSystemClipboard(Options!.replayId);
            UIController.Flier(Term("flier/replay_id_copied"));
        };
        _replayLog.Click += (_, _) => UIController.ShowGameReplays(User.instance.userId, "myreplays");
        _emailButton.IsVisible = Util.CanEmailDev;
        _emailButton.Click += (_, _) => Util.EmailDev($"ReplayQuery_{Options!.replayId}");
        _shareButton.Click += (_, _) => ReplayLink.Share(Options!.replayId, "DYNAMIC_LINK_GAME_REPLAY", "PokerReplayEndWindow");
    }

    protected override void _SetOptions(PokerReplayEndWindowOptions options)
    {
        var hand = options.Hand;
        // Adds up what all players put in, folded ones too: 500, 500 and 20 give 1,020.
        _potSize.Text = $"{hand.Outcomes.Sum(outcome => outcome.PutIn):N0}";
        _tableCards.IsVisible = hand.Board.Count > 0;
        PastCards.SetPackOf(this, hand.TableId);
        var winner = hand.Outcomes.FirstOrDefault(outcome => outcome.Won > 0);
        // With several winners the first one's best cards count here. If he has none, the board
        // itself is passed as the best cards.
        PastCards.Show(_tableCards, hand.Board, winner?.Best is { Count: > 0 } best ? best : hand.Board);
        _Render(_winnersList, outcome => outcome.Won > 0);
        _moreButton.IsVisible = hand.Outcomes.Any(outcome => outcome.Won == 0);
        // Has to follow the line that sets _moreButton, because the call hides that button again.
        if (_winnersList.Children.Count == 0) OnClickMoreButton(); // the only blind went back
        _shareButton.IsVisible = hand.Outcomes.Any(outcome => outcome.Won > 0 && outcome.User == User.instance.userId);
        SoundController.instance.Play("window_success");
        Run(_RevealCards);
    }

    /// <summary>Turns the cards over: first those on the table, then the winners'.</summary>
    async Task _RevealCards()
    {
        // Taken once, before the first wait; rows that _moreButton adds later are not turned here.
        PokerSeatItemEndWindowCtrl[] winners = [.. _winnersList.Children.OfType<PokerSeatItemEndWindowCtrl>()];
        foreach (var winner in winners) winner.TurnCards(0);
        await Count(0, Options!.Hand.Board.Count, SecondsToTurn, turned => _tableCards.Turned = turned, new LinearEasing());
        SoundController.instance.Play("card_reveal");
        // Counts to 2 for a player's own two cards, in half the time given to the board.
        await Count(0, 2, SecondsToTurn / 2, turned =>
        {
            foreach (var winner in winners) winner.TurnCards(turned);
        }, new LinearEasing());
        SoundController.instance.Play("card_reveal");
    }

    /// <summary>
    /// Empties the list first, so rendering again replaces the rows instead of doubling them.
    /// </summary>
    void _Render(Panel list, Func<HandOutcome, bool> isShown)
    {
        Util.DestroyChildren(list);
        foreach (var outcome in Options!.Hand.Outcomes.Where(isShown))
        {
            var view = Util.CreateInstance(R.data.poker.PokerSeatItem_EndWindow, list);
            view.SetOptions(new PokerSeatItemEndWindowOptions(outcome, Options.Hand));
        }
    }
}

/// <summary>
/// Carries the whole hand beside the outcome because the pots' names depend on PotCount.
/// </summary>
public sealed record PokerSeatItemEndWindowOptions(HandOutcome Outcome, PastHand Hand) : BaseComponentOptions;

/// <summary>One player of the hand, with the cards that he has shown.</summary>
public sealed class PokerSeatItemEndWindowCtrl : BaseComponent<PokerSeatItemEndWindowOptions>
{
    const double SecondsToCount = 1;

    [Part] readonly PlayerRow _player = null!;
    [Part] readonly CardRowArt _cards = null!;
    [Part] readonly TextBlock _cash = null!;
    [Part] readonly TextBlock _pots = null!;

    /// <summary>Shows as many of his cards as have been turned over.</summary>
    public void TurnCards(double turned) => _cards.Turned = turned;

    protected override void _SetOptions(PokerSeatItemEndWindowOptions options)
    {
        var outcome = options.Outcome;
        _player.Show(outcome.User ?? "", _ => PokerGameStatsItemCtrl.DescribeHand(outcome, options.Hand));
        _player.ShowBest(outcome.Won > 0);
        _cards.IsVisible = !outcome.HasFolded;
        // Cards nobody has seen are drawn from PastCards.Hidden. Without a best hand his own cards
        // count as best, or none if they are unknown.
        PastCards.Show(_cards, outcome.Cards ?? PastCards.Hidden, outcome.Best.Count > 0 ? outcome.Best : outcome.Cards ?? []);
        // The cast drops fractions on the way up: of 1,001 chips, half the count shows +500, and a
        // share of 1 shows the full sum.
        if (outcome.Won > 0) Run(() => Count(0, 1, SecondsToCount, share => _cash.Text = $"+{(long)(outcome.Won * share):N0}"));
        _pots.IsVisible = outcome.Won > 0 && options.Hand.PotCount > 1;
        _pots.Text = string.Join(", ", outcome.Pots.Keys.Order().Select(pot => PokerRoom.PotInfo.NameOf(pot, options.Hand.PotCount)));
    }
}
