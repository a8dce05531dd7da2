using Quillmoor.Lobby;
using static Quillmoor.Competitions.Tournaments.TournamentBase;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>What several views say of a tournament.</summary>
static class TournamentTexts
{
    /// <summary>When it starts or ends.</summary>
    /// <param name="tournament">The tournament, or none.</param>
    /// <param name="isShort">Without the clock, as long as there are days left.</param>
    public static string TimeOf(TournamentBase? tournament, bool isShort = false) => tournament?.status switch
    {
        Coming => Term("tournament/trnmt_timer_start_msg", ("timeRemaing", Figures.Countdown(tournament.GetTimeTillStart(), isShort))),
        Running => Term("tournament/trnmt_timer_end_msg", ("timeRemaing", Figures.Countdown(tournament.GetTimeTillEnd(), isShort))),
        Ended => Term("tournament/trnm_finished", ("timeTillNextStart", Figures.Countdown(tournament.GetTimeTillNextStart(), isShort))),
        _ => Term("tournament/trnmt_not_active"),
    };

    /// <summary>The player's place, or why he has none.</summary>
    public static string StatusOf(TournamentBase? tournament, TournamentMemberBase? own) => (tournament?.status, own) switch
    {
        (null, _) => Term("tournamentstats/nxt_trnmt_coming_soon_msg"),
        _ when User.instance.info.tournamentLock == 1 => Term("tournamentstats/not_fair_play_dev_short"),
        (Coming, _) => Term("tournamentstats/new_trnmt_start_soon_msg"),
        (_, not null) when !User.instance.info.IsUserPlayingFairPlay() => Term("tournamentstats/not_fair_play_all_fold_short"),
        (Running, not null) => $"{Term("common/rank_txt").Trim()} {own.rank:N0}",
        (Running, null) when !User.instance.settings.earnTournmentPoints => Term("tournamentstats/trnmt_disbaled_msg"),
        (Running, null) => Term(_IsForSitNGo ? "tournamentstats/win_any_sitngo_trnmt_msg" : "tournamentstats/win_any_hand_trnmt_msg"),
        (_, not null) => Term("tournamentstats/finisged_rnk_stats", ("rank", own.rank.ToString("N0"))),
        _ => Term("tournamentstats/nxt_trnmt_start_soon"),
    };

    /// <summary>The player is choosing a sit-n-go, or plays one.</summary>
    static bool _IsForSitNGo =>
        PokerLobbyCtrl.selectedGameType == PokerLobbyGameTypes.SitNGO && PokerLobbyControlsCtrl.instance?.IsChoosingTable != false;

    /// <summary>All wins, and how many of each kind.</summary>
    public static string WinsOf(TournamentMemberBase member) =>
        Wins(member.winCount, member.winCount_Classic, member.winCount_SitNGo, member.winCount_Showdown);

    public static string Wins(long all, long classic, long sitNGo, long showdown) => Term("tournament/trnmt_leaderboard_wins_count",
        ("tournamentWinCount", $"{all:N0}"),
        ("tournamentWinCount_Classic", $"{classic:N0}"),
        ("tournamentWinCount_SitNGo", $"{sitNGo:N0}"),
        ("tournamentWinCount_Showdown", $"{showdown:N0}"));

    /// <summary>How many wins of each kind.</summary>
    public static string WinsByKind(long classic, long sitNGo, long showdown) => Term("tournament/clasic_win_trnmt_stats",
        ("winCount_Classic", $"{classic:N0}"), ("winCount_SitNGo", $"{sitNGo:N0}"), ("winCount_Showdown", $"{showdown:N0}"));

    /// <summary>What a division pays, in a tournament that may pay it several times.</summary>
    public static string DivisionPrize(long chips, TournamentBase? tournament) =>
        $"{Util.FormatNumber(chips)} {Times(tournament)}".TrimEnd();

    /// <summary>"× 2", or nothing in a tournament that pays its divisions as usual.</summary>
    public static string Times(TournamentBase? tournament) =>
        tournament is { divisionRewardMultiplier: > 1 and var times } ? $"× {times:0.#}" : "";

    public static string Points(long points) => Term("tournament/points_count", ("points", points.ToString("N0")));

    public static string LeagueName(Items.ItemConf? league) => league is null ? "" : LocalizationHandler.GetLocaleDynaConf(league, "n");

    /// <summary>The name of a tournament with its number: "Weekly tournament 364".</summary>
    public static string NumberedName(Items.ItemConf? type, string number) => Term("tournament/numbered_name",
        ("name", type is null ? Term("tournament/trnmt_txt") : LocalizationHandler.GetLocaleDynaConf(type, "n")), ("number", number));

    /// <summary>The number of a league as its emblem counts it, from 1.</summary>
    public static int EmblemOf(Items.ItemConf? league) => (int)CatalogueFields.ToNumber(league?.name, 0) + 1;
}
