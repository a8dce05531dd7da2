/*
 * Runs the window over an account whose deletion has been requested. OnCreated wires three
 * buttons, and each asks the player to confirm before it acts: keep the account, log out to use
 * another, or delete for good. Keeping and deleting both go through _Send, which runs its
 * follow-up step after a reply has come. _SetOptions fills in the player and starts the countdown,
 * and _ShowTime picks the controls and words from the seconds left.
 */
using Avalonia.Controls;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Profile.Settings;

public sealed record EraseAccountWindowOptions : ClosableWindowOptions;

/// <summary>
/// Stands before the game as long as the account waits to be deleted: the player may keep it, and at the end delete it for good.
/// </summary>
public sealed class EraseAccountWindowCtrl : ClosableWindowCtrl<EraseAccountWindowOptions>
{
    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly TextBlock _userInfo = null!;
    [Part] readonly TextBlock _timeLimit = null!;
    [Part] readonly TextBlock _message = null!;
    [Part] readonly Button _cancelRequestButton = null!;
    [Part] readonly Button _switchAccountButton = null!;
    [Part] readonly Button _eraseAccountButton = null!;

    /// <summary>
    /// The request time plus the configured wait, minus now: requested at 1000 with a wait of 600,
    /// at 1150 there are 450 left. The wait falls back to 0, and the result turns negative once the
    /// time has passed.
    /// </summary>
    static long _SecondsLeft => User.instance.info.eraseAccountRequestTime + Items.instance.GetGameConfig("EATL", 0) - (long)User.Now;

    protected override void OnCreated()
    {
        base.OnCreated();
        _cancelRequestButton.Click += (_, _) => Run(async () =>
        {
            var isKept = await this.Confirm(Term("confirm/cancel_delete_account_req"), "", Term("confirm/keep_account"));
            if (isKept) await _Send("restore", Util.ReloadApplication);
        });
        _switchAccountButton.Click += (_, _) => Run(async () =>
        {
            if (await this.Confirm(Term("confirm/switch_account_confirm"), "", Term("settings/logout_text"))) Login.instance.LogOut();
        });
        _eraseAccountButton.Click += (_, _) => Run(async () =>
        {
            var (question, means) = (Term("confirm/account_deletion_confirm"), Term("confirm/account_deletion_confirm_means"));
            if (await this.Confirm(question, means, Term("common/delete_text"), isLoss: true)) await _Send("", Login.instance.LogOut);
        });
    }

    protected override void _SetOptions(EraseAccountWindowOptions options)
    {
        _playerThumb.ShowPlayer(User.instance);
        _playerThumb.Level = $"{User.instance.stats.level}";
        _playerThumb.Progress = Math.Clamp(User.instance.GetLevelProgress(), 0, 1);
        RichText.Show(_userInfo, RichText.Escape(Term("confirm/leaving_us", ("name", User.instance.info.name))));
        _ShowTime();
        // The call above fills the window before the first tick; following the seconds lets the
        // delete button replace the countdown while the window stays open.
        Follow(Main.instance?.Second, _ShowTime);
    }

    void _ShowTime()
    {
        // Read once, so that all the lines below agree. Exactly 0 counts as run out: the countdown
        // goes and the delete button comes.
        var left = _SecondsLeft;
        _timeLimit.IsVisible = left > 0;
        _eraseAccountButton.IsVisible = left <= 0;
        if (left > 0) _timeLimit.Text = Util.FormatTimeRemaining(left);
        _message.Text = Term(left > 0 ? "confirm/cancel_switch_account_deletion_confirm" : "confirm/click_erase_cancel_switch_account");
    }

    /// <summary>
    /// A null reply ends here without goOn, so the game neither reloads nor logs out unless the
    /// request was answered.
    /// </summary>
    async Task _Send(string option, Action goOn)
    {
        if (Items.instance.GetItemByName("ERASE_ACCOUNT") is not { } item) return;
        var reply = await this.Ask("edit_profile/edit_profile", new() { ["iid"] = $"{item.itemId}", ["o"] = option, ["t"] = "" });
        if (reply is not null) goOn();
    }
}
