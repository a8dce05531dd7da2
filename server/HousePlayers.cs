namespace Quillmoor.Server;

/// <summary>The house's own players. They have records like everyone else, and come and go through the day.</summary>
public sealed class HousePlayers
{
    const int SecondsAbout = 3 * 3600;

    readonly GameServer _server;
    readonly HashSet<string> _ids;

    internal HousePlayers(GameServer server)
    {
        _server = server;
        _ids = [.. server.Catalogue.HousePlayers.Select(player => player.Id)];
        server.Run(() =>
        {
            foreach (HousePlayer player in server.Catalogue.HousePlayers.Where(player => !server.Players.Exists(player.Id)))
            {
                Create(player);
            }

            foreach (string id in _ids.Where(id => server.Players.Info(id, "mcd") == ""))
            {
                server.Players.Set(id, Part.Info, "mcd", server.Buddies.NewCode());
            }

            server.Players.ForgetChanges();
        });
    }

    /// <summary>True for a player of the house.</summary>
    public bool IsOne(string user) => _ids.Contains(user);

    /// <summary>One of them was asked something, and answers like people do: a few seconds later.</summary>
    internal void Consider(Action answer) => _server.After(TimeSpan.FromSeconds(2 + (4 * Random.Shared.NextDouble())), answer);

    /// <summary>True for a house player who sits at a table or may be asked to one now. About two thirds are about at any time.</summary>
    public bool IsAbout(string user)
    {
        if (!_ids.Contains(user))
        {
            return false;
        }

        long number = long.Parse(user["npc:".Length..]);
        long shift = ((long)_server.Now + number * 1700) / SecondsAbout;
        return (number * 31 + shift) % 3 != 0 || _server.Players.Info(user, "rmid") != "";
    }

    /// <summary>Each has a past of his own, the same on every machine.</summary>
    void Create(HousePlayer player)
    {
        var past = new Random((int)player.Item.Id);
        long level = 3 + (long)(Math.Pow(past.NextDouble(), 2) * 57), hands = level * level * past.Next(20, 40), now = (long)_server.Now;
        _server.Players.Create(player.Id);
        _server.Players.TryName(player.Id, player.Name);
        SetAll(Part.Info, new JsonObject
        {
            ["avh"] = player.Face.Key, ["avf"] = "", ["tg"] = player.Item.Text("LEN", "d"), ["cc"] = player.Item.Text("C", "cc"), ["rmid"] = "", ["clid"] = "",
            ["trnmdv"] = "", ["trnmlg"] = Math.Min(4, level / 12), ["tj"] = now - past.Next(30, 900) * 86_400L, ["tla"] = now,
        });
        SetAll(Part.Stats, new JsonObject
        {
            ["l"] = level, ["xp"] = 25 * level * (level - 1), ["c"] = level * level * past.Next(20, 200) * 100, ["sc"] = past.Next(5, 200),
            ["hpc"] = hands, ["wc"] = hands * past.Next(14, 26) / 100, ["bw"] = level * level * past.Next(50, 500) * 10, ["wstr"] = past.Next(0, 4),
            ["pdc"] = past.Next(20, 300), ["lc"] = past.Next(0, 120), ["sng_c"] = hands / 60, ["sng_wc"] = hands / 300,
        });

        void SetAll(Part part, JsonObject values)
        {
            foreach (var (key, value) in values)
            {
                _server.Players.Set(player.Id, part, key, value);
            }
        }
    }
}
