using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record ReferralPanelOptions : MetroWidgetItemOptions;

/// <summary>What the player gets for bringing friends into the game, and the link that brings them.</summary>
public sealed class ReferralPanelCtrl : MetroWidgetItemCtrl<ReferralPanelOptions>
{
    [Part] readonly TextBlock _description = null!;
    [Part] readonly TextBlock _claimedCount = null!;
    [Part] readonly Button _referLink = null!;
    [Part] readonly Button _inviteButton = null!;

    /// <summary>What the player and his friend get, and for what. His buddy code alone brings neither of them anything.</summary>
    internal static string Terms =>
        Items.instance.GetGroupItem("PROMOTIONS", "REFER_FRIEND") is { } offer ? LocalizationHandler.GetLocaleDynaConf(offer, "d") : "";

    /// <summary>Sends the player's link to people outside the game.</summary>
    public static void TriggerBuddyInviteShare()
    {
        var way = ShareMessage.Read(LocalizationHandler.GetLanguage("SHARE_CODE_MSG"), BuddyCode.Link, ("{0}", BuddyCode.Link)).Send();
        Analytics.TrackViralityEvent("TriggerBuddyInviteShare", way);
    }

    protected override void OnCreated()
    {
        _referLink.Click += (_, _) =>
        {
            Util.CopyToSystemClipboard(BuddyCode.Link);
            UIController.Flier(Term("flier/invite_link_copied"));
        };
        _inviteButton.IsVisible = UIController.HasOutsideFriends;
        _inviteButton.Click += (_, _) => UIController.ShowOutsideFriends();
        Follow(User.instance.StatsChanged, _ShowCount);
    }

    protected override void _SetOptions(ReferralPanelOptions options)
    {
        _description.Text = Terms;
        _ShowCount();
    }

    void _ShowCount() => _claimedCount.Text = Term("buddy/claimed_referral_reward",
        ("0", $"{User.instance.stats.referFriendCount:N0}"), ("1", $"{Items.instance.GetGameConfig("RFRMC", 0):N0}"));
}
