using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Server;

/// <summary>
/// Checks receipts and credits what was bought, once for each purchase. Without the setting "store" there is no store,
/// and no receipt is good.
/// </summary>
sealed class PurchasesApi
{
    readonly GameServer _server;
    readonly VideoRewards _videos;

    public PurchasesApi(GameServer server, VideoRewards videos)
    {
        (_server, _videos) = (server, videos);
        server.Database.Update("purchases", "ALTER TABLE purchases ADD COLUMN gain TEXT");
        server.Api.Add("purchase/buy", _Buy);
        server.Api.Add("purchase/buy_ios", _Buy);
        server.On<PlayerErased>(erased => // a receipt stays used
            server.Database.Execute("UPDATE purchases SET player = '', gain = NULL WHERE player = ?1", erased.User));
    }

    Reply _Buy(Call call)
    {
        if (call.Object("receipt") is not { } receipt || !_IsGenuine(receipt)) return Reply.Error("inv");
        var (purchase, product) = (receipt["TransactionID"]!.ToString(), receipt["ProductId"]!.ToString());
        if (_server.Database.Get<string>("SELECT player FROM purchases WHERE id = ?1", purchase) is { } buyer)
        {
            if (buyer != call.User) return Reply.Error("inv");

            // he has it already, but may not have heard of it
            var known = _server.Database.Get<string>("SELECT gain FROM purchases WHERE id = ?1", purchase);
            return Reply.Ok().With("_ofcl", Json.Object(known ?? ""));
        }
        if (_server.Catalogue.Group("INAPP_PURCHASES").FirstOrDefault(item => item.Text("C", "prid") == product) is not { } pack)
            return Reply.Error("nf");
        var gain = _Credit(call.User, pack, Payment.Read(receipt, _server.Now));
        _server.Database.Execute(
            "INSERT INTO purchases (id, player, item, at, gain) VALUES (?1, ?2, ?3, ?4, ?5)",
            purchase, call.User, pack.Id, (long)_server.Now, gain.ToJsonString());
        return Reply.Ok().With("_ofcl", gain);
    }

    bool _IsGenuine(JsonObject receipt)
    {
        if (_server.Deployment.Get("store") == "" || receipt["Store"]?.ToString() != "trial") return false;
        var signed = $"trial:{receipt["TransactionID"]}:{receipt["ProductId"]}{Payment.TextOf(receipt)}";
        var key = Encoding.ASCII.GetBytes(_server.Deployment.SigningKey);
        return receipt["Signature"]?.ToString() is { } signature
            && Logins.IsSame(HMACSHA256.HashData(key, Encoding.ASCII.GetBytes(signed)), signature);
    }

    /// <returns>What the player has got: "dbup", and "bonus" for what the day has added to a piggy bank.</returns>
    JsonObject _Credit(string user, CatalogueItem pack, Payment payment)
    {
        var players = _server.Players;
        var first = _FirstBonus(user);
        if (pack == _server.PiggyBanks.Pack)
        {
            _Count(user, pack);
            return _WithTokens(user, _server.PiggyBanks.Open(user, payment.At), first);
        }
        if (pack.Number("C", "td") is > 0 and var seconds)
        {
            // rewards without videos; what is left of an earlier pack isn't lost
            players.Set(user, Part.Info, "tsna", Math.Max((long)_server.Now, players.Number(user, Part.Info, "tsna")) + seconds);
            _videos.Restart(user);
            _Count(user, pack);
            return _WithTokens(user, [], first);
        }
        var content = pack.Amounts("OB", "dbup");
        var gain = content.Where(entry => entry.Key != "npo").ToDictionary();
        gain["sc"] = content["sc"] + _Bonus(user, pack, payment);
        players.Give(user, gain);
        _Count(user, pack);
        players.Set(user, Part.Info, "lpt", (long)_server.Now);
        players.Set(user, Part.Stats, "npo", content["sc"] / 10); // for the next one, if it follows soon
        var offers = _server.Catalogue.Group("LEVEL_UP_OFFERS").Concat(_server.Catalogue.Group("SALES"));
        foreach (var offer in offers.Where(offer => offer.Text("C", "liap") == pack.Key))
        {
            // it is over for him; one for everybody comes back with another end
            players.Set(user, Part.Offers, offer.IdText, Math.Max(1, offer.Number("C", "vt")));
        }
        return new JsonObject { ["dbup"] = Amounts.ToJson(gain) };
    }

    /// <summary>How often he has bought something, and for how much: in dollars, as all prices end just below one.</summary>
    void _Count(string user, CatalogueItem pack)
    {
        var price = decimal.Parse(pack.Entries("OB", "dbue").GetValueOrDefault("rm", "0"), CultureInfo.InvariantCulture);
        _server.Players.Add(user, "prc", 1);
        _server.Players.Add(user, "prv", (long)Math.Round(-price));
    }

    /// <summary>The tokens that come on top of whatever a player buys first.</summary>
    long _FirstBonus(string user) => _server.Players.Stat(user, "prc") == 0 ? _server.Catalogue.Number("FPOFR") : 0;

    JsonObject _WithTokens(string user, JsonObject gain, long tokens)
    {
        if (tokens > 0)
        {
            _server.Players.Add(user, "sc", tokens);
            gain["dbup"] ??= new JsonObject();
            gain["dbup"]!["sc"] = tokens;
        }
        return gain;
    }

    /// <summary>The extra tokens of a first or a soon repeated purchase, those of a sale, and those of the player's league.</summary>
    long _Bonus(string user, CatalogueItem pack, Payment payment)
    {
        var players = _server.Players;
        var catalogue = _server.Catalogue;
        var isSoon = payment.At < players.Number(user, Part.Info, "lpt") + catalogue.Number("NPOD");
        var repeated = isSoon ? Math.Min(pack.Amounts("OB", "dbup").GetValueOrDefault("npo"), players.Stat(user, "npo")) : 0;
        decimal percent = _server.Rewards.PercentOf(user, "bp_iap");
        var isSale = catalogue.Get(payment.Sale) is { Group: "SALES" }
            || catalogue.Group("SALES").FirstOrDefault(sale => sale.Name == catalogue.Setting("CSN"))?.Number("C", "vt") >= _server.Now;
        var sale = isSale ? pack.Amounts("OB", "dbupe").GetValueOrDefault("sc") : 0;
        return _FirstBonus(user) + repeated + sale + (long)Math.Ceiling(percent * pack.Amounts("OB", "dbup")["sc"] / 100);
    }

    /// <summary>What held when the player paid. The receipt may come a day later, and he gets what he was promised.</summary>
    /// <param name="At">When it was.</param>
    /// <param name="Sale">The sale that ran, or "".</param>
    readonly record struct Payment(double At, string Sale)
    {
        const string Time = "PurchaseDate", InSale = "Sale";

        public static Payment Read(JsonObject receipt, double now) =>
            new(long.TryParse(receipt[Time]?.ToString(), out var at) && at < now ? at : now, receipt[InSale]?.ToString() ?? "");

        /// <summary>Its part of what is signed.</summary>
        public static string TextOf(JsonObject receipt) => receipt[Time] is null ? "" : $":{receipt[Time]}:{receipt[InSale]}";
    }
}
