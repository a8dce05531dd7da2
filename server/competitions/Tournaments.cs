using System.Collections.Concurrent;
using System.Globalization;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Competitions;

/// <summary>
/// The weekly tournament. Who wins a hand joins a division of his league; at the end of the week he goes up or down and
/// gets his prize, also when the server was off at that moment.
/// </summary>
sealed class Tournaments
{
    const int MostInDivision = 50, Winners = 10, Podium = 3, MostWorlds = 8;

    /// <summary>The table has shown the winner, and the player's record has arrived.</summary>
    static readonly TimeSpan _afterRecords = TimeSpan.FromSeconds(0.1);

    readonly GameServer _server;
    readonly TournamentPlan _plan;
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
        server.Api.Add("tournament/get", call => Describe(call.User, Reply.Ok()));
        server.Api.Prepare("tournament/get", _ => WorldOf(Week));
        server.Api.Prepare("tournament/get_hall_of_fame", call =>
        {
            if (call.Number("trnmc") is > 0 and var number && number <= Week.Number)
            {
                WorldOf(_plan.Of(number));
            }
        });
        server.Api.Add("tournament/auto_join", AutoJoin);
        server.Api.Add("tournament/get_tournament_data", call => Reply.Ok().With("data", LeaguesJson()));
        server.Api.Add("tournament/get_hall_of_fame", ShowWinners);
        server.Api.Add("tournament_milestone/collect_reward", CollectMilestone);
        server.SigningIn += (user, reply) => Describe(user, reply, isStart: true);
        server.Events.Come += user =>
        {
            if (DivisionOf(user) is { } division)
            {
                Watch(division);
            }
        };
        server.Feeds.Opening += NoteWorld;
        server.On<HandPlayed>(Count);
        server.Run(GoOn);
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
        TournamentWeek week = WeekOf(division);
        double time = Math.Min(_server.Now, week.End);
        (string User, Score Score)[] players =
        [
            .. Crowd.PlayersIn(week, division.League, division.Index).Select(person => Visitor(person, week, time)),
            .. GuestsOf(division).Select(user => (user, ScoreOf(user))),
        ];
        long pool = BasePool(division) + Collected(division, players.Sum(p => p.Score.Points));
        return Standing.Of(players, pool, _server.Catalogue.Number("TRNMDVRWPC"));
    }

    /// <summary>Puts a player into a division of his league, if he is in none.</summary>
    public Division Join(string user)
    {
        if (DivisionOf(user) is { } known)
        {
            return known;
        }

        int league = Math.Clamp((int)_server.Players.Number(user, Part.Info, "trnmlg"), 0, Crowd.Leagues - 1);
        int count = Crowd.DivisionsIn(league);
        var division = new Division(Week.Key, league, Week.Shift(count) * 7 % count);
        for (int tried = 1; tried < count && GuestsOf(division).Count + Crowd.HouseInDivision >= MostInDivision; tried++)
        {
            division = division with { Index = (division.Index + 1) % count };
        }

        _server.Database.Execute("INSERT INTO tournament_players (player, division) VALUES (?1, ?2)", user, division.Id);
        _server.Players.Set(user, Part.Info, "trnmdv", division.Id);
        NoteIn(division, user, new JsonObject { ["t"] = "trnmdvj", ["ou"] = user });
        foreach (string other in GuestsOf(division).Where(other => other != user))
        {
            _server.Events.ToPlayer(other, "user_update", new JsonObject { ["a"] = "changes", ["_lsui"] = _server.Players.Public([user]) });
        }

        return division;
    }

    /// <summary>What everybody has earned so far.</summary>
    public IEnumerable<(string? Guest, int Person, long Value)> WorldResults() =>
    [
        .. WorldOf(Week).Ranking.Select(result => ((string?)null, result.Person, result.Points)),
        .. _server.Database.List("SELECT player FROM tournament_players", row => row.GetString(0))
            .Select(guest => ((string?)guest, -1, ScoreOf(guest).Points)),
    ];

    static string Text(long number) => number.ToString(CultureInfo.InvariantCulture);

    List<string> GuestsOf(Division division) =>
        _server.Database.List("SELECT player FROM tournament_players WHERE division = ?1", row => row.GetString(0), division.Id);

    Score ScoreOf(string user) => new(_server.Players.Stat(user, "trnmp"), _server.Players.Stat(user, "trnmwc"),
        _server.Players.Stat(user, "trnmwc_sng"), _server.Players.Stat(user, "trnmwc_shdw"));

    /// <summary>One of the house's players, with what he has earned until a moment.</summary>
    (string User, Score Score) Visitor(int person, TournamentWeek week, double time) =>
        (_server.HousePlayers.Visitor(person), Crowd.ScoreOf(person, week, _plan.HeatSeconds, time));

    CatalogueItem League(int league) => _server.Catalogue.Get("TOURNAMENT_LEAGUES", Text(league));

    long BasePool(Division division) => League(division.League).Amounts("OW", "dbup")["c"];

    /// <summary>The time of a tournament.</summary>
    public TournamentWeek WeekOf(long number) => _plan.Of(number);

    /// <summary>All types take their turn. Each has a ring of its own.</summary>
    public CatalogueItem TypeOf(TournamentWeek week)
    {
        IReadOnlyList<CatalogueItem> types = _server.Catalogue.Group("TOURNAMENT_TYPES");
        return types[week.Shift(types.Count)];
    }

    TournamentWeek WeekOf(Division division) => _plan.Find(division.Week) ?? Week;

    /// <summary>Each point that somebody earns brings chips into the pool, in a higher league more of them.</summary>
    long Collected(Division division, long points) => points * BasePool(division) / 100_000;

    /// <summary>What a hand earns its winner, and his club. What members of one club win from each other doesn't count.</summary>
    public long PointsFor(HandPlayed hand)
    {
        if (hand.Won == 0 || !IsRunning || hand.Table.IsPrivate || !MayEarn(hand.User))
        {
            return 0;
        }

        long all = hand.Others.Values.Sum();
        long fromFellows = _server.Clans.FellowsOf(hand.User, hand.Others.Keys).Sum(fellow => hand.Others[fellow]);
        if (fromFellows > 0 && fromFellows == all)
        {
            return 0;
        }

        long won = fromFellows == 0 ? hand.Won : (long)(hand.Won * (1 - (fromFellows / (double)all)));
        long points = Score.PointsFor(won, hand.BigBlind) * (IsHeat ? 2 : 1);
        return hand.Mode == GameMode.SitNGo ? Times(points, Week, "tsngpm") : points;
    }

    /// <summary>Takes what a won hand earns. The records travel with those of the hand, the new ranks right after them.</summary>
    void Count(HandPlayed hand)
    {
        string user = hand.User;
        if (HousePlayer.IsOne(user) || PointsFor(hand) is not (> 0 and var points))
        {
            return;
        }

        bool isNew = DivisionOf(user) == null, isHeat = IsHeat;
        Division division = Join(user);
        string kind = hand.Mode switch { GameMode.SitNGo => "trnmwc_sng", GameMode.Showdown => "trnmwc_shdw", _ => "trnmwc_clc" };
        _server.Players.Give(user, [new("trnmp", points), new("trnmwc", 1), new(kind, 1)]);
        _server.After(hand.Shown + _afterRecords, () =>
        {
            if (isNew)
            {
                _server.Events.ToPlayer(user, "user_update", new JsonObject
                {
                    ["a"] = "trnm_dv_assigned", ["trnmid"] = Week.Id, ["trnmdv"] = division.Id,
                });
                Watch(division);
            }

            Tell(division, [(user, ScoreOf(user))], user, points, isHeat);
            int rank = Rank(division).First(standing => standing.User == user).Rank;
            NoteIn(division, user, new JsonObject
            {
                ["t"] = "trnmeohdv", ["ou"] = user, ["p"] = points, ["r"] = rank, ["cg"] = hand.Won,
                ["hm"] = isHeat ? 1 : 0, ["tbid"] = hand.Table.Item.IdText,
            });
        });
    }

    /// <summary>An amount with what this type of tournament makes of it.</summary>
    long Times(long amount, TournamentWeek week, string factor) =>
        decimal.TryParse(TypeOf(week).Text("C", factor), CultureInfo.InvariantCulture, out decimal times) ? (long)(amount * times) : amount;

    /// <summary>What the guests have earned in a tournament, those whose division is settled among them.</summary>
    IEnumerable<long> GuestPoints(TournamentWeek week) =>
    [
        .. _server.Database.List("SELECT p FROM tournament_results WHERE tournament = ?1", row => row.GetInt64(0), week.Id),
        .. _server.Database.List(
            "SELECT player FROM tournament_players WHERE substr(division, 1, length(?1)) = ?1",
            row => row.GetString(0), week.Key + "_").Select(user => ScoreOf(user).Points),
    ];

    bool MayEarn(string user) =>
        _server.Players.Get(user, Part.Settings, "stetrnmp")?.ToString() != "0"
        && _server.Players.Number(user, Part.Info, "trnmp_lck") == 0;

    /// <summary>Tells the guests of a division who has more points now.</summary>
    void Tell(
        Division division, IReadOnlyCollection<(string User, Score Score)> changed,
        string winner = "", long points = 0, bool isHeat = false)
    {
        long pool = Collected(division, Rank(division).Sum(standing => standing.Score.Points));
        foreach (string user in GuestsOf(division).Where(_server.Events.IsOnline))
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
    }

    /// <summary>Tells of each hand that the house's players of a division win, as long as somebody is there to hear it.</summary>
    void Watch(Division division)
    {
        TournamentWeek week = WeekOf(division);
        double from = _server.Now;
        if (from >= week.End || !_watched.Add(division.Id))
        {
            return;
        }

        int[] people = [.. Crowd.PlayersIn(week, division.League, division.Index)];
        double next = people
            .SelectMany(person => Crowd.Play(person, week, _plan.HeatSeconds))
            .Select(win => win.Time)
            .Where(time => time > from)
            .Append(week.End)
            .Min();
        _server.After(TimeSpan.FromSeconds(next - from + 1), () =>
        {
            _watched.Remove(division.Id);
            if (!GuestsOf(division).Any(_server.Events.IsOnline))
            {
                return;
            }

            double now = Math.Min(_server.Now, week.End);
            bool HasWon(int person) =>
                Crowd.Play(person, week, _plan.HeatSeconds).Any(win => win.Time > from && win.Time <= now);
            int[] winners = [.. people.Where(HasWon)];
            if (winners.Length > 0)
            {
                Tell(division, [.. winners.Select(person => Visitor(person, week, now))]);
            }

            Watch(division);
        });
    }

    /// <summary>Ends what is over and begins what is due, however long the server was away.</summary>
    void GoOn()
    {
        TournamentWeek week = Week;
        List<Division> divisions = _server.Database.List(
            "SELECT DISTINCT division FROM tournament_players", row => Division.Of(row.GetString(0)));
        foreach (Division division in divisions)
        {
            if (_plan.Find(division.Week) != null && (division.Week != week.Key || !IsRunning))
            {
                Settle(division);
            }

            if (division.Week != week.Key)
            {
                Dissolve(division);
            }
        }

        string state = week.Id + IsRunning;
        if (_told != state)
        {
            if (_told != "")
            {
                TellEverybody();
            }

            Turned?.Invoke();
        }

        _told = state;
        _server.After(TimeSpan.FromSeconds((IsRunning ? week.End : week.Next) - _server.Now), GoOn);
    }

    void TellEverybody()
    {
        foreach (string user in _server.Events.Online)
        {
            Reply news = Describe(user, Reply.Ok());
            news.Json.Remove("status");
            news.Json["a"] = "changes";
            _server.Events.ToPlayer(user, "user_update", news.Json);
        }
    }

    /// <summary>Gives everybody his prize and his next league, once.</summary>
    void Settle(Division division)
    {
        TournamentWeek week = WeekOf(division);
        List<string> guests = GuestsOf(division);
        foreach (Standing standing in Rank(division).Where(standing => guests.Contains(standing.User)))
        {
            string user = standing.User;
            int next = NextLeague(division.League, standing.Rank);
            Score score = standing.Score;
            int added = _server.Database.Execute(
                "INSERT OR IGNORE INTO tournament_results (tournament, player, p, wc, wc_sng, wc_shdw) VALUES (?1, ?2, ?3, ?4, ?5, ?6)",
                week.Id, user, score.Points, score.Wins, score.SitNGoWins, score.ShowdownWins);
            if (added == 0)
            {
                continue; // he has had it already
            }

            (bool isBestRank, bool hasMostPoints) = Records(user, standing.Rank, "trnmdvbr", score.Points);
            Award(user, "trnmdvrw", week, standing.Rank, new() { ["c"] = Times(standing.Prize, week, "tdrwm") }, new JsonObject
            {
                ["isbr"] = isBestRank, ["isbp"] = hasMostPoints,
                ["trnmlg"] = division.League, ["trnmlgn"] = next, ["trnmdvid"] = division.Id, ["trnmp"] = score.Points,
                ["wc"] = score.Wins, ["wc_clc"] = score.ClassicWins, ["wc_sng"] = score.SitNGoWins, ["wc_shdw"] = score.ShowdownWins,
            });
            _server.Players.Set(user, Part.Info, "trnmlg", next);
            KeepBest(user, "trnmdvbr", standing.Rank);
            SettleWorld(user, week, score);
            KeepMostPoints(user, score.Points);
        }
    }

    /// <summary>What counts a rank in the world, see <see cref="LimitsOf"/>.</summary>
    internal static IEnumerable<string> CountersOf(long rank) => LimitsOf(rank).Select(limit => "trnm_rnk_" + Text(limit));

    /// <summary>What is counted of a rank: each of the first three places, the best ten and the best hundred.</summary>
    internal static IEnumerable<int> LimitsOf(long rank) =>
        new[] { 1, 2, 3, 10, 100 }.Where(limit => limit > 3 ? rank <= limit : rank == limit);

    void SettleWorld(string user, TournamentWeek week, Score score)
    {
        (World world, CatalogueItem type) = (WorldOf(week), TypeOf(week));
        long rank = world.RankOf(score.Points, GuestPoints(week));
        long chips = World.Prize(rank, PoolOf(world, type), _server.Catalogue.Number("TRNMWLRWPC"), type.Number("OW", "wlrwmc"));
        (bool isBestRank, bool hasMostPoints) = Records(user, rank, "trnmbr", score.Points);
        KeepBest(user, "trnmbr", rank);
        foreach (string counter in CountersOf(rank))
        {
            _server.Players.Add(user, counter, 1);
        }

        Dictionary<string, long> extras = type.Entries("OW", "dbupe")
            .Select(extra => (extra.Key, Amount: new RankTable(extra.Value).Of(rank)))
            .Where(extra => extra.Amount > 0)
            .ToDictionary(extra => extra.Key, extra => extra.Amount);
        _server.Players.Set(user, Part.Info, "_ltrnmwlrw", new JsonObject
        {
            ["trnmid"] = week.Id, ["rnk"] = rank, ["c"] = chips, ["dbupe"] = Amounts.ToJson(extras),
        });
        if (chips > 0)
        {
            var note = new JsonObject
            {
                ["isbr"] = isBestRank, ["isbp"] = hasMostPoints, ["trnmid"] = week.Id, ["trnmp"] = score.Points,
                ["trnmwc"] = score.Wins, ["trnmwc_clc"] = score.ClassicWins,
                ["trnmwc_sng"] = score.SitNGoWins, ["trnmwc_shdw"] = score.ShowdownWins,
            };
            if (_server.Inventory.PrizeOf(type, "dbiu", rank) is { } ring)
            {
                note["dbiu"] = new JsonObject { [ring.Key] = 1 };
            }

            Award(user, "trnmwlrw", week, rank, new(extras) { ["c"] = chips + extras.GetValueOrDefault("c") }, note);
        }
        else
        {
            _server.Feeds.Notices.Add(user, user, new JsonObject
            {
                ["t"] = "trnmend_wl", ["rnk"] = rank, ["trnmp"] = score.Points, ["trnm_iid"] = type.IdText,
                ["isbr"] = isBestRank, ["isbp"] = hasMostPoints,
            }, at: week.End);
        }
    }

    /// <summary>Whether he was never that good before: to be asked while his former best still stands.</summary>
    (bool Rank, bool Points) Records(string user, long rank, string best, long points) =>
        (_server.Players.Stat(user, best) == 0 || rank < _server.Players.Stat(user, best), points > _server.Players.Stat(user, "trnmpb"));

    /// <summary>Lays a prize ready. It tells him how it has ended, too.</summary>
    void Award(string user, string kind, TournamentWeek week, long rank, Dictionary<string, long> prize, JsonObject note)
    {
        (note["t"], note["rnk"], note["dbup"], note["trnm_iid"]) = (kind, rank, Amounts.ToJson(prize), TypeOf(week).IdText);
        _server.Feeds.Rewards.Add(user, FeedRules.TournamentRewards, from: "", note, week.End);
    }

    /// <summary>Puts an event into the list of a division.</summary>
    void NoteIn(Division division, string author, JsonObject facts)
    {
        facts["trnm_iid"] = TypeOf(WeekOf(division)).IdText;
        _server.Feeds.Note(FeedRules.DivisionEvents, division.Id, author, facts);
    }

    /// <summary>The first look at a tournament's events finds how it has begun, and after its end who has won.</summary>
    void NoteWorld(string type, string id)
    {
        TournamentWeek week = Week;
        if (type != FeedRules.TournamentEvents || id != week.Id)
        {
            return;
        }

        int known = _server.Feeds.Latest(type, id, 10).Count;
        void Note(string author, JsonObject facts, double at)
        {
            facts["trnm_iid"] = TypeOf(week).IdText;
            _server.Feeds.Note(FeedRules.TournamentEvents, week.Id, author, facts, at);
        }

        if (known == 0)
        {
            Note("", new JsonObject { ["t"] = "trnms" }, week.Start);
        }

        if (known <= 1 && !IsRunning)
        {
            Note("", new JsonObject { ["t"] = "trnme" }, week.End);
            foreach (JsonObject winner in WinnersOf(week).Take(Podium).Reverse())
            {
                string user = winner["uid"]!.ToString();
                Note(user, new JsonObject { ["t"] = "trnmew", ["ou"] = user, ["w"] = winner.DeepClone() }, week.End);
            }
        }
    }

    int NextLeague(int league, int rank) =>
        rank <= _server.Catalogue.Number("TRNMPRZ") ? Math.Min(league + 1, Crowd.Leagues - 1)
        : rank > _server.Catalogue.Number("TRNMDVS") - _server.Catalogue.Number("TRNMDMZ") ? Math.Max(league - 1, 0)
        : league;

    void KeepBest(string user, string stat, long rank)
    {
        long best = _server.Players.Stat(user, stat);
        _server.Players.Set(user, Part.Stats, stat, best == 0 ? rank : Math.Min(best, rank));
    }

    void KeepMostPoints(string user, long points) =>
        _server.Players.Set(user, Part.Stats, "trnmpb", Math.Max(_server.Players.Stat(user, "trnmpb"), points));

    /// <summary>Clears the records for the next week. What a player has reached and not collected is paid all the same.</summary>
    void Dissolve(Division division)
    {
        TournamentWeek week = WeekOf(division);
        foreach (string user in GuestsOf(division))
        {
            foreach (CatalogueItem milestone in Milestones(division.League).Where(item => IsReached(user, item) && Take(user, week, item)))
            {
                IReadOnlyDictionary<string, long> prize = milestone.Amounts("OC", "dbup");
                _server.Players.Give(user, prize);
                var note = new JsonObject { ["t"] = "trnmdv_mlst", ["ou"] = user, ["dbup"] = Amounts.ToJson(prize) };
                _server.Feeds.Notices.Add(user, user, note, at: Math.Min(week.Next, _server.Now));
            }

            foreach (string stat in new[] { "trnmp", "trnmwc", "trnmwc_sng", "trnmwc_clc", "trnmwc_shdw" })
            {
                _server.Players.Set(user, Part.Stats, stat, 0);
            }

            _server.Players.Set(user, Part.Info, "trnmdv", "");
        }

        _server.Database.Execute("DELETE FROM tournament_players WHERE division = ?1", division.Id);
    }

    IEnumerable<CatalogueItem> Milestones(int league)
    {
        CatalogueItem? list = _server.Catalogue.Get(League(league).Text("C", "trnm_mr"));
        return (list?.Entries("C", "trnm_ml").Keys ?? []).Select(key => _server.Catalogue.Get(key)!);
    }

    bool IsReached(string user, CatalogueItem milestone) =>
        _server.Players.Stat(user, "trnmp") >= milestone.Number("C", "trnmp")
        && _server.Players.Stat(user, "trnmwc") >= milestone.Number("C", "trnmwc");

    /// <returns>False when he has had it already.</returns>
    bool Take(string user, TournamentWeek week, CatalogueItem milestone) => _server.Database.Execute(
        "INSERT OR IGNORE INTO milestones (player, tournament, item, at) VALUES (?1, ?2, ?3, ?4)",
        user, week.Id, milestone.Id, (long)_server.Now) > 0;

    Reply CollectMilestone(Call call)
    {
        if (DivisionOf(call.User) is not { } division || call.Text("trnmid") != WeekOf(division).Id
            || Milestones(division.League).FirstOrDefault(item => item.Id == call.Number("mlstid")) is not { } milestone)
        {
            return Reply.Error("mlstid");
        }

        if (!IsReached(call.User, milestone))
        {
            return Reply.Error("mlst_inv");
        }

        if (!Take(call.User, WeekOf(division), milestone))
        {
            return Reply.Error("mlstalcl").With("_trnm_milestones", MilestonesJson(call.User));
        }

        IReadOnlyDictionary<string, long> prize = milestone.Amounts("OC", "dbup");
        _server.Players.Give(call.User, prize);
        NoteIn(division, call.User, new JsonObject { ["t"] = "trnmdv_mlst", ["ou"] = call.User, ["dbup"] = Amounts.ToJson(prize) });
        return Reply.Ok()
            .With("_mlst", new JsonObject { ["dbup"] = Amounts.ToJson(prize) })
            .With("_trnm_milestones", MilestonesJson(call.User));
    }

    /// <summary>At the end of the tutorial: a newcomer sees his division before his first hand.</summary>
    Reply AutoJoin(Call call)
    {
        if (!IsRunning || !MayEarn(call.User))
        {
            return Reply.Error("trnm_na");
        }

        Watch(Join(call.User));
        return Describe(call.User, Reply.Ok());
    }

    /// <summary>Adds all that a player's game knows of the tournament.</summary>
    /// <param name="user">The player.</param>
    /// <param name="reply">What is sent to him.</param>
    /// <param name="isStart">He is signing in and waits: nobody counts the whole world then.</param>
    Reply Describe(string user, Reply reply, bool isStart = false)
    {
        TournamentWeek week = Week;
        World? world = isStart ? null : WorldOf(week);
        reply.With("_trnm", new JsonArray(ToJson(week, world)))
            .With("_trnm_state", new JsonObject { [IsRunning ? "trnmid" : "trnmid_last"] = week.Id })
            .With("_trnm_milestones", MilestonesJson(user));
        foreach (JsonObject reward in _server.Feeds.Rewards.Waiting(user, FeedRules.TournamentRewards))
        {
            reply.With($"_l{reward["n"]!["t"]}", reward.DeepClone());
        }

        if (DivisionOf(user) is not { } division)
        {
            return reply;
        }

        List<Standing> ranking = Rank(division);
        if (world != null)
        {
            long points = ScoreOf(user).Points;
            reply.With("viewerPosition", new JsonObject { ["trnmp"] = points, ["pos"] = world.RankOf(points, GuestPoints(week)) });
        }

        return reply
            .With("_lsui", _server.Players.Public(ranking.Select(standing => standing.User).Where(other => other != user)))
            .With("_trnmdv", new JsonArray(new JsonObject
            {
                ["trnmdvid"] = division.Id,
                ["stats"] = new JsonObject { ["c"] = Collected(division, ranking.Sum(standing => standing.Score.Points)) },
                ["info"] = IsRunning ? [] : new JsonObject
                {
                    ["winners"] = new JsonArray([.. ranking.Take(3).Select(winner =>
                        new JsonObject { ["uid"] = winner.User, ["c"] = winner.Prize, ["r"] = winner.Rank })]),
                },
                ["members"] = Json.Map(ranking, standing => standing.User, standing => standing.Score.ToJson()),
            }));
    }

    /// <summary>The best of a tournament that is over, guests among them.</summary>
    Reply ShowWinners(Call call)
    {
        if (call.Number("trnmc") is not (> 0 and var number) || number > Week.Number || (number == Week.Number && IsRunning))
        {
            return Reply.Error("nf");
        }

        TournamentWeek week = _plan.Of(number);
        List<JsonObject> best = WinnersOf(week);
        JsonObject record = RecordOf(week, new JsonObject { ["c"] = WorldOf(week).Points, ["dvc"] = Divisions }, best);
        IEnumerable<string> others = best.Select(winner => winner["uid"]!.ToString()).Where(user => user != call.User);
        return Reply.Ok().With("data", record).With("_lsui", _server.Players.Public(others));
    }

    /// <summary>The best of the world in a tournament that is over, with what they have won.</summary>
    List<JsonObject> WinnersOf(TournamentWeek week)
    {
        World world = WorldOf(week);
        (string User, Score Score)[] best =
        [
            .. world.Ranking.Take(Winners).Select(result => Visitor(result.Person, week, week.End)),
            .. _server.Database.List("SELECT player, p, wc, wc_sng, wc_shdw FROM tournament_results WHERE tournament = ?1",
                row => (row.GetString(0), new Score(row.GetInt64(1), row.GetInt64(2), row.GetInt64(3), row.GetInt64(4))), week.Id),
        ];
        best = [.. best.OrderByDescending(winner => winner.Score.Points).Take(Winners)];
        CatalogueItem type = TypeOf(week);
        long pool = PoolOf(world, type), percent = _server.Catalogue.Number("TRNMWLRWPC"), least = type.Number("OW", "wlrwmc");
        return
        [
            .. best.Select(winner =>
            {
                long rank = best.Select(other => other.Score.Points).Distinct().Count(points => points > winner.Score.Points) + 1;
                if (HousePlayer.IsOne(winner.User))
                {
                    Remember(winner.User, rank, winner.Score.Points);
                }

                var entry = new JsonObject
                {
                    ["uid"] = winner.User, ["r"] = rank, ["c"] = World.Prize(rank, pool, percent, least),
                    ["stats"] = new JsonObject
                    {
                        ["p"] = winner.Score.Points, ["trnmwc"] = winner.Score.Wins,
                        ["trnmwc_sng"] = winner.Score.SitNGoWins, ["trnmwc_clc"] = winner.Score.ClassicWins,
                    },
                };
                if (_server.Inventory.PrizeOf(type, "dbiu", rank) is { } ring)
                {
                    entry["dbiu"] = new JsonObject { [ring.Key] = 1 };
                }

                return entry;
            }),
        ];
    }

    /// <summary>The house's tournaments are played in no time: whoever is shown as a winner has it on his profile from then on.</summary>
    void Remember(string user, long rank, long points)
    {
        KeepBest(user, "trnmbr", rank);
        KeepMostPoints(user, points);
        foreach (string counter in CountersOf(rank).Where(counter => _server.Players.Stat(user, counter) == 0))
        {
            _server.Players.Set(user, Part.Stats, counter, 1);
        }
    }

    /// <summary>A tournament that is over, as the hall of fame shows it.</summary>
    public JsonObject RecordOf(TournamentWeek week, JsonObject figures, IEnumerable<JsonObject> winners)
    {
        JsonObject record = new() { ["item_id"] = TypeOf(week).IdText, ["trnmc"] = week.Number, ["te"] = (long)week.End };
        record["info"] = record.DeepClone();
        (record["atomic"], record["winners"]) = (figures, new JsonArray([.. winners]));
        return record;
    }

    static int Divisions => Enumerable.Range(0, Crowd.Leagues).Sum(Crowd.DivisionsIn);

    JsonObject ToJson(TournamentWeek week, World? world) => new()
    {
        ["trnmid"] = week.Id,
        ["info"] = new JsonObject
        {
            ["ts"] = (long)week.Start,
            ["tc"] = (long)week.Start,
            ["te"] = (long)week.End,
            ["s"] = IsRunning ? "a" : "e",
            ["trnmc"] = week.Number,
            ["item_id"] = TypeOf(week).IdText,
            ["clan_winners"] = IsRunning ? null : _server.Clans.Weeks.WinnersOf(week.Number),
        },
        ["atomic"] = world == null ? [] : new JsonObject
        {
            ["c"] = world.Points, ["cc"] = _server.Clans.Weeks.Collected(week.Number), ["dvc"] = Divisions,
        },
    };

    JsonArray MilestonesJson(string user) => new(new JsonObject
    {
        ["trnm_id"] = Week.Id,
        ["collected"] = new JsonObject(_server.Database.List("SELECT item, at FROM milestones WHERE player = ?1 AND tournament = ?2",
            row => KeyValuePair.Create(Text(row.GetInt64(0)), (JsonNode?)row.GetInt64(1)), user, Week.Id)),
    });

    static JsonObject LeaguesJson() => Json.Map(Enumerable.Range(0, Crowd.Leagues), league => Text(league), league =>
        new JsonObject { ["p"] = Crowd.PlayersIn(league), ["dv"] = Crowd.DivisionsIn(league) });

    static long PoolOf(World world, CatalogueItem type) => type.Amounts("OW", "dbup")["c"] + world.Points;

    /// <summary>
    /// The whole world, counted once a minute at most. It needs nothing that steps change, so it can be counted before they
    /// begin.
    /// </summary>
    public World WorldOf(TournamentWeek week)
    {
        double time = _server.Now < week.End ? Math.Floor(_server.Now / 60) * 60 : week.End;
        if (_worlds.Count > MostWorlds)
        {
            _worlds.Clear();
        }

        return _worlds.GetOrAdd((week, time), moment => new(() => new World(moment.Week, _plan.HeatSeconds, moment.Time))).Value;
    }
}
