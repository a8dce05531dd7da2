using Avalonia.Controls;
using Material.Icons;

namespace Quillmoor.Competitions.Tournaments;

/// <param name="Row">A member or the line of a zone.</param>
/// <param name="Division">The division in which it stands.</param>
/// <param name="IsEnded">The ranks are final.</param>
public sealed record TournamentLeagueLeaderboardItemOptions(
    TournamentMember Row, TournamentDivisionBase Division, bool IsEnded) : BaseComponentOptions
{
    /// <summary>What changes in the row of a member while he stands there: two options with the same look the same.</summary>
    readonly (int Rank, int Way, long Points, long Wins, long Prize) _figures = Row is TournamentMemberBase member
        ? (member.rank, member.rankDirectionStatus, member.points, member.winCount, member.divisonBonus)
        : default;
}

/// <summary>A row of a division: a player with his prize and points, or the line where players go up or down.</summary>
public sealed class TournamentLeagueLeaderboardItemCtrl : DataListItemCtrl<TournamentLeagueLeaderboardItemOptions>
{
    [Part] readonly StackPanel _zone = null!;
    [Part] readonly PathIcon _zoneArrow = null!;
    [Part] readonly TextBlock _zoneText = null!;
    [Part] readonly RankRow _place = null!;
    [Part] readonly TextBlock _times = null!;
    [Part] readonly PathIcon _movedUp = null!;
    [Part] readonly PathIcon _movedDown = null!;
    [Part] readonly TextBlock _wins = null!;

    protected override void _SetOptions(TournamentLeagueLeaderboardItemOptions item)
    {
        _zone.IsVisible = item.Row is TournamentMemberHeader;
        _place.IsVisible = !_zone.IsVisible;
        if (item.Row is TournamentMemberHeader header) _ShowZone(header.IsUp, item.IsEnded, item.Division);
        else if (item.Row is TournamentMemberBase member) _ShowMember(member, item.Division);
    }

    void _ShowZone(bool isUp, bool isEnded, TournamentDivisionBase division)
    {
        _zone.Classes.Set("up", isUp);
        _zone.Classes.Set("down", !isUp);
        _zoneArrow.Data = Icon.Draw(isUp ? MaterialIconKind.ArrowUpBold : MaterialIconKind.ArrowDownBold);
        var term = (isUp, isEnded) switch
        {
            (true, false) => "lobby/to_be_promoted_to",
            (true, true) => "common/promoted_to",
            (false, false) => "lobby/to_be_demoted_to",
            (false, true) => "common/demoted_to",
        };
        _zoneText.Text = $"{Term(term)} {TournamentTexts.LeagueName(division.GetLeague(isUp ? 1 : -1))}";
    }

    void _ShowMember(TournamentMemberBase member, TournamentDivisionBase division)
    {
        var zone = Zones.Current.Of(member.rank);
        _place.Show(member.userId, member.rank, member.points.ToString("N0"), member.divisonBonus);
        _times.Text = TournamentTexts.Times(TournamentManager.instance.currentTournament);
        _wins.Text = member.winCount.ToString("N0");
        ToolTip.SetTip(_wins, TournamentTexts.WinsOf(member));
        (_movedUp.IsVisible, _movedDown.IsVisible) = (member.rankDirectionStatus > 0, member.rankDirectionStatus < 0);
        _place.ShowWay(
            isUp: zone == Zone.Up && division.GetLeague(1) is not null,
            isDown: zone == Zone.Down && division.GetLeague(-1) is not null);
    }
}
