/*
 * Draws an outfit or table as a tile and, in PurchaseInventoryItemCtrl, lets the player choose or
 * buy it. InventoryItemExtCtrl._SetOptions has its base class take the item, then works out Way,
 * which decides the shadow, the level lock and the price. PurchaseInventoryItemCtrl runs that step
 * before it reads Way for its own buttons and text. User.Changed and, during a sale, the clock
 * call Refresh to keep it current.
 */
using Avalonia.Controls;

namespace Quillmoor.Economy.Inventory;

/// <summary>An outfit or a table. Where the player hasn't got it yet, it stands back and tells the way to it.</summary>
public class InventoryItemExtCtrl : InventoryItemBaseCtrl
{
    [Part] readonly Control _levelUnlockGroup = null!;
    [Part] readonly TextBlock _levelUnlockInfo = null!;
    [Part] readonly Amount _inventoryCost = null!;
    [Part] readonly Control _showcasedIndicator = null!;

    /// <summary>
    /// Set only in _SetOptions below, so a subclass must call base._SetOptions before reading it,
    /// or it gets the previous item's way.
    /// </summary>
    protected InventoryWay Way { get; private set; }

    protected virtual string TellLevel(long level) => $"{Term("common/level_text")} {level}";

    protected override void _SetOptions(InventoryItemBaseOptions item)
    {
        base._SetOptions(item);
        Classes.Set("table", Items.KindOf(InventoryItem) == "pt");
        // Another player's things, and ids without an item, count as Open, so they get no shadow,
        // lock or price.
        Way = InventoryItem is { } shown && IsOwn ? InventoryController.instance.GetWay(shown, User.instance) : InventoryWay.Open;
        Classes.Set("shadow", Way != InventoryWay.Open);
        _showcasedIndicator.IsVisible = item.selected;
        _levelUnlockGroup.IsVisible = Way == InventoryWay.Level;
        _levelUnlockInfo.Text = TellLevel(InventoryItem?.info.levelRequired ?? 0);
        ShowPrice(_inventoryCost);
    }

    /// <summary>Tells what it takes, where it is for sale.</summary>
    protected void ShowPrice(Amount place)
    {
        // Set before the early return, so that a tile which goes from Sale to another way hides
        // its old price.
        place.IsVisible = Way == InventoryWay.Sale;
        if (InventoryItem is null || Way != InventoryWay.Sale) return;
        var price = InventoryPrice.Of(InventoryItem);
        place.Text = Util.FormatNumber(price.Amount);
        place.Classes.Set("tokens", price.Currency == "sc");
    }
}

/// <summary>One that the player may look at. Then he can have it at his table or, where it is for sale, buy it.</summary>
public sealed class PurchaseInventoryItemCtrl : InventoryItemExtCtrl
{
    [Part] readonly Button _selectButton = null!;
    [Part] readonly Control _selectedGroup = null!;
    [Part] readonly Button _buyButton = null!;
    [Part] readonly TextBlock _wayInfo = null!;
    [Part] readonly Amount? _price = null;

    protected override void OnCreated()
    {
        base.OnCreated();
        _selectButton.Click += (_, _) => OnClickInventoryShowcaseButton();
        _buyButton.Click += (_, _) => OnClickInventoryBuyButton();
        Follow(User.instance.Changed, Refresh);
        Follow(Main.instance?.Second, () =>
        {
            if (Way == InventoryWay.Sale) Refresh(); // the offer may end at any moment
        });
    }

    protected override async Task<bool> ShowcaseInventory()
    {
        if (TableLook.IsUpToHost)
        {
            UIController.Flier(Term("flier/pvt_table_host_change_msg_1"));
            return false;
        }
        var (controller, isTable) = (InventoryController.instance, Items.KindOf(InventoryItem) == "pt");
        // Worked out before the base call below, so the news rests on the choice as it stood until
        // then: the same variant for this item and for -1 gives outfit_changed, another gives
        // dealer_changed.
        var isSameDealer = controller.GetSelecteDealerVarient(InventoryItem?.itemId ?? -1) == controller.GetSelecteDealerVarient(-1);
        var news = isTable ? "flier/table_changed" : isSameDealer ? "flier/outfit_changed" : "flier/dealer_changed";
        if (!await base.ShowcaseInventory()) return false;
        UIController.Flier(Term(news));
        return true;
    }

    protected override void OnBuyInventoryResponse()
    {
        SoundController.instance.Play("item_purchase");
        Run(ShowNew);
    }

    protected override void _SetOptions(InventoryItemBaseOptions item)
    {
        // Replaces the caller's selected flag in a copy of the record; for another player's item
        // it is false, whatever the caller passed.
        var isSelected = item.userId == User.instance.userId && InventoryController.instance.IsSelected(item.inventoryItemId);
        base._SetOptions(item with { selected = isSelected });
        var isOpen = IsOwn && InventoryItem is not null && Way == InventoryWay.Open;
        _selectButton.IsVisible = isOpen && !isSelected;
        _selectButton.Content = Term(Items.KindOf(InventoryItem) == "pt" ? "inventory/play_at_table" : "inventory/deal_at_my_table");
        _selectedGroup.IsVisible = isOpen && isSelected;
        _buyButton.IsVisible = Way == InventoryWay.Sale;
        if (_price is not null) ShowPrice(_price);
        // Way is Sale only where an item was found, hence InventoryItem! here. A sale whose vt is
        // 0 fails the guard and falls to the empty text; a positive vt gives the time left.
        _wayInfo.Text = Way switch
        {
            InventoryWay.Level => Term("inventory/unlock_level_msg", ("0", InventoryItem?.info.levelRequired)),
            InventoryWay.SaleOver => Term("inventory/item_expired"),
            InventoryWay.Sale when InventoryItem!.Settings.Long("vt", 0) is > 0 and var end =>
                $"{Term("inventory/item_expires_in")} {Util.TimeLeft(end)}",
            _ => "",
        };
    }
}
