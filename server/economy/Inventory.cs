using System.Globalization;

namespace Quillmoor.Server;

/// <summary>What players own: rings and trophies for their ranks, outfits for dealers, tables. They show one of each kind.</summary>
public sealed class Inventory
{
    static readonly HashSet<string> _shown = ["r", "t", "dc", "pt"];

    readonly GameServer _server;
    readonly Players _players;

    internal Inventory(GameServer server)
    {
        (_server, _players) = (server, server.Players);
        server.Api.Add("inventory/buy", _Buy);
        server.Api.Add("inventory/showcase", _Showcase);
    }

    /// <summary>Gives the ring or trophy that a rank in a contest earns, at once.</summary>
    /// <returns>What he got, or null if the rank earns none.</returns>
    /// <inheritdoc cref="PrizeOf"/>
    public CatalogueItem? Award(string user, CatalogueItem contest, string list, int rank)
    {
        var won = PrizeOf(contest, list, rank);
        if (won is not null) _players.GiveItem(user, won.Id);
        return won;
    }

    /// <summary>The ring or trophy that a rank in a contest earns, or null.</summary>
    /// <param name="contest">The item that lists them, each with the last rank that earns it.</param>
    /// <param name="list">The list's key: "dbiu" of a tournament, "bw_dbiu" or "hw_dbiu" of a season.</param>
    /// <param name="rank">From 1.</param>
    public CatalogueItem? PrizeOf(CatalogueItem contest, string list, long rank)
    {
        var won = contest.Entries("OW", list)
            .Select(entry => (entry.Key, Last: int.Parse(entry.Value.AsSpan(1), CultureInfo.InvariantCulture)))
            .Where(entry => rank >= 1 && rank <= entry.Last)
            .OrderBy(entry => entry.Last)
            .Select(entry => entry.Key).FirstOrDefault();
        return won is null ? null : _server.Catalogue.Get(won);
    }

    Reply _Buy(Call call)
    {
        if (_server.Catalogue.Get(call.Number("iid") ?? 0) is not { } item || item.Number("C", "buy") != 1 || call.Text("c") != "1")
            return Reply.Error("inbi");
        if (_IsOpen(call.User, item)) return Reply.Error("idup");
        if (item.Number("C", "vt") is > 0 and var end && end < _server.Now) return Reply.Error("rdne");
        var price = item.Amounts("OB", "dbue");
        if (_players.Missing(call.User, price) is { } currency) return Reply.NotEnough(currency);
        _players.Give(call.User, price);
        _players.GiveItem(call.User, item.Id);
        return Reply.Ok().With("_inuse", new JsonObject { ["dbue"] = Amounts.ToJson(price) });
    }

    Reply _Showcase(Call call)
    {
        if (_server.Catalogue.Get(call.Number("iid") ?? 0) is not { } item
            || !_shown.Contains(item.Text("C", "ign"))
            || !_IsOpen(call.User, item))
        {
            return Reply.Error("inbi");
        }
        var shown = _players.Get(call.User, Part.Info, "inv_sh") as JsonObject ?? [];
        shown[item.Text("C", "ign")] = item.IdText;
        _players.Set(call.User, Part.Info, "inv_sh", shown);
        _TellGuests(call.User, shown);
        return Reply.Ok();
    }

    /// <summary>At a private table the host's choice holds for all.</summary>
    void _TellGuests(string host, JsonObject shown)
    {
        var look = Json.Map(new[] { "pt", "dc" }.Where(shown.ContainsKey), kind => kind, kind => shown[kind]?.DeepClone());
        _server.Rooms.All.FirstOrDefault(room => room.IsOpenTableOf(host))?.Tell(new JsonObject { ["a"] = "inv_sh", ["inv_sh"] = look });
    }

    /// <summary>Whether the player has the item, or has reached the level that opens it to everybody.</summary>
    bool _IsOpen(string user, CatalogueItem item) =>
        _Count(user, item) > 0 || item.Number("C", "lrq") is > 0 and var level && _players.LevelOf(user) >= level;

    long _Count(string user, CatalogueItem item) => _players.Number(user, Part.Inventory, item.IdText);
}
