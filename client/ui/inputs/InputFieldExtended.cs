using Avalonia.Controls;
using Avalonia.Input;

namespace Quillmoor.Ui.Inputs;

/// <summary>A text input that glows while it is in use or holds a text. The cursor goes to the end of the text.</summary>
public class InputFieldExtended : TextBox
{
    protected override Type StyleKeyOverride => typeof(TextBox);

    protected override void OnGotFocus(FocusChangedEventArgs e)
    {
        base.OnGotFocus(e);
        PseudoClasses.Set(":glow", true);
        if (e.NavigationMethod != NavigationMethod.Pointer) CaretIndex = SelectionStart = SelectionEnd = Text?.Length ?? 0;
    }

    protected override void OnLostFocus(FocusChangedEventArgs e)
    {
        base.OnLostFocus(e);
        PseudoClasses.Set(":glow", !string.IsNullOrEmpty(Text));
    }
}
