/*
 * Holds the view templates of the settings window, each tied to its control by the type argument.
 * ShowSettingsWindow stacks SettingsPanel, AddLoginWidget where it is offered, and
 * PrivacyPolicyWidget.
 */
using Quillmoor.Profile;
using Quillmoor.Profile.Logins;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>What the player can switch on and off.</summary>
        public static partial class settings
        {
            public static ViewTemplate<AddLoginItemCtrl> AddLoginItem { get; } = new();
            public static ViewTemplate<AddLoginWidgetCtrl> AddLoginWidget { get; } = new();
            public static ViewTemplate<PrivacyPolicyWidgetCtrl> PrivacyPolicyWidget { get; } = new();
            public static ViewTemplate<RemoveLoginItemCtrl> RemoveLoginItem { get; } = new();
            /// <summary>
            /// SettingsGroupCtrl gives this to its list for each switch, so the control must take
            /// SettingItemOptions.
            /// </summary>
            public static ViewTemplate<SettingItemCtrl> SettingItem { get; } = new();
            public static ViewTemplate<SettingsGroupCtrl> SettingsGroup { get; } = new();
            public static ViewTemplate<SettingsPanelCtrl> SettingsPanel { get; } = new();
        }
    }
}
