/*
 * Opens sample windows by name or, for side panels, by template. Invoke looks the name up in
 * _samples and runs the action stored there, which builds the options and passes them to
 * WindowOverlayManager or MetroOverlayManager. The small factories _Plain, _Long, _Tabs and
 * _Buttons supply the content. The shared instance holds the one piece of state that changes, the
 * number in the titles of the side panels.
 */
namespace Quillmoor.Qa;

/// <summary>Sample windows with placeholder content.</summary>
public sealed class UITest
{
    const string LongText = "This is a long text\n";

    /// <summary>
    /// Counts the side panels opened through this object, starting at 0; it only serves to tell
    /// their titles apart.
    /// </summary>
    int _metroCounter;

    public static UITest instance { get; } = new();

    /// <summary>
    /// Must stay above Options, which is filled from it: static initializers run from top to
    /// bottom, and Options would otherwise read a null array. The lambdas put off reading the
    /// templates until a sample is opened. For an unknown name FirstOrDefault yields a tuple whose
    /// Show is null, which is why Invoke calls it with a null check.
    /// </summary>
    static readonly (string Name, Action Show)[] _samples =
    [
        ("ClosableWindow", () => _ShowClosable(R.data.coreWindows.ClosableWindow)),
        ("ClosableWindow_Rounded", () => _ShowClosable(R.data.coreWindows.ClosableWindow_Rounded)),
        ("ScrollWindow", () => _ShowScroll(R.data.coreWindows.ScrollWindow)),
        ("ScrollWindow_Rounded", () => _ShowScroll(R.data.coreWindows.ScrollWindow_Rounded)),
        ("ShowTabsWidget", _ShowTabs),
        ("ShowToggleWidget", _ShowToggles),
        ("ShowMetroWindow", () => instance.ShowMetroWindow()),
    ];

    /// <summary>The names that <see cref="Invoke"/> knows.</summary>
    public static IReadOnlyList<string> Options { get; } = [.. _samples.Select(sample => sample.Name)];

    /// <summary>
    /// A property and not a field, so each read makes a new widget with its own options; two reads
    /// in one list give two separate objects.
    /// </summary>
    static ClosableWindowOptionsWidget _Plain =>
        new(R.data.metro.MetroWindowTitleWidget, new MetroWindowTitleWidgetOptions { title = "Widget" });

    /// <summary>Opens a sample by its name; other names do nothing.</summary>
    public void Invoke(string option) => _samples.FirstOrDefault(sample => sample.Name == option).Show?.Invoke();

    public void ShowMetroWindow() => ShowMetroWindow(R.data.metro.MetroWindowSlide);

    /// <summary>
    /// The counter is raised after it is read, so the first title is "Metro Window 0" and the next
    /// one "Metro Window 1". Repeat receives _Plain already evaluated, so the twelve entries refer
    /// to one and the same object.
    /// </summary>
    public void ShowMetroWindow(IViewTemplate<MetroWindowCtrl> template) =>
        MetroOverlayManager.instance.ShowWindow(template, new MetroWindowOptions
        {
            title = $"Metro Window {_metroCounter++}",
            widgets = [.. Enumerable.Repeat(_Plain, 12)],
            tabsWidgetOptions = _Tabs(R.data.coreComponents.SubTabsWidgetTab, -1),
        });

    static void _ShowClosable(IViewTemplate<ClosableWindowCtrl> template) =>
        WindowOverlayManager.instance.ShowWindow(template, new ClosableWindowOptions
        {
            title = "New Title",
            closeOnMaskClick = true,
            noQueue = true,
            initCallback = window =>
            {
                Util.Log("initCallback");
                // Subscribed inside initCallback, where the window is at hand; the log then shows
                // both ends of its life.
                window.OnClose += _ => Util.Log("OnClose");
            },
            widgets = [_Plain, _Plain],
        });

    /// <summary>
    /// Long texts of four and eight lines stand between plain widgets, so rows of unequal height
    /// are laid out together. Unlike _ShowClosable it leaves noQueue unset, which the queue sample
    /// in WindowShapesPage builds on.
    /// </summary>
    static void _ShowScroll(IViewTemplate<ScrollWindowCtrl> template) =>
        WindowOverlayManager.instance.ShowWindow(template, new ScrollWindowOptions
        {
            title = "New Title",
            widgets = [_Plain, _Long(4), _Long(8), _Plain, _Plain, _Plain],
        });

    /// <summary>
    /// The second and third widgets look alike on purpose of the sample data only: each _Tabs call
    /// makes its own options, so they share no option objects.
    /// </summary>
    static void _ShowTabs() => WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ScrollWindow_Rounded, new ScrollWindowOptions
    {
        title = "Tabs",
        widgets =
        [
            new(R.data.coreComponents.TabsWidget, _Tabs(R.data.coreComponents.TabsWidgetTab, 150)),
            new(R.data.coreComponents.SubTabsWidget, _Tabs(R.data.coreComponents.SubTabsWidgetTab, 150)),
            new(R.data.coreComponents.SubTabsWidget, _Tabs(R.data.coreComponents.SubTabsWidgetTab, 150)),
        ],
    });

    /// <summary>
    /// Covers toggles with a selection at the start, with a pair of texts, and with a pair of image
    /// names in the same two fields.
    /// </summary>
    static void _ShowToggles() => WindowOverlayManager.instance.ShowWindow(R.data.coreWindows.ScrollWindow_Rounded, new ScrollWindowOptions
    {
        title = "Toggles",
        hasMask = false,
        widgets =
        [
            new(R.data.coreComponents.ButtonSet, _Buttons(R.data.coreComponents.ButtonSetButton)),
            new(R.data.coreComponents.ButtonSet_Vertical, _Buttons(R.data.coreComponents.ButtonSetButton_ListItem)),
            new(R.data.coreComponents.ToggleButton, new ToggleButtonOptions { selected = true }),
            new(R.data.coreComponents.ToggleButton, new ToggleButtonOptions { defaultValue = "No", selectedValue = "Yes" }),
            new(R.data.coreComponents.ToggleButton_Image,
                new ToggleButtonOptions { defaultValue = "toggle_state_off", selectedValue = "toggle_state_on" }),
        ],
    });

    /// <summary>
    /// The one width goes to all three tabs. Their contents differ in length, so a change of tab
    /// also changes the height that is needed.
    /// </summary>
    static TabsWidgetOptions _Tabs(ViewTemplate<TabsWidgetTabCtrl> tab, int width) => new()
    {
        buttonTemplate = tab,
        buttons =
        [
            new TabsWidgetTabOptions { text = "Tab 1", iconSprite = "close_button", width = width, widgets = [_Plain] },
            new TabsWidgetTabOptions { text = "Tab 2", selected = true, width = width, widgets = [_Plain, _Long(3)] },
            new TabsWidgetTabOptions { text = "Tab 3", width = width, widgets = [_Long(6)] },
        ],
    };

    static ButtonSetOptions _Buttons(ViewTemplate<ButtonSetButtonCtrl> button) => new()
    {
        buttonTemplate = button,
        buttons =
        [
            new() { text = "Option 1", iconSprite = "close_button" },
            new() { text = "Option 2", selected = true },
            new() { text = "Option 3" },
        ],
    };

    /// <summary>
    /// LongText ends in a line break, so the last one is trimmed to avoid an empty line at the
    /// bottom: for 4 lines the text has 3 breaks. Zero gives an empty text, and a negative count
    /// makes Repeat throw.
    /// </summary>
    static ClosableWindowOptionsWidget _Long(int lines)
    {
        var text = string.Concat(Enumerable.Repeat(LongText, lines)).TrimEnd();
        return new(R.data.coreWindows.WidgetItem_Resizable, new WidgetItemOptions_Resizable { text = text });
    }
}
