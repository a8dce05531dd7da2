using System.Text.RegularExpressions;

namespace Quillmoor.Server.Social;

/// <summary>What the house players say, and where they talk: in the world chat, where all clubs meet, and in the chats of their own.</summary>
sealed partial class HouseTalk
{
    readonly GameServer _server;
    readonly string _worldChat, _hangout;
    readonly string[][] _talks;
    readonly (string Words, Regex Asked, string[] Answers)[] _answers;
    readonly string[] _wins, _own, _known;
    readonly Dictionary<string, HouseChat> _chats = [];

    /// <summary>The order in which lines were said last, in whatever chat.</summary>
    readonly Dictionary<string, int> _said = [];
    int _saidCount;

    public HouseTalk(GameServer server, Feeds feeds)
    {
        (_server, _worldChat, _hangout) = (server, server.Catalogue.Setting("SHOUTBOX_UID"), server.Catalogue.Setting("CLANSHOUTUID"));
        JsonObject lines = Json.Object(File.ReadAllText(server.TalkFile)) ?? throw new InvalidDataException(server.TalkFile);
        _talks = [.. lines["talks"]!.AsArray().Select(Lines)];
        _answers = [.. lines["answers"]!.AsObject().Select(entry => (entry.Key, Asked(entry.Key.TrimStart('?', ' ')), Lines(entry.Value)))];
        (_wins, _own) = (Lines(lines["wins"]), Lines(lines["own"]));
        _known = server.Catalogue.Get("QUICK_CHAT", "HOUSE").Text("LEN", "v").Split("<br/>");
        TellNews(feeds);
        feeds.Opening += (type, id) => At(type, id)?.Wake();
        feeds.Added += (type, id, entry) =>
        {
            if (!HousePlayer.IsOne(entry["f"]?.ToString() ?? "") && entry["hfou"] == null)
            {
                At(type, id)?.Answer(entry);
            }
        };
        server.On<HandPlayed>(hand =>
        {
            if (WorldNews.IsBig(hand))
            {
                server.After(hand.Shown, () => At(FeedRules.Walls, _worldChat)!.Praise(hand.User));
            }
        });
    }

    /// <summary>Finds whole words. The last answers have none to find: they suit everything.</summary>
    static Regex Asked(string words) => new(words.Length == 0 ? "" : $@"(?<!\p{{L}})({words})(?!\p{{L}})", RegexOptions.IgnoreCase);

    /// <summary>A talk that none of these lines began.</summary>
    public string[] NextTalk(HashSet<string> said)
    {
        string[][] fresh = [.. _talks.Where(talk => !said.Contains(talk[0]))];
        return Freshest(fresh.Length > 0 ? fresh : _talks, talk => talk[0]);
    }

    /// <summary>Whether whoever began the talk says this himself.</summary>
    public bool IsOwn(string line) => _own.Contains(line);

    /// <summary>The answer to what somebody says in a chat, and whether it is one that he waits for: not what suits everything.</summary>
    /// <param name="text">What he says.</param>
    /// <param name="isInClub">All who read it are in a club: nobody there asks from which level he can be in one.</param>
    public (string Line, bool IsDue) AnswerTo(string text, bool isInClub)
    {
        bool isQuestion = Question().IsMatch(text);
        string question = Sentence().Match(text).Value; // what he tells besides may name something else
        var (words, _, answers) = _answers.Where(known => known.Words is ['?', _, ..] && known.Asked.IsMatch(question))
            .Concat(_answers.Where(known => (isQuestion || !known.Words.StartsWith('?')) && known.Asked.IsMatch(text))).First();
        return (Freshest(answers.Where(line => ValueIn(line, "") != null && !(isInClub && line.Contains("{level}"))), line => line), words is not ("" or "?"));
    }

    /// <summary>What stands in the open place of a line: the name of whom it speaks to, or a fact of the game. Null if there is no such fact now.</summary>
    public string? ValueIn(string line, string name) => Place().Match(line).Value switch
    {
        "{level}" => _server.Catalogue.Setting("CLMML"),
        "{hours}" => _server.Tournaments.IsRunning ? $"{Math.Max(2, Math.Ceiling((_server.Tournaments.Week.End - _server.Now) / 3600))}" : null,
        _ => name,
    };

    public static string Fill(string line, string value) => Place().Replace(line, _ => value);

    public string Praise() => Freshest(_wins, line => line);

    /// <summary>What nobody has said for longest: who goes from chat to chat doesn't read the same from others.</summary>
    T Freshest<T>(IEnumerable<T> talks, Func<T, string> lineOf)
    {
        T picked = talks.OrderBy(talk => _said.GetValueOrDefault(lineOf(talk))).ThenBy(_ => Random.Shared.Next()).First();
        _said[lineOf(picked)] = ++_saidCount;
        return picked;
    }

    /// <summary>A line by its number, by which each game finds it in its own language, and what stands in its open place.</summary>
    public string? ReadyLine(string line, string value) => Array.IndexOf(_known, line) is >= 0 and var number ? $"HOUSE:{number}:{value}" : null;

    public static string Pick(string[] lines) => lines[Random.Shared.Next(lines.Length)];

    /// <summary>What is new in the game stands on a wall of its own, each line once. Each game shows it in its own language.</summary>
    void TellNews(Feeds feeds) => _server.Run(() =>
    {
        string[] news = _server.Catalogue.Get("QUICK_CHAT", "NEWS").Text("LEN", "v").Split("<br/>");
        string wall = _server.Catalogue.Setting("RELEASE_NOTES_UID");
        HashSet<string> told = [.. feeds.Latest(FeedRules.Walls, wall, news.Length + 1).Select(entry => Uri.UnescapeDataString(entry["m"]?.ToString() ?? ""))];
        foreach (var (number, line) in news.Index().Where(line => !told.Contains(line.Item)))
        {
            feeds.Add(FeedRules.Walls, wall, wall, new JsonObject { ["m"] = Uri.EscapeDataString(line), ["ln"] = $"NEWS:{number}" });
        }
    });

    static string[] Lines(JsonNode? lines) => [.. lines!.AsArray().Select(line => line!.ToString())];

    /// <summary>The chat that a feed is, or null if no house players talk there.</summary>
    HouseChat? At(string type, string id)
    {
        Func<double, IEnumerable<string>>? people = type switch
        {
            FeedRules.Walls when id == _worldChat || id == _hangout => _ => _server.Catalogue.HousePlayers.Select(player => player.Id),
            FeedRules.ClanTournamentTalk when id == _server.Tournaments.Week.Id => _ => _server.Catalogue.HousePlayers.Select(player => player.Id).Where(user => _server.Clans.Of(user) != null),
            FeedRules.ClanChats => at => _server.Clans.Members(id).Where(member => member.Since <= at).Select(member => member.User).Where(HousePlayer.IsOne),
            _ => null,
        };
        if (people != null && !_chats.ContainsKey(type + id))
        {
            _chats.Add(type + id, new HouseChat(_server, this, type, id, people));
        }

        return people == null ? null : _chats[type + id];
    }

    [GeneratedRegex(@"[?]|^\W*((hello|hi|hey|hallo|and|und|so|ok)\b\W*)?(how|(please )?help|looking for|(i|we) don.t (understand|know|get)|what(?! an?\b)|when|where|who|which|why|can|could|does|is there|any(one|body)|wie (?!schön|toll)|was (ist|sind|macht|kostet|schlägt|bringt)|wann|wo|woher|wofür|wer|welche[rsn]?|warum|gibt es|kann|jemand)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Question();

    [GeneratedRegex(@"[^.!?]+\?")]
    private static partial Regex Sentence();

    [GeneratedRegex(@"\{\w+\}")]
    private static partial Regex Place();
}
