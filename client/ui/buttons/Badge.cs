using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Buttons;

/// <summary>The number on the corner of a button or tab; without a text there is none.</summary>
public sealed class Badge
{
    public static readonly AttachedProperty<string?> TextProperty = AvaloniaProperty.RegisterAttached<Badge, Control, string?>("Text");

    public static string? GetText(Control control) => control.GetValue(TextProperty);

    public static void SetText(Control control, string? value) => control.SetValue(TextProperty, value);

    /// <summary>Shows how much waits there; none for 0.</summary>
    public static void SetCount(Control control, long count) => SetText(control, count > 0 ? $"{count}" : null);
}
