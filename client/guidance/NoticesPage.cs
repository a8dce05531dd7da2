using Avalonia.Controls;
using Quillmoor.Qa;

namespace Quillmoor.Guidance;

/// <summary>Shows every kind of notice.</summary>
[GalleryPage("Windows", "Notices", Order = 11)]
public sealed class NoticesPage : WrapPanel
{
    public NoticesPage()
    {
        var button = new Button { Content = "Experience" };
        button.Click += (_, _) => UIController.ShowSlideInPanel(new() { template = R.data.coreUtil.SlideInPanelItemXpGain, options = new SlideInPanelItemXpGainOptions(1250) });
        Children.Add(button);
    }
}
