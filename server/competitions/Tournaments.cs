using System.Collections.Concurrent;
using System.Globalization;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Competitions;

/// <summary>
/// The weekly tournament: its weeks, divisions and points. Who wins a hand joins a division of his league; at the end of the
/// week he goes up or down and gets his prize, also when the server was off at that moment.
/// </summary>
sealed class Tournaments
{
    const int MostInDivision = 50, MostWorlds = 8;

    /// <summary>The table has shown the winner, and the player's record has arrived.</summary>
    static readonly TimeSpan _afterRecords = TimeSpan.FromSeconds(0.1);

    readonly GameServer _server;
    readonly TournamentPlan _plan;
    readonly TournamentPrizes _prizes;
    readonly Milestones _milestones;
    readonly HashSet<string> _watched = [];
    readonly ConcurrentDictionary<(TournamentWeek Week, double Time), Lazy<World>> _worlds = [];
    string _told = "";

    public Tournaments(GameServer server)
    {
        _server = server;
        server.Database.Update("tournament", """
            CREATE TABLE tournament_players (player TEXT PRIMARY KEY, division TEXT NOT NULL) WITHOUT ROWID;
            CREATE TABLE tournament_results (
                tournament TEXT, player TEXT, p INTEGER NOT NULL, wc INTEGER NOT NULL, wc_sng INTEGER NOT NULL, wc_shdw INTEGER NOT NULL,
                PRIMARY KEY (tournament, player)) WITHOUT ROWID;
            CREATE TABLE milestones (
                player TEXT, tournament TEXT, item INTEGER, at INTEGER NOT NULL, PRIMARY KEY (player, tournament, item)) WITHOUT ROWID;
            """);
        _plan = new TournamentPlan(server.Deployment, server.Catalogue);
        _milestones = new Milestones(server, this);
        _prizes = new TournamentPrizes(server, this);
        _ = new TournamentsApi(server, this, _prizes, _milestones);
        server.Events.Come += (user, _) =>
        {
            if (DivisionOf(user) is { } division) Watch(division);
        };
        server.On<HandPlayed>(_Count);
        server.On<PlayerErased>(erased => server.Database.Execute("""
            DELETE FROM tournament_players WHERE player = ?1;
            DELETE FROM tournament_results WHERE player = ?1;
            DELETE FROM milestones WHERE player = ?1;
            """, erased.User));
        server.Run(_GoOn);
    }

    /// <summary>Raised when a tournament has ended or begun.</summary>
    public event Action? Turned;

    public TournamentWeek Week => _plan.At(_server.Now);

    public bool IsRunning => _server.Now < Week.End;

    public bool IsHeat => _server.Now > Week.End - _plan.HeatSeconds;

    /// <summary>The division that a player has joined this week, or null.</summary>
    public Division? DivisionOf(string user) =>
        _server.Database.Get<string>("SELECT division FROM tournament_players WHERE player = ?1", user) is { } id ? Division.Of(id) : null;

    /// <summary>The ranking of a division as it is now, or as it was at its end.</summary>
    public List<Standing> Rank(Division division)
    {
        var week = WeekOf(division);
        var time = Math.Min(_server.Now, week.End);
        (string User, Score Score)[] players =
        [
            .. Crowd.PlayersIn(week, division.League, division.Index).Select(person => Visitor(person, week, time)),
            .. GuestsOf(division).Select(user => (user, ScoreOf(user))),
        ];
        var pool = _BasePool(division) + Collected(division, players.Sum(p => p.Score.Points));
        return Standing.Of(players, pool, _server.Catalogue.Number("TRNMDVRWPC"));
    }

    /// <summary>Puts a player into a division of his league, if he is in none.</summary>
    public Division Join(string user)
    {
        if (DivisionOf(user) is { } known) return known;
        var league = Math.Clamp((int)_server.Players.LeagueOf(user), 0, Crowd.Leagues - 1);
        var count = Crowd.DivisionsIn(league);
        var division = new Division(Week.Key, league, Week.Shift(count) * 7 % count);
        for (var tried = 1; tried < count && GuestsOf(division).Count + Crowd.HouseInDivision >= MostInDivision; tried++)
            division = division with { Index = (division.Index + 1) % count };
        _server.Database.Execute("INSERT INTO tournament_players (player, division) VALUES (?1, ?2)", user, division.Id);
        _server.Players.Set(user, Part.Info, "trnmdv", division.Id);
        NoteIn(division, user, new JsonObject { ["t"] = "trnmdvj", ["ou"] = user });
        foreach (var other in GuestsOf(division).Where(other => other != user))
            _server.Events.ToPlayer(other, "user_update", new JsonObject { ["a"] = "changes", ["_lsui"] = _server.Players.Public([user]) });
        return division;
    }

    /// <summary>What everybody has earned so far.</summary>
    public IEnumerable<(string? Guest, int Person, long Value)> WorldResults() =>
    [
        .. WorldOf(Week).Ranking.Select(result => ((string?)null, result.Person, result.Points)),
        .. _server.Database.List("SELECT player FROM tournament_players", row => row.GetString(0))
            .Select(guest => ((string?)guest, -1, ScoreOf(guest).Points)),
    ];

    public List<string> GuestsOf(Division division) =>
        _server.Database.List("SELECT player FROM tournament_players WHERE division = ?1", row => row.GetString(0), division.Id);

    public Score ScoreOf(string user) => new(_server.Players.Stat(user, "trnmp"), _server.Players.Stat(user, "trnmwc"),
        _server.Players.Stat(user, "trnmwc_sng"), _server.Players.Stat(user, "trnmwc_shdw"));

    /// <summary>One of the house's players, with what he has earned until a moment.</summary>
    public (string User, Score Score) Visitor(int person, TournamentWeek week, double time) =>
        (_server.HousePlayers.Visitor(person), Crowd.ScoreOf(person, week, _plan.HeatSeconds, time));

    public CatalogueItem League(int league) => _server.Catalogue.Get("TOURNAMENT_LEAGUES", $"{league}");

    long _BasePool(Division division) => League(division.League).Amounts("OW", "dbup")["c"];

    /// <summary>The time of a tournament.</summary>
    public TournamentWeek WeekOf(long number) => _plan.Of(number);

    /// <summary>All types take their turn. Each has a ring of its own.</summary>
    public CatalogueItem TypeOf(TournamentWeek week)
    {
        var types = _server.Catalogue.Group("TOURNAMENT_TYPES");
        return types[week.Shift(types.Count)];
    }

    public TournamentWeek WeekOf(Division division) => _plan.Find(division.Week) ?? Week;

    /// <summary>Each point that somebody earns brings chips into the pool, in a higher league more of them.</summary>
    public long Collected(Division division, long points) => points * _BasePool(division) / 100_000;

    /// <summary>What a hand earns its winner, and his club. What members of one club win from each other doesn't count.</summary>
    public long PointsFor(HandPlayed hand)
    {
        if (hand.Won == 0 || !IsRunning || hand.Table.IsPrivate || !MayEarn(hand.User)) return 0;
        var all = hand.Others.Values.Sum();
        var fromFellows = _server.Clans.FellowsOf(hand.User, hand.Others.Keys).Sum(fellow => hand.Others[fellow]);
        if (fromFellows > 0 && fromFellows == all) return 0;
        var won = fromFellows == 0 ? hand.Won : (long)(hand.Won * (1 - fromFellows / (double)all));
        long points = Score.PointsFor(won, hand.BigBlind) * (IsHeat ? 2 : 1);
        return hand.Mode == GameMode.SitNGo ? Times(points, Week, "tsngpm") : points;
    }

    /// <summary>Takes what a won hand earns. The records travel with those of the hand, the new ranks right after them.</summary>
    void _Count(HandPlayed hand)
    {
        var user = hand.User;
        if (HousePlayer.IsOne(user) || PointsFor(hand) is not (> 0 and var points)) return;
        var (isNew, isHeat) = (DivisionOf(user) is null, IsHeat);
        var division = Join(user);
        var kind = hand.Mode switch { GameMode.SitNGo => "trnmwc_sng", GameMode.Showdown => "trnmwc_shdw", _ => "trnmwc_clc" };
        _server.Players.Give(user, [new("trnmp", points), new("trnmwc", 1), new(kind, 1)]);
        _server.AfterOrAtEnd(hand.Shown + _afterRecords, () =>
        {
            if (DivisionOf(user) != division) return; // he has deleted his account
            if (isNew)
            {
                _server.Events.ToPlayer(user, "user_update", new JsonObject
                {
                    ["a"] = "trnm_dv_assigned", ["trnmid"] = Week.Id, ["trnmdv"] = division.Id,
                });
                Watch(division);
            }
            var ranking = _Tell(division, [(user, ScoreOf(user))], user, points, isHeat);
            var rank = ranking.Find(standing => standing.User == user)!.Rank;
            NoteIn(division, user, new JsonObject
            {
                ["t"] = "trnmeohdv", ["ou"] = user, ["p"] = points, ["r"] = rank, ["cg"] = hand.Won,
                ["hm"] = isHeat ? 1 : 0, ["tbid"] = hand.Table.Item.IdText,
            });
        });
    }

    /// <summary>An amount with what this type of tournament makes of it.</summary>
    public long Times(long amount, TournamentWeek week, string factor) =>
        decimal.TryParse(TypeOf(week).Text("C", factor), CultureInfo.InvariantCulture, out var times) ? (long)(amount * times) : amount;

    /// <summary>What the guests have earned in a tournament, those whose division is settled among them.</summary>
    public IEnumerable<long> GuestPoints(TournamentWeek week) =>
    [
        .. _server.Database.List("SELECT p FROM tournament_results WHERE tournament = ?1", row => row.GetInt64(0), week.Id),
        .. _server.Database.List("""
            SELECT value FROM records WHERE part = 'Stats' AND key = 'trnmp'
            AND player IN (SELECT player FROM tournament_players WHERE substr(division, 1, length(?1)) = ?1)
            """, row => row.GetInt64(0), week.Key + "_"),
    ];

    public bool MayEarn(string user) =>
        _server.Players.Get(user, Part.Settings, "stetrnmp")?.ToString() != "0"
        && _server.Players.Number(user, Part.Info, "trnmp_lck") == 0;

    /// <summary>Tells the guests of a division who has more points now.</summary>
    /// <returns>The ranking as it is by them.</returns>
    List<Standing> _Tell(
        Division division, IReadOnlyCollection<(string User, Score Score)> changed,
        string winner = "", long points = 0, bool isHeat = false)
    {
        var ranking = Rank(division);
        var pool = Collected(division, ranking.Sum(standing => standing.Score.Points));
        foreach (var user in GuestsOf(division).Where(_server.Events.IsOnline))
        {
            _server.Events.ToPlayer(user, "user_update", new JsonObject
            {
                ["a"] = "trnm_dv_eoh",
                ["trnmdv"] = division.Id,
                ["trnmdvid"] = division.Id,
                ["p"] = user == winner ? points : 0,
                ["hm"] = isHeat ? 1 : 0,
                ["stats"] = new JsonObject { ["c"] = pool },
                ["members"] = Json.Map(changed, member => member.User, member => member.Score.ToJson()),
            });
        }
        return ranking;
    }

    /// <summary>Tells of each hand that the house's players of a division win, as long as somebody is there to hear it.</summary>
    public void Watch(Division division)
    {
        var week = WeekOf(division);
        var from = _server.Now;
        if (from >= week.End || !_watched.Add(division.Id)) return;
        int[] people = [.. Crowd.PlayersIn(week, division.League, division.Index)];
        var next = people
            .SelectMany(person => Crowd.Play(person, week, _plan.HeatSeconds))
            .Select(win => win.Time)
            .Where(time => time > from)
            .Append(week.End)
            .Min();
        _server.After(TimeSpan.FromSeconds(next - from + 1), () =>
        {
            _watched.Remove(division.Id);
            if (!GuestsOf(division).Any(_server.Events.IsOnline)) return;
            var now = Math.Min(_server.Now, week.End);
            bool HasWon(int person) => Crowd.Play(person, week, _plan.HeatSeconds).Any(win => win.Time > from && win.Time <= now);
            int[] winners = [.. people.Where(HasWon)];
            if (winners.Length > 0) _Tell(division, [.. winners.Select(person => Visitor(person, week, now))]);
            Watch(division);
        });
    }

    /// <summary>Ends what is over and begins what is due, however long the server was away.</summary>
    void _GoOn()
    {
        var week = Week;
        var isRunning = _server.Now < week.End; // asked once: a timer may come a moment too early
        var divisions = _server.Database.List("SELECT DISTINCT division FROM tournament_players", row => Division.Of(row.GetString(0)));
        foreach (var division in divisions)
        {
            if (_plan.Find(division.Week) is not null && (division.Week != week.Key || !isRunning)) _prizes.Settle(division);
            if (division.Week != week.Key) _Dissolve(division);
        }
        var state = week.Id + isRunning;
        if (_told != state) Turned?.Invoke();
        _told = state;
        _server.After(TimeSpan.FromSeconds((isRunning ? week.End : week.Next) - _server.Now), _GoOn);
    }

    /// <summary>Puts an event into the list of a division.</summary>
    public void NoteIn(Division division, string author, JsonObject facts)
    {
        facts["trnm_iid"] = TypeOf(WeekOf(division)).IdText;
        _server.Feeds.Note(FeedRules.DivisionEvents, division.Id, author, facts);
    }

    /// <summary>Clears the records for the next week. What a player has reached and not collected is paid all the same.</summary>
    void _Dissolve(Division division)
    {
        foreach (var user in GuestsOf(division))
        {
            _milestones.PayRest(user, division);
            foreach (var stat in new[] { "trnmp", "trnmwc", "trnmwc_sng", "trnmwc_clc", "trnmwc_shdw" })
                _server.Players.Set(user, Part.Stats, stat, 0);
            _server.Players.Set(user, Part.Info, "trnmdv", "");
        }
        _server.Database.Execute("DELETE FROM tournament_players WHERE division = ?1", division.Id);
    }

    /// <summary>
    /// The whole world, counted once a minute at most. It needs nothing that steps change, so it can be counted before they
    /// begin.
    /// </summary>
    public World WorldOf(TournamentWeek week)
    {
        var time = _server.Now < week.End ? Math.Floor(_server.Now / 60) * 60 : week.End;
        if (_worlds.Count > MostWorlds) _worlds.Clear();
        return _worlds.GetOrAdd((week, time), moment => new(() => new World(moment.Week, _plan.HeatSeconds, moment.Time))).Value;
    }
}
