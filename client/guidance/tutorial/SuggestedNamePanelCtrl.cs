using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Quillmoor.Guidance.Tutorial;

public record SuggestedNamePanelOptions : WidgetItemOptions
{
    public string name { get; init; } = "";

    public Action<string>? buttonClickCallback { get; init; }
}

/// <summary>A name that the player can take with one press.</summary>
public sealed class SuggestedNamePanelCtrl : WidgetItemCtrl<SuggestedNamePanelOptions>
{
    [Part] readonly ToggleButton _nameButton = null!;
    [Part] readonly TextBlock _nameText = null!;

    /// <summary>Lights the name up while it is the chosen one.</summary>
    public void ShowPicked(string? picked) => _nameButton.IsChecked = _nameText.Text == picked;

    protected override void OnCreated() => _nameButton.Click += (_, _) => Options?.buttonClickCallback?.Invoke(Options.name);

    protected override void _SetOptions(SuggestedNamePanelOptions options)
    {
        _nameText.Text = options.name;
        _nameButton.IsChecked = false;
    }
}
