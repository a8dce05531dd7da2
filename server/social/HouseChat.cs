using System.Text.RegularExpressions;

namespace Quillmoor.Server.Social;

/// <summary>
/// Lets house players talk in a chat, as people do: now and then, one answering the other. Nobody talks to an empty
/// room: who comes back finds what was said meanwhile. The people are those who may say something there at a time.
/// </summary>
sealed class HouseChat(GameServer server, HouseTalk talk, string type, string id, Func<double, IEnumerable<string>> people)
{
    const int MostSaidMeanwhile = 24;

    readonly HouseCircle _circle = new(server, () => Present(server, people(server.Now)), pause: (2.5, 7), quiet: 20);
    readonly Queue<string> _next = [];
    string _speaker = "", _opener = "";
    bool _isAwake;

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
        string text = Uri.UnescapeDataString(entry["m"]?.ToString() ?? ""), asked = entry["f"]!.ToString();
        string? named = Named(text, asked);
        if (named != null && !HousePlayer.IsOne(named))
        {
            return; // he answers himself
        }

        var (answer, isDue) = talk.AnswerTo(text, isInClub: type != FeedRules.Walls);
        _circle.Answer(isDue ? HouseCircle.Always : 0.8, asked, speaker => Say(speaker, answer, asked),
            by: named != null && Present(server, people(server.Now)).Contains(named) ? named : null);
    }

    /// <summary>To whom of those who talk here, or of his buddies, somebody speaks: by the name, or the longest part of it. Null for everybody.</summary>
    string? Named(string text, string by)
    {
        IEnumerable<string> known = server.Feeds.Latest(type, id, 60).Select(entry => entry["f"]!.ToString()).Concat(server.Buddies.Of(by)).Concat(people(server.Now));
        return known.Distinct().FirstOrDefault(user => user != by && server.Players.Info(user, "n").Split(' ').MaxBy(part => part.Length) is { Length: > 2 } name
            && Regex.IsMatch(text, $@"(?<!\p{{L}}){Regex.Escape(name)}(?!\p{{L}})"));
    }

    public void Praise(string winner) => _circle.Answer(_isAwake ? 0.5 : 0, winner, speaker =>
    {
        if (IsHeard)
        {
            Say(speaker, talk.Praise(), winner);
        }
    });

    /// <summary>Those who are about. In a small club that may be nobody: then one looks in.</summary>
    static IEnumerable<string> Present(GameServer server, IEnumerable<string> people)
    {
        string[] all = [.. people], about = [.. all.Where(server.HousePlayers.IsAbout)];
        return about.Length > 0 ? about : all;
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

        if (NextSpeaker(_circle.Pick) is { } speaker)
        {
            Say(speaker, NextLine(speaker));
        }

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
            if (NextSpeaker(suits => people(at).Where(suits).ToArray() is { Length: > 0 } able ? HouseTalk.Pick(able) : null) is { } speaker)
            {
                Say(speaker, NextLine(speaker), at: at);
            }
        }
    }

    /// <summary>Somebody who hasn't just spoken. Whoever began the talk listens until a line is his own; where only two are, he answers.</summary>
    string? NextSpeaker(Func<Func<string, bool>, string?> pick)
    {
        bool isTalking = _next.TryPeek(out string? line) && _opener != _speaker;
        return isTalking && talk.IsOwn(line!) ? _opener : (isTalking ? pick(user => user != _speaker && user != _opener) : null) ?? pick(user => user != _speaker);
    }

    string NextLine(string speaker)
    {
        if (_next.Count == 0)
        {
            _opener = speaker;
            foreach (string line in talk.NextTalk([.. server.Feeds.Latest(type, id, 60).Select(entry => Uri.UnescapeDataString(entry["m"]?.ToString() ?? ""))]))
            {
                _next.Enqueue(line);
            }
        }

        return _next.Dequeue();
    }

    void Say(string speaker, string line, string? to = null, double? at = null)
    {
        _speaker = speaker; // the next line is somebody else's
        string value = talk.ValueIn(line, to == null ? "" : server.Players.Info(to, "n")) ?? "";
        var content = new JsonObject { ["m"] = Uri.EscapeDataString(HouseTalk.Fill(line, value)) };
        if (talk.ReadyLine(line, value) is { } ready) // each game has it in its own language
        {
            content["ln"] = ready;
        }

        server.Feeds.Add(type, id, speaker, content, at);
    }
}
