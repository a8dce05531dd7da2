using Avalonia;

namespace Quillmoor.Ui.Screen;

/// <summary>Tells the shape of the screen: upright or lying, a phone's or a tablet's.</summary>
public sealed class ScreenOrientationManager
{
    ScreenOrientationManager() { }

    public static ScreenOrientationManager instance { get; } = new();

    /// <summary>The shape from which on a screen counts as a tablet's.</summary>
    public static readonly Size referenceAspect = new(3, 2);

    static Size Screen => AutoScale.instance.Screen;

    public bool IsVerticalMode() => Screen.Height > Screen.Width;

    public bool IsTabMode() => Screen.AspectRatio > referenceAspect.AspectRatio;

    public bool IsTabModeVertical() => 1 / Screen.AspectRatio < referenceAspect.AspectRatio;

    /// <summary>How far a screen falls short of the reference shape; -1 when it doesn't.</summary>
    public static double GetAspectMultiplier(Size screen)
    {
        var (aspect, reference) = (screen.AspectRatio, referenceAspect.AspectRatio);
        if (screen.Height <= screen.Width) return aspect <= reference ? aspect / reference : -1;
        return aspect > 1 / reference ? aspect * reference : -1;
    }
}
