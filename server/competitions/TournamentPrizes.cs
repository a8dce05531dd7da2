/*
 * Pays the guests of a division once its tournament is over, and lists the best of the world
 * afterwards. Settle ranks the division, writes a row per guest into tournament_results, lays his
 * division prize ready, moves his league and then has _SettleWorld do the same for his world rank.
 * Scores come from the live player stats, so it must run before Tournaments._Dissolve sets those
 * to zero. The rows stop a second payment and are also where WinnersOf finds the guests' scores.
 * WinnersOf is more than a query: it writes the stats of the house players it shows.
 */
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Competitions;

/// <summary>What a tournament brings at its end: prizes for the best of a division and of the world, and the next league.</summary>
sealed class TournamentPrizes(GameServer server, Tournaments tournaments)
{
    /// <summary>
    /// Caps the house's share before the merge in WinnersOf as well as the merged list, which
    /// relies on World.Ranking giving its best first.
    /// </summary>
    const int Winners = 10;

    /// <summary>Gives everybody his prize and his next league, once.</summary>
    public void Settle(Division division)
    {
        var week = tournaments.WeekOf(division);
        var guests = tournaments.GuestsOf(division);
        // House players take up ranks but get nothing here, so a guest behind two better ones is
        // third.
        foreach (var standing in tournaments.Rank(division).Where(standing => guests.Contains(standing.User)))
        {
            var user = standing.User;
            var next = _NextLeague(division.League, standing.Rank);
            var score = standing.Score;
            // The primary key is (tournament, player), so a repeated insert is ignored and returns
            // 0. That happens regularly: Tournaments._GoOn settles a division when the pause
            // begins and again when the next week has come.
            var added = server.Database.Execute(
                "INSERT OR IGNORE INTO tournament_results (tournament, player, p, wc, wc_sng, wc_shdw) VALUES (?1, ?2, ?3, ?4, ?5, ?6)",
                week.Id, user, score.Points, score.Wins, score.SitNGoWins, score.ShowdownWins);
            if (added == 0) continue; // he has had it already
            // Must come before _KeepBest and _KeepMostPoints overwrite the old values. A stored
            // rank of 0 means none yet; equalling a former best is no record.
            var (isBestRank, hasMostPoints) = _Records(user, standing.Rank, "trnmdvbr", score.Points);
            _Award(user, "trnmdvrw", week, standing.Rank, new() { ["c"] = tournaments.Times(standing.Prize, week, "tdrwm") }, new JsonObject
            {
                ["isbr"] = isBestRank, ["isbp"] = hasMostPoints,
                ["trnmlg"] = division.League, ["trnmlgn"] = next, ["trnmdvid"] = division.Id, ["trnmp"] = score.Points,
                ["wc"] = score.Wins, ["wc_clc"] = score.ClassicWins, ["wc_sng"] = score.SitNGoWins, ["wc_shdw"] = score.ShowdownWins,
            });
            server.Players.Set(user, Part.Info, "trnmlg", next);
            _KeepBest(user, "trnmdvbr", standing.Rank);
            _SettleWorld(user, week, division, score);
            // Comes after _SettleWorld, which compares the points with the old "trnmpb" once more.
            _KeepMostPoints(user, score.Points);
        }
    }

    /// <summary>What counts a rank in the world, see <see cref="LimitsOf"/>.</summary>
    public static IEnumerable<string> CountersOf(long rank) => LimitsOf(rank).Select(limit => $"trnm_rnk_{limit}");

    /// <summary>What is counted of a rank: each of the first three places, the best ten and the best hundred.</summary>
    public static IEnumerable<int> LimitsOf(long rank) =>
        new[] { 1, 2, 3, 10, 100 }.Where(limit => limit > 3 ? rank <= limit : rank == limit);

    /// <summary>Adds a place to somebody's best results, which are kept for each league or kind of tournament.</summary>
    public static void AddTo(JsonObject results, string key, long rank, long points)
    {
        // A missing entry, or one that is no object, is replaced inside results, so the caller
        // only has to store results again.
        if (results[key] is not JsonObject best) results[key] = best = [];
        // Rank 2 raises r2, r10 and r100, rank 57 only r100, and rank 101 none.
        foreach (var limit in LimitsOf(rank)) best[$"r{limit}"] = ((long?)best[$"r{limit}"] ?? 0) + 1;
        (best["br"], best["bp"]) = (Math.Min(rank, (long?)best["br"] ?? rank), Math.Max(points, (long?)best["bp"] ?? 0));
    }

    /// <summary>
    /// Adds to counters and results without a check of its own, so it may run only once per guest
    /// and week; the row inserted in Settle sees to that.
    /// </summary>
    void _SettleWorld(string user, TournamentWeek week, Division division, Score score)
    {
        var (world, type) = (tournaments.WorldOf(week), tournaments.TypeOf(week));
        var rank = world.RankOf(score.Points, tournaments.GuestPoints(week));
        // WinnersOf works out its chips from the same pool, percentage and minimum. Change both
        // together, or the list shows other amounts than were paid.
        var chips = World.Prize(rank, _PoolOf(world, type), server.Catalogue.Number("TRNMWLRWPC"), type.Number("OW", "wlrwmc"));
        var (isBestRank, hasMostPoints) = _Records(user, rank, "trnmbr", score.Points);
        _KeepBest(user, "trnmbr", rank);
        foreach (var counter in CountersOf(rank)) server.Players.Add(user, counter, 1);
        var results = server.Players.Get(user, Part.Info, "trnmst") as JsonObject ?? [];
        AddTo(results, tournaments.League(division.League).IdText, rank, score.Points);
        server.Players.Set(user, Part.Info, "trnmst", results);
        var extras = type.Entries("OW", "dbupe")
            .Select(extra => (extra.Key, Amount: new RankTable(extra.Value).Of(rank)))
            .Where(extra => extra.Amount > 0)
            .ToDictionary(extra => extra.Key, extra => extra.Amount);
        // Written for every rank, also when chips is 0. Here "c" is without the extras, which
        // stand apart in "dbupe".
        server.Players.Set(user, Part.Info, "_ltrnmwlrw", new JsonObject
        {
            ["trnmid"] = week.Id, ["rnk"] = rank, ["c"] = chips, ["dbupe"] = Amounts.ToJson(extras),
        });
        // Extras and ring are handed out only along with chips; without chips he gets just a
        // notice.
        if (chips > 0)
        {
            var note = new JsonObject
            {
                ["isbr"] = isBestRank, ["isbp"] = hasMostPoints, ["trnmid"] = week.Id, ["trnmp"] = score.Points,
                ["trnmwc"] = score.Wins, ["trnmwc_clc"] = score.ClassicWins,
                ["trnmwc_sng"] = score.SitNGoWins, ["trnmwc_shdw"] = score.ShowdownWins,
            };
            if (server.Inventory.PrizeOf(type, "dbiu", rank) is { } ring) note["dbiu"] = new JsonObject { [ring.Key] = 1 };
            // The copy of extras may hold "c" already, so the sum replaces it: 500 chips and 200
            // extra make 700.
            _Award(user, "trnmwlrw", week, rank, new(extras) { ["c"] = chips + extras.GetValueOrDefault("c") }, note);
        }
        else
        {
            server.Feeds.Notices.Add(user, user, new JsonObject
            {
                ["t"] = "trnmend_wl", ["rnk"] = rank, ["trnmp"] = score.Points, ["trnm_iid"] = type.IdText,
                ["isbr"] = isBestRank, ["isbp"] = hasMostPoints,
            }, at: week.End);
        }
    }

    /// <summary>Whether he was never that good before: to be asked while his former best still stands.</summary>
    (bool Rank, bool Points) _Records(string user, long rank, string best, long points) =>
        (server.Players.Stat(user, best) == 0 || rank < server.Players.Stat(user, best), points > server.Players.Stat(user, "trnmpb"));

    /// <summary>Lays a prize ready. It tells him how it has ended, too.</summary>
    void _Award(string user, string kind, TournamentWeek week, long rank, Dictionary<string, long> prize, JsonObject note)
    {
        (note["t"], note["rnk"], note["dbup"], note["trnm_iid"]) = (kind, rank, Amounts.ToJson(prize), tournaments.TypeOf(week).IdText);
        // Dated to the end of the week, even if the server settles later.
        server.Feeds.Rewards.Add(user, FeedRules.TournamentRewards, from: "", note, week.End);
    }

    /// <summary>
    /// Going up is tested first, and the league stays within 0 and Crowd.Leagues - 1. If TRNMDVS
    /// were 50 and TRNMDMZ 10, ranks from 41 on would go down.
    /// </summary>
    int _NextLeague(int league, int rank) =>
        rank <= server.Catalogue.Number("TRNMPRZ") ? Math.Min(league + 1, Crowd.Leagues - 1)
        : rank > server.Catalogue.Number("TRNMDVS") - server.Catalogue.Number("TRNMDMZ") ? Math.Max(league - 1, 0)
        : league;

    void _KeepBest(string user, string stat, long rank)
    {
        // Without the test for 0, Math.Min would keep 0 for good. Ranks 8, 12 and 3 in turn leave
        // 8, 8 and 3.
        var best = server.Players.Stat(user, stat);
        server.Players.Set(user, Part.Stats, stat, best == 0 ? rank : Math.Min(best, rank));
    }

    void _KeepMostPoints(string user, long points) =>
        server.Players.Set(user, Part.Stats, "trnmpb", Math.Max(server.Players.Stat(user, "trnmpb"), points));

    /// <summary>The best of the world in a tournament that is over, with what they have won.</summary>
    public List<JsonObject> WinnersOf(TournamentWeek week)
    {
        var world = tournaments.WorldOf(week);
        (string User, Score Score)[] best =
        [
            .. world.Ranking.Take(Winners).Select(result => tournaments.Visitor(result.Person, week, week.End)),
            .. server.Database.List("SELECT player, p, wc, wc_sng, wc_shdw FROM tournament_results WHERE tournament = ?1",
                row => (row.GetString(0), new Score(row.GetInt64(1), row.GetInt64(2), row.GetInt64(3), row.GetInt64(4))), week.Id),
        ];
        // The sort is stable, so at equal points house players stay ahead of guests, also where
        // the list is cut.
        best = [.. best.OrderByDescending(winner => winner.Score.Points).Take(Winners)];
        var type = tournaments.TypeOf(week);
        var (pool, percent, least) = (_PoolOf(world, type), server.Catalogue.Number("TRNMWLRWPC"), type.Number("OW", "wlrwmc"));
        return
        [
            .. best.Select(winner =>
            {
                // Equal points share a rank and leave no gap: 900, 900 and 700 give 1, 1 and 2.
                long rank = best.Select(other => other.Score.Points).Distinct().Count(points => points > winner.Score.Points) + 1;
                if (HousePlayer.IsOne(winner.User)) _Remember(winner.User, rank, winner.Score.Points);
                var entry = new JsonObject
                {
                    ["uid"] = winner.User, ["r"] = rank, ["c"] = World.Prize(rank, pool, percent, least),
                    ["stats"] = new JsonObject
                    {
                        ["p"] = winner.Score.Points, ["trnmwc"] = winner.Score.Wins,
                        ["trnmwc_sng"] = winner.Score.SitNGoWins, ["trnmwc_clc"] = winner.Score.ClassicWins,
                        ["trnmwc_shdw"] = winner.Score.ShowdownWins,
                    },
                };
                if (server.Inventory.PrizeOf(type, "dbiu", rank) is { } ring) entry["dbiu"] = new JsonObject { [ring.Key] = 1 };
                return entry;
            }),
        ];
    }

    /// <summary>The house's tournaments are played in no time: whoever is shown as a winner has it on his profile from then on.</summary>
    void _Remember(string user, long rank, long points)
    {
        // Showing the same winners again changes nothing: the bests stay, and a counter is set to
        // 1 only while it is 0.
        _KeepBest(user, "trnmbr", rank);
        _KeepMostPoints(user, points);
        foreach (var counter in CountersOf(rank).Where(counter => server.Players.Stat(user, counter) == 0))
            server.Players.Set(user, Part.Stats, counter, 1);
    }

    /// <summary>
    /// The world's points go in unscaled, unlike those of a division, which Tournaments.Collected
    /// scales by its base pool.
    /// </summary>
    static long _PoolOf(World world, CatalogueItem type) => type.Amounts("OW", "dbup")["c"] + world.Points;
}
