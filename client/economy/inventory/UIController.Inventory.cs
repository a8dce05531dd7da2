using Quillmoor.Economy.Inventory;
using Quillmoor.Table;

namespace Quillmoor.Scene;

partial class UIController
{
    const double SecondsBeforeWonPrize = 0.5;

    static int _casesAsked;

    /// <summary>Opens the case in which a thing stands.</summary>
    /// <param name="itemId">A ring, a trophy, an outfit or a table.</param>
    /// <param name="source">"ProfileStats" for what a player has; "Tournament" or "Leaderboard" for what can be won there.</param>
    /// <param name="userId">Whose it is.</param>
    /// <param name="groupId">The tournament type or leaderboard.</param>
    public static void ShowInventoryWindow(int itemId, string source, string userId, string? groupId = null)
    {
        if (!Items.instance.itemIndex.ContainsKey(itemId)) return;
        var number = ++_casesAsked;
        if (userId == User.instance.userId) _Open();
        else UserStore.instance.GetOrFetchProfileData(userId, _Open); // he may have won something since

        void _Open()
        {
            if (number != _casesAsked || UserStore.instance.GetUser(userId) is not { info.deleted: false }) return; // the last press counts
            var options = _CaseOf(itemId, source, userId, groupId) with { noQueue = true }; // over a window from which it was opened
            WindowOverlayManager.instance.ShowWindow(R.data.inventory.InventoryWindow, options);
        }
    }

    /// <summary>Lets the player choose who deals at his table, and on which cloth. At a private table only its host may.</summary>
    public static void ShowDealerMode()
    {
        if (PokerRoomCtrl.instance is not { IsReplay: false } || DealerModeWindowCtrl.instance is not null) return;
        if (TableLook.IsUpToHost) Flier(Term("flier/pvt_table_host_change_msg_1"));
        else WindowOverlayManager.instance.ShowWindow(R.data.inventory.DealerModeWindow, new DealerModeWindowOptions
        {
            windowId = "DealerMode", title = Term("inventory/dealer_and_table"),
            hasMask = false, noQueue = true, closableOnExitButton = true, soundEffect = false,
        });
    }

    static string _KindOf(int itemId) => Items.KindOf(Items.instance.GetItem(itemId));

    static InventoryWindowOptions _CaseOf(int itemId, string source, string userId, string? groupId) => new()
    {
        windowId = "InventoryWindow",
        title = Term("inventory/" + _KindOf(itemId) switch { "r" => "rings", "t" => "trophies", "pt" => "tables", _ => "dealers" }),
        itemId = $"{itemId}",
        source = source,
        userId = userId,
        groupId = groupId,
        closableOnExitButton = true,
    };

    /// <summary>Celebrates a ring or trophy that the player has just won, as soon as he has eyes for it.</summary>
    public static void ShowWonPrize(int itemId) => MainSteps.Run(async life =>
    {
        await GameClock.Main.Real.Wait(SecondsBeforeWonPrize, life);
        var options = _CaseOf(itemId, "ProfileStats", User.instance.userId, null) with { windowId = $"WonPrize_{itemId}", isNew = true };
        WindowOverlayManager.instance.ShowWindow(R.data.inventory.InventoryWindow, options);
    });

    /// <summary>The shelves of a player's profile.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> InventoryOf(UserBase user) =>
    [
        new(R.data.inventory.UserInventoryPanelWidget, new UserInventoryPanelWidgetOptions { groupName = "t", user = user }),
        new(R.data.inventory.UserInventoryPanelWidget, new UserInventoryPanelWidgetOptions { groupName = "r", user = user }),
        new(R.data.inventory.InventoryGroupWidget, new InventoryGroupWidgetOptions { groupName = "dc", user = user }),
        new(R.data.inventory.InventoryGroupWidget, new InventoryGroupWidgetOptions { groupName = "pt", user = user }),
        new(R.data.metro.MetroPadding, new MetroWidgetItemOptions { preferredHeight = 32 }), // the list fades out at its end
    ];
}
