namespace Quillmoor.Server.Social;

/// <summary>
/// What the house players say, and where they talk: in the world chat, where all clubs meet, and in the chats of their own.
/// </summary>
sealed class HouseTalk
{
    readonly GameServer _server;
    readonly string[][] _talks;
    readonly Queue<string[]> _lately = [];
    readonly Dictionary<string, HouseChat> _chats = [];

    public HouseTalk(GameServer server, Feeds feeds)
    {
        _server = server;
        var file = JsonNode.Parse(File.ReadAllText(server.TalkFile))!.AsArray();
        _talks = [.. file.Select(talk => talk!.AsArray().Select(line => line!.ToString()).ToArray())];
        Random.Shared.Shuffle(_talks);
        _TellNews(feeds);
        feeds.Opening += (type, id) => _At(type, id)?.Wake();
    }

    /// <summary>The talk that began longest ago in a chat, or never did. What was just said elsewhere isn't repeated.</summary>
    /// <param name="said">The chat's lines, newest first.</param>
    public string[] NextTalk(List<string> said)
    {
        var next = _talks.Except(_lately).MaxBy(talk => (uint)said.IndexOf(talk[0]))!; // -1, never, is the most
        _lately.Enqueue(next);
        if (_lately.Count > _talks.Length / 2) _lately.Dequeue();
        return next;
    }

    /// <summary>A line by its number, by which each game finds it in its own language.</summary>
    public string ReadyLine(string line) => $"HOUSE:{Array.IndexOf(_server.Catalogue.ReadyLines("HOUSE"), line)}";

    /// <summary>What is new in the game stands on a wall of its own, each line once. Each game shows it in its own language.</summary>
    void _TellNews(Feeds feeds) => _server.Run(() =>
    {
        var news = _server.Catalogue.ReadyLines("NEWS");
        var wall = _server.Catalogue.Setting("RELEASE_NOTES_UID");
        HashSet<string> told = [.. feeds.Latest(FeedRules.Walls, wall, news.Length + 1).Select(Feeds.TextOf)];
        foreach (var (number, line) in news.Index().Where(line => !told.Contains(line.Item)))
            feeds.Add(FeedRules.Walls, wall, wall, new JsonObject { ["m"] = Uri.EscapeDataString(line), ["ln"] = $"NEWS:{number}" });
    });

    /// <summary>The chat that a feed is, or null if no house players talk there.</summary>
    HouseChat? _At(string type, string id)
    {
        var house = _server.Catalogue.HousePlayers.Select(player => player.Id);
        Func<double, IEnumerable<string>>? people = type switch
        {
            FeedRules.Walls when _IsMeetingPlace(id) => _ => house,
            FeedRules.ClanTournamentTalk when id == _server.Tournaments.Week.Id =>
                _ => house.Where(user => _server.Clans.Of(user) is not null),
            FeedRules.ClanChats => at => _server.Clans.Members(id)
                .Where(member => member.Since <= at)
                .Select(member => member.User)
                .Where(HousePlayer.IsOne),
            _ => null,
        };
        if (people is not null && !_chats.ContainsKey(type + id)) _chats.Add(type + id, new HouseChat(_server, this, type, id, people));
        return people is null ? null : _chats[type + id];
    }

    /// <summary>The world chat, and the one where all clubs meet.</summary>
    bool _IsMeetingPlace(string wall) =>
        wall == _server.Catalogue.Setting("SHOUTBOX_UID") || wall == _server.Catalogue.Setting("CLANSHOUTUID");
}
