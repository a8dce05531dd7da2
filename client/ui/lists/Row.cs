using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Lists;

/// <summary>What a row of a menu says at its end, such as the language in use. It may hold markup and emojis.</summary>
public sealed class Row
{
    public static readonly AttachedProperty<string?> NoteProperty = AvaloniaProperty.RegisterAttached<Row, Control, string?>("Note");

    public static string? GetNote(Control control) => control.GetValue(NoteProperty);

    public static void SetNote(Control control, string? value) => control.SetValue(NoteProperty, value);
}
