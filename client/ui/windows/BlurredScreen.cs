using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Imaging;

namespace Quillmoor.Ui.Windows;

/// <summary>A still picture of the screen, blurred once, to lie behind a window.</summary>
public sealed class BlurredScreen : Decorator
{
    readonly Image _image = new() { Stretch = Stretch.Fill, Effect = new BlurEffect { Radius = 14 } };

    public BlurredScreen() => Child = new StillLayer { ShadowRoom = 0, ClipToBounds = true, Content = _image };

    public Bitmap? Picture
    {
        get => _image.Source as Bitmap;
        set => _image.Source = value;
    }
}
