using System.Globalization;
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record MobCodePanelOptions : MetroWidgetItemOptions;

/// <summary>The player's own code, to hand out.</summary>
public sealed class MobCodePanelCtrl : MetroWidgetItemCtrl<MobCodePanelOptions>
{
    [Part] readonly TextBlock _mobCode = null!;
    [Part] readonly Button _copyButton = null!;
    [Part] readonly Button _shareButton = null!;

    static long _Code => User.instance.info.mobCode;

    /// <summary>Sends the player's link to people outside the game.</summary>
    public static void TriggerBuddyInviteShare()
    {
        var text = Items.instance.GetLanguageItem("SHARE_CODE_MSG") is { } message ? LocalizationHandler.GetLocaleDynaConf(message, "v") : "";
        var way = ShareMessage.Read(text, BuddyCode.Link, ("{0}", BuddyCode.Link)).Send();
        Analytics.TrackViralityEvent("TriggerBuddyInviteShare", way);
    }

    protected override void OnCreated()
    {
        _copyButton.Click += (_, _) =>
        {
            Util.CopyToSystemClipboard(_Code.ToString(CultureInfo.InvariantCulture));
            UIController.Flier(Util.Term("buddy/buddy_code_copied"));
        };
        _shareButton.Click += (_, _) => TriggerBuddyInviteShare();
    }

    protected override void _SetOptions(MobCodePanelOptions options) => _mobCode.Text = Util.FormatMobCode(_Code);
}
