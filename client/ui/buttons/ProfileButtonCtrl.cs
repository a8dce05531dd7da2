using Avalonia.Automation;
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Ui.Buttons;

/// <summary>The face of a player with his level. A click opens his profile.</summary>
public sealed class ProfileButtonCtrl : BaseComponent
{
    [Part] readonly Button _button = null!;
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

    /// <summary>He is somebody at the player's own table: his small card opens there.</summary>
    public bool IsAtTable { get; set; }

    public void SetUser(UserBase? user)
    {
        _user = user;
        Create();
        AutomationProperties.SetName(_button, user?.info.name);
        if (user is null)
        {
            // a row that is used again must not keep the face of another
            _thumbFrame?.IsVisible = false;
            _levelPanel?.IsVisible = false;
            _drawnFace?.Face = PlayerFace.DrawnFaceOf("");
            return;
        }
        _thumbFrame?.IsVisible = user.info.thumbUrl is not null;
        _drawnFace?.Face = PlayerFace.DrawnFaceOf(user.userId);
        _playerThumb.SetUrl(user.info.thumbUrl);
        _level?.Text = $"{Term("common/level_text")} {user.stats.level}";
        _levelPanel?.IsVisible = ShowLevel;
    }

    public void OnClickProfileButton() => Run(_OpenProfile);

    protected override void OnCreated() => _button.Click += (_, _) => OnClickProfileButton();

    async Task _OpenProfile()
    {
        if (_user is null || _user.IsNPC()) return;
        if (IsAtTable)
        {
            UIController.ShowPokerProfileSlider(_user.userId);
            return;
        }
        var title = Term("confirm/visit_user_confirm", ("0", RichText.Escape(_user.info.name)));
        if (!ConfirmProfileVisit || await this.Confirm(title, "", Term("confirm/do_visit"))) UIController.ShowProfile(_user, "wall");
    }
}
