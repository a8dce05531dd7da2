/*
 * Answers the tournament calls and turns the tournament's state into JSON for the game. _Describe
 * is the common path: tournament/get, auto_join, sign-in and the news when the tournament turns go
 * through it, so a field added there reaches them together. It adds the division if the player has
 * one, and world figures unless he is signing in. An opening feed leads to _NoteWorld, which
 * writes the events still missing from it. When the tournament turns, _TellEverybody works through
 * the players online in timed steps.
 */
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Competitions;

/// <summary>What players hear of the tournament: their division, who has won, and how it began and ended.</summary>
sealed class TournamentsApi
{
    const int Podium = 3;

    /// <summary>So long the tables have for themselves between two players who hear of a tournament's end.</summary>
    static readonly TimeSpan _timeForTables = TimeSpan.FromMilliseconds(20);

    readonly GameServer _server;
    readonly Tournaments _tournaments;
    readonly TournamentPrizes _prizes;
    readonly Milestones _milestones;

    public TournamentsApi(GameServer server, Tournaments tournaments, TournamentPrizes prizes, Milestones milestones)
    {
        (_server, _tournaments, _prizes, _milestones) = (server, tournaments, prizes, milestones);
        server.Api.Add("tournament/get", call => _Describe(call.User, Reply.Ok()));
        // Asks for the same world as _Describe does for this call, whoever is calling.
        server.Api.Prepare("tournament/get", _ => tournaments.WorldOf(tournaments.Week));
        server.Api.Prepare("tournament/get_hall_of_fame", call =>
        {
            // A number that is missing, below 1 or beyond the current week prepares nothing;
            // _ShowWinners refuses it with "nf".
            if (call.Number("trnmc") is > 0 and var number && number <= tournaments.Week.Number)
                tournaments.WorldOf(tournaments.WeekOf(number));
        });
        server.Api.Add("tournament/auto_join", _AutoJoin);
        server.Api.Add("tournament/get_tournament_data", call => Reply.Ok().With("data", _LeaguesJson()));
        server.Api.Add("tournament/get_hall_of_fame", _ShowWinners);
        server.SigningIn += (user, reply) => _Describe(user, reply, isStart: true);
        server.Feeds.Opening += _NoteWorld;
        tournaments.Turned += _TellEverybody;
    }

    /// <summary>At the end of the tutorial: a newcomer sees his division before his first hand.</summary>
    Reply _AutoJoin(Call call)
    {
        if (!_tournaments.IsRunning || !_tournaments.MayEarn(call.User)) return Reply.Error("trnm_na");
        // Joining comes before _Describe, which breaks off early for a player without a division.
        _tournaments.Watch(_tournaments.Join(call.User));
        return _Describe(call.User, Reply.Ok());
    }

    /// <summary>Adds all that a player's game knows of the tournament.</summary>
    /// <param name="user">The player.</param>
    /// <param name="reply">What is sent to him.</param>
    /// <param name="isStart">He is signing in and waits: nobody counts the whole world then.</param>
    Reply _Describe(string user, Reply reply, bool isStart = false)
    {
        var week = _tournaments.Week;
        // Without a world the reply has no viewerPosition, and "atomic" in "_trnm" stays empty.
        var world = isStart ? null : _tournaments.WorldOf(week);
        reply.With("_trnm", new JsonArray(_ToJson(week, world)))
            .With("_trnm_state", new JsonObject { [_tournaments.IsRunning ? "trnmid" : "trnmid_last"] = week.Id })
            .With("_trnm_milestones", _milestones.ToJson(user));
        // The key is built from the reward's own type: "abc" goes out as "_labc". The clone is
        // needed because a JSON node can have just one parent.
        foreach (var reward in _server.Feeds.Rewards.Waiting(user, FeedRules.TournamentRewards))
            reply.With($"_l{reward["n"]!["t"]}", reward.DeepClone());
        if (_tournaments.DivisionOf(user) is not { } division) return reply;
        var ranking = _tournaments.Rank(division);
        if (world is not null)
        {
            var points = _tournaments.ScoreOf(user).Points;
            // Equal points share a rank, and a guest counts if his points aren't in the world yet.
            // With 90, 70, 70 and 50 in the world and guests at 80, 80 and 70, a player with 50
            // has two steps and one new guest value above him, so he is 4th.
            var rank = world.RankOf(points, _tournaments.GuestPoints(week));
            reply.With("viewerPosition", new JsonObject { ["trnmp"] = points, ["pos"] = rank });
        }
        return reply
            .With("_lsui", _server.Players.Public(ranking.Select(standing => standing.User).Where(other => other != user)))
            .With("_trnmdv", new JsonArray(new JsonObject
            {
                ["trnmdvid"] = division.Id,
                ["stats"] = new JsonObject { ["c"] = _tournaments.Collected(division, ranking.Sum(standing => standing.Score.Points)) },
                ["info"] = _tournaments.IsRunning ? [] : new JsonObject
                {
                    ["winners"] = new JsonArray([.. ranking.Take(3).Select(winner =>
                        new JsonObject { ["uid"] = winner.User, ["c"] = winner.Prize, ["r"] = winner.Rank })]),
                },
                ["members"] = Json.Map(ranking, standing => standing.User, standing => standing.Score.ToJson()),
            }));
    }

    /// <summary>The best of a tournament that is over, guests among them.</summary>
    Reply _ShowWinners(Call call)
    {
        // While week 7 runs, the last one to show is 6; once it has ended, it is 7 itself.
        var last = _tournaments.Week.Number - (_tournaments.IsRunning ? 1 : 0);
        if (call.Number("trnmc") is not (> 0 and var number) || number > last) return Reply.Error("nf");
        var week = _tournaments.WeekOf(number);
        var best = _prizes.WinnersOf(week);
        var figures = new JsonObject { ["c"] = _tournaments.WorldOf(week).Points, ["dvc"] = Divisions };
        var record = RecordOf(week, _tournaments.TypeOf(week), figures, best);
        var others = best.Select(winner => winner["uid"]!.ToString()).Where(user => user != call.User);
        return Reply.Ok().With("data", record).With("_lsui", _server.Players.Public(others));
    }

    /// <summary>A tournament that is over, as the hall of fame shows it.</summary>
    public static JsonObject RecordOf(TournamentWeek week, CatalogueItem type, JsonObject figures, IEnumerable<JsonObject> winners)
    {
        var record = new JsonObject { ["item_id"] = type.IdText, ["trnmc"] = week.Number, ["te"] = (long)week.End };
        // Cloned before the figures and winners are added, so "info" repeats just the item, the
        // number and the end.
        record["info"] = record.DeepClone();
        (record["atomic"], record["winners"]) = (figures, new JsonArray([.. winners]));
        // The figures and winners now belong to this record. Nodes that already had a parent would
        // have made the step before throw.
        return record;
    }

    /// <summary>
    /// Added up anew at each read, over the leagues from 0 to Crowd.Leagues - 1.
    /// </summary>
    static int Divisions => Enumerable.Range(0, Crowd.Leagues).Sum(Crowd.DivisionsIn);

    /// <summary>
    /// A null world means that nobody has counted it, not that nothing was earned. The clans'
    /// winners stay null until the tournament has ended.
    /// </summary>
    JsonObject _ToJson(TournamentWeek week, World? world) => new()
    {
        ["trnmid"] = week.Id,
        ["info"] = new JsonObject
        {
            ["ts"] = (long)week.Start,
            ["tc"] = (long)week.Start,
            ["te"] = (long)week.End,
            ["s"] = _tournaments.IsRunning ? "a" : "e",
            ["trnmc"] = week.Number,
            ["item_id"] = _tournaments.TypeOf(week).IdText,
            ["clan_winners"] = _tournaments.IsRunning ? null : _server.Clans.Weeks.WinnersOf(week.Number),
        },
        ["atomic"] = world is null ? [] : new JsonObject
        {
            ["c"] = world.Points, ["cc"] = _server.Clans.Weeks.Collected(week.Number), ["dvc"] = Divisions,
        },
    };

    static JsonObject _LeaguesJson() => Json.Map(Enumerable.Range(0, Crowd.Leagues), league => $"{league}", league =>
        new JsonObject { ["p"] = Crowd.PlayersIn(league), ["dv"] = Crowd.DivisionsIn(league) });

    /// <summary>The first look at a tournament's events finds how it has begun, and after its end who has won.</summary>
    void _NoteWorld(string type, string id)
    {
        var week = _tournaments.Week;
        // Other feeds, and those of earlier tournaments, are left as they are.
        if (type != FeedRules.TournamentEvents || id != week.Id) return;
        // The number of events already there decides what is missing, so other notes in this feed
        // would upset the checks below.
        var known = _server.Feeds.Latest(type, id, 10).Count;
        void Note(string author, JsonObject facts, double at)
        {
            // Writes into the object it is handed, so each note needs one of its own.
            facts["trnm_iid"] = _tournaments.TypeOf(week).IdText;
            _server.Feeds.Note(FeedRules.TournamentEvents, week.Id, author, facts, at);
        }

        if (known == 0) Note("", new JsonObject { ["t"] = "trnms" }, week.Start);
        // A look during the tournament leaves one event, so the next look after the end adds the
        // end and the winners. If the first look comes after the end, 0 events lead to both steps.
        // Later looks find at least two and add nothing.
        if (known <= 1 && !_tournaments.IsRunning)
        {
            Note("", new JsonObject { ["t"] = "trnme" }, week.End);
            // Reversed, so that the first of the winners is noted last; they share the time
            // week.End, which can't order them.
            foreach (var winner in _prizes.WinnersOf(week).Take(Podium).Reverse())
            {
                var user = winner["uid"]!.ToString();
                Note(user, new JsonObject { ["t"] = "trnmew", ["ou"] = user, ["w"] = winner.DeepClone() }, week.End);
            }
        }
    }

    /// <summary>The first one hears of it at once, each other in a step of his own: the tables play on between them.</summary>
    void _TellEverybody() => _TellNext(new(_server.Events.Online));

    void _TellNext(Queue<string> waiting)
    {
        // The queue was filled once, when the tournament turned, and the steps end when it is
        // empty. With 100 players the last one's turn comes about two seconds after the first.
        if (!waiting.TryDequeue(out var user)) return;
        // The next step is arranged before this player's news is put together, so an exception
        // there doesn't keep the others from hearing theirs.
        _server.After(_timeForTables, () => _TellNext(waiting));
        var news = _Describe(user, Reply.Ok());
        // The reply becomes an event: its status goes, and "a" says what kind of news it is.
        news.Json.Remove("status");
        news.Json["a"] = "changes";
        _server.Events.ToPlayer(user, "user_update", news.Json);
    }
}
