using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Screen;

/// <summary>
/// Lets a picture cover all the room around it, whatever its shape: it never gets smaller than it was drawn, and grows on the
/// side where there is more room.
/// </summary>
public class AutoStrech : Decorator
{
    /// <summary>The size for which the picture was made.</summary>
    public Size InitSize { get; set; } = DesignSurface.DesignSize;

    /// <summary>The size of the picture in units of its own.</summary>
    public static Size GetSize(Size room, Size initSize) => new(
        Math.Max(initSize.Width, room.Width / (room.Height / initSize.Height)),
        Math.Max(initSize.Height, room.Height / (room.Width / initSize.Width)));

    protected virtual Size _SizeFor(Size room) =>
        GetSize(room, InitSize) * Math.Min(room.Width / InitSize.Width, room.Height / InitSize.Height);

    protected override Size MeasureOverride(Size availableSize)
    {
        Child?.Measure(double.IsFinite(availableSize.Width) && double.IsFinite(availableSize.Height) ? _SizeFor(availableSize) : InitSize);
        return default;
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        Child?.Arrange(new Rect(finalSize).CenterRect(new Rect(_SizeFor(finalSize))));
        return finalSize;
    }
}

/// <summary>The same for a picture that keeps its shape: it is as high as the room and wide enough to cover it.</summary>
public sealed class AutoStrechWithHeight : AutoStrech
{
    public static new Size GetSize(Size room, Size initSize) => room.AspectRatio < initSize.AspectRatio
        ? room.WithWidth(initSize.Width + (room.Height - initSize.Height) * initSize.AspectRatio)
        : room;

    protected override Size _SizeFor(Size room) => GetSize(room, InitSize);
}
