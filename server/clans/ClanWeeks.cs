using System.Globalization;
using Quillmoor.Server.Competitions;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Clans;

/// <summary>A club in a tournament.</summary>
/// <param name="Clan">The club.</param>
/// <param name="Members">What each member has won for it.</param>
/// <param name="Score">What all have won together.</param>
/// <param name="Rank">Its place; 0 without points.</param>
/// <param name="Prize">The chips that the place wins.</param>
sealed record ClanStanding(Clan Clan, IReadOnlyDictionary<string, Score> Members, Score Score, int Rank, long Prize);

/// <summary>
/// The clubs take part in the weekly tournaments with what their members win meanwhile. At the end each place wins its part
/// of the clubs' pool, which the members share by what they have done for it.
/// </summary>
sealed class ClanWeeks
{
    /// <summary>The board of the running tournament, as the game asks for it.</summary>
    public const string Board = "trnmstats.cl_trnmp";

    const long Day = 86_400;
    const int ChipsPerPoint = 10, PointsPerWin = 20, Podium = 3, MostShown = 50, MostWeeksBefore = 90, FirstExperience = 500;

    readonly GameServer _server;
    readonly ClanRegister _clans;

    public ClanWeeks(GameServer server, ClanRegister clans)
    {
        (_server, _clans) = (server, clans);
        server.Database.Update("club results", """
            CREATE TABLE clan_results (
                week TEXT, clan TEXT, rank INTEGER NOT NULL, points INTEGER NOT NULL, wc INTEGER NOT NULL, wc_sng INTEGER NOT NULL,
                wc_shdw INTEGER NOT NULL, prize INTEGER NOT NULL, PRIMARY KEY (week, clan)) WITHOUT ROWID
            """);
        server.Api.Add("tournament_clan/get_hall_of_fame", _ShowWinners);
        server.Feeds.Opening += (type, id) =>
        {
            if (type == FeedRules.ClanTournamentEvents && id == server.Tournaments.Week.Id) _NoteStart(server.Tournaments.Week);
        };
    }

    /// <summary>The number of this week's tournament.</summary>
    public long Now => _server.Tournaments.Week.Number;

    long Last => _server.Tournaments.IsRunning ? Now - 1 : Now;

    /// <summary>Whether what members win now counts for a club: a few of them are a team, one alone isn't.</summary>
    public bool MayEarn(string clan) =>
        _server.Tournaments.IsRunning && _clans.CountMembers(clan) >= _server.Catalogue.Number("TRNMCLRWMMC");

    /// <summary>What a house player wins meanwhile at tables that nobody sees: each has his own pace.</summary>
    public static long Grown(ClanMember member, long since, long until) =>
        HousePlayer.IsOne(member.User) ? Math.Max(0, until - since) * _PaceOf(member.User) / Day : 0;

    /// <summary>All clubs, the best first.</summary>
    public List<ClanStanding> Ranking(long week) => _Ranking(_server.Tournaments.WeekOf(week), _Present());

    /// <summary>Gives the clubs that are there at the first start the records of the weeks before it.</summary>
    public void RememberPast()
    {
        var present = _Present();
        for (var week = Math.Max(1, Last - MostWeeksBefore); week <= Last; week++)
        {
            var time = _server.Tournaments.WeekOf(week);
            foreach (var club in _Ranking(time, present).Where(club => club.Rank > 0)) _CountPlace(club, _KindOf(time));
        }
        foreach (var (clan, _) in present) _clans.Save(clan);
    }

    (Clan Clan, List<ClanMember> Members)[] _Present() => [.. _clans.All().Select(clan => (clan, _clans.Members(clan.Id)))];

    List<ClanStanding> _Ranking(TournamentWeek time, IEnumerable<(Clan Clan, List<ClanMember> Members)> present)
    {
        (Clan Clan, Dictionary<string, Score> Members, Score Sum)[] clubs =
        [
            .. present.Select(club =>
            {
                var members = club.Members.ToDictionary(member => member.User, member => _ScoreIn(time, member));
                return (club.Clan, members, members.Values.Aggregate(default(Score), (sum, score) => sum + score));
            }).OrderByDescending(club => club.Item3.Points),
        ];
        var pool = _PoolOf(time, clubs.Sum(club => club.Sum.Points));
        var (percent, least) = (_server.Catalogue.Number("TRNMCLRWPC"), _server.Tournaments.TypeOf(time).Number("OW", "clrwmc"));
        var ranking = new List<ClanStanding>();
        foreach (var (clan, members, sum) in clubs)
        {
            var before = ranking.LastOrDefault();
            var rank = sum.Points == 0 ? 0 : before?.Score.Points == sum.Points ? before.Rank : (before?.Rank ?? 0) + 1;
            ranking.Add(new ClanStanding(clan, members, sum, rank, World.Prize(rank, pool, percent, least)));
        }
        return ranking;
    }

    /// <summary>What the points of all clubs have brought into their pool.</summary>
    public long Collected(long week) => _Collected(Ranking(week));

    static long _Collected(IEnumerable<ClanStanding> ranking) => ranking.Sum(club => club.Score.Points) * ChipsPerPoint;

    /// <summary>The best clubs of a tournament that is over.</summary>
    public JsonArray WinnersOf(long week) => new([.. Ranking(week)
        .Where(club => club.Rank is > 0 and <= Podium)
        .Select(club => new JsonObject { ["clid"] = club.Clan.Id, ["c"] = club.Prize, ["r"] = club.Rank })]);

    /// <summary>A club's place this week, as its members hear of it.</summary>
    public JsonObject PlaceOf(string clan) => Ranking(Now).Find(club => club.Clan.Id == clan) is { } club
        ? _PlaceOf(club)
        : new() { ["clid"] = clan, ["pos"] = 0 };

    static JsonObject _PlaceOf(ClanStanding club) => new() { ["clid"] = club.Clan.Id, ["pos"] = club.Rank };

    /// <summary>What a club and each of its members have won this week.</summary>
    public JsonObject ToJson(IEnumerable<ClanMember> members)
    {
        var week = _server.Tournaments.Week;
        return _ToJson(week, members.ToDictionary(member => member.User, member => _ScoreIn(week, member)));
    }

    static JsonObject _ToJson(TournamentWeek week, IReadOnlyDictionary<string, Score> members)
    {
        var told = _Told(members.Values.Aggregate(default(Score), (sum, score) => sum + score));
        told["trnmid"] = week.Id;
        told["m"] = Json.Map(members, entry => entry.Key, entry => _Told(entry.Value));
        return told;
    }

    /// <summary>Puts an event into the list that all clubs share in a tournament.</summary>
    /// <param name="author">Who has done it; "" for nobody.</param>
    /// <param name="facts">What it was.</param>
    /// <param name="of">The tournament that it ended; this week's if nothing is said.</param>
    public void Note(string author, JsonObject facts, TournamentWeek? of = null)
    {
        var week = of ?? _server.Tournaments.Week;
        _NoteStart(week);
        facts["trnm_iid"] = _KindOf(week);
        _server.Feeds.Note(FeedRules.ClanTournamentEvents, week.Id, author, facts, of?.End);
    }

    /// <summary>The list begins with the start, whoever comes first.</summary>
    void _NoteStart(TournamentWeek week)
    {
        if (_server.Feeds.Latest(FeedRules.ClanTournamentEvents, week.Id, 1).Count == 0)
        {
            var start = new JsonObject { ["t"] = "trnms", ["trnm_iid"] = _KindOf(week) };
            _server.Feeds.Note(FeedRules.ClanTournamentEvents, week.Id, "", start, week.Start);
        }
    }

    /// <summary>
    /// A page of this week's ranking. The house plays on all the time, so it brings the player's own club and the pool as they
    /// are at this moment.
    /// </summary>
    public Reply ShowBoard(Call call)
    {
        var week = _server.Tournaments.Week;
        List<ClanStanding> all = Ranking(week.Number), ranking = [.. all.Where(club => club.Rank > 0)];
        ClanStanding[] page = [.. call.PageOf(ranking, usual: 20, MostShown)];
        var reply = Reply.Ok()
            .With("leaders", new JsonArray([.. page.Select(club =>
                new JsonObject { ["clid"] = club.Clan.Id, [Board] = club.Score.Points, ["wc"] = club.Score.Wins })]))
            .With("_cldata", new JsonArray([.. page.Select(club => _clans.Public(club.Clan))]))
            .With("_trnm",
                new JsonArray(new JsonObject { ["trnmid"] = week.Id, ["atomic"] = new JsonObject { ["cc"] = _Collected(all) } }));
        if (_clans.Of(call.User)?.Clan is not { } id || all.Find(club => club.Clan.Id == id) is not { } own) return reply;
        reply.With("_cli", new JsonObject { ["trnmstats"] = _ToJson(week, own.Members) }).With("clanPosition", _PlaceOf(own));
        return own.Rank == 0 ? reply : reply.With("viewerPosition", new JsonObject
        {
            ["pos"] = own.Rank, [Board] = own.Score.Points, ["wc"] = own.Score.Wins,
        });
    }

    /// <summary>
    /// Ends the weeks that are over, if that hasn't been done yet: the last one, and earlier ones in which somebody has played.
    /// </summary>
    public void Check()
    {
        var all = _clans.All();
        foreach (var clan in all.Where(clan => clan.EndedWeek > Now)) // weeks had another length before
        {
            clan.EndedWeek = Last;
            _clans.Save(clan);
        }
        if (all.TrueForAll(clan => clan.EndedWeek >= Last)) return;
        var first = Math.Max(all.Min(clan => clan.EndedWeek) + 1, Last - 10);
        var played = _server.Database.List(
            "SELECT DISTINCT week FROM clan_members WHERE week >= ?1 AND week < ?2", row => row.GetInt64(0), first, Last);
        foreach (var week in played.Order().Append(Last))
        {
            foreach (var club in Ranking(week).Where(club => club.Clan.EndedWeek < week)) _End(club, _server.Tournaments.WeekOf(week));
        }
    }

    static long _PaceOf(string user) => 30 + long.Parse(user, CultureInfo.InvariantCulture) * 37 % 170;

    static JsonObject _Told(Score score) => new()
    {
        ["cl_trnmp"] = score.Points,
        ["cl_trnmwc_clc"] = score.ClassicWins,
        ["cl_trnmwc_sng"] = score.SitNGoWins,
        ["cl_trnmwc_shdw"] = score.ShowdownWins,
    };

    /// <summary>What a member has won for his club in a week. The house plays as much in a short one as in a real one.</summary>
    Score _ScoreIn(TournamentWeek week, ClanMember member)
    {
        var won = member.Week == week.Number ? member.Won : default;
        if (!HousePlayer.IsOne(member.User)) return won;
        var played = Math.Clamp((Math.Min(_server.Now, week.End) - Math.Max(member.Since, week.Start)) / (week.End - week.Start), 0, 1);

        // in percent: no week is like the other
        var form = 40 + (long.Parse(member.User, CultureInfo.InvariantCulture) * 31 + week.Number * 7919) % 121;
        var points = (long)(7 * _PaceOf(member.User) * played * form / 100);
        var wins = points / PointsPerWin;
        return won + new Score(points, wins, wins / 8, wins / 20);
    }

    /// <summary>What all clubs share.</summary>
    long _PoolOf(TournamentWeek week, long points) =>
        _server.Tournaments.TypeOf(week).Amounts("OW", "dbcup")["cc"] + points * ChipsPerPoint;

    void _End(ClanStanding club, TournamentWeek week)
    {
        var (clan, rank, points) = (club.Clan, club.Rank, club.Score.Points);
        clan.EndedWeek = week.Number;
        if (rank > 0)
        {
            var best = clan.Stat("trnmbr");
            var (isBestRank, isMostPoints) = (best == 0 || rank < best, points > clan.Stat("trnmpb"));
            var tournament = _KindOf(week);
            _CountPlace(club, tournament);
            _server.Database.Execute("""
                INSERT OR REPLACE INTO clan_results (week, clan, rank, points, wc, wc_sng, wc_shdw, prize)
                VALUES (?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8)
                """,
                week.Key, clan.Id, rank, points, club.Score.Wins, club.Score.SitNGoWins, club.Score.ShowdownWins, club.Prize);
            _Reward(club, week, tournament);
            _clans.Note(clan.Id, "", new JsonObject
            {
                ["t"] = "clend_wl", ["clrnk"] = rank, ["cl_trnmp"] = points,
                ["isbr"] = isBestRank, ["isbp"] = isMostPoints, ["trnm_iid"] = tournament,
            }, week.End);
            var experience = FirstExperience / rank;
            clan.Stats["clxp"] = clan.Stat("clxp") + experience;
            _clans.Note(clan.Id, "", new JsonObject
            {
                ["t"] = "clxpr", ["clxp"] = experience, ["clrnk"] = rank, ["trnm_iid"] = tournament,
            }, week.End);
            if (rank <= Podium)
            {
                var won = new JsonObject { ["c"] = club.Prize, ["r"] = rank };
                Note("", new JsonObject { ["t"] = "clew", ["clid"] = clan.Id, ["w"] = won }, week);
            }
        }
        _clans.Save(clan);
        _clans.CheckLevel(clan.Id);
    }

    string _KindOf(TournamentWeek week) => _server.Tournaments.TypeOf(week).IdText;

    /// <summary>Adds a place to the club's records: those of all tournaments, and those of this kind.</summary>
    static void _CountPlace(ClanStanding club, string tournament)
    {
        var (clan, rank, points) = (club.Clan, club.Rank, club.Score.Points);
        foreach (var limit in TournamentPrizes.LimitsOf(rank)) clan.Stats[$"trnm_rnk_{limit}"] = clan.Stat($"trnm_rnk_{limit}") + 1;
        clan.Stats["trnmbr"] = clan.Stat("trnmbr") is > 0 and var best ? Math.Min(best, rank) : rank;
        clan.Stats["trnmpb"] = Math.Max(points, clan.Stat("trnmpb"));
        var kinds = clan.Info["trnmst"] as JsonObject ?? [];
        TournamentPrizes.AddTo(kinds, tournament, rank, points);
        if (kinds.Parent is null) clan.Info["trnmst"] = kinds;
    }

    void _Reward(ClanStanding club, TournamentWeek week, string tournament)
    {
        var shares = club.Members
            .Where(member => member.Value.Points > 0)
            .ToDictionary(member => member.Key, member => club.Prize * member.Value.Points / club.Score.Points);
        club.Clan.Info["_ltrnmclrw"] = new JsonObject
        {
            ["trnmid"] = week.Id, ["rnk"] = club.Rank, ["cl_dbup"] = new JsonObject { ["c"] = club.Prize },
            ["members"] = new JsonArray([.. shares.Select(entry =>
                new JsonObject { ["uid"] = entry.Key, ["dbup"] = new JsonObject { ["c"] = entry.Value } })]),
        };
        foreach (var (user, chips) in shares.Where(entry => entry.Value > 0))
        {
            _clans.Reward(user, new JsonObject
            {
                ["t"] = "trnmclrw", ["clrnk"] = club.Rank, ["clan_id"] = club.Clan.Id, ["trnm_iid"] = tournament,
                ["dbup"] = new JsonObject { ["c"] = chips },
            }, week.End);
        }
    }

    /// <summary>The best clubs of a tournament that is over. Of one from before the first start the house's clubs tell.</summary>
    Reply _ShowWinners(Call call)
    {
        if (call.Number("trnmc") is not (> 0 and var number) || number > Last) return Reply.Error("nf");
        var week = _server.Tournaments.WeekOf(number);
        var results = _server.Database.List(
            "SELECT clan, rank, points, wc, wc_sng, wc_shdw, prize FROM clan_results WHERE week = ?1 ORDER BY rank, clan",
            row => (
                Clan: row.GetString(0),
                Rank: row.GetInt32(1),
                Score: new Score(row.GetInt64(2), row.GetInt64(3), row.GetInt64(4), row.GetInt64(5)),
                Prize: row.GetInt64(6)), week.Key);
        if (results.Count == 0)
            results = [.. Ranking(number).Where(club => club.Rank > 0).Select(club => (club.Clan.Id, club.Rank, club.Score, club.Prize))];
        JsonObject[] winners = [.. results.Take(MostShown).Select(club => new JsonObject
        {
            ["clid"] = club.Clan, ["r"] = club.Rank, ["c"] = club.Prize,
            ["stats"] = new JsonObject { ["p"] = club.Score.Points, ["trnmwc"] = club.Score.Wins, ["trnmwc_sng"] = club.Score.SitNGoWins },
        })];
        var figures = new JsonObject { ["cc"] = results.Sum(club => club.Score.Points) * ChipsPerPoint, ["clc"] = results.Count };
        return Reply.Ok()
            .With("data", TournamentsApi.RecordOf(week, _server.Tournaments.TypeOf(week), figures, winners))
            .With("_cldata", new JsonArray([.. winners.Select(winner => _clans.Public(_clans.Find(winner["clid"]!.ToString())!))]));
    }
}
