/*
 * Tells the player in a slide-in panel that a dealer, an outfit or a table has been unlocked.
 * _SetOptions picks the picture and wording from the item, and the button opens the inventory
 * window at that item, then closes the panel.
 */
using Avalonia.Controls;

namespace Quillmoor.Economy.Inventory;

public sealed record SlideInPanelItemDealerUnLockOptions(int unLockedItem) : SlideInPanelItemOptions;

/// <summary>A dealer, an outfit or a table is open to the player now; a button leads to it.</summary>
public sealed class SlideInPanelItemDealerUnLockCtrl : SlideInPanelItemCtrl<SlideInPanelItemDealerUnLockOptions>
{
    [Part] readonly ImageItemCtrl _icon = null!;
    [Part] readonly Button _viewButton = null!;

    protected override void _SetOptions(SlideInPanelItemDealerUnLockOptions options)
    {
        // For an unknown id the icon and message are left as they were.
        if (Items.instance.GetItem(options.unLockedItem) is not { } item) return;
        var name = InventoryController.instance.GetName(item, null);
        _icon.SetUrl(Util.GetThumbUrl(item));
        Message!.Text = Items.KindOf(item) == "pt"
            ? Term("common/table_unlocked_msg", ("0", name))
            : InventoryController.instance.BringsDealer(item) ? Term("common/dealer_unlocked_msg", ("0", name))
            : Term("common/dealer_costume_unlocked_msg", ("0", _OwnerOf(item)), ("1", LocalizationHandler.GetLocaleDynaConf(item, "n")));
    }

    /// <summary>The dealer who wears an outfit, as he stands before its name.</summary>
    static string _OwnerOf(Items.ItemConf outfit)
    {
        // Without an item for the dealer the result is empty, and the message then carries only
        // the outfit's name.
        var dealer = Items.instance.GetItem(InventoryController.instance.GetSelecteDealerVarient(outfit.itemId));
        return dealer is null ? "" : Term("common/outfit_owner", ("dealer", LocalizationHandler.GetLocaleDynaConf(dealer, "n")));
    }

    /// <summary>
    /// Options is read at the press, not when the handler is added, so the button follows the item
    /// set last.
    /// </summary>
    protected override void OnCreated() => _viewButton.Click += (_, _) =>
    {
        UIController.ShowInventoryWindow(Options!.unLockedItem, "ProfileStats", User.instance.userId);
        Close();
    };
}
