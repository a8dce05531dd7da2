namespace Quillmoor.Server.Social;

/// <summary>
/// Lets house players talk in a chat, as people do: now and then, one answering the other. Nobody talks to an empty
/// room: who comes back finds what was said meanwhile. The people are those who may say something there.
/// </summary>
sealed class HouseChat(GameServer server, HouseTalk talk, string type, string id, Func<IEnumerable<string>> people)
{
    const int MostSaidMeanwhile = 24;

    readonly Queue<string> _next = [];
    string _speaker = "";
    bool _isAwake;
    double _answeredAt;

    bool IsHeard => server.Events.IsHeard($"{type}:{id}");

    public void Wake()
    {
        if (_isAwake)
        {
            return;
        }

        CatchUp();
        _isAwake = true;
        Later(20, 70, GoOn);
    }

    public void Answer(JsonObject entry)
    {
        if (server.Now - _answeredAt < 20 || Random.Shared.Next(5) == 0)
        {
            return;
        }

        _answeredAt = server.Now;
        string answer = talk.AnswerTo(Uri.UnescapeDataString(entry["m"]?.ToString() ?? ""));
        Later(4, 14, () => Say(answer, entry["f"]!.ToString()));
    }

    public void Praise(string winner)
    {
        if (_isAwake && Random.Shared.Next(2) == 0)
        {
            Later(6, 25, () =>
            {
                if (IsHeard)
                {
                    Say(talk.Praise(), winner);
                }
            });
        }
    }

    void Later(int least, int most, Action action) => server.After(TimeSpan.FromSeconds(Random.Shared.Next(least, most)), action);

    /// <summary>Says the next line. An answer comes soon, the next talk takes its time.</summary>
    void GoOn()
    {
        if (!IsHeard)
        {
            _isAwake = false;
            return;
        }

        Say(NextLine());
        Later(_next.Count > 0 ? 6 : 45, _next.Count > 0 ? 25 : 160, GoOn);
    }

    /// <summary>What was said while nobody looked on.</summary>
    void CatchUp()
    {
        double last = server.Feeds.Latest(type, id, 1) is [var entry] ? (double)entry["t"]! : 0;
        var times = new Stack<double>();
        for (double at = server.Now - Random.Shared.Next(30, 200); at > last + 60 && times.Count < MostSaidMeanwhile; at -= Random.Shared.Next(60, 900))
        {
            times.Push(at);
        }

        foreach (double at in times)
        {
            Say(NextLine(), at: at);
        }
    }

    string NextLine()
    {
        if (_next.Count == 0)
        {
            foreach (string line in talk.NextTalk([.. server.Feeds.Latest(type, id, 60).Select(entry => Uri.UnescapeDataString(entry["m"]?.ToString() ?? ""))]))
            {
                _next.Enqueue(line);
            }
        }

        return _next.Dequeue();
    }

    /// <summary>Somebody who is about says a line, and never the same one twice in a row.</summary>
    void Say(string line, string? to = null, double? at = null)
    {
        string[] about = [.. people().Where(user => user != _speaker && user != to && (at != null || server.HousePlayers.IsAbout(user)))];
        if (about.Length == 0)
        {
            return;
        }

        _speaker = HouseTalk.Pick(about);
        string text = line.Replace("{name}", to == null ? "" : server.Players.Info(to, "n"), StringComparison.Ordinal);
        server.Feeds.Add(type, id, _speaker, new JsonObject { ["m"] = Uri.EscapeDataString(text) }, at);
    }
}
