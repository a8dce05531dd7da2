/*
 * Pays out the two offers that players claim directly and refuses them while they are closed. The
 * time of the last claim is kept in the player's offers part under the offer's id; Claim checks
 * it, overwrites it, then gives the gain and any league bonus.
 */
namespace Quillmoor.Server;

/// <summary>Gains that a player may take when they are open to him.</summary>
sealed class OffersApi
{
    static readonly HashSet<string> _claimed = ["WELCOME_BONUS", "ANYTIME_BONUS"];

    readonly GameServer _server;

    public OffersApi(GameServer server)
    {
        _server = server;
        server.Api.Add("offers/claim", Claim);
    }

    Reply Claim(Call call)
    {
        if (_server.Catalogue.Get(call.Number("ofid") ?? 0) is not { Group: "OFFERS" } offer || !_claimed.Contains(offer.Name))
        {
            return Reply.Error("nf");
        }

        Players players = _server.Players;
        string id = offer.Id.ToString(System.Globalization.CultureInfo.InvariantCulture);
        long last = players.Number(call.User, Part.Offers, id), pause = offer.Number("C", "rgi");
        // With a pause of 3600, a claim at 1000 opens the offer again at 4600. Without a pause,
        // any stored time closes it for good.
        if (pause > 0 ? _server.Now < last + pause : last != 0)
        {
            return Reply.Error("inv").With("errin", "claimed");
        }

        players.Set(call.User, Part.Offers, id, (long)_server.Now);
        IReadOnlyDictionary<string, long> gain = offer.Amounts("OC", "dbup");
        players.Give(call.User, gain);
        var claim = new JsonObject { ["dbup"] = Amounts.ToJson(gain) };
        if (offer.Name == "ANYTIME_BONUS" && LeagueBonus(call.User, gain) is { Count: > 0 } bonus)
        {
            players.Give(call.User, bonus);
            claim["bonus"] = Amounts.ToJson(bonus);
        }

        return Reply.Ok().With("_ofcl", claim);
    }

    /// <summary>Players of higher leagues get some percent on top.</summary>
    Dictionary<string, long> LeagueBonus(string user, IReadOnlyDictionary<string, long> gain)
    {
        long percent = _server.Catalogue.Get("TOURNAMENT_LEAGUES", _server.Players.Number(user, Part.Info, "trnmlg").ToString()).Number("C", "bp_ab");
        // Shares are rounded down and those below 1 left out: at 10 percent, 25 brings 2 and 9
        // brings nothing, so the bonus may be empty.
        return gain.Where(entry => entry.Value * percent >= 100).ToDictionary(entry => entry.Key, entry => entry.Value * percent / 100);
    }
}
