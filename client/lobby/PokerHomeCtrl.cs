namespace Quillmoor.Lobby;

/// <summary>A quiet screen with nothing on it but the moor.</summary>
public sealed class PokerHomeCtrl : ClosableWindowCtrl<ClosableWindowOptions>
{
    public static PokerHomeCtrl? instance => Shown<PokerHomeCtrl>();

    protected override void _SetOptions(ClosableWindowOptions options) { }
}
