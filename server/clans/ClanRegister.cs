using System.Globalization;
using Quillmoor.Server.Competitions;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Clans;

/// <summary>All clubs: who is in them, and how far they have come. Members hear of each change at once.</summary>
public sealed partial class ClanRegister
{
    readonly GameServer _server;
    readonly HashSet<string> _earning = [];

    internal ClanRegister(GameServer server)
    {
        _server = server;
        server.Database.Update("clubs", """
            CREATE TABLE clans (
                id TEXT PRIMARY KEY, name TEXT UNIQUE, code INTEGER NOT NULL UNIQUE, info TEXT NOT NULL, stats TEXT NOT NULL) WITHOUT ROWID;
            CREATE TABLE clan_members (
                player TEXT PRIMARY KEY, clan TEXT NOT NULL, rank INTEGER NOT NULL, tag TEXT NOT NULL, since INTEGER NOT NULL,
                week INTEGER NOT NULL, points INTEGER NOT NULL) WITHOUT ROWID;
            CREATE INDEX members_of_clan ON clan_members (clan);
            CREATE TABLE clan_requests (clan TEXT, player TEXT, at INTEGER NOT NULL, PRIMARY KEY (clan, player)) WITHOUT ROWID;
            """, """
            ALTER TABLE clan_members ADD COLUMN wc INTEGER NOT NULL DEFAULT 0;
            ALTER TABLE clan_members ADD COLUMN wc_sng INTEGER NOT NULL DEFAULT 0;
            ALTER TABLE clan_members ADD COLUMN wc_shdw INTEGER NOT NULL DEFAULT 0;
            """,
            "DELETE FROM feeds WHERE type IN ('clan_messages', 'clan_comments') AND id IN (SELECT id FROM clans WHERE name IS NULL)");
        Weeks = new ClanWeeks(server, this);
        server.Tournaments.Turned += Weeks.Check;
        server.On<HandPlayed>(_Earn);
        server.On<PlayerErased>(erased => _ForgetRequests(erased.User));
        server.SigningIn += (user, reply) =>
        {
            if (Of(user) is { } member) AddOwn(reply, user, Find(member.Clan)!);
        };
        server.Api.Answered += (_, reply) => NameClansOf(reply.Json, "_cldata");
        server.Events.Sending += (name, message) => NameClansOf(message, name == "room_update" ? "_lsci" : "_cldata");
        _ = new ClansApi(server, this);
        _ = new ClanEdits(server, this);
        _ = new ClanWords(server, this);
        _ = new HouseClans(server, this);
    }

    /// <summary>How the clubs stand in the tournaments.</summary>
    internal ClanWeeks Weeks { get; }

    public int MostMembers => (int)_server.Catalogue.Number("CLMMC");

    /// <summary>A club, or null if there never was one with this id.</summary>
    public Clan? Find(string id) => _Read("id = ?1", id).FirstOrDefault();

    public Clan? FindByCode(long code) => _Read("code = ?1", code).FirstOrDefault();

    /// <summary>All clubs that somebody is in.</summary>
    public List<Clan> All() => _Read("name IS NOT NULL");

    /// <summary>A player's place in his club, or null if he is in none.</summary>
    public ClanMember? Of(string user) => _ReadMembers("player = ?1", user).FirstOrDefault();

    /// <summary>The members, the highest first.</summary>
    public List<ClanMember> Members(string clan) => _ReadMembers("clan = ?1 ORDER BY rank DESC, since, player", clan);

    public long CountMembers(string clan) => _server.Database.Get<long>("SELECT count(*) FROM clan_members WHERE clan = ?1", clan);

    /// <summary>Founds a club. Its founder leads it.</summary>
    /// <param name="name">What it is called.</param>
    /// <param name="founder">Who leads it.</param>
    /// <param name="at">When it was; now if nothing is said.</param>
    /// <returns>None if the name is taken.</returns>
    public Clan? Create(string name, string founder, long? at = null)
    {
        if (IsTaken(name)) return null;
        long code;
        do
        {
            code = Random.Shared.NextInt64(100_000, 1_000_000);
        }
        while (FindByCode(code) is not null);
        var clan = new Clan(Guid.NewGuid().ToString("N"), new JsonObject
        {
            ["n"] = name, ["cc"] = "none", ["tg"] = "", ["avh"] = _server.Catalogue.Get("CLAN_AVATAR", "DEFAULT").Key, ["avf"] = "",
            ["tc"] = at ?? (long)_server.Now, ["clcd"] = code, ["c_rq"] = 0L, ["lg_rq"] = 0L, ["rm"] = "0",
        }, new JsonObject { ["clxp"] = 0L, ["cllv"] = 1L, ["week"] = Weeks.Now - 1 });
        _server.Database.Execute("INSERT INTO clans (id, name, code, info, stats) VALUES (?1, ?2, ?3, ?4, ?5)",
            clan.Id, Names.Key(name), code, clan.Info.ToJsonString(), clan.Stats.ToJsonString());
        Add(clan, founder, ClanRanks.Leader, at);
        Note(clan.Id, founder, new JsonObject { ["t"] = "clc", ["n"] = name }, at);
        return Find(clan.Id);
    }

    public bool IsTaken(string name, string? by = null) =>
        _server.Database.Get<string>("SELECT id FROM clans WHERE name = ?1", Names.Key(name)) is { } owner && owner != by;

    /// <summary>Keeps a changed club.</summary>
    public void Save(Clan clan)
    {
        _server.Database.Execute("UPDATE clans SET name = ?2, info = ?3, stats = ?4 WHERE id = ?1",
            clan.Id, clan.IsOver ? null : Names.Key(clan.Name), clan.Info.ToJsonString(), clan.Stats.ToJsonString());
        Tell(clan.Id);
    }

    /// <summary>Lets a player in, now or at a time before. His requests to other clubs are gone.</summary>
    public void Add(Clan clan, string user, int rank = ClanRanks.Member, long? at = null)
    {
        var since = at ?? (long)_server.Now;
        _server.Database.Execute(
            "INSERT INTO clan_members (player, clan, rank, tag, since, week, points) VALUES (?1, ?2, ?3, '', ?4, 0, 0)",
            user, clan.Id, rank, since);
        _SetClan(user, clan.Id);
        _ForgetRequests(user);
        Tell(clan.Id);
        _server.Tell(new ClubEntered(user, clan.Id, clan.Name, rank == ClanRanks.Leader, since));
    }

    /// <summary>Takes a member out. The last one ends the club; what it has won with him stays with it.</summary>
    public void Remove(ClanMember member)
    {
        PassTime(); // he has his part of what is won by now
        var clan = Find(member.Clan)!;
        clan.Stats["clxp"] = clan.Stat("clxp") + _Grown(member);
        _Drop(member);
        if (CountMembers(clan.Id) == 0) End(clan);
        else Save(clan);
    }

    /// <summary>
    /// Disbands a club, and what was said in it is gone. Its members hear of that before they are out: nobody has removed them.
    /// </summary>
    public void End(Clan clan)
    {
        // its name is free for others, and can't be mistaken for theirs
        clan.Info["n"] = string.Create(CultureInfo.InvariantCulture, $"{clan.Name}_{(long)_server.Now:0000000000}");
        clan.Info["st"] = "db";
        _server.Database.Execute("DELETE FROM clan_requests WHERE clan = ?1", clan.Id);
        foreach (var words in new[] { FeedRules.ClanChats, FeedRules.ClanWalls }) _server.Feeds.Clear(words, clan.Id);
        Save(clan);
        foreach (var member in Members(clan.Id)) _Drop(member);
    }

    void _Drop(ClanMember member)
    {
        _server.Database.Execute("DELETE FROM clan_members WHERE player = ?1", member.User);
        _SetClan(member.User, "");
        _server.Events.Expel(member.User, $"{FeedRules.ClanChats}:{member.Clan}");
        _server.Events.Expel(member.User, $"{FeedRules.ClanGames}:{member.Clan}");
    }

    /// <summary>Those who sit with him see at once whether they are in one club.</summary>
    void _SetClan(string user, string clan)
    {
        _server.Players.Set(user, Part.Info, "clid", clan);
        _server.Rooms.OfPlayer(user)?.TellRelations();
    }

    /// <summary>Changes rank or tag of a member.</summary>
    public void Change(ClanMember member)
    {
        _server.Database.Execute("UPDATE clan_members SET rank = ?2, tag = ?3 WHERE player = ?1", member.User, member.Rank, member.Tag);
        Tell(member.Clan);
    }

    /// <summary>Those of some people who are in the same club as a player.</summary>
    public string[] FellowsOf(string user, IEnumerable<string> people) =>
        Of(user) is { } member ? [.. people.Where(other => other != user && Of(other)?.Clan == member.Clan)] : [];

    /// <summary>How many of them have another one of their club among them.</summary>
    public int CountFellows(IEnumerable<string> people) => people
        .Select(user => Of(user)?.Clan)
        .OfType<string>()
        .CountBy(clan => clan)
        .Where(clan => clan.Value > 1)
        .Sum(clan => clan.Value);

    /// <summary>What a player learns at a table his club learns, too, and his points in the tournament are its points.</summary>
    void _Earn(HandPlayed hand)
    {
        if (Of(hand.User) is not { } member) return;
        var points = _server.Tournaments.PointsFor(hand);
        Earn(hand.User, hand.Experience, points == 0 ? default : default(Score).With(new Win(_server.Now, (int)points, hand.Mode)));
        if (points > 0 && !HousePlayer.IsOne(hand.User) && Weeks.MayEarn(member.Clan))
        {
            var note = new JsonObject
            {
                ["t"] = "cl_trnmp", ["clid"] = member.Clan, ["p"] = points,
                ["tbid"] = hand.Table.Item.IdText, ["hm"] = _server.Tournaments.IsHeat ? 1 : 0,
            };
            _server.AfterOrAtEnd(hand.Shown, () => Weeks.Note(hand.User, note));
        }
    }

    /// <summary>Lets a player's club have its part of what he has done.</summary>
    /// <param name="user">Who it was.</param>
    /// <param name="experience">What he has learned.</param>
    /// <param name="won">What he has won in the tournament.</param>
    internal void Earn(string user, long experience, Score won = default)
    {
        if (Of(user) is not { } member || experience <= 0 && won.Points == 0) return;
        Weeks.Check(); // before the points of the last one are gone
        if (won.Points > 0 && Weeks.MayEarn(member.Clan))
        {
            var sum = won + (member.Week == Weeks.Now ? member.Won : default);
            _server.Database.Execute("UPDATE clan_members SET week = ?2, points = ?3, wc = ?4, wc_sng = ?5, wc_shdw = ?6 WHERE player = ?1",
                user, Weeks.Now, sum.Points, sum.Wins, sum.SitNGoWins, sum.ShowdownWins);
        }
        _server.Database.Execute(
            "UPDATE clans SET stats = json_set(stats, '$.clxp', json_extract(stats, '$.clxp') + ?2) WHERE id = ?1",
            member.Clan, experience);

        // later, and all hands of that time together: at once it would tell who has won
        if (_earning.Add(member.Clan)) _server.After(TimeSpan.FromSeconds(20), () =>
        {
            _earning.Remove(member.Clan);
            CheckLevel(member.Clan);
            _TellPoints(member.Clan);
        });
    }

    /// <summary>A club that has come far enough reaches its next levels, and everybody in it has something of each.</summary>
    public void CheckLevel(string id)
    {
        if (Find(id) is not { IsOver: false } clan) return;
        for (var level = clan.Stat("cllv") + 1; level <= LevelOf(Experience(clan)); level++)
        {
            clan.Stats["cllv"] = level;
            Save(clan);
            Note(id, "", new JsonObject { ["t"] = "cllvup", ["cllv"] = level });
            var reached = _server.Catalogue.Get("CLAN_LEVELS", $"LEVEL_{Math.Min(level, Levels.Count)}");
            var gift = Amounts.ToJson(reached.Amounts("OLU", "dbup"));
            foreach (var member in Members(id))
                Reward(member.User, new JsonObject { ["t"] = "cllvr", ["cllv"] = level, ["clid"] = id, ["dbup"] = gift.DeepClone() });
        }
    }

    /// <summary>Puts a reward where the player can collect it, and tells him. The house needs none.</summary>
    public void Reward(string user, JsonObject facts, double? at = null)
    {
        if (!HousePlayer.IsOne(user)) _server.Feeds.Rewards.Add(user, FeedRules.ClanRewards, from: "", facts, at);
    }

    /// <summary>Does what the time brings: levels of clubs that went on without anybody, and the end of a week.</summary>
    public void PassTime()
    {
        Weeks.Check();
        All().ForEach(clan => CheckLevel(clan.Id));
    }

    /// <summary>Puts an event into the club's list.</summary>
    public void Note(string clan, string author, JsonObject facts, double? at = null)
    {
        facts["clid"] = clan;
        _server.Feeds.Note(FeedRules.ClanEvents, clan, author, facts, at);
    }

    public long Experience(Clan clan) => clan.Stat("clxp") + Members(clan.Id).Sum(_Grown);

    /// <summary>A club as those see it who aren't in it.</summary>
    public JsonObject Public(Clan clan, bool hasMembers = false)
    {
        var members = Members(clan.Id);
        var experience = Experience(clan);
        var (info, stats) = (clan.Info.DeepClone().AsObject(), clan.Stats.DeepClone().AsObject());
        (stats["clxp"], stats["clmbc"]) = (experience, members.Count);
        stats.Remove("week");
        var told = new JsonObject { ["clid"] = clan.Id, ["info"] = info, ["stats"] = stats };
        if (hasMembers)
        {
            info["trnmstats"] = Weeks.ToJson(members);
            told["members"] = new JsonArray([.. members.Select(member =>
                new JsonObject { ["u"] = member.User, ["r"] = member.Rank, ["tg"] = member.Tag })]);
        }
        return told;
    }

    /// <summary>The members as players, and who of them is about.</summary>
    public IEnumerable<KeyValuePair<string, JsonNode?>> People(string clan)
    {
        string[] users = [.. Members(clan).Select(member => member.User)];
        return [new("_lsui", _server.Players.Public(users)), new("_uonline", _server.Players.Online(users))];
    }

    /// <summary>Adds a player's own club, with all that its members know.</summary>
    public Reply AddOwn(Reply reply, string user, Clan clan)
    {
        var runsIt = Of(user) is { } member && ClanRanks.IsAdmin(member.Rank);
        foreach (var (key, value) in _Own(clan, runsIt)) reply.With(key, value?.DeepClone());
        return reply;
    }

    /// <summary>Tells everybody in a club how it is now.</summary>
    public void Tell(string id)
    {
        if (Find(id) is { } clan) _TellMembers(id, runsIt => _Own(clan, runsIt));
    }

    /// <summary>Tells them only what hands change.</summary>
    void _TellPoints(string id)
    {
        var (clan, place) = (Public(Find(id)!, hasMembers: true), Weeks.PlaceOf(id));
        _TellMembers(id, _ => new JsonObject
        {
            ["_cls"] = clan["stats"]!.DeepClone(),
            ["_cli"] = new JsonObject { ["trnmstats"] = clan["info"]!["trnmstats"]!.DeepClone() },
            ["clanPosition"] = place.DeepClone(),
        });
    }

    /// <summary>Tells those who run a club, and all others in it. Each half hears the same, which is put together once.</summary>
    void _TellMembers(string id, Func<bool, JsonObject> news)
    {
        foreach (var half in Members(id)
            .Where(member => _server.Events.IsOnline(member.User))
            .GroupBy(member => ClanRanks.IsAdmin(member.Rank)))
        {
            var changes = news(half.Key);
            changes["a"] = "changes";
            _server.Events.ToPlayers(half.Select(member => member.User), "user_update", changes);
        }
    }

    /// <summary>Whoever is named in a message may be in a club: it is named there as well.</summary>
    internal void NameClansOf(JsonObject message, string key)
    {
        if (message["_lsui"] is not JsonArray people) return;
        var named = message[key] as JsonArray ?? [];
        HashSet<string> known = [.. named.Concat(message["_cldata_full"] as JsonArray ?? []).Select(clan => clan!["clid"]!.ToString())];
        foreach (var id in people.Select(person => person?["info"]?["clid"]?.ToString() ?? "").Where(id => id != "").ToArray())
        {
            if (known.Add(id) && Find(id) is { } clan) named.Add((JsonNode)Public(clan));
        }
        if (named.Count > 0 && named.Parent is null) message[key] = named;
    }

    JsonObject _Own(Clan clan, bool runsIt)
    {
        var told = Public(clan, hasMembers: true);
        told["blocked"] = new JsonArray([.. FeedRules.Blocked(_server, FeedRules.ClanWalls, clan.Id)]);
        told["rqc"] = runsIt ? Requests(clan.Id).Count : 0;
        told["ask"] = 0; // nobody in it waits any more
        return new JsonObject(People(clan.Id)) { ["_cldata_full"] = new JsonArray(told), ["clanPosition"] = Weeks.PlaceOf(clan.Id) };
    }

    long _Grown(ClanMember member) => ClanWeeks.Grown(member, member.Since, (long)_server.Now);

    IReadOnlyList<CatalogueItem> Levels => _server.Catalogue.Group("CLAN_LEVELS");

    internal long LevelOf(long experience) => 1 + Levels.Count(level => level.Number("C", "xp") < experience);

    List<Clan> _Read(string condition, params object?[] values) => _server.Database.List(
        "SELECT id, info, stats FROM clans WHERE " + condition,
        row => new Clan(row.GetString(0), Json.Object(row.GetString(1))!, Json.Object(row.GetString(2))!), values);

    List<ClanMember> _ReadMembers(string condition, string value) => _server.Database.List(
        "SELECT player, clan, rank, tag, since, week, points, wc, wc_sng, wc_shdw FROM clan_members WHERE " + condition,
        row => new ClanMember(row.GetString(0), row.GetString(1), row.GetInt32(2), row.GetString(3), row.GetInt64(4), row.GetInt64(5))
        {
            Won = new Score(row.GetInt64(6), row.GetInt64(7), row.GetInt64(8), row.GetInt64(9)),
        }, value);
}
