using System.Text.RegularExpressions;

namespace Quillmoor.Server.Social;

/// <summary>
/// Lets the house players talk in the world chat, as people do: now and then, one answering the other. Nobody talks to
/// an empty room: who comes back finds what was said meanwhile.
/// </summary>
sealed class HouseTalk
{
    const int MostSaidMeanwhile = 24;

    readonly GameServer _server;
    readonly Feeds _feeds;
    readonly string _chat;
    readonly string[][] _talks;
    readonly (Regex Asked, string[] Answers)[] _answers;
    readonly string[] _wins;
    readonly Queue<string> _next = [];
    string _speaker = "";
    bool _isAwake;
    double _answeredAt;

    public HouseTalk(GameServer server, Feeds feeds)
    {
        (_server, _feeds, _chat) = (server, feeds, server.Catalogue.Setting("SHOUTBOX_UID"));
        JsonObject lines = Json.Object(File.ReadAllText(server.TalkFile)) ?? throw new InvalidDataException(server.TalkFile);
        _talks = [.. lines["talks"]!.AsArray().Select(Lines)];
        _answers = [.. lines["answers"]!.AsObject().Select(entry => (new Regex($@"(?<!\p{{L}})({entry.Key})(?!\p{{L}})", RegexOptions.IgnoreCase), Lines(entry.Value)))];
        _wins = Lines(lines["wins"]);
        feeds.Opening += (type, id) =>
        {
            if (IsWorldChat(type, id) && !_isAwake)
            {
                CatchUp();
                _isAwake = true;
                Later(20, 70, GoOn);
            }
        };
        feeds.Added += (type, id, entry) =>
        {
            if (IsWorldChat(type, id) && !HousePlayer.IsOne(entry["f"]!.ToString()) && entry["hfou"] == null)
            {
                Answer(entry);
            }
        };
        server.On<HandPlayed>(hand =>
        {
            if (WorldNews.IsBig(hand) && _isAwake && Random.Shared.Next(2) == 0)
            {
                server.After(hand.Shown, () => Later(6, 25, () =>
                {
                    if (IsHeard)
                    {
                        Say(Pick(_wins), hand.User);
                    }
                }));
            }
        });
    }

    bool IsHeard => _server.Events.IsHeard($"{FeedRules.Walls}:{_chat}");

    static string[] Lines(JsonNode? lines) => [.. lines!.AsArray().Select(line => line!.ToString())];

    static string Pick(string[] lines) => lines[Random.Shared.Next(lines.Length)];

    bool IsWorldChat(string type, string id) => type == FeedRules.Walls && id == _chat;

    void Later(int least, int most, Action action) => _server.After(TimeSpan.FromSeconds(Random.Shared.Next(least, most)), action);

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
        double last = _feeds.Latest(FeedRules.Walls, _chat, 1) is [var entry] ? (double)entry["t"]! : 0;
        var times = new Stack<double>();
        for (double at = _server.Now - Random.Shared.Next(30, 200); at > last + 60 && times.Count < MostSaidMeanwhile; at -= Random.Shared.Next(60, 900))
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
            HashSet<string> said = [.. _feeds.Latest(FeedRules.Walls, _chat, 60).Select(entry => Uri.UnescapeDataString(entry["m"]?.ToString() ?? ""))];
            string[][] fresh = [.. _talks.Where(talk => !said.Contains(talk[0]))];
            foreach (string line in fresh.Length > 0 ? fresh[Random.Shared.Next(fresh.Length)] : _talks[Random.Shared.Next(_talks.Length)])
            {
                _next.Enqueue(line);
            }
        }

        return _next.Dequeue();
    }

    void Answer(JsonObject entry)
    {
        if (_server.Now - _answeredAt < 20 || Random.Shared.Next(5) == 0)
        {
            return;
        }

        _answeredAt = _server.Now;
        string text = Uri.UnescapeDataString(entry["m"]?.ToString() ?? "");
        string answer = Pick(_answers.First(known => known.Asked.IsMatch(text)).Answers);
        Later(4, 14, () => Say(answer, entry["f"]!.ToString()));
    }

    /// <summary>Somebody who is about says a line, and never the same one twice in a row.</summary>
    void Say(string line, string? to = null, double? at = null)
    {
        _speaker = _server.HousePlayers.Pick(id => id != _speaker && id != to)!;
        string text = line.Replace("{name}", to == null ? "" : _server.Players.Info(to, "n"), StringComparison.Ordinal);
        _feeds.Add(FeedRules.Walls, _chat, _speaker, new JsonObject { ["m"] = Uri.EscapeDataString(text) }, at);
    }
}
