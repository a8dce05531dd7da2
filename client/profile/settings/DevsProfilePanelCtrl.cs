using Avalonia.Controls;

namespace Quillmoor.Profile.Settings;

public sealed record DevsProfilePanelOptions : WidgetItemOptions;

/// <summary>The version of the game, and the ways to those who make it. A way that leads nowhere has no button.</summary>
public sealed class DevsProfilePanelCtrl : WidgetItemCtrl<DevsProfilePanelOptions>
{
    [Part] readonly TextBlock _version = null!;
    [Part] readonly Button _emailButton = null!;
    [Part] readonly Button _helpdeskButton = null!;
    [Part] readonly Button _facebookButton = null!;
    [Part] readonly Button _discordButton = null!;
    [Part] readonly Button _instaButton = null!;

    /// <summary>Where an action leads, with the name of the page.</summary>
    static (string Url, string Name) _LinkOf(string action) => action switch
    {
        "helpdesk" => (__Config.helpdeskUrl, "Quillmoor Helpdesk"),
        "facebook" => (__Config.fbPageUrl, "Facebook Page"),
        "discord" => (__Config.discordServerUrl, "Discord Server"),
        "insta" => (__Config.instaPageUrl, "Instagram Page"),
        _ => ("", ""),
    };

    /// <param name="action">"email", "helpdesk", "facebook", "discord" or "insta".</param>
    public void OnClickButton(string action)
    {
        if (action == "email") Util.EmailDev("Dev");
        else if (_LinkOf(action) is (not "", _) link) Util.OpenURLConfirm(link.Url, link.Name);
    }

    protected override void OnCreated()
    {
        foreach (var (button, action) in _Buttons) button.Click += (_, _) => OnClickButton(action);
    }

    protected override void _SetOptions(DevsProfilePanelOptions options)
    {
        _version.Text = $"{Term("confirm/version").Trim()} {__Config.versionName}";
        foreach (var (button, action) in _Buttons) button.IsVisible = action == "email" ? Util.CanEmailDev : _LinkOf(action).Url is not "";
    }

    (Button Button, string Action)[] _Buttons =>
    [
        (_emailButton, "email"), (_helpdeskButton, "helpdesk"),
        (_facebookButton, "facebook"), (_discordButton, "discord"), (_instaButton, "insta"),
    ];
}
