using Avalonia;
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Avalonia.Media;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Felt;

/// <summary>The money on the table: the bets before the seats, the pots, and the chips on their way between them.</summary>
public sealed class TableChips(PokerRoomCtrl table, TablePanel bets, Panel pots, Panel flying)
{
    const int MostChips = 10;
    const double PauseBeforeCollect = 1;

    static readonly Point _potPlace = new(550, 370);

    /// <summary>Where the chips of the pot lie, beside its sum.</summary>
    static readonly Point _potChips = new(508, 372);
    static readonly Color[] _colors = [.. new[] { "#E2455C", "#E0A63E", "#7B4FD0", "#2E9C86", "#3B6FE0" }.Select(Color.Parse)];
    static readonly Color[] _buddyColors = [.. new[] { "#3B6FE0", "#5C8CF0", "#2F57B8" }.Select(Color.Parse)];

    readonly Dictionary<int, PokerMoveStackCtrl> _stacks = [];
    readonly List<PokerMoveStackCtrl> _pots = [];
    Action? _whenCollected;

    /// <summary>The chips of a move drop from the seat to its bet.</summary>
    public void Drop(Moved moved)
    {
        FinishCollect(); // a bet of the new round must not go into the pot with those of the last
        var seatId = moved.Seat;
        if (_SoundOf(moved.Move) is { } sound) SoundController.instance.Play(sound);
        if (moved.Move == MoveKind.AllIn) SoundController.instance.Play("wow_all_in");
        if (moved.Chips <= 0 || table.seats.Get(seatId) is null) return;
        if (moved.Blind == BlindKind.Ante)
        {
            _Fly(moved.Chips, table.seats.FaceOf(seatId), _potPlace);
            RenderTablePot();
            return;
        }

        var chips = _BetOf(seatId);
        if (_stacks.TryGetValue(seatId, out var stack))
        {
            _Fly(moved.Chips, table.seats.FaceOf(seatId), table.seats.BetOf(seatId));
            table.Run(() => stack.CountTo(chips));
            return;
        }
        stack = _AddStack(seatId, chips);
        stack.PlaceAt(table.seats.FaceOf(seatId) - table.seats.BetOf(seatId));
        table.Run(() => stack.FlyTo(default, seconds: 0.3));
    }

    /// <summary>Shows a seat's bet of this round as the room has it.</summary>
    public void Update(int seatId)
    {
        var chips = _BetOf(seatId);
        if (chips > 0)
        {
            if (!_stacks.TryGetValue(seatId, out var stack)) stack = _AddStack(seatId, chips);
            _Place(stack, seatId); // the viewer's coming or going moves all seats
            table.Run(() => stack.CountTo(chips));
        }
        else if (_whenCollected is null && _stacks.Remove(seatId, out var gone))
        {
            gone.Destroy();
        }
    }

    /// <summary>
    /// All bets slide into the pot after a moment; then the callback runs. One that still waits runs at once,
    /// so that nothing is lost when rounds follow each other closely.
    /// </summary>
    public void CollectAll(Action callback)
    {
        FinishCollect();
        _whenCollected = callback;
        table.Run(async () =>
        {
            await table.Wait(PauseBeforeCollect);
            if (_whenCollected == callback) FinishCollect();
        });
    }

    /// <summary>Does at once what a collect still waits for.</summary>
    public void FinishCollect()
    {
        if (_whenCollected is not { } callback) return;
        _whenCollected = null;
        if (_stacks.Count > 0)
        {
            SoundController.instance.Play("woosh_quick");
            SoundController.instance.Play("chips_collect_dealer");
        }
        foreach (var (seatId, stack) in _stacks)
        {
            stack.HideSum();
            table.Run(async () =>
            {
                await stack.FlyTo(_potChips - table.seats.BetOf(seatId), scale: 0.8, seconds: 0.4);
                stack.Destroy();
            });
        }
        _stacks.Clear();
        callback();
    }

    public void RenderTablePot()
    {
        var shown = _FindPots();
        while (_pots.Count > shown.Length)
        {
            _pots[^1].Destroy();
            _pots.RemoveAt(_pots.Count - 1);
        }
        for (var i = 0; i < shown.Length; i++)
        {
            var pot = shown[i];
            if (i == _pots.Count) _pots.Add(_AddPot());
            var view = _pots[i];
            view.SetPlace(pot.GetPotName(), i, shown.Length, isOwn: pot.players.Contains(table.room!.data.seats.viewerSeatId));
            table.Run(() => view.CountTo(pot.cashSelf));
        }
    }

    /// <summary>The house takes its share of each pot.</summary>
    public long CollectPotRakesToDealer(IReadOnlyList<long> rakes)
    {
        var total = 0L;
        var pots = table.room!.data.game.pots.list;
        for (var i = 0; i < Math.Min(rakes.Count, pots.Count); i++)
        {
            var rake = rakes[i];
            if (rake <= 0 || pots[i].cashSelf <= 0) continue;
            pots[i].cashSelf = Math.Max(0, pots[i].cashSelf - rake);
            _Fly(rake, _potPlace, TableCards.DealerHand);
            total += rake;
        }
        if (total > 0) RenderTablePot();
        return total;
    }

    /// <summary>What nobody has won goes back to the dealer.</summary>
    public void CollectRemainingPotCashToDealer()
    {
        foreach (var pot in table.room!.data.game.pots.list.Where(pot => pot.cashSelf > 0))
        {
            _Fly(pot.cashSelf, _potPlace, TableCards.DealerHand);
            pot.cashSelf = 0;
        }
        RenderTablePot();
    }

    /// <summary>Chips come from the middle to a player: an uncalled bet, or what he has bought.</summary>
    public void Return(int seatId, long chips)
    {
        if (_HasPlace(seatId)) _Fly(chips, _potPlace, table.seats.FaceOf(seatId));
    }

    /// <summary>A player gives the dealer a few chips.</summary>
    public void Tip(int seatId, long chips) => _Fly(chips, table.seats.FaceOf(seatId), TableCards.DealerHand);

    /// <summary>The winner gets his share of each pot.</summary>
    public void DistributeWinnings(PokerRoom.WinnerData winner)
    {
        var pots = table.room!.data.game.pots.list;
        foreach (var (index, chips) in winner.deductions)
        {
            if (index < pots.Count) pots[index].cashSelf = Math.Max(0, pots[index].cashSelf - chips);
        }
        RenderTablePot();
        if (_HasPlace(winner.seatId)) table.Run(() => _Flow(table.seats.FaceOf(winner.seatId)));
        SoundController.instance.Play("woosh_quick");
        SoundController.instance.Play("chips_collect_winner");
    }

    /// <summary>Empties the felt at once.</summary>
    public void Clear()
    {
        _whenCollected = null;
        foreach (var stack in _stacks.Values) stack.Destroy();
        _stacks.Clear();
        Util.DestroyChildren(flying);
        RenderTablePot();
    }

    /// <summary>The chips that stand for a sum: one for each big blind, ten at most.</summary>
    public static int CountFor(long sum, Items.PokerTableInfo? table) =>
        (int)Math.Clamp(sum / Math.Max(1, table?.bigBlind ?? 1), 1, MostChips);

    static string? _SoundOf(MoveKind move) => move switch
    {
        MoveKind.Check => "move_check",
        MoveKind.Call => "move_call",
        MoveKind.Raise => "move_raise",
        MoveKind.AllIn => "move_all_in",
        _ => null,
    };

    /// <summary>False for a seat that this table doesn't have.</summary>
    bool _HasPlace(int seatId) => table.seats.PositionOf(seatId) >= 0;

    /// <summary>What lies before a seat. The room still knows the bets of the last round when they have gone into the pot.</summary>
    long _BetOf(int seatId)
    {
        var areBetsInPot = table.IsHandOver && _whenCollected is null;
        return table.IsHandOnFelt && !areBetsInPot ? table.room?.data.game.moves.BetOf(seatId) ?? 0 : 0;
    }

    /// <summary>The pots as the server has counted them, and before the first round is over the antes.</summary>
    PokerRoom.PotInfo[] _FindPots()
    {
        if (!table.IsHandOnFelt) return [];
        var game = table.room!.data.game;
        PokerRoom.PotInfo[] counted = [.. game.pots.list.Where(pot => pot.cashSelf > 0)];
        if (counted.Length > 0 || table.IsHandOver || game.moves.Antes is not (> 0 and var antes)) return counted;
        return [new() { cashSelf = antes, players = [.. game.players.list.Keys] }];
    }

    PokerMoveStackCtrl _AddPot()
    {
        var view = Util.CreateInstance(R.data.poker.PokerPotItem, pots);
        view.SetOptions(new PokerMoveStackOptions(0));
        view.PointerPressed += (_, e) =>
        {
            e.Handled = true;
            UIController.ShowPokerRoomSidePotsWindow(autoClose: false);
        };
        return view;
    }

    PokerMoveStackCtrl _AddStack(int seatId, long chips)
    {
        var stack = _stacks[seatId] = Util.CreateInstance(R.data.poker.PokerMoveStack, bets);
        stack.SetOptions(new PokerMoveStackOptions(chips));
        _Place(stack, seatId);
        return stack;
    }

    void _Place(PokerMoveStackCtrl stack, int seatId)
    {
        var place = table.seats.PlaceOf(seatId);
        TablePanel.SetBet(stack, place);
        stack.SetNarrow(bets.IsBesideBoard(place));
    }

    void _Fly(long chips, Point from, Point to)
    {
        var count = CountFor(chips, table.tableConf?.pokerTableInfo);
        for (var i = 0; i < count; i++)
        {
            var number = i;
            table.Run(() => _FlyChip(number, from, to, 0.35, bend: default));
        }
    }

    /// <summary>The stream of chips to a winner; it comes out from under his name.</summary>
    async Task _Flow(Point to)
    {
        for (var i = 0; i < 24; i++)
        {
            var number = i;
            table.Run(() => _FlyChip(number, _potPlace + new Point(0, 20), to, 0.6, bend: new Vector(0, 30)));
            await table.Wait(0.04);
        }
    }

    async Task _FlyChip(int number, Point from, Point to, double seconds, Vector bend)
    {
        var colors = table.IsPrivate ? _buddyColors : _colors;
        // chips that are pushed together never take quite the same way
        var spread = new Point(number * 37 % 11 - 5, number * 23 % 13 - 6) * 2;
        var chip = Util.CreateInstance(R.data.poker.PokerChip, flying);
        chip.SetOptions(new PokerChipOptions(colors[number % colors.Length]));
        chip.PlaceAt(from + spread);
        await chip.FlyTo(to + spread * 0.5, seconds: seconds + number % 4 * 0.04, bend: bend, easing: new SineEaseIn());
        chip.Destroy();
    }
}
