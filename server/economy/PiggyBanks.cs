using System.Globalization;

namespace Quillmoor.Server;

/// <summary>Each hand puts something into a player's piggy bank, until it is full. Who opens it gets a larger one.</summary>
sealed class PiggyBanks
{
    const int HandsToFill = 100;

    readonly GameServer _server;

    public PiggyBanks(GameServer server)
    {
        _server = server;
        server.On<HandPlayed>(hand => _Save(hand.User));
    }

    /// <summary>The pack that opens the bank.</summary>
    public CatalogueItem Pack => _server.Catalogue.Get("INAPP_PURCHASES", "PACK_1_PIGGY_BANK");

    void _Save(string user)
    {
        var (capacity, saved) = (_Capacity(user), _server.Players.Stat(user, "pggy"));
        if (saved < capacity) _server.Players.Set(user, Part.Stats, "pggy", Math.Min(capacity, saved + capacity / HandsToFill));
    }

    /// <summary>Gives the player his chips, on some days more than there were.</summary>
    /// <param name="user">Whose it is.</param>
    /// <param name="at">When he paid for it, which may have been on another day.</param>
    /// <returns>What was saved as "dbup", and what the day has added as "bonus".</returns>
    public JsonObject Open(string user, double at)
    {
        var saved = _server.Players.Stat(user, "pggy");
        var bonus = (long)(saved * (_FactorAt(at) - 1));
        _server.Players.Add(user, "c", saved + bonus);
        _server.Players.Set(user, Part.Stats, "pggy", 0);
        _server.Players.Add(user, "pggypc", 1);
        var gain = new JsonObject { ["dbup"] = new JsonObject { ["c"] = saved } };
        if (bonus > 0) gain["bonus"] = new JsonObject { ["c"] = bonus };
        return gain;
    }

    long _Capacity(string user)
    {
        long[] rule = [.. Pack.Entries("OB", "dbup")["c"].Split('x').Select(long.Parse)];
        return rule[0] + rule[1] * Math.Min(_server.Catalogue.Number("PGGYML"), _server.Players.Stat(user, "pggypc"));
    }

    decimal _FactorAt(double time)
    {
        var weekday = DateTimeOffset.FromUnixTimeSeconds((long)time).DayOfWeek.ToString().ToLowerInvariant() + "=";
        var days = _server.Catalogue.Setting("PGGYRM").Split(',');
        var entry = days.FirstOrDefault(day => day.StartsWith(weekday, StringComparison.Ordinal));
        return entry is null ? 1 : decimal.Parse(entry[weekday.Length..], CultureInfo.InvariantCulture);
    }
}
