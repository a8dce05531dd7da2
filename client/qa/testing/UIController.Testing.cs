/*
 * Opens the two testing windows as side panels. Both public methods only choose a title and
 * templates; _ShowTestingWindow wraps each template in a widget and passes the window to
 * MetroOverlayManager.
 */
namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The window of those who test the game. Its menu row is there in development builds only.</summary>
    public static void ShowUnitTestWindow()
    {
        // The order here is the order of the widgets in the window. The array can hold templates
        // of different controls because each is seen as a template of their common base,
        // BaseComponent.
        IViewTemplate<BaseComponent>[] panels =
        [
            R.data.unitTest.UnitTestGraphicsPanel, R.data.unitTest.UnitTestIOErrorPanel,
            R.data.unitTest.UnitTestGameReplayPanel, R.data.unitTest.UnitTestPlayerProfilePanel,
            R.data.unitTest.UnitTestVisitRoomPanel, R.data.unitTest.UnitTestAutomationPanel,
            R.data.unitTest.UnitTestTextureAssetBundlePanel, R.data.unitTest.LogAnalyticsEventPanel,
            R.data.unitTest.LoadOnlyFromUserCachePanel, R.data.unitTest.UnitTestClearCachePanel,
            R.data.unitTest.UnitTestClearNewAppInstallPanel, R.data.unitTest.UnitTestTriggerLocalNotificationPanel,
            R.data.unitTest.UnitTestAdLaunchSuitePanel,
        ];
        _ShowTestingWindow("GAME TESTING", panels);
    }

    /// <summary>The newest lines of the log.</summary>
    public static void ShowDebugLogsWindow() => _ShowTestingWindow("Debug Logs", R.data.unitTest.UnitTestDebugLogsPanel);

    /// <summary>
    /// The title also serves as windowId, so a new testing window needs a title of its own to have
    /// a separate id. Each panel gets its own options object.
    /// </summary>
    static void _ShowTestingWindow(string title, params IViewTemplate<BaseComponent>[] panels)
    {
        var widgets = panels.Select(panel => new ClosableWindowOptionsWidget(panel, new MetroWidgetItemOptions()));
        var options = new MetroWindowOptions { windowId = title, title = title, widgets = [.. widgets] };
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlide, options);
    }
}
