namespace Quillmoor.Server;

/// <summary>
/// The house's own players. They have records like everyone else, come and go through the day, and take part in what others do:
/// any feature lets them begin something (<see cref="NowAndThen"/>) or answer (<see cref="Answer"/>).
/// </summary>
public sealed class HousePlayers
{
    const int SecondsAbout = 3 * 3600;

    /// <summary>So long they take to answer, in seconds.</summary>
    const double LeastPause = 4, MostPause = 15;

    readonly GameServer _server;
    readonly HashSet<string> _ids;
    readonly HouseRecords _records;

    internal HousePlayers(GameServer server)
    {
        _server = server;
        _ids = [.. server.Catalogue.HousePlayers.Select(player => player.Id)];
        _records = new HouseRecords(server);
        server.Run(() =>
        {
            foreach (var id in _ids.Where(id => !server.Players.Exists(id))) _records.Make(id);
            foreach (var id in _ids.Where(id => server.Players.Info(id, "mcd") == ""))
                server.Players.Set(id, Part.Info, "mcd", server.Buddies.NewCode());
            server.Players.ForgetChanges();
        });
    }

    /// <summary>True for a house player who sits at a table or may be asked to one now. About two thirds are about at any time.</summary>
    public bool IsAbout(string user)
    {
        if (!_ids.Contains(user)) return false;
        var number = long.Parse(user) % 100_000;
        var shift = ((long)_server.Now + number * 1700) / SecondsAbout;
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
            _server.Players.NoteSeen(player);
            act(player);
        }
    });

    /// <summary>Lets a house player answer an invitation or a message as people do: after some seconds, if he is about then.</summary>
    /// <returns>False for everybody else: he answers himself.</returns>
    public bool Answer(string user, Action answer)
    {
        if (!_ids.Contains(user)) return false;
        if (!IsAbout(user)) return true;
        var pause = TimeSpan.FromSeconds(LeastPause + Random.Shared.NextDouble() * (MostPause - LeastPause));
        _server.AfterOrAtEnd(pause, () =>
        {
            if (IsAbout(user))
            {
                _server.Players.NoteSeen(user);
                answer();
            }
        });
        return true;
    }

    /// <summary>
    /// Players for the events that need dozens of them. They sit at no other tables and have time at any hour. Each is
    /// made when he is first needed.
    /// </summary>
    public string Visitor(int number)
    {
        var id = HousePlayer.IdOf(number);
        if (!_server.Players.Exists(id)) _records.Make(id);
        return id;
    }
}
