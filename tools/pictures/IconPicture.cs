using Avalonia;
using Avalonia.Media;
using Material.Icons;
using Quillmoor.Art;
using Quillmoor.Engine;

namespace Quillmoor.Tools.Pictures;

/// <summary>An icon as a small shining thing with a dark outline, like the symbols of the moor.</summary>
sealed class IconPicture(MaterialIconKind icon, string color) : DrawnControl
{
    protected override void Draw(DrawingContext context)
    {
        var shape = Geometry.Parse(MaterialIconDataProvider.GetData(icon));
        var (middle, longest) = (shape.Bounds.Center, Math.Max(shape.Bounds.Width, shape.Bounds.Height));
        var size = Bounds.Width * 0.86 / longest;
        using var place = context.PushTransform(Matrix.CreateTranslation(-middle.X, -middle.Y)
            * Matrix.CreateScale(size, size)
            * Matrix.CreateTranslation(Bounds.Width / 2, Bounds.Height / 2));
        var main = Color.Parse(color);
        context.DrawGeometry(null, new Pen(Ink.Solid("#2B1740"), 2.4, lineJoin: PenLineJoin.Round), shape);
        context.DrawGeometry(Ink.Solid(Ink.Darken(main, 0.5)), null, _Silhouette(shape));
        context.DrawGeometry(Ink.Fade(Ink.Lighten(main, 0.45), main), null, shape);
    }

    /// <summary>The shape without its holes, so that they don't show the table through them.</summary>
    static Geometry _Silhouette(Geometry shape)
    {
        var filled = shape.Clone();
        if (filled is PathGeometry path) path.FillRule = FillRule.NonZero;
        return filled;
    }
}
