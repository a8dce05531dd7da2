namespace Quillmoor.Economy.Inventory;

/// <summary>How a player comes to an outfit or a table.</summary>
public enum InventoryWay
{
    /// <summary>He has it, or his level opens it.</summary>
    Open,
    /// <summary>It opens at a higher level.</summary>
    Level,
    Sale,
    /// <summary>It was for sale until a moment ago.</summary>
    SaleOver,
    /// <summary>Others have it.</summary>
    None,
}

// Dealers, their outfits, and tables.
partial class InventoryController
{
    const string ViewedKey = "viewed_inventory_list";
    const double SecondsBeforeNotice = 2;

    /// <summary>The player has looked at something for the first time.</summary>
    public event Action? OnNewInventoryViewed;

    static IEnumerable<Items.ItemConf> _Variants => _ItemsIn(Items.instance.GetItemByName("DEALER_INVENTORY"));

    static IEnumerable<Items.ItemConf> _Tables => _ItemsIn(Items.instance.GetItemByName("TABLE_INVENTORY"));

    /// <summary>The dealer who wears an outfit; -1 asks for the one at the player's table, and means nobody as an answer.</summary>
    public int GetSelecteDealerVarient(int costumeId)
    {
        if (costumeId == -1) costumeId = GetSelectedDealerCostume();
        return _Variants.FirstOrDefault(variant => _ItemsIn(variant).Any(costume => costume.itemId == costumeId))?.itemId ?? -1;
    }

    /// <summary>Whether an outfit is the first one of its dealer: with it he comes to the player.</summary>
    public bool BringsDealer(Items.ItemConf outfit) => _Variants.Any(dealer => _ItemsIn(dealer).FirstOrDefault() == outfit);

    /// <summary>The outfit at the player's table. It has left the catalogue? Then it is the first one again.</summary>
    public int GetSelectedDealerCostume() => _Selected("dc", _Variants.Take(1).SelectMany(_ItemsIn));

    public string GetSelectedDealerCostumeName() =>
        Items.instance.GetItem(GetSelectedDealerCostume())?.name ?? "default_dealer";

    public int GetSelectedPokerTable() => _Selected("pt", _Tables);

    public string GetSelectedPokerTableName() =>
        Items.instance.GetItem(GetSelectedPokerTable())?.name ?? "default_table";

    /// <summary>How many things in a set are new, and neither looked at nor owned.</summary>
    public int GetNewInventoryCount(Items.ItemConf? group) => _ItemsIn(group).Count(item => IsNew(item.itemId));

    /// <summary>Whether a thing is new, and neither looked at nor owned.</summary>
    public bool IsNew(int itemId) => Items.instance.GetItem(itemId) is { } item
        && item.Settings.Long("new", 0) == 1
        && User.instance.inventory.GetValue(itemId, 0) <= 0
        && (item.info.levelRequired == 0 || item.info.levelRequired >= User.instance.stats.level)
        && !IsInventoryViewed($"{itemId}");

    public void ViewInventory(string itemId)
    {
        if (IsInventoryViewed(itemId)) return;
        var viewed = LocalStore.instance.GetValue(ViewedKey)?.DeepClone().AsObject() ?? [];
        viewed[itemId] = 1;
        LocalStore.instance.SetValue(ViewedKey, viewed);
        OnNewInventoryViewed?.Invoke();
    }

    public bool IsInventoryViewed(string itemId) => LocalStore.instance.GetValue(ViewedKey)?.ContainsKey(itemId) == true;

    /// <summary>Tells of the outfits and tables that a new level opens.</summary>
    public void OnLevelUpdate(long level)
    {
        foreach (var kind in new[] { "dc", "pt" })
        {
            var template = kind == "dc" ? R.data.coreUtil.SlideInPanelItemDealerUnLock : R.data.coreUtil.SlideInPanelItemNewTableUnLock;
            foreach (var item in GetAll(kind).Where(item => item.info.levelRequired == level && level > 0))
                UIController.ShowNotice(template, new SlideInPanelItemDealerUnLockOptions(item.itemId), SecondsBeforeNotice);
        }
    }

    public bool IsInventoryUnlockedByLevel(int itemId, long level) =>
        Items.instance.GetItem(itemId) is { info.levelRequired: > 0 and var required } && level >= required;

    /// <summary>The outfits or tables that a player has, or that his level opens.</summary>
    public IReadOnlyList<int> GetInventoryListForUser(string kind, string userId) => UserStore.instance.GetUser(userId) is { } user
        ? [.. GetAll(kind).Where(item => GetWay(item, user) == InventoryWay.Open).Select(item => item.itemId)]
        : [];

    /// <summary>The outfits or tables that the signed-in player has or can get.</summary>
    public IReadOnlyList<int> GetObtainable(string kind) =>
    [
        .. GetAll(kind)
            .Where(item => GetWay(item, User.instance) is InventoryWay.Open or InventoryWay.Level or InventoryWay.Sale)
            .Select(item => item.itemId),
    ];

    /// <summary>The outfit or table at the signed-in player's table. Who has chosen no table, -1, sits at the cloth of each room.</summary>
    public int GetSelected(string kind) => kind == "dc" ? GetSelectedDealerCostume() : User.instance.info.GetInventoryShowcasedItem(kind);

    /// <summary>Whether an outfit or a table is at the signed-in player's table.</summary>
    public bool IsSelected(int itemId) => itemId == GetSelected(Items.KindOf(Items.instance.GetItem(itemId)));

    public IEnumerable<Items.ItemConf> GetDealers() => _Variants;

    /// <summary>The first outfit of a dealer that the player has, or else his first one; -1 when he has none.</summary>
    public int GetUsualOutfit(Items.ItemConf dealer)
    {
        var outfits = _ItemsIn(dealer);
        var own = outfits.FirstOrDefault(outfit => GetWay(outfit, User.instance) == InventoryWay.Open);
        return (own ?? outfits.FirstOrDefault())?.itemId ?? -1;
    }

    /// <summary>How many dealers, outfits and tables the player has neither seen nor got.</summary>
    public int GetNewCount() => _Variants.Sum(GetNewInventoryCount) + GetNewInventoryCount(Items.instance.GetItemByName("TABLE_INVENTORY"));

    /// <summary>All outfits or tables, in the order of the catalogue.</summary>
    public IEnumerable<Items.ItemConf> GetAll(string kind) => kind switch
    {
        "dc" => _Variants.SelectMany(_ItemsIn),
        "pt" => _Tables,
        _ => [],
    };

    /// <summary>How a player comes to an outfit or a table now.</summary>
    public InventoryWay GetWay(Items.ItemConf item, UserBase user)
    {
        var owned = user.inventory.GetValue(item.itemId, 0);
        if (owned > 0 || IsInventoryUnlockedByLevel(item.itemId, user.stats.level)) return InventoryWay.Open;
        var settings = item.Settings;
        var isForSale = settings.Long("buy", 0) == 1 && owned < settings.Long("mic", 0);
        if (!isForSale) return item.info.levelRequired > 0 ? InventoryWay.Level : InventoryWay.None;
        return settings.Long("vt", 0) is > 0 and var end && end < User.Now ? InventoryWay.SaleOver : InventoryWay.Sale;
    }

    /// <summary>What the player shows of a kind, or else the first that there is.</summary>
    static int _Selected(string kind, IEnumerable<Items.ItemConf> all)
    {
        var shown = User.instance.info.GetInventoryShowcasedItem(kind);
        return Items.instance.itemIndex.ContainsKey(shown) ? shown : all.FirstOrDefault()?.itemId ?? -1;
    }

    /// <summary>The items that an item lists. Those that have left the catalogue are passed over.</summary>
    static IEnumerable<Items.ItemConf> _ItemsIn(Items.ItemConf? owner) => owner is null ? []
        : Items.instance.GetItemsListSortByOrder(owner.Settings["il"] as JsonObject, owner.itemId)
            .Select(entry => Items.instance.itemIndex.GetValueOrDefault(entry.ItemId))
            .OfType<Items.ItemConf>();
}
