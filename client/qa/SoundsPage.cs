/*
 * Makes one stretched button for each name in the sound table, in sorted order; the name serves as
 * the caption and as the click sound handed to ButtonExtended.
 */
using Avalonia.Controls;
using Avalonia.Layout;

namespace Quillmoor.Qa;

/// <summary>Every sound, to be heard with a click.</summary>
[GalleryPage("Art", "Sounds", Order = 4)]
public sealed class SoundsPage : WrapPanel
{
    public SoundsPage()
    {
        (ItemWidth, ItemSpacing, LineSpacing) = (258, 8, 8);
        foreach (var name in R.data.sounds.Names.Order())
        {
            var button = new Button { Content = name, Classes = { "small", "quiet" }, HorizontalAlignment = HorizontalAlignment.Stretch };
            ButtonExtended.Of(button).clickSound = name;
            Children.Add(button);
        }
    }
}
