using Avalonia.Controls;
using Quillmoor.Competitions;
using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Clans;

/// <summary>
/// Where the player's club stands in the weekly tournament, and what that would win. Who is in none finds the way to one.
/// </summary>
public sealed class ClanTournamentStatsPanelCtrl : BaseComponent
{
    [Part] readonly Button _clanButton = null!;
    [Part] readonly ImageItemCtrl _clanThumb = null!;
    [Part] readonly TextBlock _clanName = null!;
    [Part] readonly Control _standing = null!;
    [Part] readonly TextBlock _rankLabel = null!;
    [Part] readonly TextBlock _rank = null!;
    [Part] readonly TextBlock _points = null!;
    [Part] readonly Control _winsTile = null!;
    [Part] readonly TextBlock _wins = null!;
    [Part] readonly TextBlock _prize = null!;
    [Part] readonly TextBlock _clanInfo = null!;

    /// <summary>Shows the club as it is now.</summary>
    /// <param name="tournament">The one that runs, or the last one.</param>
    public void Show(TournamentBase? tournament)
    {
        var clan = User.instance.info.clan;
        _clanThumb.SetUrl(clan is null ? Items.instance.GetGroupItem("CLAN_AVATAR", "DEFAULT")?.info.thumbUrl : clan.info.Picture);
        RichText.Show(_clanName, RichText.Escape(clan is null ? Term("tournament/find_club") : Util.FilterLanguage(clan.info.name)));
        var standing = ClanStanding.Of(clan, tournament);
        _standing.IsVisible = standing is not null;
        if (standing is { } now)
        {
            (_rank.Text, _prize.Text) = (now.Rank > 0 ? $"{now.Rank:N0}" : "–", now.Prize > 0 ? Figures.Short(now.Prize) : "–");
            var won = now.Won;
            _points.Text = $"{won.points:N0}";
            _wins.Text = $"{won.winCount_Classic + won.winCount_SitNGo + won.winCount_Showdown:N0}";
            ToolTip.SetTip(_winsTile, Term("tournament/rank_details_classic",
                ("winCount_SitNGo", $"{won.winCount_SitNGo:N0}"), ("winCount_Showdown", $"{won.winCount_Showdown:N0}")));
        }
        _clanInfo.Text = _InfoOf(clan, tournament, standing is not null);
    }

    protected override void OnCreated()
    {
        _rankLabel.Text = Term("common/rank_txt").Trim();
        _clanButton.Click += (_, _) => UIController.ShowClans();
    }

    static string _InfoOf(ClanBase? clan, TournamentBase? tournament, bool hasStanding)
    {
        if (clan is null) return Term("tournament/join_club_hint");
        if (tournament is null) return Term("tournament/wait_for_nxt_trnmt");
        if (!tournament.HasBegun) return Term("tournament/waiting_for_tournament");
        if (!hasStanding) return Term("tournament/stats_not_available");
        if (tournament.status == TournamentBase.Ended) return "";
        var least = Items.instance.GetGameConfig("TRNMCLRWMMC", 5);
        return clan.members.list.Count < least
            ? Term("tournament/min_members_to_earn_club_pts", ("tournamentClanRewardMinCount", $"{least}"))
            : Term("tournament/same_club_no_points");
    }
}

/// <summary>What a club has reached in a tournament.</summary>
/// <param name="Won">Its points and wins.</param>
/// <param name="Rank">Its place; 0 or less as long as there is none.</param>
/// <param name="Prize">What the place wins, in chips; 0 or less for nothing.</param>
public readonly record struct ClanStanding(ClanBase.TournamentStatsBase Won, int Rank, long Prize)
{
    /// <summary>None when the club has taken no part, or the tournament hasn't begun.</summary>
    public static ClanStanding? Of(ClanBase? clan, TournamentBase? tournament)
    {
        if (clan is null || tournament is not { HasBegun: true }) return null;
        if (clan.info.latestTournamentStats is not { } won || won.tournamentId != tournament.tournamentId) return null;
        if (tournament.status == TournamentBase.Running) return new(won, won.rank, tournament.GetClanBonusCash(won.rank));
        var reward = clan.info.GetLatetTournamentClanReward(tournament.tournamentId);
        return new(won, clan.info.GetLatetTournamentClanRank(tournament.tournamentId), reward.Long("c", 0));
    }
}
