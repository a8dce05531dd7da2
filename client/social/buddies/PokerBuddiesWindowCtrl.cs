/*
 * Heads the buddies' tabs with a count of buddies, and marks the tabs for gifts and requests with
 * badges. _SetOptions draws each figure once and then has it follow the signal for its change, so
 * all three stay current. ShowTab lets a widget inside the window switch tabs, as
 * MobListWidgetCtrl does for its invite button.
 */
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record PokerBuddiesWindowOptions : ClosableWindowOptions;

/// <summary>The player's friends in the game: who is there, and how to get more of them.</summary>
public sealed class PokerBuddiesWindowCtrl : ScrollWindowCtrl<PokerBuddiesWindowOptions>
{
    [Part] readonly TextBlock _buddiesCount = null!;

    /// <summary>The open window, or null.</summary>
    public static PokerBuddiesWindowCtrl? instance => Shown<PokerBuddiesWindowCtrl>();

    public void ShowTab(string id) => TabsWidget!.SelectButton(id);

    protected override void _SetOptions(PokerBuddiesWindowOptions options)
    {
        _ShowCount();
        Follow(User.instance.StatsChanged, _ShowCount);
        _ShowGifts();
        Follow(User.instance.AtomicChanged, _ShowGifts);
        _ShowRequests();
        Follow(BuddyList.RequestsChanged, _ShowRequests);
    }

    /// <summary>
    /// The badge takes an int, hence the cast of the gift count.
    /// </summary>
    void _ShowGifts() => TabsWidget!.UpdateTabBadge("gifts", (int)User.instance.atomic.mobGiftCount);

    void _ShowRequests() => TabsWidget!.UpdateTabBadge("buddies", BuddyList.RequestCount);

    void _ShowCount() => _buddiesCount.Text = Term("common/count_of",
        ("count", $"{User.instance.stats.mobCount:N0}"), ("total", $"{Items.instance.GetGameConfig("MAXMC", 0):N0}"));
}
