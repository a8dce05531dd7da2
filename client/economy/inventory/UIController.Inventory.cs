using Quillmoor.Economy.Inventory;

namespace Quillmoor.Shell;

partial class UIController
{
    /// <summary>Opens the case in which a thing stands.</summary>
    /// <param name="itemId">A ring, a trophy, an outfit or a table.</param>
    /// <param name="source">"ProfileStats" for what a player has; "Tournament" or "Leaderboard" for what can be won there.</param>
    /// <param name="userId">Whose it is.</param>
    /// <param name="groupId">The tournament type or leaderboard.</param>
    public static void ShowInventoryWindow(int itemId, string source, string userId, string? groupId = null)
    {
        if (Items.instance.itemIndex.GetValueOrDefault(itemId) is not { } item) return;
        WindowOverlayManager.instance.ShowWindow(R.data.inventory.InventoryWindow, new InventoryWindowOptions
        {
            windowId = "InventoryWindow",
            title = Term("inventory/" + InventoryController.KindOf(item) switch { "r" => "rings", "t" => "trophies", "pt" => "tables", _ => "dealers" }),
            itemId = $"{itemId}",
            source = source,
            userId = userId,
            groupId = groupId,
            closableOnExitButton = true,
        });
    }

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
