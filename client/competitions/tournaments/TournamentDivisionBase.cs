/*
 * Holds one division's pool, league and members, brought up to date by partial messages.
 * UpdateData takes the id first, then the pool, then the members, and ranks them all anew; the
 * prizes need that order, since they come from the pool plus what the league adds. The map and the
 * list hold the same member objects, so a new one has to enter both.
 */
using System.Globalization;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>The players with whom somebody competes for a week.</summary>
public sealed class TournamentDivisionBase : IShared
{
    const long LeastPrize = 1000;

    public Change Changed { get; } = new();

    public string tournamentDivisionId { get; private set; } = "";

    public Dictionary<string, TournamentMemberBase> membersMap { get; } = [];

    /// <summary>In the order of their ranks.</summary>
    public List<TournamentMemberBase> membersList { get; } = [];

    public int tournamentLeagueIndex { get; private set; }

    /// <summary>Counted from 0.</summary>
    public int tournamentDivisionIndex { get; private set; }

    public long cashPool { get; private set; }

    public long cashPoolBase => leagueItemConf?.Prizes["dbup"].Long("c", 0) ?? 0;

    public Items.ItemConf? leagueItemConf { get; private set; }

    public void UpdateData(JsonObject data)
    {
        if (data.Text("trnmdvid") is { } id && id != tournamentDivisionId) _TakeId(id);
        cashPool = data["stats"].Long("c", cashPool);
        if (data["members"] is not JsonObject members) return;
        foreach (var (userId, fields) in members)
        {
            if (fields is not JsonObject member) continue;
            // A known member keeps his object, and with it the old rank that _Rank compares with.
            if (!membersMap.TryGetValue(userId, out var known)) membersList.Add(membersMap[userId] = known = new TournamentMemberBase());
            known.UpdateData(userId, member);
        }
        _Rank();
    }

    public TournamentMemberBase? GetMemberInfo(string userId) => membersMap.GetValueOrDefault(userId);

    public long GetTotalPoolCash() => cashPool + cashPoolBase;

    public string GetDivisionName() => $"{Term("common/division_label")} <b>{tournamentDivisionIndex + 1:N0}</b>";

    public string GetDivisionNameFull(string seperator)
    {
        var league = leagueItemConf is null ? "" : LocalizationHandler.GetLocaleDynaConf(leagueItemConf, "n") + seperator;
        return league + RichText.Strip(GetDivisionName());
    }

    /// <summary>The league so many steps above this one, or below; null at the end of the stairs.</summary>
    public Items.ItemConf? GetLeague(int steps) => Items.instance.GetGroupItem("TOURNAMENT_LEAGUES", $"{tournamentLeagueIndex + steps}");

    void _TakeId(string id)
    {
        tournamentDivisionId = id;
        // An id such as "x_3_7" gives league 3 and index 7, shown as division 8. A part that is
        // missing or no number counts as 0.
        var parts = id.Split('_');
        tournamentLeagueIndex = parts.Length > 1 && int.TryParse(parts[1], out var league) ? league : 0;
        tournamentDivisionIndex = parts.Length > 2 && int.TryParse(parts[2], out var index) ? index : 0;
        // Reads tournamentLeagueIndex, so it must follow the line that sets it.
        leagueItemConf = GetLeague(0);
    }

    void _Rank()
    {
        // Sort isn't stable: without the user id as second key, players with equal points could
        // swap places from one message to the next.
        membersList.Sort((a, b) => a.points != b.points ? b.points.CompareTo(a.points) : _NumberOf(a).CompareTo(_NumberOf(b)));
        var pool = new RunningPool(GetTotalPoolCash(), Items.instance.GetGameConfig("TRNMDVRWPC", 20), LeastPrize);
        // Points of 50, 50 and 30 give the ranks 1, 1 and 2. Starting from -1 gives a leader with
        // 0 points rank 1 as well.
        var (rank, points) = (0, -1L);
        foreach (var member in membersList)
        {
            if (member.points != points) (rank, points) = (rank + 1, member.points); // who has as many shares it, and none is left out
            // From rank 5 to 3 gives 1, from 3 to 5 gives -1. A first rank sets no direction, and
            // an unchanged rank keeps the last one.
            if (member.rank != 0 && member.rank != rank) member.rankDirectionStatus = rank < member.rank ? 1 : -1;
            member.rank = rank;
            member.divisonBonus = pool.Take(rank);
        }
    }

    static long _NumberOf(TournamentMemberBase member) =>
        long.TryParse(member.userId, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : long.MaxValue;
}
