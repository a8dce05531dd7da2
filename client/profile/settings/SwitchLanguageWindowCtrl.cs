/*
 * Lets the player pick a language from flags and names, with the present one shown above. A click
 * goes through OnLanguageSelected: the present language closes the window, another one goes to
 * _Ask, where LanguageChoice.TrySwitch asks, stores it and schedules the reload.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile.Settings;

public sealed record SwitchLanguageWindowOptions : ClosableWindowOptions;

/// <summary>Offers another language, once, to a player whose device or country suggests it.</summary>
public sealed class SwitchLanguageWindowCtrl : ClosableWindowCtrl<SwitchLanguageWindowOptions>
{
    [Part] readonly TextBlock _currentLanguage = null!;
    [Part] readonly Image _currentLanguageFlag = null!;
    [Part] readonly ButtonSetCtrl _languageContainer = null!;

    string _selectedLanguage = "";

    public void OnLanguageSelected(int buttonIndex, ButtonSetButtonOptions? buttonOption)
    {
        // A negative index or a button without an id is no choice. The id is the language code set
        // in LanguageChoice.ShowAll, and here it is the key into AvailableLanguages.
        if (buttonIndex < 0 || buttonOption?.buttonId is not { } code) return;
        _selectedLanguage = LocalizationHandler.AvailableLanguages[code].name;
        if (_selectedLanguage == LocalizationHandler.CurrentLanguage) Close();
        else OnClickSaveButton();
    }

    public void OnClickSaveButton() => Run(_Ask);

    /// <summary>Who goes on in the language that he reads is not asked again.</summary>
    public override void Close()
    {
        if (User.instance.settings.userLanguage.Length == 0)
            LocalizationHandler.UpdateLocalisationSettings(LocalizationHandler.CurrentLanguage);
        base.Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _languageContainer.OnButtonClick += OnLanguageSelected;
    }

    protected override void _SetOptions(SwitchLanguageWindowOptions options)
    {
        // Starts from the present language, so _selectedLanguage holds a valid name before the
        // first click.
        _selectedLanguage = LocalizationHandler.CurrentLanguage;
        LanguageChoice.ShowCurrent(_currentLanguage, _currentLanguageFlag);
        LanguageChoice.ShowAll(_languageContainer);
    }

    async Task _Ask()
    {
        // After a refusal the buttons are built again, which moves the mark from the refused
        // language back to the player's own.
        if (!await LanguageChoice.TrySwitch(this, _selectedLanguage, "default_selection")) LanguageChoice.ShowAll(_languageContainer);
    }
}
