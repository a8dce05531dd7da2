using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Windows;

// While a window is open over others, keys act on it alone. Afterwards they act on what they did before.
partial class ClosableWindowCtrl
{
    Control? _focusedBefore;
    bool _isKeyboardUsed;

    /// <summary>What Enter presses as soon as the window has appeared, such as the way on in a dialog; none for nothing yet.</summary>
    protected virtual Control? FirstFocus => null;

    /// <summary>The golden button in the window; the last of several.</summary>
    protected Control? MainButton => DownAll<Button>().LastOrDefault(button => button.Classes.Contains("main") && button is { IsEffectivelyVisible: true, IsEffectivelyEnabled: true });

    /// <summary>Whether a ring shows what has the keyboard.</summary>
    static bool _IsMarked(Control? control) => control is not null && control.Classes.Contains(":focus-visible");

    static void _Focus(Control control, bool isMarked) => control.Focus(isMarked ? NavigationMethod.Tab : NavigationMethod.Unspecified);

    Control? _FocusedNow() => TopLevel.GetTopLevel(this)?.FocusManager?.GetFocusedElement() as Control;

    void _TakeFocus()
    {
        if (GetOptions() is not { hasMask: true } || IsKeyboardFocusWithin || this.GetVisualChildren().FirstOrDefault() is not Control content) return;
        _focusedBefore = _FocusedNow();
        _isKeyboardUsed = _IsMarked(_focusedBefore);

        // the content holds the keyboard, not the window: from a group of its own, Tab would lead out at once
        KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Cycle);
        KeyboardNavigation.SetIsTabStop(content, false);
        (content.Focusable, content.FocusAdorner) = (true, null);
        content.Focus();
    }

    void _FocusFirst()
    {
        if (FirstFocus is { } first && _FocusedNow() == this.GetVisualChildren().FirstOrDefault()) _Focus(first, _isKeyboardUsed);
    }

    void _ReturnFocus()
    {
        var before = _focusedBefore;
        _focusedBefore = null;
        if (IsKeyboardFocusWithin && before is { IsEffectivelyVisible: true, IsEffectivelyEnabled: true }) _Focus(before, _IsMarked(_FocusedNow()));
    }
}
