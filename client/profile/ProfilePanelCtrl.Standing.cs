/*
 * Fills the part of the profile panel that shows tournament standing and showcased prizes.
 * _ShowStanding and _ShowShowcase read _User afresh and set their controls for every case, so both
 * can run again after any change. _ShowAll calls the two of them, and a change in the
 * TournamentManager repeats _ShowStanding alone. BestRanks and TournamentSoFar build their text
 * from the player passed in, and _ShowLine hides a line that comes out empty.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Competitions.Tournaments;
using Quillmoor.Economy.Inventory;

namespace Quillmoor.Profile;

// Where a player stands in the tournaments, and which of his prizes he shows.
partial class ProfilePanelCtrl
{
    [Part] readonly LeagueArt _leagueIcon = null!;
    [Part] readonly TextBlock _extraUserInfo = null!;
    [Part] readonly TextBlock _currentTournamentInfo = null!;
    [Part] readonly TextBlock _blockedTournamentPointsMsg = null!;
    [Part] readonly DataListCtrl _inventoryList = null!;

    /// <summary>The best places that a player has reached, a line each.</summary>
    public static string BestRanks(User.Stats stats)
    {
        // A rank of 0 or less counts as none reached and leaves an empty entry, which the join
        // drops. World 12 with division 0 gives a single line without a break, and two zeros give
        // "".
        var (world, division) = (stats.tournamentBestWorldRank, stats.tournamentBestDivisionRank);
        string[] lines =
        [
            world > 0 ? Term("profile_panel/best_world_rank_no", ("0", $"{world:N0}")) : "",
            division > 0 ? Term("profile_panel/best_division_rank_no", ("0", $"{division:N0}")) : "",
        ];
        return string.Join('\n', lines.Where(line => line != ""));
    }

    /// <summary>How the running tournament goes for a player.</summary>
    public static string TournamentSoFar(UserBase user)
    {
        var (stats, text) = (user.stats, "");
        // The index counts from zero, so index 0 is shown as 1. The id decides whether there is a
        // division to name.
        if (user.info.tournamentDivisionId is not null)
            text += Term("profile_panel/current_tournament_division", ("0", $"{user.info.tournamentDivisionIndex + 1:N0}"));
        if (stats.tournamentPoints > 0) text += Term("profile_panel/tournament_points", ("0", $"{stats.tournamentPoints:N0}"));
        if (stats.tournamentWinCount > 0)
        {
            text += Term("profile_panel/tournament_wins",
                ("0", $"{stats.tournamentWinCount}"),
                ("1", $"{stats.tournamentWinCount_Classic:N0}"),
                ("2", $"{stats.tournamentWinCount_SitNGo:N0}"),
                ("3", $"{stats.tournamentWinCount_Showdown:N0}"));
        }
        // The pieces are appended with nothing between them, so the terms must carry their own
        // separators. What the last one leaves at the end, spaces and full stops, is cut off here.
        return text.TrimEnd(' ', '.');
    }

    static bool _IsTournamentOn => TournamentManager.instance.currentTournament?.status == TournamentBase.Running;

    /// <summary>Why the viewer wins no points, where he meets others of his division.</summary>
    string? _FairPlayWarning
    {
        get
        {
            var viewer = User.instance;
            if (viewer.info.tournamentLock == 1) return Term("tournamentstats/not_fair_play_dev");
            // The viewer is looked up in the division of the player shown, and only while a
            // tournament runs. The lock above is tested first and needs neither.
            var hasMet = _IsTournamentOn && _User.GetTournamentDivision()?.GetMemberInfo(viewer.userId) is not null;
            return hasMet && !viewer.info.IsUserPlayingFairPlay() ? Term("tournamentstats/not_fair_play_all_fold") : null;
        }
    }

    void _ShowStanding()
    {
        // A deleted account is treated like a player without a league, so the emblem and name
        // lookups below are also called with null.
        var league = _User.info.deleted ? null : _User.info.tournamentLeagueItemConf;
        _leagueIcon.IsVisible = league is not null;
        _leagueIcon.League = TournamentTexts.EmblemOf(league);
        ToolTip.SetTip(_leagueIcon, TournamentTexts.LeagueName(league));
        _ShowLine(_extraUserInfo, BestRanks(_User.stats));
        _ShowLine(_currentTournamentInfo, _IsTournamentOn ? TournamentSoFar(_User) : "");
        _ShowLine(_blockedTournamentPointsMsg, _FairPlayWarning);
    }

    void _ShowLine(TextBlock place, string? text)
    {
        place.Text = text;
        place.IsVisible = !_User.info.deleted && !string.IsNullOrEmpty(text);
    }

    void _ShowShowcase()
    {
        string[] kinds = _User.info.deleted ? [] : ["r", "t"];
        // -1 means that nothing is showcased for that kind: results of 57 and -1 leave one item,
        // and two of -1 hide the list.
        int[] shown = [.. kinds.Select(_User.info.GetInventoryShowcasedItem).Where(item => item != -1)];
        _inventoryList.IsVisible = shown.Length > 0;
        // An item that the catalogue lacks has null settings; the parentheses around the lookup
        // make Double run even then, where a plain ?. chain would skip it.
        _inventoryList.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.profile.ProfileInventoryItem,
            itemsList =
            [
                .. shown.Select(item => new InventoryItemBaseOptions
                {
                    inventoryItemId = item,
                    userId = _User.userId,
                    scaleFactor = (Items.instance.GetItem(item)?.Settings).Double("sf", 1),
                }),
            ],
        });
    }
}
