/*
 * Shows the player's own buddy code and lets him copy it, share it or read what it is for. The
 * screen gets the code formatted, the clipboard gets it as a bare number.
 */
using System.Globalization;
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record MobCodePanelOptions : MetroWidgetItemOptions;

/// <summary>The player's own code, to hand out.</summary>
public sealed class MobCodePanelCtrl : MetroWidgetItemCtrl<MobCodePanelOptions>
{
    [Part] readonly Button _mobCodeButton = null!;
    [Part] readonly TextBlock _mobCode = null!;
    [Part] readonly Button _tipButton = null!;
    [Part] readonly Button _copyButton = null!;
    [Part] readonly Button _shareButton = null!;

    /// <summary>
    /// Read anew at each use, so a copy takes the code the user has at the click, not the one he
    /// had when the panel was drawn.
    /// </summary>
    static long _Code => User.instance.info.mobCode;

    protected override void OnCreated()
    {
        _copyButton.Click += (_, _) => _Copy();
        _mobCodeButton.Click += (_, _) => _Copy();
        _tipButton.Click += (_, _) => UIController.ShowDealerMessageWindow(Term("buddy/buddy_code_desc"), closableOnExitButton: true);
        _shareButton.Click += (_, _) => ReferralPanelCtrl.TriggerBuddyInviteShare();
    }

    protected override void _SetOptions(MobCodePanelOptions options) => _mobCode.Text = Util.FormatMobCode(_Code);

    static void _Copy()
    {
        // The invariant culture makes the copied text the same whatever the language of the
        // system.
        Util.CopyToSystemClipboard(_Code.ToString(CultureInfo.InvariantCulture));
        UIController.Flier(Term("buddy/buddy_code_copied"));
    }
}
