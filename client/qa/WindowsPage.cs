/*
 * Builds a page of buttons, grouped into parts, that open dialogs, windows, side panels and help
 * tips, and ends with a long list shown in place. The constructor only lists captions and actions;
 * the options are built at the click, so each opening gets fresh ones. The helpers differ in the
 * layer they use: _Ask goes to SystemOverlayManager, _ShowWindow to WindowOverlayManager and
 * _ShowPanel to MetroOverlayManager. Rows supplies the sample content for windows, panels and tabs
 * alike.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Styling;
using Quillmoor.Guidance.Notices;

namespace Quillmoor.Qa;

/// <summary>Opens every kind of window.</summary>
[GalleryPage("Windows", "Windows and dialogs", Order = 1)]
public sealed class WindowsPage : StackPanel
{
    const string Message = "Your 48,200 chips come with you. The hand you are playing is folded.";

    public WindowsPage()
    {
        this.AddPart("Dialogs",
            ("Question", () => _Ask("Leave the table?", Message, "Keep playing", "Leave")),
            ("Message", () => _Ask("Almost done", "Your table closes after this hand.", "OK")),
            ("Many answers", () => _Ask(
                "Which table?", "You can change it later.",
                "The quiet one by the window", "The loud one at the fire", "Any table will do")),
            ("Link", () => SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.MessageWindow_Link, new LinkMessageWindowOptions
            {
                title = "Invite friends", message = "https://quillmoor.example/table/7KQ2MX",
                buttons = [new() { text = "OK" }], noQueue = true, closableOnExitButton = true,
            })),
            ("Dealer speaks", () => UIController.ShowDealerMessageWindow(
                "Take a seat whenever you like. The first chips are on the house.", closableOnExitButton: true)),
            ("Dealer asks", () => UIController.ConfirmDealer("Have you played hold'em before?", ["Not yet", "I have"])),
            ("Dealer for 5 seconds", () => UIController.ShowPromoGirlMessageWindow(
                new PromoGirlMessageWindowOptions { title = "Good evening", autoCloseTimeout = 5 })));

        // "One over the other" opens its second window from the OnShow of the first and passes
        // noQueue, so that it need not wait for its turn. The other windows in this part leave
        // noQueue false.
        this.AddPart("Windows",
            ("Window", () => _ShowWindow(R.data.coreWindows.ClosableWindow, 4)),
            ("Scrolls", () => _ShowWindow(R.data.coreWindows.ScrollWindow, 16)),
            ("With tabs", () => WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ScrollWindow_Tabs, new ScrollWindowOptions
            {
                title = "Tables", tabsWidgetOptions = _Tabs(), closableOnExitButton = true,
            })),
            ("Two in a row", () =>
            {
                // Both calls go through the queue; the row counts, 2 and 3, tell which of the two
                // windows is on the screen.
                _ShowWindow(R.data.coreWindows.ClosableWindow, 2);
                _ShowWindow(R.data.coreWindows.ClosableWindow, 3);
            }),
            ("One over the other", () => WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ScrollWindow, new ScrollWindowOptions
            {
                title = "Tables", widgets = Rows(8), closableOnExitButton = true,
                initCallback = window => window.OnShow += _ => _ShowWindow(R.data.coreWindows.ClosableWindow, 2, noQueue: true),
            })));

        // The drawer alone goes to SceneTopOverlayManager, and it carries a singleton name. The
        // panels differ in template and in row count, from 5 to 20, to show short and long
        // content.
        this.AddPart("Side panels",
            ("Menu", UIController.ShowMetroButtonsWindow),
            ("Panel", () => _ShowPanel(R.data.metro.MetroWindowSlideMaterial, 20)),
            ("Small", () => _ShowPanel(R.data.metro.MetroWindowSlideMaterial_Small, 5)),
            ("Drawer", () => SceneTopOverlayManager.instance.ShowWindow(R.data.coreUtil.NotificationWindow, new NotificationWindowOptions
            {
                hasMask = false, noQueue = true, singleton = "Drawer",
            })),
            ("Large", () => _ShowPanel(R.data.metro.MetroWindowSlideMaterial_Large, 8)),
            ("With tabs", () => MetroOverlayManager.instance.ShowWindow(
                R.data.metro.MetroWindowSlideMaterial_SubTabs, new MetroWindowOptions { title = "Tables", tabsWidgetOptions = _Tabs() })));

        var tips = this.AddPart("Help tips");
        // Goes through the enum itself, so a location added there gets its button without a change
        // here.
        foreach (var location in Enum.GetValues<TooltipOptions.TooltipLocation>()) _AddTip(tips, location);
        this.AddPart("A list of 10,000 rows").Children.Add(_LongList());
    }

    /// <summary>
    /// Numbers start at 1: Rows(3) gives "Table 1" to "Table 3". Zero gives an empty array, a
    /// negative count throws. Each call makes new widgets and options, so no two windows share
    /// them.
    /// </summary>
    internal static ClosableWindowOptionsWidget[] Rows(int count) =>
        [.. Enumerable.Range(1, count)
            .Select(i => new ClosableWindowOptionsWidget(GalleryRowCtrl.Look, new GalleryRowOptions($"Table {i}")))];

    /// <summary>
    /// The buttons appear in the order of the arguments and carry a text only; no handler is
    /// attached, so the answer has no effect here.
    /// </summary>
    static void _Ask(string title, string message, params string[] buttons) =>
        SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.MessageWindow_Metro, new MessageWindowOptions
        {
            title = title, message = message, buttons = [.. buttons.Select(text => new MessageWindowButtonOptions { text = text })],
            noQueue = true, closableOnExitButton = true, closeOnMaskClick = true,
        });

    /// <summary>
    /// noQueue is false unless the caller asks otherwise, so windows opened this way take their
    /// turn by default.
    /// </summary>
    static void _ShowWindow(IViewTemplate<ClosableWindowCtrl> template, int rows, bool noQueue = false) =>
        WindowOverlayManager.instance.ShowWindow(template, new ClosableWindowOptions
        {
            title = "Tables", widgets = Rows(rows), noQueue = noQueue, closableOnExitButton = true,
        });

    static void _ShowPanel(IViewTemplate<MetroWindowCtrl> template, int rows) =>
        MetroOverlayManager.instance.ShowWindow(template, new MetroWindowOptions { title = "Tables", widgets = Rows(rows) });

    /// <summary>
    /// Only the first tab fills widgetsMultiContent, with one further list of a single row besides
    /// its own fourteen; the second shows the same template with plain content.
    /// </summary>
    static TabsWidgetOptionsMultiContent _Tabs() => new()
    {
        buttonTemplate = R.data.coreComponents.SubTabsWidgetTab_IconLeft,
        buttons =
        [
            new TabsWidgetTabOptionsMultiContent { text = "Open", widgets = Rows(14), widgetsMultiContent = [Rows(1)] },
            new TabsWidgetTabOptionsMultiContent { text = "Running", widgets = Rows(3) },
        ],
    };

    /// <summary>
    /// Builds the list in steps: the panel and the place in the viewer first, then Create, then the
    /// items. It needs a running Application whose "WindowScroll" resource is a ControlTheme, as
    /// the cast insists on that type.
    /// </summary>
    static ScrollViewer _LongList()
    {
        var list = new DataListCtrl { Panel = new StackPanel { Spacing = 4 } };
        var theme = (ControlTheme)Application.Current!.FindResource("WindowScroll")!;
        // The fixed height is what makes it scroll: a vertical StackPanel offers its children
        // endless height, and the viewer would otherwise grow as tall as its content.
        var view = new ScrollViewer { Content = list, Theme = theme, Width = 420, Height = 260 };
        list.Create();
        // N0 groups the digits by the current culture, so in English the last one reads "Row
        // 10,000". The query is lazy; the spread in the call below makes all the options at once.
        var rows = Enumerable.Range(1, 10_000).Select(i => new GalleryRowOptions($"Row {i:N0}"));
        list.RenderItems(new DataListOptions { componentTemplate = GalleryRowCtrl.Look, items = [.. rows] });
        return view;
    }

    static void _AddTip(Panel part, TooltipOptions.TooltipLocation location)
    {
        var button = new Button { Content = $"{location}", Classes = { "quiet" } };
        // The button itself is passed as rectValue, so each tip refers to the button that was
        // clicked. All of them give the same singleton name and differ only in the button and the
        // location.
        button.Click += (_, _) => UIController.ShowTooltip(new TooltipOptions
        {
            helpTipName = SampleData.TipName, rectValue = button, location = location,
            singleton = "Tooltip", noQueue = true, hasMask = false, animate = false,
        });
        part.Children.Add(button);
    }
}
