using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.LogicalTree;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Windows;

// Keys act on the window that opened last, and on it alone: Tab goes round in it, Enter presses its golden button, Escape closes it.
partial class ClosableWindowCtrl
{
    Control? _focusedBefore;
    bool _isKeyboardUsed;

    /// <summary>What Enter presses as soon as the window has appeared, such as the way on in a dialog; none for nothing yet.</summary>
    protected virtual Control? FirstFocus => null;

    /// <summary>The golden button in the window; the last of several.</summary>
    protected Control? MainButton => _MainButtons.LastOrDefault();

    /// <summary>Whether Tab leads into the window as soon as it is there.</summary>
    protected virtual bool TakesKeyboard => _IsVisit;

    /// <summary>The player has come here by his keyboard, or goes through the window with it.</summary>
    protected bool IsKeyboardUsed => IsKeyboardFocusWithin && (_isKeyboardUsed || _IsMarked(_FocusedNow()));

    /// <summary>All keys are for this window as long as it is open. The player's moves take them only when nothing else is.</summary>
    internal bool HoldsKeyboard => _IsVisit && IsEffectivelyVisible && !IsWindowCloseCalled();

    bool _IsVisit => GetOptions() is { hasMask: true } or { closableOnExitButton: true };

    IEnumerable<Button> _MainButtons => DownAll<Button>().Where(button => button.Classes.Contains("main") && _IsUsable(button));

    /// <summary>What had the keyboard may be gone, as the rows of a list go: it stays in the window then.</summary>
    internal void KeepKeyboard()
    {
        if (_FocusedNow() is not { } focused || !this.IsLogicalAncestorOf(focused)) _TakeFocus();
    }

    /// <summary>Enter, when nothing else has used it. Of several golden buttons it means none.</summary>
    internal void PressMainButton()
    {
        if (_MainButtons.ToArray() is [var main]) main.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e.Key == Key.Tab && HoldsKeyboard && !DownAll<Control>().Any(_IsOnTheWay)) e.Handled = true; // else it would lead out
        if (e.Key != Key.Tab || FirstFocus is not { IsFocused: true } first || _IsMarked(first)) return;

        // the first Tab shows what Enter would press, the next one goes on
        e.Handled = true;
        TopLevel.GetTopLevel(this)?.FocusManager?.Focus(null);
        _Focus(first, isMarked: true);
    }

    static bool _IsOnTheWay(Control control) => control.Focusable && _IsUsable(control) && KeyboardNavigation.GetIsTabStop(control);

    static bool _IsUsable(Control control) => control is { IsEffectivelyVisible: true, IsEffectivelyEnabled: true };

    /// <summary>Whether a ring shows what has the keyboard.</summary>
    static bool _IsMarked(Control? control) => control is not null && control.Classes.Contains(":focus-visible");

    static void _Focus(Control control, bool isMarked) => control.Focus(isMarked ? NavigationMethod.Tab : NavigationMethod.Unspecified);

    Control? _FocusedNow() => TopLevel.GetTopLevel(this)?.FocusManager?.GetFocusedElement() as Control;

    void _TakeFocus()
    {
        if (!TakesKeyboard || IsKeyboardFocusWithin || this.GetVisualChildren().FirstOrDefault() is not Control content) return;
        var focused = _FocusedNow();
        var other = focused?.FindAncestorOfType<ClosableWindowCtrl>();
        var isBusy = focused is TextBox || other?.GetOptions() is { hasMask: true } || !_IsVisit && other is { HoldsKeyboard: true };
        if (isBusy && GetOptions() is not { hasMask: true }) return;
        _focusedBefore ??= focused;
        _isKeyboardUsed = _IsMarked(_focusedBefore);

        // the content holds the keyboard, not the window: from a group of its own, Tab would lead out at once
        KeyboardNavigation.SetTabNavigation(this, _IsVisit ? KeyboardNavigationMode.Cycle : KeyboardNavigationMode.Continue);
        KeyboardNavigation.SetIsTabStop(content, false);
        (content.Focusable, content.FocusAdorner) = (true, null);
        // a screen reader says by the title, or the first words, where it is now
        AutomationProperties.SetAccessibilityView(content, AccessibilityView.Control);
        var label = Title is { IsVisible: true } ? Title : DownAll<TextBlock>().FirstOrDefault(text => text != Title);
        if (label is not null) AutomationProperties.SetLabeledBy(content, label);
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
        if (!IsKeyboardFocusWithin) return;
        if (before is not null && _IsUsable(before)) _Focus(before, _IsMarked(_FocusedNow()));
        else TopLevel.GetTopLevel(this)?.FocusManager?.Focus(null);
    }
}
