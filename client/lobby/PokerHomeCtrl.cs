namespace Quillmoor.Lobby;

/// <summary>A quiet screen with nothing on it but the moor.</summary>
public sealed class PokerHomeCtrl : ClosableWindowCtrl<ClosableWindowOptions>
{
    public static PokerHomeCtrl? instance { get; private set; }

    protected override void _SetOptions(ClosableWindowOptions options) => instance = this;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (instance == this) instance = null;
    }
}
