using Avalonia.Controls;
using Avalonia.Input;

namespace Quillmoor.Session;

/// <summary>Asks a newcomer for his name. All of it is in the panel that it holds.</summary>
public sealed class PlayerNameWindowCtrl : ClosableWindowCtrl
{
    /// <summary>Who begins to write means his name, wherever the cursor is.</summary>
    protected override void OnTextInput(TextInputEventArgs e)
    {
        base.OnTextInput(e);
        if (e.Handled || string.IsNullOrWhiteSpace(e.Text) || Down<TextBox>() is not { IsFocused: false } box) return;
        e.Handled = true;
        box.Focus();
        box.RaiseEvent(new TextInputEventArgs { RoutedEvent = TextInputEvent, Source = box, Text = e.Text });
    }
}
