using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Ui.Pictures;

/// <summary>Small drawings by name, as sources of images. They are sharp at any size.</summary>
public sealed class SpriteCollection(Func<string, IImage?> draw)
{
    readonly Dictionary<string, IImage?> _sprites = [];

    /// <summary>None for an unknown or empty name.</summary>
    public IImage? GetSprite(string? name)
    {
        if (string.IsNullOrEmpty(name)) return null;
        if (!_sprites.TryGetValue(name, out var sprite)) _sprites[name] = sprite = draw(name);
        return sprite;
    }

    public IImage? GetSprite(int index) => GetSprite($"{index}");
}

/// <summary>An image that is drawn anew at each size, in a field of 100 x 100 units or another.</summary>
class DrawnImage(Action<DrawingContext> draw, double width = 100, double height = 100) : IImage
{
    public Size Size { get; } = new(width, height);

    public void Draw(DrawingContext context, Rect sourceRect, Rect destRect)
    {
        var scale = Matrix.CreateScale(destRect.Width / Size.Width, destRect.Height / Size.Height);
        using var place = context.PushTransform(scale * Matrix.CreateTranslation(destRect.X, destRect.Y));
        draw(context);
    }
}

/// <summary>An icon as an image.</summary>
sealed class IconImage(Geometry icon, IBrush brush) : DrawnImage(context => context.DrawGeometry(brush, null, icon), 24, 24);

/// <summary>A control of the folder "art" as an image.</summary>
sealed class ArtImage(Control art) : DrawnImage(_Prepare(art).Render, Side, Side)
{
    const double Side = 100;

    static Control _Prepare(Control art)
    {
        art.Measure(new Size(Side, Side));
        art.Arrange(new Rect(0, 0, Side, Side));
        return art;
    }
}
