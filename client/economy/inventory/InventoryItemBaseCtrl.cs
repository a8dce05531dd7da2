using Avalonia.Controls;

namespace Quillmoor.Economy.Inventory;

public record InventoryItemBaseOptions : WidgetItemOptions
{
    /// <summary>-1 leaves the place on the shelf empty.</summary>
    public int inventoryItemId { get; init; } = -1;
    public double scaleFactor { get; init; } = 1;
    /// <summary>The player shows this one.</summary>
    public bool selected { get; init; }
    /// <summary>The tournament type of a ring, the leaderboard of a trophy.</summary>
    public string? groupId { get; init; }
    /// <summary>How many the player has won; -1 where nobody counts.</summary>
    public int earnedCount { get; init; } = -1;
    /// <summary>The player has got it a moment ago.</summary>
    public bool isNew { get; init; }
    /// <summary>Whose it is.</summary>
    public string? userId { get; init; }
    /// <summary>Makes the place a button for what found none, with their number.</summary>
    public (int Count, Action Show)? More { get; init; }
}

/// <summary>A thing on a shelf. It can be bought where it is for sale, and shown to others.</summary>
public abstract class InventoryItemBaseCtrl : DataListItemCtrl<InventoryItemBaseOptions>
{
    [Part] protected readonly ImageItemCtrl InventoryIcon = null!;
    [Part] protected readonly TextBlock InventoryName = null!;
    [Part] protected readonly Button? ViewButton = null;
    [Part] protected readonly TextBlock? ShowMoreText = null;

    bool _isBuying;

    protected InventoryItemBaseOptions Shown { get; private set; } = new();

    /// <summary>None on an empty place, and for what has left the catalogue.</summary>
    protected Items.ItemConf? InventoryItem => Items.instance.GetItem(Shown.inventoryItemId);

    protected bool IsOwn => Shown.userId == User.instance.userId;

    public virtual void OnClickInventoryShowcaseButton() => Run(ShowcaseInventory);

    public virtual void OnClickInventoryViewButton()
    {
        if (Shown.More is { } more) more.Show();
        else if (InventoryItem is { } item)
            UIController.ShowInventoryWindow(item.itemId, "ProfileStats", Shown.userId ?? "", Shown.groupId);
    }

    public virtual void OnClickInventoryBuyButton() => Run(_Buy);

    /// <summary>Buys some without a question.</summary>
    public async Task BuyInventoryItem(int count)
    {
        if (InventoryItem is not { } item) return;
        var reply = await this.Ask("inventory/buy", new() { ["iid"] = $"{item.itemId}", ["c"] = $"{count}" });
        if (reply?["_inuse"]?["dbue"] is null) return;
        UIController.Flier(Term("inventory/item_buy_sucess_msg"));
        if (item.Settings.Long("new", 0) == 1) InventoryController.instance.ViewInventory($"{item.itemId}");
        OnBuyInventoryResponse();
    }

    /// <summary>Lets others see it: on the profile, or at the player's table. False when it hasn't worked.</summary>
    protected virtual async Task<bool> ShowcaseInventory()
    {
        if (InventoryItem is not { } item || !IsOwn) return false;
        var parameters = new Dictionary<string, string?> { ["iid"] = $"{item.itemId}" };
        if (OpenTable.instance?.RoomId is { Length: > 0 } room) parameters["rmid"] = room;
        return await this.Ask("inventory/showcase", parameters) is not null;
    }

    /// <summary>A short show for what has just become the player's.</summary>
    protected async Task ShowNew()
    {
        if (await PlayClip("New")) await PlayClip("Calm");
    }

    protected virtual void OnBuyInventoryResponse() { }

    protected override void OnCreated()
    {
        ViewButton?.Click += (_, _) => OnClickInventoryViewButton();
    }

    protected override void _SetOptions(InventoryItemBaseOptions item)
    {
        Shown = item;
        InventoryIcon.SetUrl(Util.GetThumbUrl(InventoryItem));
        InventoryName.Text = InventoryItem is { } shown ? InventoryController.instance.GetName(shown, item.groupId) : "";
        ViewButton?.IsEnabled = InventoryItem is not null || item.More is not null;
        if (ShowMoreText is null) return;
        ShowMoreText.Text = item.More is { } more ? $"+{more.Count}" : "";
        if (item.More is not null) InventoryName.Text = Term("common/more");
    }

    async Task _Buy()
    {
        if (InventoryItem is not { } item || _isBuying) return;
        _isBuying = true;
        try
        {
            var price = InventoryPrice.Of(item);
            var currency = Items.instance.GetPropertyName(price.Currency);
            var question = Term("confirm/buy_item", ("chipCount", $"{price.Amount:N0}"), ("chips", currency));
            if (await this.Confirm(InventoryName.Text ?? "", question, Term("market/buy"))) await BuyInventoryItem(1);
        }
        finally
        {
            _isBuying = false;
        }
    }
}

/// <summary>What something costs.</summary>
/// <param name="Amount">How much.</param>
/// <param name="Currency">"c" for chips, "sc" for tokens.</param>
public readonly record struct InventoryPrice(long Amount, string Currency)
{
    /// <summary>The chips count where an item names both.</summary>
    public static InventoryPrice Of(Items.ItemConf item)
    {
        var price = item.Price;
        return -price.Long("c", 0) is > 0 and var chips ? new(chips, "c") : new(-price.Long("sc", 0), "sc");
    }
}
