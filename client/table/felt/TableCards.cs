using Avalonia;
using Avalonia.Controls;
using Quillmoor.Dealer;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Felt;

/// <summary>
/// The cards of the players and of the board. Each seat holds the cards that the room model gives it; here they get there.
/// </summary>
public sealed class TableCards(PokerRoomCtrl table, PokerBoardCtrl board, Panel flying, DealerCtrl dealer)
{
    const double PauseBetweenRounds = 0.2, TimeOfDealerMove = 0.3;

    public static readonly Point DealerHand = new(550, 128);

    static readonly int[] _hidden = [PokerCardItemCtrl.FaceDown, PokerCardItemCtrl.FaceDown];

    // hole cards that were shown at the end of the hand, by seat
    readonly Dictionary<int, int[]> _shown = [];

    // those who let the others see their cards after the hand: they lie there until the next one begins
    readonly HashSet<int> _offered = [];

    // seats whose cards are still on their way
    readonly HashSet<int> _arriving = [];
    int _hand;

    /// <summary>Somebody else's cards lie open: what the viewer's own are worth in general says nothing any more.</summary>
    public bool AreOthersOpen => _shown.Keys.Any(seat => seat != table.room?.data.seats.viewerSeatId);

    /// <summary>All cards that the board has by now lie open on it.</summary>
    public bool IsBoardOpen => board.Shows(table.room?.data.game.tableCards ?? []);

    /// <summary>Forgets what was shown and dealt: another hand has begun, or the table was loaded anew.</summary>
    public void Clear()
    {
        EndDealing();
        _shown.Clear();
        _offered.Clear();
    }

    /// <summary>
    /// What is still on its way lies there with the next <see cref="Update"/>: who sits down just then has his cards, too.
    /// </summary>
    public void EndDealing()
    {
        _hand++;
        _arriving.Clear();
    }

    /// <summary>Deals two cards to everybody in the hand, one after the other from the small blind.</summary>
    public void Deal()
    {
        var game = table.room!.data.game;
        Clear();
        var (hand, first) = (_hand, Math.Max(0, game.smallBlind));
        var longestWait = Math.Max(0, Items.instance.GetGameConfig("FMWD", 1));
        var interval = longestWait * 4 / 23.0;
        board.SetOptions(new PokerBoardOptions([]));
        SoundController.instance.Play("card_shuffle");

        var aroundTable = Enumerable.Range(first, table.seats.Count).Select(seat => seat % table.seats.Count);
        int[] seats = [.. aroundTable.Where(game.players.list.ContainsKey)];
        var delay = 0.0;
        for (var round = 0; round < 2; round++)
        {
            foreach (var seatId in seats)
            {
                _arriving.Add(seatId);
                var (card, wait) = (round, seatId == table.room.data.seats.viewerSeatId ? Math.Min(delay, longestWait) : delay);
                table.Run(() => _DealCard(hand, seatId, card, wait));
                delay += interval;
            }
            delay += PauseBetweenRounds;
        }
        table.Run(() => dealer.Deal(delay + TimeOfDealerMove));
        table.Run(async () =>
        {
            await table.Wait(delay);
            if (hand == _hand) RenderTableCards(atOnce: false); // on their faces, if he wants to see them from the start
        });
    }

    /// <summary>Shows a seat's cards as they are now.</summary>
    public void Update(int seatId)
    {
        if (table.seats.Get(seatId) is not { } seat || _arriving.Contains(seatId)) return;
        if (_shown.TryGetValue(seatId, out var open))
            seat.TurnCards(open);
        else if (_CardsOf(seatId) is [not PokerCardItemCtrl.FaceDown, ..] own)
            seat.TurnCards(own);
        else
            seat.SetCards(_CardsOf(seatId));
    }

    public void UpdateAll()
    {
        for (var seatId = 0; seatId < table.seats.Count; seatId++) Update(seatId);
    }

    /// <summary>A player throws his cards away.</summary>
    public void Fold(int seatId)
    {
        SoundController.instance.Play("card_fold");
        if (seatId == table.room!.data.seats.viewerSeatId) return; // he may still look at them
        for (var card = 0; card < 2; card++)
        {
            var view = _Add(R.data.poker.PokerCardDealt, _CardPlaceOf(seatId, card));
            table.Run(async () =>
            {
                await view.FlyTo(DealerHand, scale: 0.5, degrees: 200, seconds: 0.35);
                view.Destroy();
            });
        }
    }

    /// <summary>Brings the board in line with the room.</summary>
    public void RenderTableCards(bool atOnce)
    {
        int[] cards = table.IsHandOnFelt ? [.. table.room!.data.game.tableCards ?? []] : [];
        if (!User.instance.settings.hidePokerTableCards && table.IsHandOnFelt)
            cards = [.. cards, .. Enumerable.Repeat(PokerCardItemCtrl.FaceDown, Math.Max(0, 5 - cards.Length))];

        if (atOnce)
            board.SetOptions(new PokerBoardOptions(cards));
        else if (board.Show(cards) is > 0 and var moving)
            table.Run(() => dealer.Deal(moving * 0.2 + TimeOfDealerMove));
    }

    /// <summary>Marks the cards on the board and in the viewer's hand that make up what he holds.</summary>
    public void SetStripes(IReadOnlyCollection<int> hand, double handStrength)
    {
        board.SetStripes(hand, handStrength);
        table.seats.Viewer?.SetStripes(hand, handStrength);
    }

    /// <summary>Turns over the cards of others that the server has shown.</summary>
    public void ShowOtherPlayerCards(IReadOnlyDictionary<int, int[]> openCards)
    {
        if (openCards.Count == 0) return;
        foreach (var (seatId, cards) in openCards)
        {
            if (table.seats.Get(seatId) is null) continue;
            _shown[seatId] = cards;
            _arriving.Remove(seatId);
            Update(seatId);
        }
        table.ShowCardsOpened();
        SoundController.instance.Play("card_reveal");
    }

    /// <summary>A player shows cards that nobody had to see.</summary>
    public void Offer(int seatId, int[] cards)
    {
        _shown[seatId] = cards;
        _offered.Add(seatId);
        Update(seatId);
        SoundController.instance.Play("card_reveal");
    }

    /// <summary>Whoever takes this seat next has other cards.</summary>
    public void Forget(int seatId)
    {
        _shown.Remove(seatId);
        _offered.Remove(seatId);
    }

    /// <summary>Whether a player waits for his cards.</summary>
    public bool IsDealing(int seatId) => _arriving.Contains(seatId);

    public bool IsOffered(int seatId) => _offered.Contains(seatId);

    /// <summary>The hand is over: all cards go back to the dealer.</summary>
    public void CollectAllCardsToDealer()
    {
        EndDealing();
        board.Show([]);
        foreach (var seat in table.seats.Players.Where(seat => !IsOffered(seat.dataIndex)))
        {
            Forget(seat.dataIndex);
            seat.SetCards();
        }
        SoundController.instance.Play("card_slide");
        SoundController.instance.Play("woosh_quick");
    }

    async Task _DealCard(int hand, int seatId, int card, double delay)
    {
        var isViewer = seatId == table.room!.data.seats.viewerSeatId;
        var view = _Add(isViewer ? R.data.poker.PokerCardDealtToMe : R.data.poker.PokerCardDealt, DealerHand, isViewer ? 0.3 : 1);
        view.Opacity = 0;
        try
        {
            await table.Wait(delay);
            if (hand != _hand) return;
            view.Opacity = 1;
            table.TurnDealerTo(seatId);
            SoundController.instance.Play($"card_distribute_0{Random.Shared.Next(1, 8)}");
            var lean = card == 0 ? -5 : 5;
            await view.FlyTo(_CardPlaceOf(seatId, card), degrees: 360 + lean, seconds: 0.45);
            if (hand == _hand) _Arrive(seatId, card + 1);
        }
        finally
        {
            view.Destroy();
        }
    }

    void _Arrive(int seatId, int count)
    {
        if (!_arriving.Contains(seatId)) return;
        if (count < 2)
        {
            table.seats.Get(seatId)?.SetCards(PokerCardItemCtrl.FaceDown);
            return;
        }
        _arriving.Remove(seatId);
        table.seats.Get(seatId)?.SetCards(_hidden);
        Update(seatId);
        if (table.seats.Get(seatId) is { IsViewer: true }) table.UpdateHandStrength(delay: 0.5); // first he sees them
    }

    int[] _CardsOf(int seatId)
    {
        var data = table.room!.data;
        if (!table.IsHandOnFelt || !data.game.players.list.TryGetValue(seatId, out var player)) return [];
        if (seatId == data.seats.viewerSeatId) return data.game.viewerCards.list is { Length: > 0 } own ? own : _hidden;
        return player.status == PokerRoom.PlayerInfo.Folded ? [] : _hidden;
    }

    PokerCardItemCtrl _Add(Engine.ViewTemplate<PokerCardItemCtrl> template, Point at, double scale = 1)
    {
        var view = Util.CreateInstance(template, flying);
        view.SetOptions(new PokerCardItemOptions());
        view.PlaceAt(at, scale);
        return view;
    }

    /// <summary>Where the first or the second card of a player lies.</summary>
    Point _CardPlaceOf(int seatId, int card)
    {
        var (face, side) = (table.seats.FaceOf(seatId), card == 0 ? -1 : 1);
        if (seatId == table.room!.data.seats.viewerSeatId) return face + new Point(268 + side * 40, -27);
        return face + new Point((face.X < TablePanel.Middle ? 100 : -100) + side * 12, -21);
    }
}
