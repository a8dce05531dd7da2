namespace Quillmoor.Server;

/// <summary>
/// The house's own players. They have records like everyone else, come and go through the day, and take part in what others do:
/// any feature lets them begin something (<see cref="NowAndThen"/>) or answer (<see cref="Answer"/>).
/// </summary>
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

            server.Players.ForgetChanges();
        });
    }

    /// <summary>True for a house player who sits at a table or may be asked to one now. About two thirds are about at any time.</summary>
    public bool IsAbout(string user)
    {
        if (!_ids.Contains(user))
        {
            return false;
        }

        long number = long.Parse(user) % 100_000;
        long shift = ((long)_server.Now + number * 1700) / SecondsAbout;
        return (number * 31 + shift) % 3 != 0 || _server.Players.Info(user, "rmid") != "";
    }

    /// <summary>One of those who are about, by chance; null if none suits.</summary>
    public string? Pick(Func<string, bool>? suits = null)
    {
        string[] about = [.. _ids.Where(id => IsAbout(id) && suits?.Invoke(id) != false)];
        return about.Length > 0 ? about[Random.Shared.Next(about.Length)] : null;
    }

    /// <summary>
    /// From now on one of them does something about once in this time: writes on a wall, asks for a buddy, joins a contest. Nobody
    /// does it while no player is there.
    /// </summary>
    public void NowAndThen(TimeSpan pause, Action<string> act) => _server.After(pause * (0.5 + Random.Shared.NextDouble()), () =>
    {
        NowAndThen(pause, act);
        if (_server.Events.IsAnybodyOnline && Pick() is { } player)
        {
            act(player);
        }
    });

    /// <summary>Lets a house player answer an invitation or a message as people do: after some seconds, if he is about then.</summary>
    /// <returns>False for everybody else: he answers himself.</returns>
    public bool Answer(string user, Action answer)
    {
        if (!_ids.Contains(user))
        {
            return false;
        }

        _server.After(TimeSpan.FromSeconds(Random.Shared.Next(4, 15)), () =>
        {
            if (IsAbout(user))
            {
                answer();
            }
        });
        return true;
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
