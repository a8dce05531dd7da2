using Quillmoor.Table.Model;
using static Quillmoor.Table.Model.PokerRoom.PlayerOptions;

namespace Quillmoor.Table.Moves;

/// <summary>
/// The move that the player chooses while he waits for his turn. What is offered follows the betting;
/// a choice that no longer fits is dropped or becomes another.
/// </summary>
public sealed class AutoPlay
{
    /// <summary>The choices; a move at the player's turn bears the same name.</summary>
    public const string Fold = "fld", CheckOrFold = "chfld", Check = "ch", Call = "cl", CallAny = "clany", AllIn = "ali", Raise = "rs";

    readonly HashSet<string> _offered = [];

    public IReadOnlySet<string> Offered => _offered;

    public string? Selected { get; private set; }

    /// <summary>The choice touched last; moves carry it to the server.</summary>
    public string LastTouched { get; private set; } = "";

    /// <summary>The chips to call, as far as the player knew when he chose.</summary>
    public long CallAmount { get; private set; }

    /// <summary>The least that a raise would put in now, the call included.</summary>
    public long LeastRaise { get; private set; }

    /// <summary>What the chosen raise puts in. It is given up when others bet so much that it is too little.</summary>
    public long RaiseAmount { get; set; }

    public void Select(string choice, bool isSelected)
    {
        LastTouched = choice;
        Selected = isSelected ? choice : null;
    }

    public void Deselect() => Selected = null;

    public void ForgetLastTouched() => LastTouched = "";

    /// <summary>Works out anew what the viewer may choose.</summary>
    /// <param name="data">The table.</param>
    /// <param name="bigBlind">The big blind of the table.</param>
    /// <param name="isViewerSittingIn">False while he sits out.</param>
    /// <param name="isHandOver">True from the end of a hand until the next begins.</param>
    public void Update(PokerRoom.Data data, long bigBlind, bool isViewerSittingIn, bool isHandOver)
    {
        _offered.Clear();
        if (isViewerSittingIn && !isHandOver && _CanStillAct(data)) _Offer(data, bigBlind);
        if (Selected is not null && !_offered.Contains(Selected)) Selected = null;
    }

    /// <summary>The move that the choice comes to at the turn, or null when it does not fit what is allowed.</summary>
    public string? MoveFor(PokerRoom.PlayerOptions options) => (Selected, options.action) switch
    {
        (Fold, _) => Fold,
        (CheckOrFold or Check or CallAny, CheckOrRaise or CheckOrAllIn) => Check,
        (CheckOrFold, _) => Fold,
        (Call, CallOrRaise) when options.callAmount == CallAmount => Call,
        (CallAny, CallOrRaise) => Call,
        (CallAny, OnlyAllIn) => AllIn,
        (AllIn, OnlyAllIn or CheckOrAllIn) => AllIn,
        (Raise, _) when RaiseLimits.MayRaise(options) => Raise,
        _ => null,
    };

    bool _CanStillAct(PokerRoom.Data data)
    {
        var (game, viewer) = (data.game, data.seats.viewerSeatId);
        if (!game.players.list.TryGetValue(viewer, out var player) || !data.seats.list.ContainsKey(viewer)) return false;
        if (player.status is PokerRoom.PlayerInfo.AllIn or PokerRoom.PlayerInfo.Folded) return false;
        if (player.status == PokerRoom.PlayerInfo.ToAct && Selected is null) return false;

        var hasMoves = game.moves.list.Count > 0;
        if (!hasMoves && (game.rounds.list.Count == 0 || viewer == game.FirstAfterFlop)) return false;

        return game.players.CanOthersBet(viewer);
    }

    /// <summary>
    /// Before the flop a call costs the whole big blind, also when whoever paid it had less; but no more than somebody can hold
    /// against it.
    /// </summary>
    static long _PriceOfBlind(PokerRoom.Data data, long bigBlind)
    {
        if (data.game.rounds.list.Count > 0) return 0;
        var others = data.game.players.list
            .Where(other => other.Key != data.seats.viewerSeatId && other.Value.status != PokerRoom.PlayerInfo.Folded)
            .Select(other => data.game.moves.BetOf(other.Key) + (data.seats.list.GetValueOrDefault(other.Key)?.cash ?? 0));
        return Math.Min(bigBlind, others.DefaultIfEmpty().Max());
    }

    void _Offer(PokerRoom.Data data, long bigBlind)
    {
        var viewer = data.seats.viewerSeatId;
        var moves = data.game.moves;
        var (top, mine) = (Math.Max(moves.HighestBet, _PriceOfBlind(data, bigBlind)), moves.BetOf(viewer));
        var last = moves.list.GetValueOrDefault(viewer)?.LastOrDefault();
        if (last is not null && last.blind != BlindKind.Big && (top == 0 || mine == top)) return;

        var toCall = top - mine;
        var cash = data.seats.list[viewer].cash;
        LeastRaise = Math.Min(Math.Max(0, toCall) + Math.Max(bigBlind, moves.BiggestRaise), cash);
        if (Selected == Raise && RaiseAmount < LeastRaise) Selected = null;
        _offered.Add(Fold);
        if (toCall <= 0)
        {
            if (top == 0) CallAmount = 0;
            _offered.UnionWith([Check, CheckOrFold, CallAny, Raise]);
            return;
        }
        if (Selected == CheckOrFold) Selected = Fold;
        if (toCall >= cash)
        {
            CallAmount = 0;
            _offered.Add(Selected == CallAny ? CallAny : AllIn);
            return;
        }
        if (Selected == Call && toCall != CallAmount) Selected = null;
        CallAmount = toCall;
        _offered.UnionWith([Call, CallAny, Raise]);
    }
}
