/*
 * Shows the theme's brushes in titled groups, each as a coloured box with its resource name. The
 * constructor walks _groups, makes a sample for each name and lets GalleryPart put the title above
 * them.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Qa;

/// <summary>Every brush of the theme by its name.</summary>
[GalleryPage("Theme", "Colours", Order = 3)]
public partial class ColoursPage : UserControl
{
    /// <summary>
    /// Names must match the keys of brush resources exactly. A brush that is missing here does not
    /// appear on the page, as nothing searches the theme for more.
    /// </summary>
    static readonly (string Title, string[] Names)[] _groups =
    [
        ("Text", ["TextStrong", "TextSoft", "TextFaint", "TextMoney", "TextTokens", "TextAccent", "TextAlert"]),
        ("What things stand on",
        [
            "Backdrop", "Mask", "Shade", "Well", "Surface", "Plate", "Tile", "TileHover", "TilePicked", "FeatureFill", "Hairline", "Edge",
        ]),
        ("Actions", ["MainFill", "OnMain", "SecondFill", "PlaceFill", "QuietFill", "DangerFill", "OffFill"]),
        ("Signals", ["Good", "OnGood", "Alert", "Accent", "ProgressFill", "BalanceFill", "FirstPlace", "SecondPlace", "ThirdPlace"]),
    ];

    public ColoursPage()
    {
        InitializeComponent();
        foreach (var (title, names) in _groups)
        {
            var samples = new WrapPanel { Classes = { "across" }, ItemWidth = 180 };
            foreach (var name in names) samples.Children.Add(_Sample(name));
            Groups.Children.Add(GalleryPart.Create(title, samples));
        }
    }

    /// <summary>
    /// The brush is looked up once, when the sample is made, and the cast accepts nothing but an
    /// IBrush.
    /// </summary>
    static StackPanel _Sample(string name) => new()
    {
        Classes = { "line" },
        Children =
        {
            new Border { Classes = { "colour" }, Background = (IBrush)Application.Current!.FindResource(name)! },
            new TextBlock { Classes = { "small", "soft" }, Text = name },
        },
    };
}
