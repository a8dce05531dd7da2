/*
 * Shows the gallery: a list of pages at the side, the open page, and buttons for window sizes. The
 * constructor loads the sample data, builds the list from GalleryPage.All and then opens the first
 * page. From then on each entry calls Open, which replaces the page shown.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Styling;

namespace Quillmoor.Qa;

/// <summary>
/// Every control, window, sound and drawing of the game at one place, alive. Started with --gallery, or with --gallery=Buttons
/// for the page of that title.
/// </summary>
public partial class GalleryWindow : Window
{
    const string StartOption = "--gallery";

    static readonly Size[] _sizes = [new(900, 560), new(1100, 640), new(1580, 980)];

    /// <summary>
    /// Open looks its page up here, so _AddGroup must have run for it before.
    /// </summary>
    readonly Dictionary<GalleryPage, Button> _entries = [];

    public GalleryWindow() : this(null) { }

    public GalleryWindow(string? firstPage)
    {
        InitializeComponent();
        // Comes before Open, so that pages find the sample user and catalogue when they are built.
        SampleData.Load();
        foreach (var group in GalleryPage.All.GroupBy(page => page.Group)) _AddGroup(group);
        foreach (var size in _sizes) _AddSize(size);
        // A title that is null or matches no page exactly leads to the first page.
        Open(GalleryPage.All.FirstOrDefault(page => page.Title == firstPage) ?? GalleryPage.All[0]);
    }

    public static bool IsAskedFor(IEnumerable<string> arguments) => arguments.Any(_IsStartOption);

    /// <summary>
    /// "--gallery=Buttons" gives "Buttons", and "--gallery" alone gives null. First throws when no
    /// such argument exists, so ask IsAskedFor before.
    /// </summary>
    public static GalleryWindow Create(IEnumerable<string> arguments) =>
        new(arguments.First(_IsStartOption).Split('=', 2).ElementAtOrDefault(1));

    static bool _IsStartOption(string argument) => argument.StartsWith(StartOption, StringComparison.Ordinal);

    public void Open(GalleryPage page)
    {
        foreach (var (other, entry) in _entries) entry.Classes.Set("picked", other == page);
        PageTitle.Text = page.Title;
        // The old view is removed and not kept, so a page starts afresh each time it is opened.
        Util.RemoveAllChildObjects(Page);
        Page.Children.Add(page.Create());
        PageView.Offset = default;
        _entries[page].BringIntoView();
    }

    void _AddGroup(IGrouping<string, GalleryPage> group)
    {
        List.Children.Add(new TextBlock { Classes = { "small", "faint" }, Text = group.Key, Margin = new Thickness(12, 12, 0, 4) });
        foreach (var page in group)
        {
            var entry = _entries[page] = new Button { Content = page.Title, Theme = (ControlTheme)this.FindResource("GalleryEntry")! };
            entry.Click += (_, _) => Open(page);
            List.Children.Add(entry);
        }
    }

    void _AddSize(Size size)
    {
        var button = new Button { Content = $"{size.Width:0}", Classes = { "small", "quiet" }, Padding = new Thickness(10, 0) };
        ToolTip.SetTip(button, $"{size.Width:0} x {size.Height:0}");
        // The assignments run from left to right, so a maximised window becomes normal before it
        // gets its size.
        button.Click += (_, _) => (WindowState, Width, Height) = (WindowState.Normal, size.Width, size.Height);
        Sizes.Children.Add(button);
    }
}
