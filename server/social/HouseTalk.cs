namespace Quillmoor.Server.Social;

/// <summary>What the house players say, and where they talk: in the world chat, where all clubs meet, and in the chats of their own.</summary>
sealed class HouseTalk
{
    readonly GameServer _server;
    readonly string _worldChat, _hangout;
    readonly List<string[]> _talks;
    readonly string[] _known;
    readonly Dictionary<string, HouseChat> _chats = [];

    public HouseTalk(GameServer server, Feeds feeds)
    {
        (_server, _worldChat, _hangout) = (server, server.Catalogue.Setting("SHOUTBOX_UID"), server.Catalogue.Setting("CLANSHOUTUID"));
        string[][] talks = [.. JsonNode.Parse(File.ReadAllText(server.TalkFile))!.AsArray().Select(talk => talk!.AsArray().Select(line => line!.ToString()).ToArray())];
        Random.Shared.Shuffle(talks);
        _talks = [.. talks];
        _known = server.Catalogue.Get("QUICK_CHAT", "HOUSE").Text("LEN", "v").Split("<br/>");
        TellNews(feeds);
        feeds.Opening += (type, id) => At(type, id)?.Wake();
    }

    /// <summary>The talk that was held longest ago, in whatever chat, and that none of these lines began.</summary>
    public string[] NextTalk(HashSet<string> said)
    {
        string[] next = _talks.Find(talk => !said.Contains(talk[0])) ?? _talks[0];
        _talks.Remove(next);
        _talks.Add(next);
        return next;
    }

    /// <summary>A line by its number, by which each game finds it in its own language.</summary>
    public string ReadyLine(string line) => $"HOUSE:{Array.IndexOf(_known, line)}";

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
}
