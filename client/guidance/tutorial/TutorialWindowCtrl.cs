using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Layout;
using Quillmoor.Profile.Settings;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Guidance.Tutorial;

public sealed record TutorialWindowOptions : ClosableWindowOptions
{
    /// <summary>The player has asked for it from the menu: he knows who he is and which language he speaks.</summary>
    public bool IsReplay { get; init; }
}

public enum PanelAlignment
{
    Default,
    TopLeft, TopCenter, TopRight,
    CenterLeft, CenterCenter, CenterRight,
    BottomLeft, BottomCenter, BottomRight,
}

/// <summary>
/// Lies over the game as long as the player is shown around: no press goes astray, and the way out is always in reach.
/// </summary>
public sealed class TutorialWindowCtrl : ClosableWindowCtrl<TutorialWindowOptions>
{
    [Part] readonly Border _backgroundButton = null!;
    [Part] readonly Panel _clickWave = null!;
    [Part] readonly Border _buttonPanel = null!;
    [Part] readonly ComboBox _languageSelector = null!;
    [Part] readonly Button _switchAccountButton = null!;
    [Part] readonly ToggleButton _muteToggleButton = null!;
    [Part] readonly ToggleButton _speedToggleButton = null!;
    [Part] readonly Button _skipButton = null!;

    /// <summary>The open window, or null.</summary>
    public static TutorialWindowCtrl? instance => StillOpen<TutorialWindowCtrl>();

    /// <summary>The player is being asked whether he wants to leave.</summary>
    public bool IsAsking { get; private set; }

    /// <summary>Moves the buttons to the upper left or right corner.</summary>
    public void SetAlignment(PanelAlignment alignment)
    {
        if (alignment is not (PanelAlignment.TopLeft or PanelAlignment.TopRight)) return;
        _buttonPanel.HorizontalAlignment = alignment == PanelAlignment.TopLeft ? HorizontalAlignment.Left : HorizontalAlignment.Right;
        _buttonPanel.VerticalAlignment = VerticalAlignment.Top;
    }

    /// <summary>At the table there is less room, and nothing to choose but the way out.</summary>
    public void ShowAtTable()
    {
        SetAlignment(PanelAlignment.TopLeft);
        _buttonPanel.Margin = new Thickness(10);
        _languageSelector.IsVisible = _switchAccountButton.IsVisible = false;
    }

    /// <summary>Lets presses through while a window of another kind has to be answered.</summary>
    public void LetThrough(bool isOpen) => _backgroundButton.IsVisible = !isOpen;

    public void OnClickSkipButton()
    {
        if (IsAsking) return;
        IsAsking = true;
        Run(async () =>
        {
            var (title, message) = (Term("tutorial/skip_title"), Term("tutorial/skip_message"));
            var answer = await UIController.Choose(title, message, [Term("tutorial/skip_confirm"), Term("tutorial/skip_cancel")]);
            IsAsking = false;
            if (answer == 0) TutorialManager.instance.Skip();
        });
    }

    public void OnClickLogoutButton() => Run(async () =>
    {
        var (title, message) = (Term("tutorial/skip_title"), Term("tutorial/logout_message"));
        if (await this.Confirm(title, message, Term("tutorial/continue_logout"))) Login.instance.LogOut();
    });

    public void OnSelectMuteToggleButton(bool selected)
    {
        foreach (var setting in new[] { "stbgs", "stscs", "stuis" })
            User.instance.settings.UpdateLocalSettings(setting, selected ? "0" : "1", true);
    }

    public void OnLanguageSelectionChange(int index)
    {
        if (index < 0 || index == _CurrentLanguage) return;
        var language = LocalizationHandler.AvailableLanguages.Values.ElementAt(index);
        Run(async () =>
        {
            if (!await LanguageChoice.TrySwitch(this, language.name, "tutorial")) _languageSelector.SelectedIndex = _CurrentLanguage;
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _backgroundButton.PointerPressed += (_, e) =>
        {
            ClickEffectCtrl.PlayAt(_clickWave, e.GetPosition(_clickWave));
            if (TutorialWindowMessageItemCtrl.instance is { } bubble) bubble.OnClickBackgroundButton(e.GetPosition(bubble));
        };
        _skipButton.Click += (_, _) => OnClickSkipButton();
        _switchAccountButton.Click += (_, _) => OnClickLogoutButton();
        _muteToggleButton.Click += (_, _) => OnSelectMuteToggleButton(_muteToggleButton.IsChecked == true);
        _speedToggleButton.Click += (_, _) => GameClock.Main.TimeScale = _speedToggleButton.IsChecked == true ? 2 : 1;
        _languageSelector.SelectionChanged += (_, _) => OnLanguageSelectionChange(_languageSelector.SelectedIndex);
    }

    protected override void _SetOptions(TutorialWindowOptions options)
    {
        _speedToggleButton.IsVisible = __Config.IS_DEV_BUILD;
        _switchAccountButton.IsVisible = _languageSelector.IsVisible = !options.IsReplay;
        if (options.IsReplay)
        {
            // the purse is explained, too: the buttons stand in the gap of the lobby's lower edge
            _buttonPanel.HorizontalAlignment = HorizontalAlignment.Center;
            _buttonPanel.VerticalAlignment = VerticalAlignment.Bottom;
            _buttonPanel.Margin = new Thickness(0, 0, 226, 24);
        }
        _muteToggleButton.IsChecked = !User.instance.settings.enableBackgroundMusic;
        _languageSelector.ItemsSource = LocalizationHandler.AvailableLanguages.Values.Select(language => language.displayName).ToArray();
        _languageSelector.SelectedIndex = _CurrentLanguage;
    }

    /// <summary>Its place among all languages.</summary>
    static int _CurrentLanguage =>
        LocalizationHandler.AvailableLanguages.Values.ToList().FindIndex(language => language.name == LocalizationHandler.CurrentLanguage);
}
