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
    /// <summary>It doesn't go by itself: the player's rewards don't wait for it.</summary>
    public bool staysUntilClosed { get; init; }
    /// <summary>The player wonders what has happened: it comes before other notices that wait.</summary>
    public bool isUrgent { get; init; }
    /// <summary>Somebody waits for the player's answer: the table doesn't stay quiet for it after another notice.</summary>
    public bool isQuestion { get; init; }
    /// <summary>Asked when its turn has come: what is no longer true is left out.</summary>
    public Func<bool>? isStillTrue { get; init; }
}
