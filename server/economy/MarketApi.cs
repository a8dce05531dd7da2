/*
 * Answers inventory/buy_deal by exchanging a deal's price for its gain, as many times as the
 * player asks.
 */
namespace Quillmoor.Server;

/// <summary>Sells chips for VIP tokens.</summary>
sealed class MarketApi
{
    const long MostAtOnce = 1_000_000;

    readonly GameServer _server;

    public MarketApi(GameServer server)
    {
        _server = server;
        server.Api.Add("inventory/buy_deal", _BuyDeal);
    }

    Reply _BuyDeal(Call call)
    {
        // A missing count fails the pattern too, so it is refused like 0.
        if (_server.Catalogue.Get(call.Number("iid") ?? 0) is not { Group: "DEALS" } deal
            || call.Number("c") is not (>= 1 and <= MostAtOnce and var count))
        {
            return Reply.Error("inbi");
        }
        // Both go through Give, so a price is negative: -5 for one deal becomes -15 for three.
        var (price, gain) = (_Times(count, deal.Amounts("OB", "dbue")), _Times(count, deal.Amounts("OB", "dbup")));
        // Checked for the whole count before either Give, so a refusal changes nothing.
        if (_server.Players.Missing(call.User, price) is { } currency) return Reply.NotEnough(currency);
        _server.Players.Give(call.User, price);
        _server.Players.Give(call.User, gain);
        return Reply.Ok().With("_inuse", new JsonObject { ["dbup"] = Amounts.ToJson(gain), ["dbue"] = Amounts.ToJson(price) });
    }

    static Dictionary<string, long> _Times(long count, IReadOnlyDictionary<string, long> amounts) =>
        amounts.ToDictionary(entry => entry.Key, entry => entry.Value * count);
}
