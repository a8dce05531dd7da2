using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;

namespace Quillmoor.Ui.Buttons;

/// <summary>What a button of a dialog shows.</summary>
public interface IDialogButton
{
    string? text { get; }
    bool selected { get; }
    /// <summary>Whether the player loses something by it.</summary>
    bool isLoss { get; }
    bool interactable { get; }
    /// <summary>Whether it acts when it is pressed, not when it is released.</summary>
    bool usePointerDown { get; }
}

/// <summary>A button of a dialog. It can be used once.</summary>
public abstract class DialogButtonCtrl<TButton> : DataListItemCtrl<TButton> where TButton : class, IDialogButton
{
    [Part] protected readonly Button Button = null!;

    /// <summary>What it shows now.</summary>
    protected TButton? Options { get; private set; }

    protected override void OnCreated()
    {
        Button.Click += (_, _) => _OnClick();
        Button.AddHandler(PointerPressedEvent, (_, e) => _OnPress(e), RoutingStrategies.Tunnel);
    }

    protected override void _SetOptions(TButton item)
    {
        Options = item;
        Button.Content = item.text;
        Button.IsEnabled = item.interactable;

        // the way on stands last
        var isLast = GetOptions() is not { } row || row.index == row.totalCount - 1;
        Button.Classes.Set("danger", item.isLoss);
        Button.Classes.Set("main", !item.isLoss && (item.selected || isLast));
        Button.Classes.Set("quiet", item is { isLoss: false, selected: false } && !isLast);
    }

    protected abstract void _Answer(int index);

    /// <summary>Whoever acted when it was pressed can't be used again; a key has no press.</summary>
    protected virtual void _OnClick() => _Use();

    protected virtual void _OnPress(PointerPressedEventArgs e)
    {
        if (Options is { usePointerDown: true } && e.GetCurrentPoint(Button).Properties.IsLeftButtonPressed) _Use();
    }

    void _Use()
    {
        if (!Button.IsEnabled) return;
        Button.IsEnabled = false;
        _Answer(GetOptions()?.index ?? 0);
    }
}
