using System.Globalization;
using Quillmoor.Server.Competitions;

namespace Quillmoor.Server.Clans;

/// <summary>
/// At the end of each tournament the clubs are ranked by what their members have won while it ran. The best ones share a
/// prize, each member by what he has done for it.
/// </summary>
sealed class ClanWeeks(GameServer server, ClanRegister clans)
{
    const long Day = 86_400, FirstPrize = 500_000;
    const int MostRewarded = 10;

    /// <summary>The number of this week's tournament.</summary>
    public long Now => server.Tournaments.Week.Number;

    long Last => server.Tournaments.IsRunning ? Now - 1 : Now;

    public string IdOf(long week) => server.Tournaments.WeekOf(week).Id;

    /// <summary>What a member has won for his club in a week.</summary>
    public long PointsIn(long week, ClanMember member)
    {
        TournamentWeek time = server.Tournaments.WeekOf(week);
        return (member.Week == week ? member.Points : 0) + Grown(member, Math.Max(member.Since, (long)time.Start), (long)Math.Min(server.Now, time.End));
    }

    /// <summary>What a house player wins meanwhile at tables that nobody sees: each has his own pace.</summary>
    public static long Grown(ClanMember member, long since, long until) =>
        HousePlayer.IsOne(member.User) ? Math.Max(0, until - since) * (30 + (long.Parse(member.User, CultureInfo.InvariantCulture) * 37 % 170)) / Day : 0;

    /// <summary>Ends the last week, if that hasn't been done yet.</summary>
    public void Check()
    {
        List<Clan> all = clans.All();
        if (all.TrueForAll(clan => clan.EndedWeek >= Last))
        {
            return;
        }

        long week = Last;
        var ranking = all.Select(clan => (Clan: clan, Members: clans.Members(clan.Id).ToDictionary(member => member.User, member => PointsIn(week, member))))
            .OrderByDescending(entry => entry.Members.Values.Sum()).ToArray();
        foreach (var (place, (clan, members)) in ranking.Index())
        {
            if (clan.EndedWeek < week)
            {
                End(clan, week, place + 1, members);
            }
        }
    }

    void End(Clan clan, long week, int rank, Dictionary<string, long> points)
    {
        long sum = points.Values.Sum(), best = clan.Stat("trnmbr");
        clan.EndedWeek = week;
        if (sum > 0)
        {
            bool isBestRank = best == 0 || rank < best, isMostPoints = sum > clan.Stat("trnmpb");
            clan.Stats["trnmbr"] = isBestRank ? rank : best;
            clan.Stats["trnmpb"] = Math.Max(sum, clan.Stat("trnmpb"));
            foreach (var (key, isReached) in new[] { ("trnm_rnk_1", rank == 1), ("trnm_rnk_2", rank == 2), ("trnm_rnk_3", rank == 3), ("trnm_rnk_10", rank <= 10), ("trnm_rnk_100", rank <= 100) })
            {
                clan.Stats[key] = clan.Stat(key) + (isReached ? 1 : 0);
            }

            string tournament = server.Tournaments.TypeOf(server.Tournaments.WeekOf(week)).Id.ToString(CultureInfo.InvariantCulture);
            Reward(clan, week, rank, points, sum, tournament);
            clans.Note(clan.Id, "", new JsonObject { ["t"] = "clend_wl", ["clrnk"] = rank, ["cl_trnmp"] = sum, ["isbr"] = isBestRank, ["isbp"] = isMostPoints, ["trnm_iid"] = tournament });
        }

        clans.Save(clan);
    }

    void Reward(Clan clan, long week, int rank, Dictionary<string, long> points, long sum, string tournament)
    {
        long prize = rank <= MostRewarded ? FirstPrize / rank : 0;
        var rewards = points.Where(entry => prize > 0 && entry.Value > 0).ToDictionary(entry => entry.Key, entry => prize * entry.Value / sum);
        clan.Info["_ltrnmclrw"] = new JsonObject
        {
            ["trnmid"] = IdOf(week), ["rnk"] = rank, ["cl_dbup"] = new JsonObject { ["c"] = prize },
            ["members"] = new JsonArray([.. rewards.Select(entry => new JsonObject { ["uid"] = entry.Key, ["dbup"] = new JsonObject { ["c"] = entry.Value } })]),
        };
        foreach (var (user, chips) in rewards)
        {
            clans.Reward(user, new JsonObject { ["t"] = "trnmclrw", ["clrnk"] = rank, ["clan_id"] = clan.Id, ["trnm_iid"] = tournament, ["dbup"] = new JsonObject { ["c"] = chips } });
        }
    }
}
