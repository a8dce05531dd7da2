namespace Quillmoor.Ui.Windows;

/// <summary>How a window is shown. Every window has options of its own kind, derived from these.</summary>
public record ClosableWindowOptions : BaseComponentOptions
{
    /// <summary>Names the window: a side panel that is open is not opened again.</summary>
    public string? windowId { get; init; }
    public string? title { get; init; }
    /// <summary>The key under which the layer keeps the window: it is hidden when it closes, and used again.</summary>
    public string? singleton { get; init; }
    public bool animate { get; init; } = true;
    /// <summary>How a window moves whose template has no clips; none for the usual way.</summary>
    public AnimationController? animationController { get; init; }
    /// <summary>Shows the window at once, whatever else is open on its layer.</summary>
    public bool noQueue { get; init; }
    public bool hideCloseButton { get; init; }
    public bool closeOnMaskClick { get; init; }
    /// <summary>Whether the back key may close the window.</summary>
    public bool closableOnExitButton { get; init; }
    /// <summary>Whether the layer's mask dims what lies behind.</summary>
    public bool hasMask { get; init; } = true;
    /// <summary>Called while the options are applied, before any widget is there.</summary>
    public Action<ClosableWindowCtrl>? initCallback { get; init; }
    /// <summary>Called when the window has gone by whatever way, and when it will never come.</summary>
    internal Action? onGone { get; init; }
    /// <summary>The place among the children of the layer; -1 is on top.</summary>
    public int siblingIndex { get; init; } = -1;
    public bool soundEffect { get; init; } = true;
    /// <summary>Whether buttons in the window report their clicks.</summary>
    public bool enableAnalyticsButtonClick { get; init; }
    public TabsWidgetOptions? tabsWidgetOptions { get; init; }
    public IReadOnlyList<ClosableWindowOptionsWidget> widgets { get; init; } = [];
    public bool autoRenderWidgets { get; init; } = true;
    public bool skipIfWindowTemplateAlreadyInQueue { get; init; }
    /// <summary>Skips the window when the pictures with its texts can't be loaded.</summary>
    public bool canSkipIfPreloadFailed { get; init; }
    public IReadOnlyList<string>? preloadImageAssetNames { get; init; }
}
