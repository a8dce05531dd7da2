/*
 * Draws the panel with the player, the login, the switches and the buttons for logout, profile and
 * language. OnCreated wires the buttons once; _SetOptions shows the player and builds the groups
 * from SettingsGroupOptions.All, which SettingsGroupCtrl then renders.
 */
using Avalonia.Controls;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Profile.Settings;

public sealed record SettingsPanelOptions : WidgetItemOptions;

/// <summary>The game's switches, the language, and who is signed in.</summary>
public sealed class SettingsPanelCtrl : WidgetItemCtrl<SettingsPanelOptions>
{
    [Part] readonly Avatar _playerThumb = null!;
    [Part] readonly TextBlock _name = null!;
    [Part] readonly TextBlock _loginInfo = null!;
    [Part] readonly Button _logoutButton = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Button _editProfileButton = null!;
    [Part] readonly Button _languageButton = null!;

    public void OnClickLogoutButton()
    {
        // Disabled before LogOut is called, so that a second click cannot start another logout
        // while the first is under way.
        _logoutButton.IsEnabled = false;
        _logoutButton.Content = Term("common/loading_please_wait");
        Login.instance.LogOut();
    }

    protected override void OnCreated()
    {
        _logoutButton.Click += (_, _) => OnClickLogoutButton();
        _editProfileButton.Click += (_, _) => UIController.ShowProfileEditWindow("profile");
        _languageButton.Click += (_, _) => UIController.ShowProfileEditItem("SET_LANGUAGE");
    }

    protected override void _SetOptions(SettingsPanelOptions options)
    {
        _ShowPlayer();
        // Just the player's part is drawn again when his info changes; the switches follow
        // SettingsChanged on their own in SettingItemCtrl.
        Follow(User.instance.InfoChanged, _ShowPlayer);
        _list.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.settings.SettingsGroup, itemsList = SettingsGroupOptions.All(),
        });
        Row.SetNote(_languageButton, Term("settings/language_name"));
    }

    void _ShowPlayer()
    {
        _playerThumb.ShowPlayer(User.instance);
        RichText.Show(_name, RichText.Escape(User.instance.info.name));
        // No handler and a DeviceLoginHandler both show as a guest; any other handler gives the
        // user name with the login's name in brackets.
        var login = Login.instance.loginHandler;
        _loginInfo.Text = login is null or DeviceLoginHandler
            ? Term("settings/guest_login")
            : $"{Term("settings/current_login")} {login.GetUserName()} ({login.GetAuthName()})";
    }
}
