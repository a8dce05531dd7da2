using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>The icons that have names of the game's own. Templates may use any other of the icon set.</summary>
[GalleryPage("Art", "Icons", Order = 3)]
public sealed class IconsPage : WrapPanel
{
    public IconsPage()
    {
        (ItemWidth, LineSpacing) = (274, 10);
        foreach (var name in IconNames.All)
        {
            var image = new Image { Source = R.data.spriteCollection_Icons.GetSprite(name), Width = 24, Height = 24 };
            var label = new TextBlock { Classes = { "small", "soft" }, Text = name };
            Children.Add(new StackPanel { Classes = { "line" }, Children = { image, label } });
        }
    }
}
