/*
 * Pays prizes for the milestones that a league's players reach in their tournament stats, each at
 * most once a week. A player collects one by a request, which _Collect answers, and PayRest pays
 * those left over from a week that has ended. Both ask _IsReached first and then _Take, whose
 * stored row decides whether the prize is paid. The stats are read without a week, so PayRest must
 * run while they still hold that week's results.
 */
namespace Quillmoor.Server.Competitions;

/// <summary>What a league's players can reach before the week is over. Each brings its prize at once.</summary>
sealed class Milestones
{
    readonly GameServer _server;
    readonly Tournaments _tournaments;

    public Milestones(GameServer server, Tournaments tournaments)
    {
        (_server, _tournaments) = (server, tournaments);
        server.Api.Add("tournament_milestone/collect_reward", _Collect);
    }

    /// <summary>Pays what a player has reached in a week that is over, and not collected.</summary>
    public void PayRest(string user, Division division)
    {
        var week = _tournaments.WeekOf(division);
        // The filter is lazy, so each milestone is taken just before it is paid. _IsReached has to
        // come first, because _Take writes: in the other order an unreached one would count as
        // collected.
        foreach (var milestone in _Of(division.League).Where(item => _IsReached(user, item) && _Take(user, week, item)))
        {
            var prize = milestone.Amounts("OC", "dbup");
            _server.Players.Give(user, prize);
            var note = new JsonObject { ["t"] = "trnmdv_mlst", ["ou"] = user, ["dbup"] = Amounts.ToJson(prize) };
            // Who is paid late finds the notice dated to week.Next, not to the moment of payment.
            _server.Feeds.Notices.Add(user, user, note, at: Math.Min(week.Next, _server.Now));
        }
    }

    /// <summary>What a player has collected this week, and when.</summary>
    public JsonArray ToJson(string user)
    {
        var week = _tournaments.Week.Id;
        return new(new JsonObject
        {
            ["trnm_id"] = week,
            ["collected"] = new JsonObject(_server.Database.List(
                "SELECT item, at FROM milestones WHERE player = ?1 AND tournament = ?2",
                row => KeyValuePair.Create($"{row.GetInt64(0)}", (JsonNode?)row.GetInt64(1)), user, week)),
        });
    }

    Reply _Collect(Call call)
    {
        // A milestone is accepted only from the player's own league and for his division's week.
        if (_tournaments.DivisionOf(call.User) is not { } division || call.Text("trnmid") != _tournaments.WeekOf(division).Id
            || _Of(division.League).FirstOrDefault(item => item.Id == call.Number("mlstid")) is not { } milestone)
        {
            return Reply.Error("mlstid");
        }
        if (!_IsReached(call.User, milestone)) return Reply.Error("mlst_inv");
        if (!_Take(call.User, _tournaments.WeekOf(division), milestone))
            return Reply.Error("mlstalcl").With("_trnm_milestones", ToJson(call.User));
        var prize = milestone.Amounts("OC", "dbup");
        _server.Players.Give(call.User, prize);
        _tournaments.NoteIn(division, call.User, new JsonObject
        {
            ["t"] = "trnmdv_mlst", ["ou"] = call.User, ["dbup"] = Amounts.ToJson(prize),
        });
        return Reply.Ok()
            .With("_mlst", new JsonObject { ["dbup"] = Amounts.ToJson(prize) })
            .With("_trnm_milestones", ToJson(call.User));
    }

    IEnumerable<CatalogueItem> _Of(int league)
    {
        // The league names a list, and the list's keys name the milestones. A league without a
        // list has none.
        var list = _server.Catalogue.Get(_tournaments.League(league).Text("C", "trnm_mr"));
        return (list?.Entries("C", "trnm_ml").Keys ?? []).Select(key => _server.Catalogue.Get(key)!);
    }

    /// <summary>
    /// Both stats must reach their limits; equal is enough.
    /// </summary>
    bool _IsReached(string user, CatalogueItem milestone) =>
        _server.Players.Stat(user, "trnmp") >= milestone.Number("C", "trnmp")
        && _server.Players.Stat(user, "trnmwc") >= milestone.Number("C", "trnmwc");

    /// <returns>False when he has had it already.</returns>
    bool _Take(string user, TournamentWeek week, CatalogueItem milestone) => _server.Database.Execute(
        "INSERT OR IGNORE INTO milestones (player, tournament, item, at) VALUES (?1, ?2, ?3, ?4)",
        user, week.Id, milestone.Id, (long)_server.Now) > 0;
}
