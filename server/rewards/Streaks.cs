/*
 * Registers two claim calls that run one handler with different keys. A claim reads the player's
 * step and the time of his last one, refuses him if the pause isn't over, stores the new time and
 * step, and then has Rewards pay the day's amounts and the league's bonus.
 */
namespace Quillmoor.Server;

/// <summary>Rewards for coming back: a ladder of days, one step for each claim.</summary>
sealed class Streaks
{
    readonly GameServer _server;

    public Streaks(GameServer server)
    {
        _server = server;
        _Add("dailystreak/claim", "DAILY_STREAK", "dsml", "bp_ds", "dsrgi", "dsid", "_dscl", isMonthly: false);
        _Add("monthlystreak/claim", "MONTHLY_STREAK", "msml", "bp_ms", "msrgi", "msid", "_mscl", isMonthly: true);
    }

    void _Add(string path, string group, string level, string bonus, string tooEarly, string claimed, string reward, bool isMonthly)
    {
        CatalogueItem[] days = [.. _server.Catalogue.Group(group)];
        var ladder = days[0].IdText;
        _server.Api.Add(path, call =>
        {
            var players = _server.Players;
            var (step, last) = (players.Number(call.User, Part.Info, level), players.Number(call.User, Part.Offers, ladder));
            // Step counts past claims. With 30 days, a step of 31 gives the monthly ladder index 1
            // again, while the daily one stays at index 29.
            var day = days[isMonthly ? step % days.Length : Math.Min(step, days.Length - 1)];
            var pause = day.Number("C", "rgi");
            if (_server.Now < last + pause) return Reply.Error(tooEarly);
            // With a pause of 100, a claim at last + 200 still goes on, and one at last + 201
            // starts over.
            if (!isMonthly && _server.Now > last + 2 * pause) (step, day) = (0, days[0]); // it has lapsed
            players.Set(call.User, Part.Offers, ladder, (long)_server.Now);
            players.Set(call.User, Part.Info, level, step + 1);
            // From the second round on, the chips are the last day's, and the other amounts still
            // the day's own.
            var chips = isMonthly && step >= days.Length ? days[^1] : day;
            return Reply.Ok()
                .With(claimed, day.IdText)
                .With(reward, _server.Rewards.Give(call.User, _GainOf(call.User, day, chips), bonus));
        });
    }

    /// <summary>The chips grow with the player's level.</summary>
    Dictionary<string, long> _GainOf(string user, CatalogueItem day, CatalogueItem chips)
    {
        // ToDictionary copies, so the catalogue's amounts stay as they are.
        var gain = day.Amounts("OC", "dbup").ToDictionary();
        gain["c"] = chips.Amounts("OC", "dbup")["c"] * Math.Max(1, _server.Players.LevelOf(user));
        return gain;
    }
}
