using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Messages;

/// <summary>What a notice shows.</summary>
public record SlideInPanelItemOptions : BaseComponentOptions
{
    /// <summary>Seconds until it goes by itself.</summary>
    public double hideInterval { get; init; } = 4;

    public bool autoHide { get; init; } = true;
}

/// <summary>The base of all notices.</summary>
public abstract class SlideInPanelItemCtrl : BaseComponent
{
    [Part] protected readonly TextBlock? Message = null;
    [Part] protected readonly TextBlock? Number = null;

    public virtual void Close() => this.FindAncestorOfType<SlideInPanelCtrl>()?.Close();
}

/// <summary>A notice with options of its own kind.</summary>
public abstract class SlideInPanelItemCtrl<TOptions> : SlideInPanelItemCtrl where TOptions : SlideInPanelItemOptions
{
    /// <summary>What the notice shows now.</summary>
    protected TOptions? Options => GetOptions() as TOptions;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (options is TOptions own) _SetOptions(own);
    }

    protected abstract void _SetOptions(TOptions options);
}
