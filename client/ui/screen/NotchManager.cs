using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Screen;

/// <summary>
/// Keeps what can be pressed away from a screen's notches and round corners. Mark a panel with <see cref="IsSafeProperty"/>;
/// what lies in it and must reach the edge all the same, such as a background, gets <see cref="ExtendsProperty"/>.
/// </summary>
public sealed class NotchManager
{
    public static readonly AttachedProperty<bool> IsSafeProperty = AvaloniaProperty.RegisterAttached<NotchManager, Control, bool>("IsSafe");

    public static readonly AttachedProperty<ScreenSides> ExtendsProperty =
        AvaloniaProperty.RegisterAttached<NotchManager, Control, ScreenSides>("Extends");

    readonly List<WeakReference<Control>> _followers = [];

    static NotchManager()
    {
        IsSafeProperty.Changed.AddClassHandler<Control>((control, _) => instance._Follow(control));
        ExtendsProperty.Changed.AddClassHandler<Control>((control, _) => instance._Follow(control));
    }

    NotchManager() => AutoScale.OnScreenSizeUpdate.Listen(_Update);

    public static event Action? OnNotchOffsetUpdate;

    public static NotchManager instance { get; } = new();

    /// <summary>The covered edges in units of the design.</summary>
    public Thickness Offsets { get; private set; }

    public static bool GetIsSafe(Control control) => control.GetValue(IsSafeProperty);

    public static void SetIsSafe(Control control, bool value) => control.SetValue(IsSafeProperty, value);

    public static ScreenSides GetExtends(Control control) => control.GetValue(ExtendsProperty);

    public static void SetExtends(Control control, ScreenSides value) => control.SetValue(ExtendsProperty, value);

    /// <summary>The margin that takes a control out to the edge of the screen on some sides.</summary>
    public static Thickness GetExtension(Thickness offsets, ScreenSides sides) => new(
        sides.HasFlag(ScreenSides.Left) ? -offsets.Left : 0, sides.HasFlag(ScreenSides.Top) ? -offsets.Top : 0,
        sides.HasFlag(ScreenSides.Right) ? -offsets.Right : 0, sides.HasFlag(ScreenSides.Bottom) ? -offsets.Bottom : 0);

    void _Follow(Control control)
    {
        _followers.Add(new WeakReference<Control>(control));
        _Place(control);
    }

    void _Update()
    {
        var (screen, safe, scale) = (AutoScale.instance.Screen, AutoScale.instance.SafeArea, AutoScale.instance.ScaleFactor);
        if (screen.Width <= 0 || screen.Height <= 0) return;
        var (right, bottom) = (screen.Width - safe.Right, screen.Height - safe.Bottom);
        var offsets = new Thickness(safe.X / scale, safe.Y / scale, right / scale, bottom / scale);
        if (offsets == Offsets) return;
        Offsets = offsets;
        _followers.RemoveAll(follower => !follower.TryGetTarget(out _));
        foreach (var follower in _followers)
        {
            if (follower.TryGetTarget(out var control)) _Place(control);
        }
        OnNotchOffsetUpdate?.Invoke();
    }

    void _Place(Control control)
    {
        if (Offsets == default && control.Margin == default) return;
        control.Margin = GetIsSafe(control) ? Offsets : GetExtension(Offsets, GetExtends(control));
    }
}

[Flags]
public enum ScreenSides { None = 0, Left = 1, Top = 2, Right = 4, Bottom = 8, All = 15 }
