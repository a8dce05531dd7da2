/*
 * Answers the game's two calls about slot machines and wheels: one plays a spin, the other asks
 * for the pool and the last big winner. A spin passes its checks, takes the stake, lets the
 * Machine draw, pays, and then writes its records. The database table machines is the shared
 * state, with the pool and the latest big win of each machine. Guests' spins and the invented wins
 * of house players both go through _TellOthers, which leaves an existing pool alone.
 */
using System.Globalization;
using System.Security.Cryptography;
using Quillmoor.Server.Social;

namespace Quillmoor.Server.Casino;

/// <summary>Plays the machines: a stake is taken and its prize given in one step.</summary>
sealed class CasinoApi
{
    /// <summary>
    /// The second number is both the age in hours at which a big win counts as old and the most
    /// wins that _CatchUp makes up for it.
    /// </summary>
    const int RaisedStake = 5, HoursMeanwhile = 6;

    /// <summary>About how often one of the house's players wins much somewhere.</summary>
    static readonly TimeSpan _houseWins = TimeSpan.FromMinutes(6);

    readonly GameServer _server;
    readonly Dictionary<long, Machine> _machines;

    public CasinoApi(GameServer server)
    {
        _server = server;
        _machines = server.Catalogue.Group("CASINO_GAMES").ToDictionary(item => item.Id, item => new Machine(item, server.Catalogue));
        server.Api.Add("casinogames/get_random", _Spin);
        server.Api.Add("casinogames/get_last_winner", _TellLastWinner);
        // Only the name goes: _TellLastWinner passes over a row without a winner, though its time
        // still counts as a recent win.
        server.On<PlayerErased>(erased => server.Database.Execute("UPDATE machines SET winner = NULL WHERE winner = ?1", erased.User));
        server.HousePlayers.NowAndThen(_houseWins, player => _LetWin(player, Random.Shared.GetItems([.. _machines.Values], 1)[0]));
    }

    /// <summary>What a machine has paid to somebody, together.</summary>
    public static string TotalOf(string currency) => currency == "slc" ? "slrw" : "sprw";

    Reply _Spin(Call call)
    {
        var players = _server.Players;
        if (!_machines.TryGetValue(call.Number("mid") ?? 0, out var machine)) return Reply.Error("nf");
        if (players.LevelOf(call.User) < machine.Item.Number("C", "lrq")) return Reply.Error("lrq");
        var times = call.Text("multi") == "1" ? RaisedStake : 1;
        if (!players.TryTake(call.User, machine.Currency, machine.Stake * times)) return Reply.NotEnough(machine.Currency);
        // The spin's own share is added before the draw, so a jackpot includes it: with a pool of
        // 1000 and 10 a stake, a raised spin plays for 1050.
        var pool = _Pool(machine) + machine.AddsToJackpot * times;
        var (prize, stops) = machine.Draw(RandomNumberGenerator.GetInt32);
        var isJackpot = prize == machine.Jackpot;
        // The factor applies to the whole sum: a prize of 300 pays 1500 on a raised spin, and a
        // jackpot's pool is multiplied, too.
        var won = (prize.Chips + (isJackpot ? pool : 0)) * times;
        players.Add(call.User, "c", won);
        _server.Database.Execute(
            "INSERT INTO machines (id, pool) VALUES (?1, ?2) ON CONFLICT DO UPDATE SET pool = ?2",
            machine.Item.Id, isJackpot ? 0 : pool);
        players.Add(call.User, TotalOf(machine.Currency), won);
        // The plain prize decides, not the sum won, so a raised stake doesn't turn a small prize
        // into a big win.
        if (prize.Chips >= machine.LeastBigWin) _TellOthers(call.User, machine, prize, won, times, _server.Now);
        if (prize != machine.Prizes[0]) // which is only a consolation
            _NoteBestWin(call.User, machine, won);
        _server.DailyTasks.Count(call.User, "spin:" + machine.Item.Name);
        return Reply.Ok()
            .With("randoms", new JsonArray([.. stops.Select(stop => (JsonNode)stop)]))
            .With("spx", times)
            .With("rewardId", prize.Item.IdText)
            .With("_csgrw", new JsonObject { ["dbup"] = new JsonObject { ["c"] = won, [machine.Currency] = -machine.Stake * times } })
            .With("b", isJackpot ? 0 : pool);
    }

    Reply _TellLastWinner(Call call)
    {
        if (!_machines.TryGetValue(call.Number("mid") ?? 0, out var machine)) return Reply.Error("nf");
        var longAgo = _server.Now - HoursMeanwhile * 3600;
        // No row, a row without a time and a win at least six hours old all give 0 here, so merely
        // asking can write new winners.
        if (_server.Database.Get<long>("SELECT count(*) FROM machines WHERE id = ?1 AND at > ?2", machine.Item.Id, longAgo) == 0)
            _CatchUp(machine);
        var reply = Reply.Ok().With("b", _Pool(machine));
        var (winner, prize, chips, at) = _server.Database.List(
            "SELECT winner, prize, chips, at FROM machines WHERE id = ?1 AND winner IS NOT NULL",
            row => (row.GetString(0), row.GetInt64(1), row.GetInt64(2), row.GetInt64(3)), machine.Item.Id).FirstOrDefault();
        // Without a row the default tuple comes back, whose winner is null; then the pool alone is
        // told.
        if (winner is null) return reply;
        var told = new JsonObject
        {
            ["uid"] = winner, ["t"] = at, ["dbup"] = new JsonObject { ["c"] = chips },
            ["iid"] = prize.ToString(CultureInfo.InvariantCulture),
        };
        return reply.With("lwu", told).With("_lsui", _server.Players.Public([winner]));
    }

    /// <summary>The last big winner stands at the machine, and all of them in its list.</summary>
    void _TellOthers(string user, Machine machine, MachinePrize prize, long won, int times, double at)
    {
        var id = machine.Item.IdText;
        // The pool of 0 is only for a machine that has no row yet; on conflict it isn't touched.
        _server.Database.Execute("""
            INSERT INTO machines (id, pool, winner, prize, chips, at) VALUES (?5, 0, ?1, ?2, ?3, ?4)
            ON CONFLICT DO UPDATE SET winner = ?1, prize = ?2, chips = ?3, at = ?4
            """, user, prize.Item.Id, won, (long)at, machine.Item.Id);
        _server.Feeds.Note(FeedRules.World, "casinogame_" + id, user, new JsonObject
        {
            ["t"] = "csgrw", ["csgid"] = id, ["spx"] = times, ["dbup"] = new JsonObject { ["c"] = won },
        }, at);
    }

    /// <summary>A house player wins one of the larger prizes, but never the jackpot that the guests have filled.</summary>
    void _LetWin(string player, Machine machine, double? at = null)
    {
        MachinePrize[] prizes = [.. machine.Prizes.Where(prize =>
            prize.Chips >= machine.LeastBigWin && prize != machine.Jackpot && prize.Odds > 0)];
        // The prizes are still in rising order, so the lower of two picks favours the smaller
        // ones: of four, the chances are 7, 5, 3 and 1 in 16. At least one prize must have passed
        // the filter, as an empty array has no place 0.
        var prize = prizes[Math.Min(Random.Shared.Next(prizes.Length), Random.Shared.Next(prizes.Length))];
        _TellOthers(player, machine, prize, prize.Chips, 1, at ?? _server.Now);
    }

    /// <summary>Others have been here while no guest was.</summary>
    void _CatchUp(Machine machine)
    {
        // Runs from the oldest hour to the newest, because each win overwrites the row and the
        // latest must remain. The last falls between 3600 and 1801 seconds ago, which keeps the
        // next question from catching up again.
        for (var hour = HoursMeanwhile; hour > 0; hour--)
        {
            if (_server.HousePlayers.Pick() is { } player) _LetWin(player, machine, _server.Now - hour * 3600 + Random.Shared.Next(1800));
        }
    }

    long _Pool(Machine machine) => _server.Database.Get<long>("SELECT pool FROM machines WHERE id = ?1", machine.Item.Id);

    void _NoteBestWin(string user, Machine machine, long won)
    {
        var id = machine.Item.IdText;
        var wins = _server.Players.Get(user, Part.Info, "csg") as JsonObject ?? [];
        // A machine without an entry counts as 0, so a win of nothing is never noted.
        if (won > ((long?)wins[id]?["c"] ?? 0))
        {
            wins[id] = new JsonObject { ["c"] = won };
            _server.Players.Set(user, Part.Info, "csg", wins);
        }
    }
}
