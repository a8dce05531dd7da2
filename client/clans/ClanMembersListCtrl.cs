/*
 * Lists a club's members with their rank, tournament results and prize, ordered by rank or by
 * points. The list follows the club and the tournament's status and renders all its rows again on
 * either, so the rows follow nothing themselves. Sorting and rows take the points from the same
 * method, which keeps the order in line with the figures shown.
 */
using Avalonia.Controls;
using Quillmoor.Competitions;
using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Clans;

public sealed record ClanMembersListOptions : WidgetItemOptions
{
    /// <summary>"clan" puts the highest ranks first, "tournament" who has won the most points.</summary>
    public string renderPanel { get; init; } = "clan";
    public ClanBase? clan { get; init; }
    public IViewTemplate<ClanMembersListItemCtrl>? memberPrefab { get; init; }
}

/// <summary>Everybody in a club, always as it is now.</summary>
public sealed class ClanMembersListCtrl : WidgetItemCtrl<ClanMembersListOptions>
{
    [Part] readonly TextBlock _count = null!;
    [Part] readonly DataListCtrl _list = null!;

    protected override void _SetOptions(ClanMembersListOptions options)
    {
        if (options.clan is not { } clan) return;
        _Show();
        Follow(clan.Changed, _Show);
        Follow(TournamentManager.instance.OnTournamentStatusUpdate, _Show);
    }

    /// <summary>
    /// What a member has won in the tournament that runs, or in the last one while none does. Nobody has won anything in one that
    /// has just begun.
    /// </summary>
    internal static ClanBase.TournamentStatsBase WonBy(ClanBase clan, string userId)
    {
        var won = clan.info.latestTournamentStats;
        // If tournament 8 is current and the club's latest stats are still of 7, everybody has
        // zero until stats for 8 arrive. With no current tournament the stats of 7 count.
        var isOfAnother = TournamentManager.instance.currentTournament is { } now && now.tournamentId != won.tournamentId;
        return isOfAnother ? new() : won.GetMemberTourntStats(userId) ?? new();
    }

    void _Show()
    {
        var (clan, isByPoints) = (Options!.clan!, Options.renderPanel == "tournament");
        var most = Items.instance.GetGameConfig("CLMMC", 1);
        _count.Text = Term("clubs/member_count", ("count", clan.members.list.Count), ("max", $"{most}"));
        // By points, the first key is 0 for everybody and decides nothing; otherwise points settle
        // equal ranks. With A (rank 3, 10 points), B (1, 90) and C (3, 40), "clan" gives C, A, B
        // and "tournament" gives B, C, A.
        var members = clan.members.list
            .OrderByDescending(member => isByPoints ? 0 : member.rank)
            .ThenByDescending(member => WonBy(clan, member.user.userId).points);
        _list.RenderItems(new DataListOptions
        {
            componentTemplate = Options.memberPrefab,
            itemsList = [.. members.Select(member => new ClanMembersListItemOptions { memberItem = member, clan = clan })],
        });
    }
}

public sealed record ClanMembersListItemOptions : MetroWidgetItemOptions
{
    public ClanBase.MemberItem? memberItem { get; init; }
    public ClanBase? clan { get; init; }
}

/// <summary>A member: who he is, what he is in the club, and what he has won for it.</summary>
public sealed class ClanMembersListItemCtrl : WidgetItemCtrl<ClanMembersListItemOptions>
{
    [Part] readonly PlayerRow _player = null!;
    [Part] readonly TextBlock _tournamentStats = null!;
    [Part] readonly TextBlock _wins = null!;
    [Part] readonly Amount _prize = null!;
    /// <summary>
    /// May be absent from the template, so its uses allow for null.
    /// </summary>
    [Part] readonly Button? _buttonEdit = null;

    protected override void OnCreated() => _buttonEdit?.Click += (_, _) =>
    {
        if (Options?.memberItem is { } member) UIController.ShowProfileEditWindow("clanmember", member);
    };

    protected override void _SetOptions(ClanMembersListItemOptions options)
    {
        if (options is not { memberItem: { } member, clan: { } clan }) return;
        var userId = member.user.userId;
        // Decoded first, so that the filter sees readable words, and escaped last, so that marks
        // which appear through decoding are shown as text too.
        var tag = RichText.Escape(Util.FilterLanguage(Util.DecodeEncodedNonAsciiCharacters(member.tagLine) ?? ""));
        string[] facts = [member.RankName, $"{Term("common/level_text")} {member.user.stats.level:N0}", tag];
        // Empty facts are dropped before joining, or a member without a tag line would end in a
        // stray dot.
        _player.Show(member.user, string.Join(" · ", facts.Where(fact => fact != "")));
        var won = ClanMembersListCtrl.WonBy(clan, userId);
        _tournamentStats.Text = $"{won.points:N0}";
        _wins.Text = $"{won.winCount_Classic + won.winCount_SitNGo + won.winCount_Showdown:N0}";
        ToolTip.SetTip(_wins, TournamentTexts.WinsByKind(won.winCount_Classic, won.winCount_SitNGo, won.winCount_Showdown));
        // A viewer from outside the club counts as rank 0, which hides the prize below and is also
        // what the right to edit is judged by.
        var viewer = clan.members.GetMemberItem(User.instance.userId)?.rank ?? 0;
        // Goes by the tournament of the club's latest stats, not by the current one. A prize from
        // the last tournament can therefore still be seen while the points already start again at
        // zero.
        var prize = clan.info.GetLatestTournamentClanMemberReward(clan.info.latestTournamentStats.tournamentId, userId);
        var chips = prize.Long("c", 0);
        _prize.IsVisible = chips > 0 && viewer > 0; // the club's own affair
        _prize.Text = Figures.Short(chips);
        _buttonEdit?.IsVisible = ClanRights.MayEdit(viewer, member.rank, userId == User.instance.userId);
    }
}
