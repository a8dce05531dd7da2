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

    public PurchasesApi(GameServer server)
    {
        _server = server;
        server.Api.Add("purchase/buy", Buy);
        server.Api.Add("purchase/buy_ios", Buy);
    }

    Reply Buy(Call call)
    {
        if (call.Object("receipt") is not { } receipt || !IsGenuine(receipt))
        {
            return Reply.Error("inv");
        }

        string purchase = receipt["TransactionID"]!.ToString(), product = receipt["ProductId"]!.ToString();
        if (_server.Database.Get<string>("SELECT player FROM purchases WHERE id = ?1", purchase) is { } buyer)
        {
            return buyer == call.User ? Reply.Ok() : Reply.Error("inv"); // he has it already
        }

        // rewards without videos are not sold yet
        if (_server.Catalogue.Group("INAPP_PURCHASES").FirstOrDefault(item => item.Text("C", "prid") == product) is not { } pack || pack.Entries("OB", "dbup").Count == 0)
        {
            return Reply.Error("nf");
        }

        _server.Database.Execute("INSERT INTO purchases (id, player, item, at) VALUES (?1, ?2, ?3, ?4)", purchase, call.User, pack.Id, (long)_server.Now);
        Credit(call.User, pack);
        return Reply.Ok();
    }

    bool IsGenuine(JsonObject receipt)
    {
        if (_server.Deployment.Get("store") == "" || receipt["Store"]?.ToString() != "trial")
        {
            return false;
        }

        byte[] key = Encoding.ASCII.GetBytes(_server.Deployment.SigningKey), text = Encoding.ASCII.GetBytes($"trial:{receipt["TransactionID"]}:{receipt["ProductId"]}");
        return receipt["Signature"]?.ToString() is { } signature
            && CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(signature), Encoding.ASCII.GetBytes(Convert.ToHexStringLower(HMACSHA256.HashData(key, text))));
    }

    void Credit(string user, CatalogueItem pack)
    {
        Players players = _server.Players;
        if (pack == _server.PiggyBanks.Pack)
        {
            _server.PiggyBanks.Open(user);
            players.Add(user, "prc", 1);
            return;
        }

        IReadOnlyDictionary<string, long> content = pack.Amounts("OB", "dbup");
        long tokens = content["sc"] + Bonus(user, pack);
        players.Give(user, content.Where(entry => entry.Key is not ("npo" or "sc")).Append(KeyValuePair.Create("sc", tokens)));
        players.Add(user, "prc", 1);
        players.Set(user, Part.Info, "lpt", (long)_server.Now);
        players.Set(user, Part.Stats, "npo", content["sc"] / 10); // for the next one, if it follows soon
        foreach (CatalogueItem offer in _server.Catalogue.Group("LEVEL_UP_OFFERS").Concat(_server.Catalogue.Group("SALES")).Where(offer => offer.Text("C", "liap") == pack.Key))
        {
            // it is over for him; one for everybody comes back with another end
            players.Set(user, Part.Offers, offer.Id.ToString(), Math.Max(1, offer.Number("C", "vt")));
        }
    }

    /// <summary>The extra tokens of a first or a soon repeated purchase, and those of the player's league.</summary>
    long Bonus(string user, CatalogueItem pack)
    {
        Players players = _server.Players;
        Catalogue catalogue = _server.Catalogue;
        long first = players.Stat(user, "prc") == 0 ? catalogue.Number("FPOFR") : 0;
        bool isSoon = _server.Now < players.Number(user, Part.Info, "lpt") + catalogue.Number("NPOD");
        long repeated = isSoon ? Math.Min(pack.Amounts("OB", "dbup").GetValueOrDefault("npo"), players.Stat(user, "npo")) : 0;
        decimal percent = catalogue.Get("TOURNAMENT_LEAGUES", Math.Max(0, players.Number(user, Part.Info, "trnmlg")).ToString()).Number("C", "bp_iap");
        return first + repeated + (long)Math.Ceiling(percent * pack.Amounts("OB", "dbup")["sc"] / 100);
    }
}
