/*
 * Shows a player's picture and level and leads to his profile. SetUser fills the parts and
 * remembers the player; a click then opens the profile directly or, with ConfirmProfileVisit,
 * after a question.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Ui;

/// <summary>The face of a player with his level. A click opens his profile.</summary>
public sealed class ProfileButtonCtrl : BaseComponent
{
    [Part] readonly Button _button = null!;
    /// <summary>
    /// The nullable parts may be absent from a template, so each is checked before use.
    /// </summary>
    [Part] readonly Control? _thumbFrame = null;
    [Part] readonly PortraitArt? _drawnFace = null;
    [Part] readonly ImageItemCtrl _playerThumb = null!;
    [Part] readonly TextBlock? _level = null;
    [Part] readonly Control? _levelPanel = null;

    UserBase? _user;

    public ProfileButtonCtrl() => Theme = ThemeFinder.Of<ProfileButtonCtrl>();

    public bool ShowLevel { get; set; } = true;

    /// <summary>Asks before the profile opens, where it would lead away from a game.</summary>
    public bool ConfirmProfileVisit { get; set; }

    public void SetUser(UserBase? user)
    {
        _user = user;
        // Without a user the look stays as it was, and clicks do nothing.
        if (user is null) return;
        // The parts are filled in below, so they must exist by now.
        Create();
        if (_thumbFrame is not null) _thumbFrame.IsVisible = user.info.thumbUrl is not null;
        if (_drawnFace is not null) _drawnFace.Face = PlayerFace.DrawnFaceOf(user.userId);
        _playerThumb.SetUrl(user.info.thumbUrl);
        if (_level is not null) _level.Text = $"{LocalizationHandler.GetLocaleByKey("common/level_text")} {user.stats.level}";
        if (_levelPanel is not null) _levelPanel.IsVisible = ShowLevel;
    }

    public void OnClickProfileButton()
    {
        // The player is held in a local, so a later SetUser does not change whose profile the
        // question opens.
        if (_user is not { } user || user.IsNPC()) return;
        if (!ConfirmProfileVisit)
        {
            UIController.ShowProfile(user, "wall");
            return;
        }
        // The name is escaped so that characters in it are not read as markup.
        var title = LocalizationHandler.GetLocaleWithParams("confirm/visit_user_confirm", new Dictionary<string, string?> { ["0"] = RichText.Escape(user.info.name) });
        string[] buttons = [LocalizationHandler.GetLocaleByKey("common/cancel"), LocalizationHandler.GetLocaleByKey("confirm/yes_continue_text")];
        UIController.Confirm(title, "", buttons, pressed =>
        {
            // An index into buttons: 1 is yes, 0 is cancel. Keep both in step.
            if (pressed == 1) UIController.ShowProfile(user, "wall");
        }, closableOnExitButton: true);
    }

    protected override void OnCreated() => _button.Click += (_, _) => OnClickProfileButton();
}
