/*
 * Lets the player pick a language and save it. _SetOptions shows the current language and the
 * available ones, OnLanguageSelected only remembers a pick, and nothing is switched until the save
 * button hands it to LanguageChoice.TrySwitch.
 */
using Avalonia.Controls;

namespace Quillmoor.Profile.Settings;

public sealed record EditProfileLanguageItemOptions : MetroWidgetItemOptions
{
    /// <summary>The change in the catalogue.</summary>
    public Items.ItemConf? itemConf { get; init; }
}

/// <summary>Chooses the language of the game among the player's other settings.</summary>
public sealed class EditProfileLanguageItemCtrl : MetroWidgetItemCtrl<EditProfileLanguageItemOptions>
{
    [Part] readonly TextBlock _currentLanguage = null!;
    [Part] readonly Image _currentLanguageFlag = null!;
    [Part] readonly ButtonSetCtrl _languageContainer = null!;
    [Part] readonly Button _saveButton = null!;

    string _selectedLanguage = "";

    public void OnLanguageSelected(int buttonIndex, ButtonSetButtonOptions? buttonOption)
    {
        // The button's id is the key into AvailableLanguages, and the name found there is kept. A
        // negative index leaves the earlier pick as it was.
        if (buttonIndex >= 0 && buttonOption?.buttonId is { } code) _selectedLanguage = LocalizationHandler.AvailableLanguages[code].name;
    }

    public void OnClickSaveButton()
    {
        if (_selectedLanguage == User.instance.settings.userLanguage) GoBack();
        else Run(() => LanguageChoice.TrySwitch(this, _selectedLanguage, "edit_language"));
    }

    protected override void OnCreated()
    {
        _languageContainer.OnButtonClick += OnLanguageSelected;
        _saveButton.Click += (_, _) => OnClickSaveButton();
    }

    protected override void _SetOptions(EditProfileLanguageItemOptions options)
    {
        if (options.itemConf is not null) LanguageChoice.ShowCurrent(_currentLanguage, _currentLanguageFlag);
        // Starting from the current language makes saving without a pick count as no change, which
        // just goes back.
        _selectedLanguage = User.instance.settings.userLanguage;
        LanguageChoice.ShowAll(_languageContainer);
    }
}
