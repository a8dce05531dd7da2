using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>Shows a control in a state that it only has while it is used: <c>qa:Shown.As=":pressed"</c>.</summary>
public sealed class Shown
{
    public static readonly AttachedProperty<string?> AsProperty = AvaloniaProperty.RegisterAttached<Shown, Control, string?>("As");

    // controls put their own state in order while they load; this comes after it
    static Shown() => AsProperty.Changed.AddClassHandler<Control>((control, change) =>
        control.Loaded += (_, _) => ((IPseudoClasses)control.Classes).Set((string)change.NewValue!, true));

    public static string? GetAs(Control control) => control.GetValue(AsProperty);

    public static void SetAs(Control control, string? value) => control.SetValue(AsProperty, value);
}
