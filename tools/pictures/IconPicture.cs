using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Material.Icons;
using Quillmoor.Art;

namespace Quillmoor.Tools.Pictures;

/// <summary>An icon as a shining thing, or as a light sign on a round ground.</summary>
sealed class IconPicture(string icon, string top, string bottom) : Control
{
    public override void Render(DrawingContext context)
    {
        using var size = context.PushTransform(Matrix.CreateScale(Bounds.Width / 100, Bounds.Height / 100));
        var shape = Geometry.Parse(MaterialIconDataProvider.GetData(Enum.Parse<MaterialIconKind>(icon)));
        context.DrawEllipse(Ink.Fade(Color.Parse(top), Color.Parse(bottom)), null, new Point(50, 50), 50, 50);
        using var place = context.PushTransform(Matrix.CreateTranslation(-12, -12) * Matrix.CreateScale(3, 3) * Matrix.CreateTranslation(50, 50));
        context.DrawGeometry(Ink.Solid("#B8B0E0"), null, shape);
    }
}
