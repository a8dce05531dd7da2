/*
 * Shows a club's tournament record on a panel: three cups with their counts, best results,
 * experience and the groups built by ProfileRecords. _SetOptions draws once and then follows the
 * club's Changed, so _Show runs again and reads all values anew from the same club object.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Profile.Stats;

namespace Quillmoor.Clans;

public sealed record ClanStatsPanelOptions : WidgetItemOptions
{
    public ClanBase? clan { get; init; }
}

/// <summary>What a club has won: its cups, its best places, and the results of each kind of tournament.</summary>
public sealed class ClanStatsPanelCtrl : WidgetItemCtrl<ClanStatsPanelOptions>
{
    [Part] readonly TrophyArt _cupOne = null!;
    [Part] readonly TrophyArt _cupTwo = null!;
    [Part] readonly TrophyArt _cupThree = null!;
    [Part] readonly TextBlock _rankOne = null!;
    [Part] readonly TextBlock _rankTwo = null!;
    [Part] readonly TextBlock _rankThree = null!;
    [Part] readonly TextBlock _bestRank = null!;
    [Part] readonly TextBlock _bestPoint = null!;
    [Part] readonly TextBlock _topTen = null!;
    [Part] readonly TextBlock _topHundred = null!;
    [Part] readonly TextBlock _xp = null!;
    [Part] readonly DataListCtrl _tournamentList = null!;

    protected override void _SetOptions(ClanStatsPanelOptions options)
    {
        // Without a club nothing is drawn or followed, which is why _Show can rely on a club in
        // Options.
        if (options.clan is not { } clan) return;
        _Show();
        Follow(clan.Changed, _Show);
    }

    /// <summary>
    /// A cup that was never won gets place 0 instead of its own: for second place, a count of 0
    /// gives Place 0 and "0", a count of 3 gives Place 2 and "3".
    /// </summary>
    static void _ShowCup(TrophyArt cup, TextBlock label, int place, long count) =>
        (cup.Place, label.Text) = (count > 0 ? place : 0, $"{count}");

    void _Show()
    {
        var (stats, info) = (Options!.clan!.stats, Options.clan.info);
        _ShowCup(_cupOne, _rankOne, 1, stats.tournamentRankOne);
        _ShowCup(_cupTwo, _rankTwo, 2, stats.tournamentRankTwo);
        _ShowCup(_cupThree, _rankThree, 3, stats.tournamentRankThree);
        _xp.Text = $"{stats.xp:N0}";
        // 0 or less means that there is no best rank yet, hence the dash; points and counts have a
        // meaningful 0 and show it.
        _bestRank.Text = stats.tournamentBestRank > 0 ? $"{stats.tournamentBestRank:N0}" : "–";
        _bestPoint.Text = $"{stats.tournamentBestPoint:N0}";
        _topTen.Text = $"{stats.tournamentRankTopTen}";
        _topHundred.Text = $"{stats.tournamentRankTopHundred}";
        _tournamentList.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.profile.ProfileStatsGroup, itemsList = [.. ProfileRecords.OfTournaments(info.tournamentStats)],
        });
    }
}
