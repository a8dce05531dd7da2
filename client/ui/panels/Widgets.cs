using Avalonia.Animation.Easings;

namespace Quillmoor.Ui.Panels;

/// <summary>What a list hands to each of its rows.</summary>
public record DataListItemOptions : BaseComponentOptions
{
    public int index { get; init; }
    public int totalCount { get; init; }
    public object? item { get; init; }
    /// <summary>The same for all rows of a list.</summary>
    public object? extraParams { get; init; }
}

/// <summary>A row of a list.</summary>
public abstract class DataListItemCtrl : BaseComponent
{
    public new DataListItemOptions? GetOptions() => base.GetOptions() as DataListItemOptions;

    /// <summary>Shows the same options once more.</summary>
    public void Refresh() => SetOptions(base.GetOptions());

    /// <summary>Swells for a moment, to draw the eye.</summary>
    public void ScaleBounce() => Run(async () =>
    {
        await Scale(this, 1.1, 0.2, new SineEaseOut());
        await Scale(this, 1, 0.5);
    });
}

/// <summary>A row that shows items of one kind. Its place in the list is in <see cref="DataListItemCtrl.GetOptions"/>.</summary>
public abstract class DataListItemCtrl<TItem> : DataListItemCtrl where TItem : notnull
{
    /// <summary>What the row shows now.</summary>
    protected TItem? Item { get; private set; }

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (((options as DataListItemOptions)?.item ?? options) is not TItem item) return;
        Item = item;
        _SetOptions(item);
    }

    protected abstract void _SetOptions(TItem item);
}

public record WidgetItemOptions : BaseComponentOptions
{
    /// <summary>-1 leaves the height to the template.</summary>
    public int preferredHeight { get; init; } = -1;
    /// <summary>-1 leaves the width to the template.</summary>
    public int preferredWidth { get; init; } = -1;
}

/// <summary>Something that stands in a window. It can be the row of a list, too.</summary>
public class WidgetItemCtrl : DataListItemCtrl
{
    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is not WidgetItemOptions own) return;
        if (own.preferredHeight != -1) Height = own.preferredHeight;
        if (own.preferredWidth != -1) Width = own.preferredWidth;
    }

    /// <summary>Closes the window around the widget.</summary>
    public virtual void Close() => Up<ClosableWindowCtrl>()?.Close();

    /// <summary>In a side panel, leads back to the one before it.</summary>
    public void GoBack() => Up<MetroWindowCtrl>()?.GoBack();
}

/// <summary>A widget with options of its own kind. As the row of a list it finds them in the row's item.</summary>
public abstract class WidgetItemCtrl<TOptions> : WidgetItemCtrl where TOptions : BaseComponentOptions
{
    /// <summary>What the widget shows now.</summary>
    protected TOptions? Options { get; private set; }

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        Options = options as TOptions ?? (options as DataListItemOptions)?.item as TOptions;
        if (Options is { } own) _SetOptions(own);
    }

    protected abstract void _SetOptions(TOptions options);
}

public record MetroWidgetItemOptions : WidgetItemOptions;

/// <summary>A widget of a side panel.</summary>
public class MetroWidgetItemCtrl : WidgetItemCtrl;

/// <summary>A widget of a side panel with options of its own kind.</summary>
public abstract class MetroWidgetItemCtrl<TOptions> : WidgetItemCtrl<TOptions> where TOptions : BaseComponentOptions;
