using Avalonia.Controls;
using Quillmoor.Table;

namespace Quillmoor.Social.Buddies;

public sealed record PokerBuddiesWindowOptions : ClosableWindowOptions;

/// <summary>The player's friends in the game: who is there, and how to get more of them.</summary>
public sealed class PokerBuddiesWindowCtrl : ScrollWindowCtrl<PokerBuddiesWindowOptions>
{
    [Part] readonly TextBlock _buddiesCount = null!;

    /// <summary>The open window, or null.</summary>
    public static PokerBuddiesWindowCtrl? instance => Shown<PokerBuddiesWindowCtrl>();

    public void ShowTab(string id) => TabsWidget!.SelectButton(id);

    protected override void OnCreated()
    {
        base.OnCreated();
        Follow(PokerRoomCtrl.OnRoomUpdate, _OnTableUpdate);
    }

    protected override void _SetOptions(PokerBuddiesWindowOptions options)
    {
        _ShowCount();
        Follow(User.instance.StatsChanged, _ShowCount);
        _ShowGifts();
        Follow(User.instance.AtomicChanged, _ShowGifts);
        _ShowRequests();
        Follow(BuddyList.RequestsChanged, _ShowRequests);
    }

    void _ShowGifts() => TabsWidget!.UpdateTabBadge("gifts", (int)User.instance.atomic.mobGiftCount);

    void _ShowRequests() => TabsWidget!.UpdateTabBadge("buddies", BuddyList.RequestCount);

    /// <summary>His turn comes: the window makes room, unless he is writing.</summary>
    void _OnTableUpdate(TableEvent happened)
    {
        if (happened is TurnBegan { IsViewer: true } && TopLevel.GetTopLevel(this)?.FocusManager?.GetFocusedElement() is not TextBox { Text.Length: > 0 }) Close();
    }

    void _ShowCount() => _buddiesCount.Text = Term("common/count_of", ("count", $"{User.instance.stats.mobCount:N0}"), ("total", $"{Items.instance.GetGameConfig("MAXMC", 0):N0}"));
}
