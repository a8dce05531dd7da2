/*
 * Fills the card of a club that is shown with a comment and lets the player ask to join.
 * _SetOptions hands the club to the profile button, draws the rest through _Show, and has _Show
 * run again when the club or the player's own info changes. A click on the join button goes to
 * ClanProfilePanelCtrl.SendClanJoinRequest.
 */
using Avalonia.Controls;
using Quillmoor.Clans;

namespace Quillmoor.Social;

public sealed record CommentItemClanInfoOptions : EventItemExtraBaseOptions
{
    public ClanBase? clan { get; init; }
}

/// <summary>The club that a post invites to.</summary>
public sealed class CommentItemClanInfoCtrl : EventItemExtraBaseCtrl<CommentItemClanInfoOptions>
{
    [Part] readonly ClanProfileButtonCtrl _clanProfileButton = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _memberInfo = null!;
    [Part] readonly TextBlock _joinInfo = null!;
    [Part] readonly Button _buttonJoin = null!;

    public void OnClickJoinClanButton()
    {
        if (Options?.clan is { } clan) ClanProfilePanelCtrl.SendClanJoinRequest(clan, fromClanProfile: false);
    }

    protected override void OnCreated() => _buttonJoin.Click += (_, _) => OnClickJoinClanButton();

    protected override void _SetOptions(CommentItemClanInfoOptions options)
    {
        // Without a club nothing is drawn or followed, which is why _Show may take Options and
        // clan as present.
        if (options.clan is not { } clan) return;
        _clanProfileButton.SetClan(clan);
        _Show();
        Follow(clan.Changed, _Show);
        Follow(User.instance.InfoChanged, _Show);
    }

    void _Show()
    {
        var clan = Options!.clan!;
        var (info, isGone) = (clan.info, clan.info.isDisbanded);
        // Escaped, so that markup in a club's name shows as plain letters.
        RichText.Show(_name, RichText.Escape(info.nameWithFlag));
        _memberInfo.Text = isGone ? Term("clubs/disbanded_upper") : $"{Term("clubs/members_text")} {clan.stats.memberCount:N0}";
        _joinInfo.Text = $"{Term("common/created_text")} {Util.TimeAgo(info.timeCreated)}";
        // Hidden for a disbanded club and for the player's own. A club that was already asked
        // keeps the button, but disabled.
        _buttonJoin.IsVisible = !isGone && User.instance.info.clanId != clan.clanId;
        _buttonJoin.IsEnabled = !clan.isAsked;
        _buttonJoin.Content = ClanProfilePanelCtrl.JoinTextOf(clan);
    }
}
