/*
 * Turns one server message about a table into changes of the room's data and a typed event that
 * says what happened. Apply reads the kind from "a" and, for most kinds, hands over to a private
 * method, which writes to seats, players, moves, rounds or pots in place and returns the event; a
 * few kinds are only translated and change nothing. The class keeps no state of its own, so
 * messages have to be applied in the order they came: each builds on what earlier ones left in the
 * room. Whatever an event needs of the old state is read before the update that would erase it.
 */
using Quillmoor.Table.Felt;

namespace Quillmoor.Table.Model;

/// <summary>
/// Takes what the server tells of a table into the room, and says in the words of the game what has happened. Live tables
/// and replays tell the same.
/// </summary>
public static class TableEvents
{
    /// <summary>Whether the event takes the last hand from the room; what is still shown of that has to end before.</summary>
    public static bool BeginsHand(JsonObject data) => data.Text("a") == "nh";

    /// <summary>
    /// Whether the viewer is asked for his move, but never got his cards: something was missed then, and the event is worth nothing.
    /// </summary>
    public static bool IsTurnWithoutCards(PokerRoom room, JsonObject data)
    {
        // A missing seat reads as -1, and viewerSeatId is -1 too while the viewer has no seat.
        // Without the test for -1 the two would match, and a turn of nobody would pass for his.
        var seat = data.Int("sid", -1);
        var isTurnOfViewer = data.Text("a") == "p" && seat != -1 && seat == room.data.seats.viewerSeatId;
        return isTurnOfViewer && room.data.game.viewerCards.GetCardsCount() == 0;
    }

    /// <returns>None when the event is of no use here.</returns>
    public static TableEvent? Apply(PokerRoom room, JsonObject data)
    {
        // Kinds that cannot do without a seat test for -1 below; a "p" without "sid" therefore
        // gives null and leaves the room untouched.
        var (table, seat) = (room.data, data.Int("sid", -1));
        // The flag for the showdown is added to "l" here because _Leave gets only the table's
        // data, while showdownId lies in room.info. "_mntc" counts only for a higher version: with
        // versionCode 50, a "__v" of 51 announces the closing and 50 gives null.
        return data.Text("a") switch
        {
            "nep" => _Wait(table),
            "nh" => _BeginHand(table, data),
            "nhcrd" => _DealToViewer(table, data, seat),
            "nrhstr" => _ChangeStrength(table.game, data),
            "p" when seat != -1 => _BeginTurn(table, data, seat),
            "nm" when seat != -1 => _Move(table, data, seat),
            "nr" => _BeginRound(table, data),
            "eoh" => _EndHand(table, data),
            "hclbl" => new HandCancelled(),
            "shcrds" => new CardsOpened(ReadCards(data["opcrds"])),
            "shw" when data["crds"] is JsonArray cards =>
                new CardsShown(table.seats.GetUserSeatId(data.Text("uid")), [.. cards.ToInts()], data.Int("h", -1)),
            "rcrds" => _Renew(table, data),
            "sitout" or "sitin" => _SitOutOrIn(table, data, seat),
            "j" when seat != -1 => _Join(table, data, seat),
            "l" when seat != -1 => _Leave(table, data, seat) with { IsInShowdown = room.info.showdownId is { Length: > 0 } },
            "tip" => _Pay(table, data, seat),
            "tp" or "tpg" => _Send(table, data, seat),
            "stats" => new TermsChanged(_ReadBlinds(data["next_blinds"])),
            "_mntc" when data.Int("__v", 0) > __Config.versionCode => new ServerCloses(),
            "sitngorw" when data["exits"] is JsonObject exits => _TakePlaces(table, data, exits),
            _ => null,
        };
    }

    static PlayersMissing _Wait(PokerRoom.Data table)
    {
        table.game.Forget();
        return new PlayersMissing();
    }

    static HandBegan _BeginHand(PokerRoom.Data table, JsonObject data)
    {
        // Has to be read first: UpdateViewerSeatId below works the seat out anew, and the event
        // tells how it was before.
        var wasViewerSeated = table.seats.viewerSeatId != -1;
        table.ClearKickOutUserIds();
        table.game.RemoveViewerCards();
        // The old cards go before this update; removed afterwards, they would take with them
        // whatever the message brings.
        table.UpdateData(data["data"] as JsonObject);
        table.seats.UpdateViewerSeatId();
        // An empty list of rounds is what AutoPlay takes for "before the flop", so it must not
        // keep rounds of the last hand.
        table.game.rounds.ClearRounds();
        // Returns are processed only when a round or a hand ends, not while bets are still being
        // made.
        table.game.ReEvaluateLivePots(processReturns: false);
        return new HandBegan(wasViewerSeated);
    }

    static ViewerDealt _DealToViewer(PokerRoom.Data table, JsonObject data, int seat)
    {
        table.UpdateData(data["data"] as JsonObject);
        return new ViewerDealt(seat);
    }

    static StrengthChanged _ChangeStrength(PokerRoom.Game game, JsonObject data)
    {
        game.UpdateData(data["data"]?["game"] as JsonObject);
        return new StrengthChanged();
    }

    static TurnBegan _BeginTurn(PokerRoom.Data table, JsonObject data, int seat)
    {
        table.game.players.AddPlayerData(seat, data["pd"] as JsonObject);
        return new TurnBegan(seat, IsViewer: seat == table.seats.viewerSeatId);
    }

    static Moved _Move(PokerRoom.Data table, JsonObject data, int seat)
    {
        // Built from the message, not from the stored moves, so the event describes just this
        // move. A missing "md" gives an empty object to read from.
        var move = new PokerRoom.MoveInfo(data["md"] as JsonObject ?? []);
        table.game.players.AddPlayerData(seat, data["pd"] as JsonObject);
        // A move changes a seat that is known but seats nobody; only _Join adds a seat without
        // looking first.
        if (table.seats.list.ContainsKey(seat)) table.seats.AddSeatData(seat, data["sd"] as JsonObject);
        table.game.moves.AddMoveData(seat, data["md"] as JsonObject);
        table.game.ReEvaluateLivePots(processReturns: false);
        return new Moved(seat, table.seats.list.GetValueOrDefault(seat)?.userId, move.action, move.cash, move.blind, move.source);
    }

    static RoundBegan _BeginRound(PokerRoom.Data table, JsonObject data)
    {
        var (game, returns) = (table.game, _ReadReturns(data));
        game.UpdateData(data["data"]?["game"] as JsonObject);
        foreach (var back in returns)
        {
            // The stack is replaced, not added to: with a Stack of 940 the seat holds 940,
            // whatever came back from the pot. Without a Stack it keeps its cash.
            if (table.seats.list.TryGetValue(back.Seat, out var seat)) seat.cash = back.Stack ?? seat.cash;
        }
        // The moves must be filed under the finished round before ClearMoves empties them. The
        // count in the event includes that round, so a list that was empty before gives 1.
        game.rounds.AddMovesListToRounds(game.moves);
        game.moves.ClearMoves();
        game.ReEvaluateLivePots(processReturns: true);
        return new RoundBegan(game.rounds.list.Count, returns, ReadCards(data["opcrds"]));
    }

    static HandEnded _EndHand(PokerRoom.Data table, JsonObject data)
    {
        // Copied before the update below, so that the event still names those who played if the
        // new data changes the seats. Seats without a user are left out.
        var users = table.seats.list
            .Where(seat => seat.Value.userId is not null)
            .ToDictionary(seat => seat.Key, seat => seat.Value.userId!);
        var seatUserMap = users.Select(seat => KeyValuePair.Create($"{seat.Key}", (JsonNode?)seat.Value));
        // Written into the message itself, which travels on inside the event. Seat numbers become
        // text keys: user "u7" on seat 3 gives {"3":"u7"}.
        data["GameState"] = new JsonObject { ["seatUserMap"] = new JsonObject(seatUserMap) };
        table.UpdateData(data["data"] as JsonObject);
        table.game.players.EndTurn();
        // Must come before GetWinnersList, which sets the wins against these pots.
        table.game.ReEvaluateLivePots(processReturns: true);

        var wins = data["wins"] as JsonArray ?? [];
        // The ranks stand in the order of "wins", one for each entry. The points are the viewer's
        // own, and 0 when the message has no entry for him.
        return new HandEnded(
            WinnersLoop.GetWinnersList(wins, table.game.pots),
            [.. wins.Select(pot => pot.Long("rk", 0))],
            _ReadReturns(data),
            ReadCards(data["opcrds"]),
            _ReadHands(data["ophstri"]),
            users,
            data["_lupdates"]?[User.instance.userId]?["_ls_delta"].Long("xp") ?? 0,
            data);
    }

    static TableRenewed _Renew(PokerRoom.Data table, JsonObject data)
    {
        table.game.UpdateData(data["data"]?["game"] as JsonObject);
        table.seats.UpdateData(data["data"]?["seats"] as JsonObject);
        return new TableRenewed();
    }

    static SatOut _SitOutOrIn(PokerRoom.Data table, JsonObject data, int seat)
    {
        table.UpdateSeatData(data["data"] as JsonObject, seat);
        return new SatOut(seat, IsOut: data.Text("a") == "sitout");
    }

    static Joined _Join(PokerRoom.Data table, JsonObject data, int seat)
    {
        table.seats.AddSeatData(seat, data["sd"] as JsonObject);
        // Read after the seat was added, so the user can be found there if the message names him
        // only in the seat's data.
        return new Joined(seat, _ReadPlayer(data, table.seats.list.GetValueOrDefault(seat)));
    }

    static Left _Leave(PokerRoom.Data table, JsonObject data, int seat)
    {
        // Seat, user and chips are all read before the removal below, after which the list no
        // longer knows them.
        var (wasViewer, user) = (seat == table.seats.viewerSeatId, _ReadPlayer(data, table.seats.list.GetValueOrDefault(seat)));
        var chips = wasViewer ? table.seats.GetViewerSeatInfo()?.cash ?? 0 : 0;
        if (wasViewer)
        {
            table.game.RemoveViewerCards();
            table.ClearKickOutUserIds();
        }
        table.seats.RemoveSeatData(seat);
        table.game.players.RemovePlayerData(seat);
        // Comes after the removal, so that the viewer's seat is looked up among those that remain.
        table.seats.UpdateViewerSeatId();
        // Remove both asks and forgets: HasPlace is true only if _TakePlaces had noted the user,
        // and a second leaving would not find him again.
        return new Left(seat, user, wasViewer, data["_lsns"] as JsonArray)
        {
            Chips = chips,
            HasPlace = user is not null && table.placedUserIds.Remove(user),
        };
    }

    static PlacesTaken _TakePlaces(PokerRoom.Data table, JsonObject data, JsonObject exits)
    {
        var places = exits.Select(exit => exit.Value).OfType<JsonObject>().Select(_ReadPlace);
        var taken = new PlacesTaken([.. places], _ReadViewerMoneyLog(data));
        // Kept until the player leaves, when _Leave looks him up here. Exits without a user are
        // passed over.
        table.placedUserIds.UnionWith(taken.Places.Select(place => place.User).OfType<string>());
        return taken;
    }

    /// <summary>Who comes or goes: what is told of his seat counts first.</summary>
    static string? _ReadPlayer(JsonObject data, PokerRoom.SeatInfo? seat) =>
        data["sd"].Text("u") ?? data.Text("uid") ?? seat?.userId;

    static Paid? _Pay(PokerRoom.Data table, JsonObject data, int seatId)
    {
        if (!table.seats.list.TryGetValue(seatId, out var seat)) return null;
        // "c" is the new stack and not the price: with 500 chips and a "c" of 490 the seat holds
        // 490. Without it the stack stays.
        seat.cash = data.Long("c", seat.cash);
        return new Paid(seatId, seat.userId, data.Long("tipc", 0));
    }

    /// <summary>An order for nobody in particular is for the sender himself, unless the dealer gets it.</summary>
    static ItemSent? _Send(PokerRoom.Data table, JsonObject data, int seatId)
    {
        if (!table.seats.list.TryGetValue(seatId, out var seat)) return null;
        seat.cash = data.Long("c", seat.cash);
        var toDealer = data.Text("gd") == "1";
        // A single "touid" goes before the list in "touids", which is then not read.
        string?[] named = data["touid"] is { } one
            ? [JsonFields.ToText(one)]
            : [.. (data["touids"] as JsonArray ?? []).Select(JsonFields.ToText)];
        // An empty name stands for the sender, and repeated names count once: "", "u2", "u2" sent
        // by "u1" gives "u1" and "u2".
        string[] receivers = [.. named.Select(user => string.IsNullOrEmpty(user) ? seat.userId : user).OfType<string>().Distinct()];
        if (receivers.Length == 0 && !toDealer && seat.userId is { } sender) receivers = [sender];
        return new ItemSent(seatId, seat.userId, data.Int("iid", 0), IsGift: data.Text("a") == "tpg", receivers, toDealer);
    }

    /// <summary>The server tells of several players at once.</summary>
    static JsonArray? _ReadViewerMoneyLog(JsonObject data)
    {
        var logs = (data["_lsns_multi"] as JsonObject ?? []).Select(log => log.Value).OfType<JsonObject>();
        // Null when no entry bears the viewer's id; the logs of the others are ignored.
        return logs.FirstOrDefault(log => log.Text("uid") == User.instance.userId)?["events"] as JsonArray;
    }

    static PlaceTaken _ReadPlace(JsonObject exit)
    {
        var prize = exit["dbup"] as JsonObject ?? [];
        return new PlaceTaken(exit.Text("uid"), exit.Long("r", 0), prize.Long("c", 0), prize.Long("ptc", 0));
    }

    /// <summary>
    /// Anything but a list of exactly two gives null. Within such a list an amount that cannot be
    /// read counts as 0.
    /// </summary>
    static Blinds? _ReadBlinds(JsonNode? blinds) =>
        blinds is JsonArray { Count: 2 } both ? new Blinds(JsonFields.ToLong(both[0]) ?? 0, JsonFields.ToLong(both[1]) ?? 0) : null;

    static PotReturn[] _ReadReturns(JsonObject data)
    {
        var returns = (data["rtns"] as JsonArray ?? []).OfType<JsonObject>();
        // "car" has no default on purpose of the null: _BeginRound takes that as "leave the stack
        // alone", where 0 would empty it.
        return [.. returns.Select(back => new PotReturn(back.Int("sid", -1), back.Long("c", 0), back.Long("car")))];
    }

    /// <summary>
    /// Gives an empty dictionary for a missing node, so callers need no test. Seats whose value is
    /// not a list are dropped: {"2":[14,27],"5":null} yields seat 2 alone.
    /// </summary>
    internal static Dictionary<int, int[]> ReadCards(JsonNode? cards) => (cards as JsonObject ?? []).Numbered()
        .Where(seat => seat.Value is JsonArray).ToDictionary(seat => seat.Key, seat => ((JsonArray)seat.Value!).ToInts().ToArray());

    /// <summary>
    /// A seat without "h" stays in the result with -1, the same mark that "shw" uses for an unnamed
    /// hand.
    /// </summary>
    static Dictionary<int, int> _ReadHands(JsonNode? hands) => (hands as JsonObject ?? []).Numbered()
        .Where(seat => seat.Value is JsonObject).ToDictionary(seat => seat.Key, seat => ((JsonObject)seat.Value!).Int("h", -1));
}
