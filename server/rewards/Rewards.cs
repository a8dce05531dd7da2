using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Gives what a player claims. Higher leagues get some percent of the chips on top.</summary>
sealed class Rewards(GameServer server)
{
    const long WholePercent = 100;

    /// <param name="user">Who gets it.</param>
    /// <param name="gain">Amounts by currency.</param>
    /// <param name="percentKey">The league's key for this kind of reward, such as "bp_ds"; none gives no bonus.</param>
    /// <returns>What the game shows: "dbup", and "bonus" if there is one.</returns>
    public JsonObject Give(string user, IReadOnlyDictionary<string, long> gain, string? percentKey = null)
    {
        server.Players.Give(user, gain);
        var given = new JsonObject { ["dbup"] = Amounts.ToJson(gain) };
        var percent = percentKey is null ? 0 : PercentOf(user, percentKey);
        var bonus = gain.GetValueOrDefault("c") * percent / WholePercent;
        if (bonus > 0)
        {
            server.Players.Add(user, "c", bonus);
            given["bonus"] = new JsonObject { ["c"] = bonus };
        }
        return given;
    }

    /// <summary>What a player's league puts on top of a kind of reward.</summary>
    public long PercentOf(string user, string percentKey)
    {
        var league = Math.Max(0, server.Players.LeagueOf(user));
        return server.Catalogue.Get("TOURNAMENT_LEAGUES", league.ToString(CultureInfo.InvariantCulture)).Number("C", percentKey);
    }
}
