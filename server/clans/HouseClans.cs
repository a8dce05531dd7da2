/*
 * Founds the house's clubs from a content file when the register holds none, and keeps clubs busy
 * with timers afterwards. A request to join reaches _AnswerSoon through the Asked event, or from
 * the stored requests at the start, and is judged only after a delay. _Visit runs in a chain of
 * its own and sends house players to clubs whose leaders are players and online. _Renew brings
 * stored mottos and wall lines up to the present form.
 */
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Clans;

/// <summary>
/// The house players' own clubs. Their leaders answer who asks to join, and house players without a club ask to join
/// those that players have founded.
/// </summary>
sealed class HouseClans
{
    const int MostWaiting = 3;

    readonly GameServer _server;
    readonly ClanRegister _clans;

    public HouseClans(GameServer server, ClanRegister clans)
    {
        (_server, _clans) = (server, clans);
        server.Database.Renew("house clubs", _Renew);
        clans.Asked += (clan, user) => _AnswerSoon(clan.Id, user);
        server.Run(() =>
        {
            // The file is read only while there isn't a single club, so later changes to it don't
            // reach a server that has one.
            if (clans.All().Count == 0)
                _Found(Json.Object(File.ReadAllText(server.ClansFile)) ?? throw new InvalidDataException(server.ClansFile));
            foreach (var clan in clans.All())
                clans.Requests(clan.Id).ForEach(request => _AnswerSoon(clan.Id, request.User)); // from before the server ended
            server.Players.ForgetChanges();
        });
        _Later(15, 60, _Visit);
    }

    /// <summary>
    /// The seconds are whole and the upper bound is exclusive: 12 and 40 give 12 to 39.
    /// </summary>
    void _Later(int least, int most, Action action) => _server.After(TimeSpan.FromSeconds(Random.Shared.Next(least, most)), action);

    /// <summary>The house's clubs have a past: members, a wall, and what happened last.</summary>
    void _Found(JsonObject content)
    {
        // Mixes the ids the same way each time: 1, 2 and 3 give 856, 703 and 550, so they leave
        // the queue as 3, 2, 1.
        var free = new Queue<string>(_server.Catalogue.HousePlayers
            .Select(player => player.Id)
            .OrderBy(id => (long.Parse(id) * 7919) % 1009));
        foreach (var (name, value) in content)
        {
            var about = value!.AsObject();
            // All clubs draw from the one queue, so nobody lands in two; it throws when too few
            // are left. The highest level comes first and becomes the leader, so a club needs at
            // least one member.
            string[] members = [.. Enumerable.Range(0, (int)about["members"]!)
                .Select(_ => free.Dequeue())
                .OrderByDescending(_server.Players.LevelOf)];
            var age = (long)about["days"]! * 86_400;
            var clan = _clans.Create(name, members[0], (long)_server.Now - age)!;
            foreach (var key in new[] { "cc", "c_rq", "lg_rq", "rm" }) clan.Info[key] = about[key]!.DeepClone();
            var motto = about["tg"]!.ToString();
            (clan.Info["tg"], clan.Info["tgln"]) = (Uri.EscapeDataString(motto), _ReadyLine(motto));
            clan.Info["avh"] = _server.Catalogue.Get("CLAN_AVATAR", about["avh"]!.ToString()).Key;
            clan.Stats["clxp"] = about["clxp"]!.DeepClone();
            foreach (var (place, member) in members.Skip(1).Index())
            {
                // Higher levels have joined earlier: in a club 60 days old the second member came
                // 30 days ago, the third 20, the fourth 15.
                var joined = (long)_server.Now - age / (place + 2);
                _clans.Add(clan, member, place == 0 ? ClanRanks.Deputy : place == 1 ? ClanRanks.Manager : ClanRanks.Member, joined);
                _clans.Note(clan.Id, member, new JsonObject { ["t"] = "cljn_auto", ["ou"] = member }, joined);
            }
            clan.Stats["cllv"] = _clans.LevelOf(_clans.Experience(clan));
            _clans.Save(clan);
            foreach (var (place, words) in about["wall"]!.AsArray().Index())
            {
                var (author, line) = (members[(place + 1) % members.Length], words!.ToString());
                var time = _server.Now - 86_400 * (5 - place) + place * 4000;
                var entry = new JsonObject { ["m"] = Uri.EscapeDataString(line), ["ln"] = _ReadyLine(line) };
                _server.Feeds.Add(FeedRules.ClanWalls, clan.Id, author, entry, time);
            }
        }
        _clans.Weeks.RememberPast();
    }

    /// <summary>A line of the house's by its number: each game shows it in its own language.</summary>
    string? _ReadyLine(string line) =>
        Array.IndexOf(_server.Catalogue.ReadyLines("CLUBS"), line) is >= 0 and var number ? $"CLUBS:{number}" : null;

    /// <summary>
    /// An older server's clubs speak English only, and their members have got another past (<see cref="HousePlayers"/>): it
    /// tells of their clubs again.
    /// </summary>
    void _Renew()
    {
        foreach (var clan in _clans.All())
        {
            foreach (var member in _clans.Members(clan.Id).Where(member => HousePlayer.IsOne(member.User)))
                _server.Tell(new ClubEntered(member.User, clan.Id, clan.Name, member.Rank == ClanRanks.Leader, member.Since));
        }
        foreach (var clan in _clans.All().Where(clan => clan.Info["tgln"] is null))
        {
            if (_ReadyLine(Uri.UnescapeDataString(clan.Info["tg"]!.ToString())) is { } line)
            {
                clan.Info["tgln"] = line;
                _clans.Save(clan);
            }
        }
        // Finds a missing ln as well as a null one. The rows are all read before the first is
        // rewritten.
        var entries = _server.Database.List(
            "SELECT k, entry FROM feeds WHERE type = ?1 AND json_extract(entry, '$.ln') IS NULL",
            row => (row.GetInt64(0), row.GetString(1)), FeedRules.ClanWalls);
        foreach (var (key, text) in entries)
        {
            var entry = Json.Object(text)!;
            var (author, words) = (entry["f"]?.ToString() ?? "", Uri.UnescapeDataString(entry["m"]?.ToString() ?? ""));
            if (HousePlayer.IsOne(author) && _ReadyLine(words) is { } line)
            {
                entry["ln"] = line;
                _server.Database.Execute("UPDATE feeds SET entry = ?2 WHERE k = ?1", key, entry.ToJsonString());
            }
        }
    }

    /// <summary>A house leader takes his time, as people do. Clubs that players lead answer themselves.</summary>
    void _AnswerSoon(string id, string user) => _Later(12, 40, () =>
    {
        // Much can change during the delay, so all is looked up anew: the club may be over, the
        // leader replaced or the request gone. The pattern expects the leader first in the list.
        if (_clans.Find(id) is not { IsOver: false } clan
            || _clans.Members(id) is not [{ Rank: ClanRanks.Leader } leader, ..] members || !HousePlayer.IsOne(leader.User)
            || !_clans.Requests(id).Exists(request => request.User == user))
        {
            return;
        }
        // The count leaves out the newcomer, so with one place free he still gets in.
        if (members.Count < _clans.MostMembers) _clans.Accept(clan, user, leader.User);
        else _clans.Reject(clan, user);
    });

    /// <summary>Somebody looks for a club while its leader plays. An open one is joined, the others are asked.</summary>
    void _Visit()
    {
        _Later(150, 600, _Visit);
        _clans.PassTime();
        foreach (var clan in _clans.All().Where(clan => clan.Door != ClanDoor.Closed && _IsLeaderThere(clan)))
        {
            // Made anew for each club, because whoever has just joined one in this round is no
            // longer free.
            string[] free = [.. _server.Catalogue.HousePlayers
                .Select(player => player.Id)
                .Where(id => _IsFree(id) && _IsGoodEnough(id, clan))];
            if (free.Length == 0 || _clans.Requests(clan.Id).Count >= MostWaiting || _clans.CountMembers(clan.Id) >= _clans.MostMembers)
                continue;
            var user = free[Random.Shared.Next(free.Length)];
            // The request waits for the player who leads the club, as _AnswerSoon passes over
            // clubs without a house leader.
            if (clan.Door == ClanDoor.OnRequest)
            {
                _clans.TryAsk(clan, user);
                continue;
            }
            _clans.Add(clan, user);
            _clans.Note(clan.Id, user, new JsonObject { ["t"] = "cljn_auto", ["ou"] = user });
        }
    }

    /// <summary>Whether a player leads the club, and plays.</summary>
    bool _IsLeaderThere(Clan clan) => _clans.Members(clan.Id) is [var leader, ..]
        && !HousePlayer.IsOne(leader.User)
        && _server.Players.IsOnline(leader.User);

    bool _IsFree(string user) => _server.HousePlayers.IsAbout(user) && _clans.Of(user) is null && _clans.IsOpenTo(user);

    /// <summary>
    /// Both limits are inclusive: exactly c_rq is enough.
    /// </summary>
    bool _IsGoodEnough(string user, Clan clan) => _server.Players.Stat(user, "c") >= clan.Number("c_rq")
        && _server.Players.LeagueOf(user) >= clan.Number("lg_rq");
}
