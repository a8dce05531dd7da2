using Avalonia.Controls;

namespace Quillmoor.Ui.Lists;

/// <summary>One of several things of which one is picked, with more to say about it.</summary>
public sealed record PickRowOptions : ButtonSetButtonOptions
{
    /// <summary>Stands below it.</summary>
    public string? note { get; init; }
    /// <summary>Stands at the right.</summary>
    public string? figure { get; init; }
}

/// <summary>A row in a list of which one is picked: the template of the buttons in a <see cref="ButtonSetCtrl"/>.</summary>
public sealed class PickRowCtrl : ButtonSetButtonCtrl
{
    [Part] readonly Border _row = null!;
    [Part] readonly TextBlock _note = null!;
    [Part] readonly TextBlock _figure = null!;
    [Part] readonly Control _picked = null!;

    protected override void _SetOptions(ButtonSetButtonOptions item)
    {
        base._SetOptions(item);
        var own = item as PickRowOptions;
        (_note.Text, _figure.Text) = (own?.note, own?.figure);
        _note.IsVisible = !string.IsNullOrEmpty(own?.note);
        _row.Classes.Set("own", item.selected);
        _picked.IsVisible = item.selected;
    }
}
