/*
 * Works out a showdown's prizes, blinds and antes and words them for the player. The status
 * decides nearly everything: before the first hand the pool is an estimate from the fewest
 * players, later it is the server's cashPool. Prizes are percentages of that pool, and blinds and
 * antes follow from the level in ShowdownStats. The text methods pick a term by status and fill it
 * through _Term. Nothing is stored here, so results change with the clock and the latest update.
 */
using static Quillmoor.Competitions.Showdowns.ShowdownInfo;

namespace Quillmoor.Competitions.Showdowns;

// Prizes and blinds, and how they are told.
partial class Showdown
{
    Items.PokerTableInfo? _Table => ShowdownInfo.linkedTableConfig?.pokerTableInfo;

    /// <summary>What has been paid in; before the first hand, what the fewest players pay.</summary>
    long _Pool => ShowdownInfo.status is SigningUp or Seating ? ShowdownInfo.GetMinimumCashPool() : ShowdownStats.cashPool;

    /// <summary>
    /// A rank of 20 percent in a pool of 1,050 wins 210; a cancelled or unknown showdown pays 0.
    /// </summary>
    public long GetPrize(int rank) =>
        ShowdownInfo.status is SigningUp or Seating or Running or Ended ? _Percent(ShowdownInfo.GetRewardPercentage(rank), _Pool) : 0;

    public long GetPrizePool()
    {
        switch (ShowdownInfo.status)
        {
            case SigningUp or Seating or Running: return _Percent(ShowdownInfo.totalRewardPercentage, _Pool);
            case Ended:
                // Adds up per member, not per rank, and stops at the first one ranked outside 1 to
                // 3, so it relies on the order of play.
                var paid = _InOrder().TakeWhile(member => member.rank is 1 or 2 or 3).Sum(member => GetPrize(member.rank));
                // Shared ranks can pay more than the percentages say: with 50, 30 and 20 percent
                // of 1,000, two firsts and a third get 500 + 500 + 200 = 1,200, and that is shown
                // instead of 1,000.
                return Math.Max(_Percent(ShowdownInfo.totalRewardPercentage, _Pool), paid);
            default: return 0;
        }
    }

    public long GetCurrentSmallBlind() => _Blind(_Table?.smallBlind, ShowdownStats.level);

    public long GetNextSmallBlind() => _Blind(_Table?.smallBlind, ShowdownStats.level + 1);

    public long GetCurrentBigBlind() => GetCurrentBigBlind(ShowdownStats.level);

    public long GetCurrentBigBlind(long level) => _Blind(_Table?.bigBlind, level);

    public long GetNextBigBlind() => GetCurrentBigBlind(ShowdownStats.level + 1);

    public long GetCurrentAnte() => GetCurrentAnte(ShowdownStats.level);

    public long GetNextAnte() => GetCurrentAnte(ShowdownStats.level + 1);

    public long GetCurrentAnte(long level)
    {
        // No ante is due before its first level.
        if (level < ShowdownInfo.anteStartLevel) return 0;
        var rules = ShowdownInfo.itemConf?.Settings;
        // Divides last, so that only the end result is cut to whole chips: a big blind of 200 with
        // mam 1 and ap 10 gives 200 * 1 * 10 / 100 = 20.
        return GetCurrentBigBlind(level) * rules.Long("mam", 1) * rules.Long("ap", 1) / 100;
    }

    public string GetPrizePoolStats() => _Amount(GetPrizePool());

    public string GetPrizeStats(int rank) => GetPrize(rank) is > 0 and var chips ? _Amount(chips) : "–";

    /// <summary>One line about its time: when it starts, how long one can still join, how long it runs.</summary>
    public string GetTimeStats(string userId, bool showRunningDuration)
    {
        var (rejoinLeft, member) = (ShowdownInfo.GetReJoinTimeLimit(), GetMemberInfo(userId));
        switch (ShowdownInfo.status)
        {
            case SigningUp: return _Timed("show_down/starts_in", ShowdownInfo.GetTimeTillStart());
            case Seating: return _Timed("show_down/join_till", ShowdownInfo.GetJoinTimeLimit());
            // The order of the Running cases matters: this one must come before the next, which
            // also matches once the time is up.
            case Running when rejoinLeft <= 0 && showRunningDuration:
                return _Timed("show_down/duration_room", ShowdownInfo.GetRunningTime());
            // A player who has used 2 of 2 rejoins gets this text even with time left; a
            // non-member counts as 0 used.
            case Running when rejoinLeft <= 0 || ShowdownInfo.rejoinCount <= (member?.rejoinCount ?? 0):
                return _Term("show_down/started_text");
            case Running: return _Timed(member?.HasJoined == true ? "show_down/rejoin_till" : "show_down/join_till_ext", rejoinLeft);
            case Ended: return _Term("show_down/ended_text");
            case Cancelled: return _Term("show_down/canceled_text");
            default: return "";
        }
    }

    /// <summary>One line about the players and the player's rank.</summary>
    public string GetPositionStats(string userId)
    {
        var member = GetMemberInfo(userId);
        var players = $"{ShowdownInfo.playerPaticipatedCount}";
        // While others can still join, or a joined member has no rank yet, only the number of
        // players is told.
        return ShowdownInfo.status switch
        {
            Seating => _Term("show_down/players_room_1", players, $"{ShowdownInfo.minimumPlayerLimit}"),
            Running when ShowdownInfo.GetReJoinTimeLimit() > 0 || member is { HasJoined: true, rank: 0 } =>
                _Term("show_down/players_room_2", players),
            Running when member?.HasJoined != true => _Term("show_down/not_member"),
            Ended or Cancelled when member is null => _Term("show_down/not_member"),
            Running or Ended or Cancelled => _Term("show_down/position_room", $"{viewerPosition}", players),
            _ => "",
        };
    }

    /// <summary>In whole numbers, as the server pays.</summary>
    static long _Percent(long percent, long pool) => percent * pool / 100;

    /// <summary>
    /// Time that has run out shows as 0, never as a negative duration.
    /// </summary>
    static string _Timed(string term, long seconds) => _Term(term, seconds > 0 ? Util.Duration(seconds) : "0");

    /// <summary>
    /// Values are keyed by position, "0", "1" and so on, so their order must match the term's
    /// placeholders.
    /// </summary>
    static string _Term(string term, params string[] values) =>
        LocalizationHandler.GetLocaleWithParams(term, values.Index().ToDictionary(value => $"{value.Index}", value => (string?)value.Item));

    string _Amount(long chips) => ShowdownInfo.status switch
    {
        SigningUp or Seating => _Term("show_down/start_with_chips_window", Util.FormatChips(chips)),
        Running or Ended => Util.FormatChips(chips),
        Cancelled => "–",
        _ => "",
    };

    /// <summary>
    /// Grows evenly with the level: a blind of 10 with multiplier 2 is 60 at level 3. Without a
    /// table it is 0.
    /// </summary>
    long _Blind(long? blind, long level) => (_Table?.blindsMultiplier ?? 1) * (blind ?? 0) * level;
}
