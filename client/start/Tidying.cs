using Quillmoor.Table;

namespace Quillmoor;

/// <summary>
/// The way from the start to a table leaves 40 MB behind that nobody needs. They would lie there for half an hour, because a
/// table makes so little that is new; so they go at the first quiet moment.
/// </summary>
static class Tidying
{
    const double SecondsToSettle = 6, SecondsBetweenLooks = 0.1;

    public static void Begin() => PokerRoomCtrl.OnJoinPokerRoom.Listen(() => GameClock.Main.Run(_Tidy));

    static async Task _Tidy()
    {
        var time = GameClock.Main.Real;
        await time.Wait(SecondsToSettle);
        while (GameClock.Main.IsMoving) await time.Wait(SecondsBetweenLooks);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
    }
}
