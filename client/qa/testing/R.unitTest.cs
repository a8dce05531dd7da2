/*
 * Adds to R.data the templates for the testers' panels, each bound by its type argument to the
 * control class it stands for. They are created once, when the group is first used, and have no
 * setter, so all callers share the same objects. UIController takes them from here to fill its
 * testing windows; a new panel needs both a property here and an entry there.
 */
using Quillmoor.Qa.Testing;

namespace Quillmoor;

public static partial class R
{
    public static partial class data
    {
        /// <summary>The panels of the testers' window.</summary>
        public static partial class unitTest
        {
            /// <summary>
            /// This name and the next lack the UnitTest prefix that the other properties have, so a
            /// search by prefix misses them.
            /// </summary>
            public static ViewTemplate<UnitTestLoadOnlyFromUserCachePanelCtrl> LoadOnlyFromUserCachePanel { get; } = new();
            public static ViewTemplate<UnitTestLogAnalyticsEventPanelCtrl> LogAnalyticsEventPanel { get; } = new();
            public static ViewTemplate<UnitTestAdLaunchSuiteCtrl> UnitTestAdLaunchSuitePanel { get; } = new();
            public static ViewTemplate<UnitTestAutomationPanelCtrl> UnitTestAutomationPanel { get; } = new();
            public static ViewTemplate<UnitTestClearCachePanelCtrl> UnitTestClearCachePanel { get; } = new();
            public static ViewTemplate<UnitTestClearNewAppInstallCtrl> UnitTestClearNewAppInstallPanel { get; } = new();
            /// <summary>
            /// Not in the array of ShowUnitTestWindow; ShowDebugLogsWindow opens it in a window of
            /// its own.
            /// </summary>
            public static ViewTemplate<UnitTestDebugLogsPanelCtrl> UnitTestDebugLogsPanel { get; } = new();
            public static ViewTemplate<UnitTestGameReplayPanelCtrl> UnitTestGameReplayPanel { get; } = new();
            public static ViewTemplate<UnitTestGraphicsPanelCtrl> UnitTestGraphicsPanel { get; } = new();
            /// <summary>
            /// Property and class differ by more than the ending: the class name has "Game" before
            /// "IOError".
            /// </summary>
            public static ViewTemplate<UnitTestGameIOErrorPanelCtrl> UnitTestIOErrorPanel { get; } = new();
            public static ViewTemplate<UnitTestPlayerProfilePanelCtrl> UnitTestPlayerProfilePanel { get; } = new();
            public static ViewTemplate<UnitTestTextureAssetBundlePanelCtrl> UnitTestTextureAssetBundlePanel { get; } = new();
            public static ViewTemplate<UnitTestTriggerLocalNotificationCtrl> UnitTestTriggerLocalNotificationPanel { get; } = new();
            public static ViewTemplate<UnitTestVisitRoomPanelCtrl> UnitTestVisitRoomPanel { get; } = new();
        }
    }
}
