using Quillmoor.Social;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;
using Quillmoor.Table.Moves;

namespace Quillmoor.Table;

// What the server tells of the table. Events come from the socket or from a replay; the table does not know the difference.
partial class PokerRoomCtrl
{
    // until the next event everything is placed at once
    bool _isJustLoaded;
    Task? _toldBlinds;

    /// <summary>From the end of a hand until the next begins.</summary>
    internal bool IsHandOver
    {
        get;
        private set
        {
            field = value;
            live?.HoldNews(AreWinnersShown);
        }
    }

    /// <summary>
    /// Until the winners have their chips and the dealer his cards; then the felt is empty, whatever the room still knows.
    /// </summary>
    internal bool IsHandOnFelt
    {
        get;
        private set
        {
            field = value;
            live?.HoldNews(AreWinnersShown);
        }
    }

    /// <summary>The hand is over, and its winners are still being told.</summary>
    internal bool AreWinnersShown => IsHandOver && IsHandOnFelt;

    /// <summary>Applies an event of a replay.</summary>
    public void OnReplayRoomUpdate(JsonObject eventData) => Apply(eventData);

    /// <summary>Shows a replayed room from the start, or in the middle of its hand.</summary>
    /// <param name="replayed">The room as it was before the hand.</param>
    /// <param name="before">What has happened since; nobody has to watch it.</param>
    public void OnReplayJoinRoom(PokerRoom replayed, IEnumerable<JsonObject>? before = null)
    {
        room = replayed;
        _roomActions.Clear();
        _controls.ShowEvent(null);
        foreach (var happened in (before ?? []).Select(data => TableEvents.Apply(replayed, data)).OfType<TableEvent>()) Log(happened);

        _roundName.Hide();
        HideMessage();
        ShowRoomAnew(replayed);
    }

    /// <summary>Takes an event into the room and shows what has happened by it.</summary>
    /// <returns>None when it is of no use here.</returns>
    internal TableEvent? Apply(JsonObject data)
    {
        if (IsWindowCloseCalled() || room is null || !data.ContainsKey("a")) return null;
        _isJustLoaded = false;
        if (TableEvents.BeginsHand(data)) _FinishHand();
        var happened = TableEvents.Apply(room, data);
        _Show(happened);
        if (happened is not null)
        {
            Log(happened);
            OnEventShown.Tell(happened);
        }
        var changesChoices = happened is null or HandBegan or ViewerDealt or Moved or RoundBegan or HandEnded or Joined or Left or SatOut;
        if (changesChoices) UpdateAutoPlayOptions();
        _controls.Refresh();
        OpenTable.Changed.Tell();
        return happened;
    }

    void _Show(TableEvent? happened)
    {
        switch (happened)
        {
            case PlayersMissing: _ShowEmptyTable(); break;
            case HandBegan: _ShowNewHand(); break;
            case ViewerDealt dealt: _ShowOwnCards(dealt.Seat); break;
            case StrengthChanged: ShowHandStrength(); break;
            case TurnBegan turn: _ShowTurn(turn); break;
            case Moved moved: _ShowMove(moved); break;
            case RoundBegan round: _ShowRound(round); break;
            case HandEnded ended: _ShowEndOfHand(ended); break;
            case HandCancelled: _ShowHandCancelled(); break;
            case CardsOpened opened: _ShowOpenCards(opened); break;
            case CardsShown shown: _ShowOfferedCards(shown); break;
            case TableRenewed:
                cards.RenderTableCards(atOnce: false);
                seats.RenderAll();
                break;
            case SatOut:
                seats.UpdateLabels();
                _UpdateSitOutPanel();
                break;
            case Joined joined: _ShowJoined(joined); break;
            case Left left: _ShowLeft(left); break;
            case Paid paid: _ShowPaid(paid); break;
            case ItemSent sent: _ShowSent(sent); break;
            case TermsChanged changed:
                if (changed.NextBlinds is { } blinds && room!.stats.sitngoHandCount > 1) _SayBlinds(blinds, ante: 0);
                if (!room!.info.IsSitNGoActive()) seats.RenderAll(); // a contest may be over, and its seats free for the next one
                break;
        }
    }

    /// <summary>Tells that a hand costs more from now on.</summary>
    internal void TellBlinds(Blinds blinds, long ante)
    {
        _SayBlinds(blinds, ante);
        Log(new TermsChanged(blinds));
    }

    void _SayBlinds(Blinds blinds, long ante)
    {
        SoundController.instance.Play("woosh_quick");
        var (small, big) = (Util.FormatNumber(blinds.Small), Util.FormatNumber(blinds.Big));
        _toldBlinds = ShowMessage(ante > 0 // in two lines: who is out is told above them
            ? $"{Term("room/blinds", ("small", small), ("big", big))}\n{Term("room/ante", ("ante", Util.FormatNumber(ante)))}"
            : $"{Term("room/blinds_increased")}\n{small} / {big}");
    }

    /// <summary>Once the last bet lies there; after a bad line that hand may be over by then.</summary>
    void _ShowOpenCards(CardsOpened opened)
    {
        var hand = room!.data.game.timeStart;
        _ShowLater(1.1, () =>
        {
            if (IsHandOnFelt && room.data.game.timeStart == hand) cards.ShowOtherPlayerCards(opened.Cards);
        });
    }

    void _ShowLater(double seconds, Action show) => Run(async () =>
    {
        await Wait(seconds);
        show();
    });

    /// <summary>Brings the last hand to its end, however much of that was still to be shown.</summary>
    void _FinishHand()
    {
        chips.FinishCollect();
        winners.Finish();
    }

    void _ShowNewHand()
    {
        (IsHandOver, IsHandOnFelt) = (false, true);
        ShowHandStrength();
        EnableShowCardsButton(false);
        if (_toldBlinds is not { IsCompleted: false }) HideMessage(); // what it costs is told a moment before it begins
        dealer.IdleAll();
        chips.Clear();
        foreach (var seat in seats.Players) seat.SetCards();
        cards.Deal();
        seats.RenderAll();
        _CallRound(0);
    }

    /// <summary>Who waits for others has nothing left of his last hand.</summary>
    void _ShowEmptyTable()
    {
        EnableShowCardsButton(false);
        seats.RenderAll();
    }

    void _ShowOwnCards(int seatId)
    {
        seats.Get(seatId)?.Refresh();
        cards.Update(seatId);
        if (!cards.IsDealing(seatId)) UpdateHandStrength(delay: 1); // or else when he has seen them
    }

    void _ShowMove(Moved moved)
    {
        if (moved.Seat == room!.data.seats.viewerSeatId) live?.EndMove(); // who leaves folds while his own move may be on its way
        chips.Drop(moved);
        seats.Get(moved.Seat)?.Refresh();
        if (moved.Blind is not (BlindKind.None or BlindKind.Ante)) seats.Get(moved.Seat)?.FocusBlindIcon();
        if (moved.Move == MoveKind.Fold)
        {
            cards.Fold(moved.Seat);
            if (moved.Seat == room!.data.seats.viewerSeatId) ShowHandStrength();
        }
        cards.Update(moved.Seat);
        UpdatePokerPlayOptions();
    }

    void _ShowTurn(TurnBegan turn)
    {
        if (turn.IsViewer)
        {
            // asked again, after a tip or a move that the server did not take, he may still have his moves before him
            if (PokerPlayOptionsCtrl.instance is { } open && open.IsPlayOptionsActive())
            {
                open.ShowAnew();
                _shownTurn = room!.data.game.players.list[turn.Seat].options.timeStart;
            }
            live?.ForgetMove();
        }
        UpdatePokerPlayOptions();
        seats.Get(turn.Seat)?.Refresh();
        TurnDealerTo(turn.Seat);
    }

    void _ShowRound(RoundBegan round)
    {
        dealer.IdleAll();
        chips.CollectAll(() =>
        {
            cards.RenderTableCards(atOnce: false);
            chips.RenderTablePot();
            ProcessPotReturns(round.Returns);
            seats.UpdateLabels();
            cards.ShowOtherPlayerCards(round.OpenCards);
        });
        _CallRound(round.Round);
    }

    void _CallRound(int round)
    {
        _roundName.SetOptions(new PokerRoundNameOptions(round));
        dealer.Talk(_roundName.RoundName, $"round_{round}");
    }

    void _ShowEndOfHand(HandEnded ended)
    {
        IsHandOver = true;
        seats.HideTurns();
        _roundName.Hide();
        HidePokerPlayOptions();
        var data = room!.data;
        chips.CollectAll(() =>
        {
            cards.RenderTableCards(atOnce: false);
            chips.RenderTablePot();
            cards.ShowOtherPlayerCards(ended.OpenCards);
            foreach (var (seatId, hand) in ended.Hands) _ShowHandOf(seatId, hand);
            winners.Start(ended);
            live?.ShowPots();
        });
        var hasHiddenCards = data.ViewerInHand is not null && !ended.OpenCards.ContainsKey(data.seats.viewerSeatId);
        if (hasHiddenCards) EnableShowCardsButton(true);
    }

    void _ShowHandOf(int seatId, int handId)
    {
        if (handId > 0) seats.Get(seatId)?.ShowHand(NameOfHand(handId));
    }

    void _ShowOfferedCards(CardsShown shown)
    {
        if (seats.Get(shown.Seat) is null) return;
        cards.Offer(shown.Seat, shown.Cards);
        _ShowHandOf(shown.Seat, shown.Hand);
    }

    /// <summary>Nobody is to act any more.</summary>
    void _ShowHandCancelled()
    {
        IsHandOver = true;
        seats.HideTurns();
        HidePokerPlayOptions();
        CleanUpHand();
        ShowMessage(Term("room/hand_cancelled"));
    }

    void _ShowJoined(Joined joined)
    {
        if (joined.User != User.instance.userId) seats.Render(joined.Seat); // the viewer's own seat comes with the answer to his join
        HideMessage();
    }

    void _ShowLeft(Left left)
    {
        gifts.RemoveSingleGift(left.Seat, removeImmediately: true);
        live?.SettleLeave(left);
        if (left.WasViewer)
        {
            HideMessage(); // he waits for nobody any more
            EnableShowCardsButton(false);
            _RenderPokerSeats();
        }
        else
        {
            seats.Render(left.Seat);
        }
    }

    void _ShowPaid(Paid paid)
    {
        if (room!.data.seats.list.TryGetValue(paid.Seat, out var seat)) seats.Get(paid.Seat)?.ShowSpent(seat.cash);
        if (paid.Tip <= 0) return;
        chips.Tip(paid.Seat, paid.Tip);
        if (Items.instance.GetGroupItem("HELP_TIP", "TIP_CHAT") is not { } thanks) return;
        var words = LocalizationHandler.GetLocaleDynaConf(thanks, "d").Split("<br/>");
        ShowMessage($"{ReadyLines.Clean(words[Random.Shared.Next(words.Length)])}, {GetPlayerName(paid.User, showSelfName: true)}");
    }
}
