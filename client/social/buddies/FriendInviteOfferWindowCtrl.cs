/*
 * Offers the player to share an invitation, and shows him the referral terms and his own code. The
 * sharing itself is left to ReferralPanelCtrl, and both the showing and the press are reported to
 * Analytics under one event name.
 */
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record FriendInviteOfferWindowOptions : ClosableWindowOptions;

/// <summary>Asks the player to bring his friends into the game.</summary>
public sealed class FriendInviteOfferWindowCtrl : ClosableWindowCtrl<FriendInviteOfferWindowOptions>
{
    [Part] readonly TextBlock _description = null!;
    [Part] readonly TextBlock _mobCode = null!;
    [Part] readonly Button _shareButton = null!;

    public void OnShareButtonPress()
    {
        _Track("ShareButtonPress");
        // The share is started by a static method, so it needs nothing from the window that closes
        // here.
        Close();
        ReferralPanelCtrl.TriggerBuddyInviteShare();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _shareButton.Click += (_, _) => OnShareButtonPress();
    }

    protected override void _SetOptions(FriendInviteOfferWindowOptions options)
    {
        _description.Text = ReferralPanelCtrl.Terms;
        _mobCode.Text = Util.FormatMobCode(User.instance.info.mobCode);
        // Sent whenever options are set, so setting them again counts as another show.
        _Track("show");
    }

    static void _Track(string action) => Analytics.TrackViralityEvent("FriendInviteOfferWindow", action);
}
