namespace Quillmoor.Table.Replays;

public sealed record PokerPauseOverlayOptions : ClosableWindowOptions
{
    /// <summary>Called when the player wants the replay to go on.</summary>
    public Action? OnResume { get; init; }
}

/// <summary>Lies over a replay that stands still; a click lets it go on.</summary>
public sealed class PokerPauseOverlayCtrl : ClosableWindowCtrl<PokerPauseOverlayOptions>
{
    public static PokerPauseOverlayCtrl? instance => Shown<PokerPauseOverlayCtrl>();

    public override void OnClickWindowMask() => Options?.OnResume?.Invoke();

    protected override void OnCreated()
    {
        base.OnCreated();
        Tapped += (_, _) => OnClickWindowMask();
    }

    protected override void _SetOptions(PokerPauseOverlayOptions options) { }
}
