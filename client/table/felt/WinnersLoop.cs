using Quillmoor.Table.Model;
using Quillmoor.Table.Seats;

namespace Quillmoor.Table.Felt;

/// <summary>
/// Plays the end of a hand back as the server tells it: rake, each winner with his hand and his chips, the viewer's
/// experience, and a clean table. A new hand ends it at once.
/// </summary>
public sealed class WinnersLoop(PokerRoomCtrl table)
{
    CancellationTokenSource? _running;
    IReadOnlyList<PokerRoom.WinnerData> _winners = [];
    HandEnded? _ended;

    /// <summary>Hands that the viewer has won since he came to the table: after some he is in the mood for company.</summary>
    public static int sessionWinCount { get; internal set; }

    public bool IsRunning => _running is not null;

    public IReadOnlyList<PokerRoom.WinnerData> GetWinners() => _winners;

    public void Start(HandEnded ended)
    {
        Cancel();
        _ended = ended;
        var running = _running = new CancellationTokenSource();
        table.RunStep(async (timeline, life) =>
        {
            using var end = CancellationTokenSource.CreateLinkedTokenSource(running.Token, life);
            try
            {
                await _Play(ended, seconds => timeline.Wait(seconds, end.Token));
            }
            catch (Exception e) when (e is not OperationCanceledException)
            {
                Util.LogError($"The end of a hand could not be shown: {e}");
                table.HideHandName();
                table.CleanUpHand();
            }
            if (_running == running) _running = null;
            table.OnHandShown.Tell();
        });
    }

    public void Cancel()
    {
        _running?.Cancel();
        _running = null;
        table.HideHandName();
    }

    /// <summary>The next hand begins before all of this one is shown: what follows a hand comes in any case, and once.</summary>
    public void Finish()
    {
        Cancel();
        _Follow();
    }

    /// <summary>The winners in the order of the first pot that each wins.</summary>
    public static List<PokerRoom.WinnerData> GetWinnersList(JsonArray wins, PokerRoom.Pots pots)
    {
        List<PokerRoom.WinnerData> winners = [];
        for (var pot = 0; pot < wins.Count; pot++)
        {
            if ((wins[pot] as JsonObject)?["wins"] is not JsonObject shares) continue;
            foreach (var (seatId, share) in shares.Numbered())
            {
                if (share is not JsonObject won) continue;
                var winner = winners.Find(known => known.seatId == seatId);
                if (winner is null)
                {
                    winner = new PokerRoom.WinnerData(pots)
                    {
                        seatId = seatId, cards = won["crds"] as JsonArray,
                        handId = won.Int("h", -1), handStrength = won.Double("hstr", 0),
                    };
                    winners.Add(winner);
                }
                var chips = won.Long("c", 0);
                winner.totalWinnings += chips;
                winner.deductions[pot] = winner.deductions.GetValueOrDefault(pot) + chips;
            }
        }
        return winners;
    }

    async Task _Play(HandEnded ended, Func<double, Task> wait)
    {
        if (table.ReplayHold is { } atStart) await atStart("Replay.WinnerLoopStart");
        table.live?.Remember(ended);
        table.live?.TrackHand(ended);
        table.ProcessPotReturns(ended.Returns);
        _winners = ended.Winners;
        await wait(1);
        table.chips.CollectPotRakesToDealer(ended.Rakes);
        if (ended.Rakes.Sum() is > 0 and var rake) table.Log(new RakeTaken(rake));
        await wait(1);

        foreach (var winner in _winners) await _ShowWinner(winner, ended, wait);

        table.chips.CollectRemainingPotCashToDealer();
        await wait(1);
        if (ended.ViewerXp > 0) table.RewardXp(ended.ViewerXp);
        await wait(1);
        if (!table.EndsWithHand) table.CleanUpHand(); // its summary lies over what was on the felt
        _winners = [];
        _Follow();
    }

    void _Follow()
    {
        if (_ended is not { } ended) return;
        _ended = null;
        if (ended.ViewerXp > 0) table.Log(new ExperienceGained(ended.ViewerXp));
        table.live?.AfterHand(ended);
    }

    async Task _ShowWinner(PokerRoom.WinnerData winner, HandEnded ended, Func<double, Task> wait)
    {
        var userId = ended.Users.GetValueOrDefault(winner.seatId);
        table.gifts.RemoveAllGifts();
        int[] cards = winner.cards is { Count: > 0 } && ended.OpenCards.ContainsKey(winner.seatId) ? [.. winner.cards.ToInts()] : [];
        var handId = cards.Length > 0 ? winner.handId : -1;
        if (cards.Length > 0) SoundController.instance.Play("card_slide");
        table.TurnDealerTo(winner.seatId);
        await wait(1.5);

        var label = handId > 0 ? table.NameOfHand(handId) : Term("room/winner");
        var hand = handId > 0 ? table.DescribeHand(winner, ended.Told) ?? label : null;
        var words = hand ?? Term("room/all_fold");
        _CallOut(winner, _NameWinner(winner, userId), words);
        if (handId > 0)
        {
            var made = WinningCards.Of(cards, handId);
            table.board.Light(made, cards);
            _SeatOf(winner, userId)?.SetStripes(made, 1, besides: ended.OpenCards[winner.seatId].Except(cards));
        }
        table.dealer.Talk(words, Items.instance.GetItem(handId)?.name.ToLowerInvariant() ?? "all_fold");
        table.Log(new WinnerCalled(userId, winner.totalWinnings, hand, cards, [.. winner.GetDeductionPotNames()]));
        _SeatOf(winner, userId)?.SetStatusLabelDirect(label, "won");
        if (table.ReplayHold is { } atCards) await atCards("Replay.WinnerCardsShown");
        await wait(0.5);
        if (winner == _winners[^1]) table.live?.TellWinnersSeen(ended); // notices that have waited find their place beside his name
        await wait(2.5);
        await _Pay(winner, userId, wait);
        await wait(2);
        table.board.Unlight();
        table.HideHandName();
        _SeatOf(winner, userId)?.SetStatusLabelDirect(label, null);
    }

    /// <summary>
    /// "You win". Where somebody else wins another pot, the name of this one stands before it, or nobody would know why two have won.
    /// </summary>
    string _NameWinner(PokerRoom.WinnerData winner, string? userId)
    {
        var name = table.GetPlayerName(userId);
        if (_IsShared(winner)) return $"{Term("room/shared_pot")} · {name}";
        var who = userId == User.instance.userId ? Term("room/you_won")
            : name.Length > 0 ? Term("room/player_won", ("name", name))
            : Term("room/winner");
        return _winners.Count > 1 ? $"{string.Join(" + ", winner.GetDeductionPotNames())} · {who}" : who;
    }

    /// <summary>His chips come to him.</summary>
    async Task _Pay(PokerRoom.WinnerData winner, string? userId, Func<double, Task> wait)
    {
        var isViewer = userId == User.instance.userId;
        SoundController.instance.Play(isViewer ? "clap_big" : "clap_small");
        table.Run(table.dealer.Clap);
        if (isViewer)
        {
            SoundController.instance.Play("hand_win_viewer");
            if (table.live is not null) sessionWinCount++;
        }
        table.chips.DistributeWinnings(winner);
        PokerRoomCtrl.OnUpdateWinnerChips.Tell(winner);
        await wait(1);

        if (_SeatOf(winner, userId) is not { } seat) return;
        seat.SetStatusLabelDirect($"+{Util.FormatTableChips(winner.totalWinnings)}", "won");
        seat.SetCash(seat.GetSeatInfo()!.cash);
        SoundController.instance.Play("splash_chips");
        if (isViewer) table.RewardChips(winner.totalWinnings);
    }

    /// <summary>The winner may have left meanwhile: his chips still go to his place, but nobody is lit there.</summary>
    PokerSeatItemCtrl? _SeatOf(PokerRoom.WinnerData winner, string? userId) =>
        table.seats.Get(winner.seatId) is { } seat && seat.GetSeatInfo() is { } info && info.userId == userId ? seat : null;

    /// <summary>Whether somebody else has a part of a pot that he wins.</summary>
    bool _IsShared(PokerRoom.WinnerData winner) =>
        _winners.Any(other => other != winner && other.deductions.Keys.Any(winner.deductions.ContainsKey));

    void _CallOut(PokerRoom.WinnerData winner, string who, string hand)
    {
        table.ShowHandName(new PokerHandNameOptions(who, hand, winner.totalWinnings));
        SoundController.instance.Play("hand_win");
        PokerRoomCtrl.OnUpdateWinnerInfo.Tell(winner);
    }
}
