/*
 * Gathers a player's numbers into titled groups of label and text, ready to be drawn. Of sets the
 * order of the groups and fills the fixed ones straight from stats and info; _Boards and
 * OfTournaments add groups from JSON, one per country or league that has numbers. _Known picks the
 * rows that exist there, and _Number and _Plain make a row with or without thousands separators.
 * OfTournaments can also be called alone with other results.
 */
namespace Quillmoor.Profile.Stats;

/// <summary>One number of a player, with what it counts.</summary>
/// <param name="label">What it counts.</param>
/// <param name="value">The number as it is shown.</param>
public sealed record ProfileStatItemOptions(string label, string value);

/// <summary>Numbers that belong together.</summary>
public record ProfileStatsGroupOptions : WidgetItemOptions
{
    /// <summary>Belongs to the group before it, such as one country of a board.</summary>
    public bool subGroup { get; init; }
    /// <summary>
    /// The defaults are empty rather than null, so a group without a title or flag needs no null
    /// check.
    /// </summary>
    public string groupName { get; init; } = "";
    public string groupEmoji { get; init; } = "";
    public IReadOnlyList<ProfileStatItemOptions> groupItems { get; init; } = [];
}

/// <summary>All that a player has reached, in groups.</summary>
public static class ProfileRecords
{
    /// <summary>
    /// The order carries meaning: the countries from _Boards are subgroups of the group before
    /// them, so the daily ones must come right after the daily ranks. The spreads run all the lazy
    /// queries at once, and the list is a snapshot of the present numbers.
    /// </summary>
    public static IReadOnlyList<ProfileStatsGroupOptions> Of(UserBase user)
    {
        // The showdown group below is built by hand because its title term lies outside
        // "profile_panel/", the prefix that _Group adds.
        var (stats, info) = (user.stats, user.info);
        return
        [
            _Group("stats_upper", _General(user)),
            _Group("sit_n_go_title",
            [
                _Plain("participated", stats.sitngo_Count),
                _Plain("rank_one", stats.sng_wc_r1), _Plain("rank_two", stats.sng_wc_r2),
            ]),
            new()
            {
                groupName = Term("show_down/showdown"),
                groupItems =
                [
                    _Plain("participated", stats.shdwn_pc),
                    _Plain("rank_one", stats.shdw_wc_1), _Plain("rank_two", stats.shdw_wc_r2), _Plain("rank_three", stats.shdw_wc_r3),
                ],
            },
            _Group("daily_leaderboard_best_rank_title",
                [_Plain("hands_won", info.dl_HandsWonBestRank), _Plain("biggest_win_small", info.dl_BiggestWinBestRank)]),
            .. _Boards(info),
            _Group("tournament_title_profile",
            [
                _Number("best_rank", stats.tournamentBestWorldRank), _Number("best_division_rank", stats.tournamentBestDivisionRank),
                new(Term("profile_panel/best_points"), Util.FormatNumber(stats.tournamentBestPoints)),
                _Plain("rank_one", stats.tournamentRankOne), _Plain("rank_two", stats.tournamentRankTwo),
                _Plain("rank_three", stats.tournamentRankThree),
                _Plain("top_ten", stats.tournamentRankTopTen), _Plain("top_hundred", stats.tournamentRankTopHundred),
            ]),
            .. OfTournaments(info.tournamentStats),
        ];
    }

    /// <summary>
    /// Yields the rows from top to bottom. With chips hidden, both the chips and the buddy chips
    /// are left out, while level, xp and buddies remain.
    /// </summary>
    static IEnumerable<ProfileStatItemOptions> _General(UserBase user)
    {
        var stats = user.stats;
        yield return new(Term("common/level_text"), $"{stats.level:N0}");
        yield return _Number("xp", stats.xp);

        // who hides his chips shows -1
        if (stats.cash != -1)
        {
            // True for the player's own profile while he hides his chips: he still sees the
            // number, and the note under the label tells him about the setting.
            var isHidden = user.userId == User.instance.userId && !User.instance.settings.enableShowProfileChips;
            var note = isHidden ? $"\n{Term("profile_panel/chips_visiblity_self_msg")}" : "";
            yield return new(Term("profile_panel/chips") + note, $"{stats.cash:N0}");
            yield return _Number("buddychips", stats.privateTableCash);
        }
        yield return new(Term("lobby/buddies"), $"{stats.mobCount:N0}");
    }

    /// <summary>The best ranks in each country, of the day and of the season.</summary>
    static IEnumerable<ProfileStatsGroupOptions> _Boards(User.Info info)
    {
        if (info.leaderBoardCountryData is not { } countries) return [];
        return
        [
            .. _Countries(countries, "wc_d_br", "bw_d_br"),
            _Group("season_leaderboard_best_rank",
                [_Plain("hands_won", info.ml_HandsWonBestRank), _Plain("biggest_win_small", info.ml_BiggestWinBestRank)]),
            .. _Countries(countries, "wc_m_br", "bw_m_br"),
        ];
    }

    /// <summary>
    /// Makes one subgroup per country from the two keys given, which choose day or season. An entry
    /// "DE" with wc_d_br 3 and no bw_d_br gives one group with the single row 3 for hands won; a
    /// country with neither number is skipped.
    /// </summary>
    static IEnumerable<ProfileStatsGroupOptions> _Countries(JsonObject countries, string handsWon, string biggestWin) =>
        from country in countries
        let items = _Known(country.Value as JsonObject, (handsWon, "hands_won"), (biggestWin, "biggest_win_small"))
        where items.Count > 0
        select new ProfileStatsGroupOptions
        {
            // Ties the country to the board group that stands before it in the list.
            subGroup = true,
            groupName = Items.instance.GetCountryNameFromCode(country.Key),
            groupEmoji = Util.GetCountryFlagEmojiFromCode(country.Key),
            groupItems = items,
        };

    /// <summary>The best results in each kind of tournament, of a player or a club.</summary>
    public static IEnumerable<ProfileStatsGroupOptions> OfTournaments(JsonObject? results) =>
        from league in results ?? []
        let items = _Known(league.Value as JsonObject,
            ("br", "best_world_rank"), ("bp", "best_points"), ("r1", "rank_one"), ("r2", "rank_two"), ("r3", "rank_three"),
            ("r10", "top_ten"), ("r100", "top_hundred"))
        where items.Count > 0
        let kind = int.TryParse(league.Key, out var id) ? Items.instance.GetItem(id) : null
        select new ProfileStatsGroupOptions
        {
            // The key of the league serves as the id of the group. A key that is no integer finds
            // no item, so the group keeps its rows but has an empty name.
            itemId = league.Key,
            groupName = kind is null ? "" : LocalizationHandler.GetLocaleDynaConf(kind, "n"),
            groupItems = items,
        };

    /// <summary>A row for each number that is there.</summary>
    static IReadOnlyList<ProfileStatItemOptions> _Known(JsonObject? numbers, params (string Key, string Term)[] rows) =>
        [.. from row in rows where numbers.Long(row.Key) is not null select _Number(row.Term, numbers.Long(row.Key, 0))];

    /// <summary>
    /// Takes the term without its prefix and copies the items into a list, which runs an iterator
    /// such as _General here and not later while drawing.
    /// </summary>
    static ProfileStatsGroupOptions _Group(string term, IEnumerable<ProfileStatItemOptions> items) =>
        new() { groupName = Term("profile_panel/" + term), groupItems = [.. items] };

    /// <summary>
    /// Groups the digits by the current culture, so 12345 shows as 12,345 in English.
    /// </summary>
    static ProfileStatItemOptions _Number(string term, long value) => new(Term("profile_panel/" + term), $"{value:N0}");

    /// <summary>
    /// Writes the number without separators, so 12345 stays 12345; used here for ranks and for
    /// counts of places.
    /// </summary>
    static ProfileStatItemOptions _Plain(string term, long value) => new(Term("profile_panel/" + term), $"{value}");
}
