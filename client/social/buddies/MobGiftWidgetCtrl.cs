/*
 * Lets the player send chips to his buddies and shows how long he must wait to do it again.
 * _ShowTimeLeft draws it all from BuddyGifts.SecondsLeft and _isSending; it runs every second,
 * when the user's info changes, and before and after a sending.
 */
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record MobGiftWidgetOptions : MetroWidgetItemOptions;

/// <summary>Sends chips to all buddies, or counts down until it can.</summary>
public sealed class MobGiftWidgetCtrl : MetroWidgetItemCtrl<MobGiftWidgetOptions>
{
    [Part] readonly TextBlock _title = null!;
    [Part] readonly Button _claimButton = null!;

    bool _isSending;

    protected override void OnCreated()
    {
        _claimButton.Click += (_, _) => Run(_Send);
        Follow(Main.instance?.Second, _ShowTimeLeft);
        Follow(User.instance.InfoChanged, _ShowTimeLeft);
    }

    protected override void _SetOptions(MobGiftWidgetOptions options) => _ShowTimeLeft();

    void _ShowTimeLeft()
    {
        var left = BuddyGifts.SecondsLeft;
        _title.Text = BuddyGifts.Describe(left > 0 ? "buddy/can_send_chips_buddies_again" : "buddy/can_send_chips_buddies");
        // The seconds go on redrawing during a sending, and while left is still 0 only _isSending
        // keeps the button disabled.
        _claimButton.IsEnabled = left == 0 && !_isSending;
        _claimButton.Content = left > 0 ? Util.NextIn(left) : Term("buddy/send_to_all");
    }

    async Task _Send()
    {
        _isSending = true;
        _ShowTimeLeft();
        await BuddyGifts.SendAsync().WaitAsync(Life);
        _isSending = false;
        _ShowTimeLeft();
    }
}
