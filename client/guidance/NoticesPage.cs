/*
 * Fills a gallery page with sample notices: the constructor gives each button a template with
 * matching options, and a click shows both in the slide-in panel.
 */
using Avalonia.Controls;
using Quillmoor.Qa;

namespace Quillmoor.Guidance;

/// <summary>Shows every kind of notice.</summary>
[GalleryPage("Windows", "Notices", Order = 11)]
public sealed class NoticesPage : WrapPanel
{
    public NoticesPage()
    {
        _Add("Experience", R.data.coreUtil.SlideInPanelItemXpGain, new SlideInPanelItemXpGainOptions(1250));
        _Add("Sit-n-go", R.data.coreUtil.SlideInPanelItemSitNGoReward, new SlideInPanelItemSitNGoOptions([new(2, "Isla Marsh", 30_000), new(3, "Noah Clarke", 0)]));
    }

    /// <summary>
    /// The signature doesn't tie the template to its options, so the caller must pair them;
    /// repeated clicks pass the same options object.
    /// </summary>
    void _Add(string name, IViewTemplate<BaseComponent> template, SlideInPanelItemOptions options)
    {
        var button = new Button { Content = name };
        button.Click += (_, _) => UIController.ShowSlideInPanel(new() { template = template, options = options });
        Children.Add(button);
    }
}
