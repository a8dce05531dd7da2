using Quillmoor.Server.Social;

namespace Quillmoor.Server.Clans;

/// <summary>
/// Members hear of words in their club, unless they look on. Until one has read of the first, he isn't told of more.
/// What the house has said earlier, and is written down only now that somebody looks, is no news.
/// </summary>
sealed class ClanWords
{
    const int SecondsNew = 10;

    static readonly Dictionary<string, string> _codes = new() { [FeedRules.ClanChats] = "clmsg", [FeedRules.ClanWalls] = "clcmt" };

    readonly GameServer _server;
    readonly ClanRegister _clans;

    public ClanWords(GameServer server, ClanRegister clans)
    {
        (_server, _clans) = (server, clans);
        server.Feeds.Added += (type, clan, entry) =>
        {
            if (_codes.TryGetValue(type, out var code) && entry["hfou"] is null && (long)entry["t"]! > server.Now - SecondsNew)
                _Tell(clan, code, $"{type}:{clan}", entry);
        };
    }

    void _Tell(string clan, string code, string channel, JsonObject entry)
    {
        var author = entry["f"]!.ToString();
        bool IsTold(string user) => user != author && !HousePlayer.IsOne(user)
            && !_server.Events.Hears(user, channel)
            && !_server.Feeds.Notices.IsWaiting(user, code)
            && !FeedRules.IsBlocked(_server, FeedRules.Walls, user, author);
        foreach (var user in _clans.Members(clan).Select(member => member.User).Where(IsTold))
        {
            var facts = Feeds.Quote(code, entry);
            facts["clid"] = clan;
            _server.Feeds.Notices.Add(user, author, facts);
        }
    }
}
