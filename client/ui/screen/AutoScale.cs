using Avalonia;
using Avalonia.Controls;
using Avalonia.LogicalTree;

namespace Quillmoor.Ui.Screen;

/// <summary>
/// Fits the game to its window: as large as the design of 1100 x 640 can be drawn in the part of the screen that is free of
/// notches. It also switches full screen and tells everybody when the size has changed.
/// </summary>
public sealed class AutoScale
{
    const double MaxScale = 10;
    const double DesktopCorrection = 0.8;
    const double WindowedHeight = 0.8;
    const double WindowedShape = 16.0 / 9;
    const double RoomBesideFrame = 0.9;

    Window? _window;

    AutoScale() { }

    /// <summary>Told one frame after the window has got another size.</summary>
    public static Change OnScreenSizeUpdate { get; } = new();

    public static AutoScale instance { get; } = new();

    /// <summary>What scales the game; its scale turns units of the design into those of the window.</summary>
    public DesignSurface? CanvasScaler { get; private set; }

    public Size Screen => _window?.ClientSize ?? DesignSurface.DesignSize;

    /// <summary>The part of the window that no notch covers.</summary>
    public Rect SafeArea => new Rect(Screen).Deflate(_Insets);

    Thickness _Insets => _window?.InsetsManager?.SafeAreaPadding ?? default;

    public double ScaleFactor => GetScaleFactor(SafeArea.Size, GetDpiZoomFactor());

    public bool IsFullScreen => _window?.WindowState == WindowState.FullScreen;

    /// <summary>The scale at which the design fits into the free part of a window.</summary>
    public static double GetScaleFactor(Size safeArea, double dpiZoom)
    {
        var design = DesignSurface.DesignSize;
        var fitted = Math.Min(safeArea.Width / design.Width, safeArea.Height / design.Height);
        return Math.Min(dpiZoom * Math.Min(fitted, MaxScale), fitted);
    }

    /// <summary>The window's first size: that of the design, or what the screen has room for beside the window's frame.</summary>
    public static Size GetFirstSize(Size room) =>
        DesignSurface.DesignSize * Math.Min(1, GetScaleFactor(room * RoomBesideFrame, dpiZoom: 1));

    /// <summary>A comfortable size for the window on a screen of this size.</summary>
    public static Size GetWindowedSize(Size screen)
    {
        var height = Math.Floor(Math.Min(screen.Height * WindowedHeight, screen.Width * RoomBesideFrame / WindowedShape));
        return new Size(Math.Floor(height * WindowedShape), height);
    }

    /// <summary>Called once by the start of the game, with its window.</summary>
    public void Init(Window window)
    {
        _window = window;
        CanvasScaler = window.GetLogicalDescendants().OfType<DesignSurface>().FirstOrDefault();
        CanvasScaler?.Fit = size => GetScaleFactor(new Rect(size).Deflate(_Insets).Size, GetDpiZoomFactor());
        window.SizeChanged += (_, _) => TriggerResizeEvent();
        window.ScalingChanged += (_, _) => TriggerResizeEvent();
        TriggerResizeEvent();
    }

    /// <summary>Tells everybody on the next frame, as after a change of the size.</summary>
    public void TriggerResizeEvent() => GameClock.Main.Run(async () =>
    {
        await GameClock.Main.Real.NextFrame();
        OnScreenSizeUpdate.Tell();
    });

    /// <summary>Fills the screen, or goes back to a window of a comfortable size.</summary>
    public void SetFullScreen(bool full)
    {
        if (_window is not { } window || full == IsFullScreen || (__Config.platform == "web" && __Config.IS_FB_INSTANT)) return;
        window.WindowState = full ? WindowState.FullScreen : WindowState.Normal;
        if (full || window.Screens.ScreenFromWindow(window) is not { } screen) return;
        (window.Width, window.Height) = GetWindowedSize(screen.Bounds.Size.ToSize(screen.Scaling));
    }

    /// <summary>Makes the window a tenth larger.</summary>
    public void ScaleUp()
    {
        if (_window is not { } window) return;
        var size = window.ClientSize;
        window.WindowState = WindowState.Normal;
        (window.Width, window.Height) = (Math.Truncate(size.Width * 1.1), Math.Truncate(size.Height * 1.1));
    }

    public void ToggleFullScreen() => SetFullScreen(!IsFullScreen);

    public double GetDpiZoomFactor()
    {
        var dpi = 96 * (_window?.RenderScaling ?? 1);
        return Math.Max(1, dpi / 100) * (__Config.useDesktopScaling ? DesktopCorrection : 1);
    }

    /// <summary>How much wider than the design the window is.</summary>
    public double GetScaleUpRatio() => Screen.AspectRatio / DesignSurface.DesignSize.AspectRatio;
}
