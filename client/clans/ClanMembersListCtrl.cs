using Avalonia.Controls;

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
    }

    void _Show()
    {
        var (clan, isByPoints) = (Options!.clan!, Options.renderPanel == "tournament");
        _count.Text = Term("clubs/member_count", ("count", clan.members.list.Count), ("max", $"{Items.instance.GetGameConfig("CLMMC", 1)}"));
        long PointsOf(ClanBase.MemberItem member) => clan.info.latestTournamentStats.GetMemberTourntStats(member.user.userId)?.points ?? 0;
        _list.RenderItems(new DataListOptions
        {
            componentTemplate = Options.memberPrefab,
            itemsList =
            [
                .. clan.members.list.OrderByDescending(member => isByPoints ? 0 : member.rank).ThenByDescending(PointsOf)
                    .Select(member => new ClanMembersListItemOptions { renderPanel = Options.renderPanel, memberItem = member, clan = clan }),
            ],
        });
    }
}

public sealed record ClanMembersListItemOptions : MetroWidgetItemOptions
{
    public string renderPanel { get; init; } = "";
    public ClanBase.MemberItem? memberItem { get; init; }
    public ClanBase? clan { get; init; }
}

/// <summary>A member: who he is, what he is in the club, and what he has won for it.</summary>
public sealed class ClanMembersListItemCtrl : WidgetItemCtrl<ClanMembersListItemOptions>
{
    const int LongestName = 20;

    [Part] readonly Button _profileButton = null!;
    [Part] readonly Border _row = null!;
    [Part] readonly Avatar _face = null!;
    [Part] readonly TextBlock _clanName = null!;
    [Part] readonly Image _flag = null!;
    [Part] readonly TextBlock _clanRank = null!;
    [Part] readonly TextBlock _tagLine = null!;
    [Part] readonly TextBlock _tournamentStats = null!;
    [Part] readonly Button _buttonEdit = null!;

    protected override void OnCreated()
    {
        _profileButton.Click += (_, _) =>
        {
            if (Options?.memberItem is { } member) UIController.ShowProfile(member.user, "wall");
        };
        _buttonEdit.Click += (_, _) =>
        {
            if (Options?.memberItem is { } member) UIController.ShowProfileEditWindow("clanmember", member);
        };
    }

    protected override void _SetOptions(ClanMembersListItemOptions options)
    {
        if (options is not { memberItem: { } member, clan: { } clan }) return;
        var (user, isViewer) = (member.user, member.user.userId == User.instance.userId);
        _row.Classes.Set("own", isViewer);
        _face.ShowPlayer(user);
        _face.IsOnline = user.info.onlineState > 0 || isViewer;
        _clanName.Text = isViewer ? Term("common/you") : Util.ShortString(user.info.name, LongestName);
        _flag.Source = TextPictures.FindFlag(user.info.countryFlagEmoji);
        _flag.IsVisible = _flag.Source is not null;
        _clanRank.Text = member.RankName;
        _clanRank.Classes.Set("soft", ClanRights.IsAdmin(member.rank));
        var tag = Util.DecodeEncodedNonAsciiCharacters(member.tagLine) ?? "";
        _tagLine.IsVisible = tag != "";
        RichText.Show(_tagLine, RichText.Escape(Util.FilterLanguage(tag)));
        _tournamentStats.Text = $"{clan.info.latestTournamentStats.GetMemberTourntStats(user.userId)?.points ?? 0:N0}";
        var viewer = clan.members.GetMemberItem(User.instance.userId)?.rank ?? 0;
        _buttonEdit.IsVisible = ClanRights.MayEdit(viewer, member.rank, isViewer);
    }
}
