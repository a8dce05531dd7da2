using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Ui.Screen;

/// <summary>Draws something larger where the window is wider or higher than the design.</summary>
public sealed class AutoScaleUp : Decorator
{
    /// <summary>Grows with the width of the window.</summary>
    public bool scaleUp { get; set; }

    /// <summary>Grows with the height of the window, so that it always reaches from top to bottom.</summary>
    public bool forceFullHeight { get; set; }

    protected override Size ArrangeOverride(Size finalSize)
    {
        var room = AutoScale.instance.Screen / AutoScale.instance.ScaleFactor;
        RenderTransform = new ScaleTransform(GetScale(room), GetScale(room));
        return base.ArrangeOverride(finalSize);
    }

    /// <param name="room">The size of the window in units of the design.</param>
    public double GetScale(Size room)
    {
        if (forceFullHeight) return room.Height / DesignSurface.DesignSize.Height;
        return scaleUp ? Math.Max(1, room.AspectRatio / DesignSurface.DesignSize.AspectRatio) : 1;
    }
}
