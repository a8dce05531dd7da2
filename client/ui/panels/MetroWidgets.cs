using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Ui.Panels;

public sealed record MetroInfoLabelOptions : MetroWidgetItemOptions
{
    /// <summary>May hold markup.</summary>
    public string? text { get; init; }
    public int fontSize { get; init; } = 20;
    public bool bold { get; init; }
    public FontStyle FontStyle { get; init; }
}

/// <summary>A line of text between the widgets of a side panel.</summary>
public sealed class MetroInfoLabelCtrl : MetroWidgetItemCtrl<MetroInfoLabelOptions>
{
    [Part] readonly TextBlock _label = null!;

    protected override void _SetOptions(MetroInfoLabelOptions options)
    {
        RichText.Show(_label, $"<size={options.fontSize}>{options.text}</size>");

        // an empty one is there to keep a distance, which the panels keep by themselves
        IsVisible = !string.IsNullOrEmpty(options.text);
    }
}

public sealed record MetroWindowTitleWidgetOptions : WidgetItemOptions
{
    public string? title { get; init; }
}

/// <summary>A title above a group of widgets.</summary>
public sealed class MetroWindowTitleWidgetCtrl : WidgetItemCtrl<MetroWindowTitleWidgetOptions>
{
    [Part] readonly TextBlock _title = null!;

    protected override void _SetOptions(MetroWindowTitleWidgetOptions options) => _title.Text = options.title;
}

public sealed record MetroWidgetContainerOptions : WidgetItemOptions
{
    public IViewTemplate<BaseComponent>? widget { get; init; }
    public BaseComponentOptions? options { get; init; }
    public ScrollWindowCtrl? parentWindow { get; init; }
}

/// <summary>Holds one widget, and another one when it gets new options.</summary>
public sealed class MetroWidgetContainerCtrl : WidgetItemCtrl<MetroWidgetContainerOptions>
{
    [Part] readonly Panel _container = null!;

    public void RemoveAllWidgets() => Util.RemoveAllChildObjects(_container);

    protected override void _SetOptions(MetroWidgetContainerOptions options)
    {
        RemoveAllWidgets();
        if (options.widget is null) return;
        var view = Util.CreateInstance(options.widget, _container);
        if (options.options is not null) view.SetOptions(options.options);
    }
}
