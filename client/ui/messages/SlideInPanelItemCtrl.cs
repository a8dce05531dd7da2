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
