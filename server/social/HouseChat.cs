namespace Quillmoor.Server.Social;

/// <summary>
/// Lets house players talk to each other in a chat, now and then. Nobody talks to an empty room: who comes back finds what
/// was said meanwhile. Where people write, the house is quiet. Its people are those who may say something there at a time.
/// </summary>
sealed class HouseChat(GameServer server, HouseTalk talk, string type, string id, Func<double, IEnumerable<string>> people)
{
    const int MostSaidMeanwhile = 24, MostRemembered = 300, MostInTalk = 3, SecondsQuiet = 600;

    readonly Queue<string> _next = [];
    List<string> _inTalk = [];
    string _speaker = "";
    bool _isAwake;

    /// <summary>When the house may speak again.</summary>
    double QuietUntil
    {
        get
        {
            if (server.Feeds.Latest(type, id, 1) is not [var last]) return 0;
            var isOfHouse = HousePlayer.IsOne(last["f"]?.ToString() ?? "");
            return server.Feeds.TimeOf(last) + (isOfHouse ? 0 : SecondsQuiet);
        }
    }

    public void Wake()
    {
        if (_isAwake) return;
        _CatchUp();
        _isAwake = true;
        _Later(20, 70, _GoOn);
    }

    void _Later(int least, int most, Action action) => server.After(TimeSpan.FromSeconds(Random.Shared.Next(least, most)), action);

    /// <summary>Says the next line. An answer comes soon, the next talk takes its time.</summary>
    void _GoOn()
    {
        if (!server.Events.IsHeard($"{type}:{id}"))
        {
            _isAwake = false;
            return;
        }
        if (server.Now < QuietUntil) _next.Clear();
        else _Say(people(server.Now).Where(server.HousePlayers.IsAbout), server.Now);
        _Later(_next.Count > 0 ? 6 : 45, _next.Count > 0 ? 25 : 160, _GoOn);
    }

    /// <summary>What was said while nobody looked on.</summary>
    void _CatchUp()
    {
        var last = QuietUntil;
        var first = server.Now - Random.Shared.Next(30, 200);
        var times = new Stack<double>();
        for (var at = first; at > last && times.Count < MostSaidMeanwhile; at -= Random.Shared.Next(60, 900)) times.Push(at);
        foreach (var at in times) _Say(people(at), at);
    }

    void _Say(IEnumerable<string> present, double at)
    {
        string[] others = [.. present.Where(user => user != _speaker)];
        if (others.Length == 0) return;
        if (_next.Count == 0)
        {
            Random.Shared.Shuffle(others);
            _inTalk = [.. others.Append(_speaker).Take(MostInTalk)];
            foreach (var next in talk.NextTalk([.. server.Feeds.Latest(type, id, MostRemembered).Select(Feeds.TextOf)]))
                _next.Enqueue(next);
        }
        var line = _next.Dequeue();
        _speaker = _inTalk.Find(others.Contains) ?? others[0]; // each in turn, as long as he is there
        _inTalk.Remove(_speaker);
        _inTalk.Add(_speaker);
        server.Feeds.Add(type, id, _speaker, new JsonObject { ["m"] = Uri.EscapeDataString(line), ["ln"] = talk.ReadyLine(line) }, at);
    }
}
