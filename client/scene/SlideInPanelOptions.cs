namespace Quillmoor.Scene;

/// <summary>A notice that slides in at the edge.</summary>
public sealed record SlideInPanelOptions : ClosableWindowOptions
{
    /// <summary>Seconds.</summary>
    public double showDelay { get; init; }
    public IViewTemplate<BaseComponent>? template { get; init; }
    public BaseComponentOptions? options { get; init; }
    /// <summary>False holds the notice back until the table is left.</summary>
    public bool showWhileInPokerRoom { get; init; } = true;
}
