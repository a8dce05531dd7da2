/*
 * Sells gifts and emoticons to a player who sits at a table, for others there, himself or the
 * dealer. Both calls end in _Buy, which finds the receivers, takes the price from the buyer's seat
 * and only then sends the item, so a failed payment leaves nothing to undo.
 */
using System.Globalization;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Poker;

/// <summary>What players buy for each other at a table. Prices are the server's own.</summary>
sealed class TableGiftsApi
{
    readonly GameServer _server;
    readonly Rooms _rooms;

    public TableGiftsApi(GameServer server, Rooms rooms)
    {
        _server = server;
        _rooms = rooms;
        server.Api.Add("tablepurchases/buy_item", _BuyItem);
        server.Api.Add("tablepurchases/buy_gift", _BuyGift);
    }

    Reply _BuyItem(Call call)
    {
        // Without a receiver he buys it for himself.
        var to = call.Text("touid");
        return _Buy(call, [to != "" ? to : call.User], toDealer: false);
    }

    Reply _BuyGift(Call call)
    {
        var to = call.Text("touids").Split(',', StringSplitOptions.RemoveEmptyEntries);
        return _Buy(call, to, toDealer: call.Text("gd") == "1");
    }

    /// <summary>What an order costs. The price of one gift is rounded only when it is the only one.</summary>
    public static long PriceOf(CatalogueItem item, TableItem table, bool isGift, int receivers)
    {
        // The table's factor holds for gifts only; where it is missing or unreadable, the plain
        // price counts.
        var hasFactor = decimal.TryParse(table.Item.Text("C", "gpm"), CultureInfo.InvariantCulture, out var factor);
        decimal price = Math.Abs(item.Amounts("C", "dbue").GetValueOrDefault("c"));
        // Rounded down once, at the end: 25 chips with a factor of 0.5 for 3 receivers are 37, not
        // 3 times 12.
        return (long)Math.Floor(price * (isGift && hasFactor ? factor : 1) * receivers);
    }

    /// <summary>Who has just left, or has blocked the sender, gets nothing, and nothing is paid for him.</summary>
    Reply _Buy(Call call, string[] to, bool toDealer)
    {
        if (_rooms.OfPlayer(call.User) is not { } room) return Reply.Error("invsid");
        if (_server.Catalogue.Get(call.Number("iid") ?? 0) is not { } item || !_IsIn("ALL_GIFTS", item) && !_IsIn("EMOTICONS", item))
            return Reply.Error("niiid");
        // Somebody named twice is served and paid for once.
        string[] seated = [.. to.Distinct().Where(user => room.SeatOf(user) is not null)];
        string[] there = [.. seated.Where(user => !FeedRules.IsBlocked(_server, FeedRules.Walls, user, call.User))];
        var receivers = there.Length + (toDealer ? 1 : 0);
        // If some were seated, it was the block that left nobody.
        if (receivers == 0) return Reply.Error(seated.Length > 0 ? "usrblk" : "invouid");
        var seat = room.SeatOf(call.User)!;
        var isGift = _IsIn("ALL_GIFTS", item);
        if (!room.Pay(seat, PriceOf(item, room.Table, isGift, receivers))) return Reply.Error("dbue");
        seat.Greet();
        room.Send(seat, item, isGift, there, toDealer);
        room.Manners.Thank(seat.User, there);
        // One count for each other player; the dealer, himself and emoticons don't count.
        foreach (var _ in there.Where(user => isGift && user != call.User)) _server.DailyTasks.Count(call.User, "gift");
        return Reply.Ok();
    }

    bool _IsIn(string list, CatalogueItem item) =>
        _server.Catalogue.Get("TABLE_PURCHASE_LIST", list).Entries("C", "tpl").ContainsKey(item.Key);
}
