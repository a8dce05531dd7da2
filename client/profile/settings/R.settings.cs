/*
 * Registers the view templates of the settings, the profile and the language window, each tied by
 * its type argument to the control it is for. The properties have initializers and no setters, so
 * a template is made once and then shared by all who use it. Lists and button sets take them from
 * here: SettingsPanelCtrl renders SettingsGroup, which in turn renders SettingItem, and
 * LanguageChoice uses EditProfileItem_LanguageItem for its buttons.
 */
using Quillmoor.Profile.Settings;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>What the player can switch on and off.</summary>
        public static partial class settings
        {
            public static ViewTemplate<PrivacyPolicyWidgetCtrl> PrivacyPolicyWidget { get; } = new();
            public static ViewTemplate<SettingItemCtrl> SettingItem { get; } = new();
            public static ViewTemplate<SettingsGroupCtrl> SettingsGroup { get; } = new();
            public static ViewTemplate<SettingsPanelCtrl> SettingsPanel { get; } = new();
        }

        public static partial class profile
        {
            public static ViewTemplate<DevsProfilePanelCtrl> DevsProfilePanel { get; } = new();
            public static ViewTemplate<EditProfileLanguageItemCtrl> EditProfileItem_Language { get; } = new();
            public static ViewTemplate<LanguageButtonCtrl> EditProfileItem_LanguageItem { get; } = new();
            public static ViewTemplate<EraseAccountWindowCtrl> EraseAccountWindow { get; } = new();
        }

        public static partial class popups
        {
            public static ViewTemplate<SwitchLanguageWindowCtrl> SwitchLanguageWindow { get; } = new();
        }
    }
}
