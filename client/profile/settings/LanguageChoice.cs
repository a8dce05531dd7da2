using Avalonia.Controls;

namespace Quillmoor.Profile.Settings;

/// <summary>The languages to choose from, and what follows a choice.</summary>
static class LanguageChoice
{
    const double SecondsToReload = 1;

    /// <summary>Shows the language that the game speaks now.</summary>
    public static void ShowCurrent(TextBlock name, Image flag)
    {
        var current = LocalizationHandler.AvailableLanguages.Values.First(language => language.name == LocalizationHandler.CurrentLanguage);
        (name.Text, flag.Source) = (current.displayName, R.data.spriteCollection_Icons.GetSprite(current.code));
    }

    /// <summary>Shows all languages; the player's own is picked, or else that of his device.</summary>
    public static void ShowAll(ButtonSetCtrl buttons)
    {
        var own = User.instance.settings.userLanguage is { Length: > 0 } chosen ? chosen : LocalizationHandler.GetDeviceLanguage();
        buttons.SetOptions(new ButtonSetOptions
        {
            buttonTemplate = R.data.profile.EditProfileItem_LanguageItem,
            autoSelectDefault = false,
            defferedInit = false,
            defferedRefresh = false,
            buttons =
            [
                .. LocalizationHandler.AvailableLanguages.Values.Select(language => new ButtonSetButtonOptions
                {
                    text = language.displayName,
                    iconSprite = language.code,
                    buttonId = language.code,
                    analyticsEvent = "select_language",
                    analyticsId = language.code,
                    selected = language.name == own,
                }),
            ],
        });
        buttons.SelectButton(LocalizationHandler.AvailableLanguages.Values.First(language => language.name == own).code);
    }

    /// <summary>Asks, and speaks another language from then on; the game starts anew for it.</summary>
    /// <param name="view">Where it was chosen.</param>
    /// <param name="name">The language.</param>
    /// <param name="target">Where it was chosen, for the reports.</param>
    /// <returns>False when it stays as it is.</returns>
    public static async Task<bool> TrySwitch(BaseComponent view, string name, string target)
    {
        var language = LocalizationHandler.AvailableLanguages.Values.First(language => language.name == name);
        var question = Term("confirm/change_language_confirm", ("0", language.displayName));
        if (!await view.Confirm(question, "", Term("confirm/do_switch"))) return false;
        LocalizationHandler.SetLanguage(name);
        LocalizationHandler.UpdateLocalisationSettings(name);
        Analytics.TrackLanguageChangeEvent(name, target);
        Util.LazyExec("ReloadApplication", SecondsToReload, Util.ReloadApplication);
        return true;
    }
}

/// <summary>A language with its flag.</summary>
public sealed class LanguageButtonCtrl : ButtonSetButtonCtrl
{
    [Part] readonly Image _flag = null!;

    protected override void _SetOptions(ButtonSetButtonOptions item)
    {
        base._SetOptions(item);
        _flag.Source = R.data.spriteCollection_Icons.GetSprite(item.iconSprite);
    }
}
