using Avalonia.Controls;

namespace Quillmoor.Ui.Panels;

public sealed record WidgetItemOptions_Resizable : WidgetItemOptions
{
    /// <summary>May hold markup.</summary>
    public string? text { get; init; }
}

/// <summary>A text as high as it needs to be.</summary>
public sealed class WidgetItemCtrl_Resizable : WidgetItemCtrl<WidgetItemOptions_Resizable>
{
    [Part] readonly TextBlock _text = null!;

    public override void Close() => Up<ScrollWindowCtrl>()?.Close();

    protected override void _SetOptions(WidgetItemOptions_Resizable options) => RichText.Show(_text, options.text);
}
