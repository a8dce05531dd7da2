/*
 * Keeps one on/off state and mirrors it in a pseudo-class, a switch and a word, as far as the view
 * has these parts. A click flips the state, redraws and then raises the event. Setting the state
 * from code or through new options only redraws, so listeners hear of clicks alone.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Ui.Buttons;

public record ToggleButtonOptions : WidgetItemOptions
{
    public string defaultValue { get; init; } = "Off";
    public string selectedValue { get; init; } = "On";
    public bool selected { get; init; }
    public bool interactable { get; init; } = true;
}

/// <summary>Something that is on or off: a word that changes, or a switch.</summary>
public class ToggleButtonCtrl : WidgetItemCtrl<ToggleButtonOptions>
{
    [Part] protected readonly Button Button = null!;
    [Part] protected readonly TextBlock? Text = null;
    /// <summary>Shows the state as a switch, in place of the words.</summary>
    [Part] protected readonly ToggleSwitch? Image = null;

    bool _selected;

    /// <summary>The player has switched it.</summary>
    public event Action<bool>? OnButtonSelect;

    public bool GetSelected() => _selected;

    /// <summary>Switches it without an event.</summary>
    public void SetSelected(bool selected)
    {
        if (selected == _selected) return;
        _selected = selected;
        _Draw();
    }

    public void SetInteractable(bool interactable) => Button.IsEnabled = interactable;

    public virtual void OnClickButton()
    {
        _selected = !_selected;
        _Draw();
        // Comes after the state and the drawing have changed, so a listener that calls GetSelected
        // gets the new value.
        OnButtonSelect?.Invoke(_selected);
    }

    protected override void OnCreated() => Button.Click += (_, _) => OnClickButton();

    protected override void _SetOptions(ToggleButtonOptions options)
    {
        _selected = options.selected;
        Button.IsEnabled = options.interactable;
        _Draw();
    }

    void _Draw()
    {
        PseudoClasses.Set(":selected", _selected);
        // A ToggleButton flips its own IsChecked when clicked; writing the state over it keeps the
        // two equal.
        if (Button is ToggleButton toggle) toggle.IsChecked = _selected;
        Image?.IsChecked = _selected;
        Text?.Text = _selected ? Options?.selectedValue : Options?.defaultValue;
    }
}
