using Quillmoor.Server.Social;

namespace Quillmoor.Server.Poker;

/// <summary>What the people at the table say and give.</summary>
sealed partial class Room
{
    /// <summary>Tells everybody in the room a line of the chat.</summary>
    /// <param name="user">Who says it.</param>
    /// <param name="text">As it is posted: percent-encoded.</param>
    /// <param name="line">The set and number of a ready line, such as "THANKS:2", which each game shows in its own language.</param>
    public void Say(string user, string text, string line) =>
        _server.Feeds.Add(FeedRules.TableChats, Id, user, new JsonObject { ["m"] = text, ["ln"] = line });

    /// <summary>Tells everybody that a player sends something to others, or to the dealer.</summary>
    public void Send(Seat from, CatalogueItem item, bool isGift, IEnumerable<string> to, bool toDealer)
    {
        var told = _Event(isGift ? "tpg" : "tp", from);
        told["c"] = from.Chips;
        told["iid"] = item.IdText;
        told["touids"] = new JsonArray([.. to.Select(user => (JsonNode)user)]);
        if (toDealer) told["gd"] = "1";
        Tell(told);
    }

    /// <summary>
    /// Takes the price of a gift: from the player's purse, or from his chips here when it is empty. Those of a contest buy
    /// nothing.
    /// </summary>
    public bool Pay(Seat seat, long price)
    {
        if (price == 0 || _server.Players.TryTake(seat.User, "c", price)) return true;
        if (Contest is not null || !Spend(seat, price)) return false;
        AskAgain(seat); // he can raise less now
        return true;
    }
}
