using System.Text.Json;

namespace Quillmoor.Foundation.Content;

/// <summary>
/// The catalogue: everything that the game's makers can configure, from tables and offers to pictures and single numbers.
/// It is loaded once at the start; from then on nobody changes it or its data.
/// </summary>
public sealed partial class Items
{
    static Items? _instance;

    readonly Dictionary<int, List<(int ItemId, int Value)>> _sortedListCache = [];
    readonly Dictionary<int, List<(int ItemId, int Value)>> _itemListCache = [];
    readonly Dictionary<int, List<(int ItemId, string Value)>> _stringItemListCache = [];
    Catalogue _catalogue = new([]);

    public Items() => _instance = this;

    public static Items instance => _instance ?? new Items();

    public JsonObject data => _catalogue.Data;
    public IReadOnlyDictionary<string, GroupConf> groupNameIndex => _catalogue.GroupNames;
    public IReadOnlyDictionary<int, GroupConf> groupIndex => _catalogue.Groups;
    public IReadOnlyDictionary<int, ItemConf> itemIndex => _catalogue.ById;
    public IReadOnlyDictionary<string, ItemConf> itemNameIndex => _catalogue.ItemNames;
    public IReadOnlyDictionary<int, ItemConf> cardsIndex => _catalogue.Cards;

    /// <summary>The experience that ends each player level.</summary>
    public IReadOnlyDictionary<long, long> levelXPMap => _catalogue.LevelXP;

    /// <summary>The experience that ends each club level.</summary>
    public IReadOnlyDictionary<long, long> clanLevelXPMap => _catalogue.ClanLevelXP;

    public IReadOnlyDictionary<string, ItemConf> imageAssetsItemsIndex => _catalogue.ImageAssets;
    public IReadOnlyDictionary<string, string> languageIndex => _catalogue.Languages;
    public IReadOnlyDictionary<string, ItemConf> languageItemIndex => _catalogue.LanguageItems;
    public IReadOnlyDictionary<string, ItemConf> inAppItemsIndex => _catalogue.InAppItems;
    public IReadOnlyDictionary<string, ItemConf> propertyNamesIndex => _catalogue.PropertyNames;

    /// <summary>True once the catalogue is there.</summary>
    public bool IsInitialized() => data.Count > 0;

    /// <param name="itemId">The item's number; none below 1, as for a hand that isn't there yet.</param>
    public ItemConf? GetItem(int itemId)
    {
        var item = itemIndex.GetValueOrDefault(itemId);
        if (item == null && itemId > 0 && __Config.IS_DEV_BUILD) Util.LogError($"Items.GetItem NOT Found: {itemId}");
        return item;
    }

    /// <summary>The item that a value refers to, as "item:12" does; null when it refers to none.</summary>
    public ItemConf? GetItem(string? reference) => CatalogueFields.ReferredItem(reference) is { } id ? GetItem(id) : null;

    /// <summary>The first item of that name in the whole catalogue.</summary>
    public ItemConf? GetItemByName(string name) => itemNameIndex.GetValueOrDefault(name);

    /// <summary>What kind of thing a player owns with an item: "dc" for an outfit, "pt" a table, "r" a ring, "t" a trophy.</summary>
    public static string KindOf(ItemConf? item) => item?.Settings.Text("ign") ?? "inventory";

    public GroupConf? GetGroup(string groupName) => groupNameIndex.GetValueOrDefault(groupName);

    public GroupConf? GetGroupById(int groupId) => groupIndex.GetValueOrDefault(groupId);

    /// <summary>An item of the group itself, not of its sub-groups.</summary>
    public ItemConf? GetGroupItem(string groupName, string itemName) =>
        GetGroup(groupName)?.itemNameIndex.GetValueOrDefault(itemName);

    /// <param name="cardNumber">1 to 52.</param>
    public ItemConf? GetCardItemByIndex(int cardNumber) => cardsIndex.GetValueOrDefault(cardNumber);

    public ItemConf? GetImageGroupItem(string name) => imageAssetsItemsIndex.GetValueOrDefault(name);

    /// <summary>The address of a picture of the group IMAGE_ASSETS, or an empty text.</summary>
    public string GetImageAssetUrl(string name) => GetImageGroupItem(name) is { } item ? Util.GetThumbUrl(item) ?? "" : "";

    public string? GetLanguage(string name, string? def) => languageIndex.GetValueOrDefault(name, def!);

    public ItemConf? GetLanguageItem(string name) => languageItemIndex.GetValueOrDefault(name);

    public ItemConf? GetInAppPurchaseItem(string storeProductId) => inAppItemsIndex.GetValueOrDefault(storeProductId);

    /// <summary>What players call a stat or a reward: "Chips" for "c". A key without a name shows itself.</summary>
    public string GetPropertyName(string key) => propertyNamesIndex.GetValueOrDefault(key)?.locale.name ?? key;

    /// <summary>A setting of the game as text; one that is no text gives null.</summary>
    public string? GetGameConfig(string name, string? def) =>
        _GameConfig(name) is not { } value ? def
        : value.GetValueKind() == JsonValueKind.String ? value.GetValue<string>()
        : null;

    /// <summary>A setting of the game as a number.</summary>
    public int GetGameConfig(string name, int def) =>
        _GameConfig(name) is { } value && JsonFields.ToLong(value) is { } number && number == (int)number ? (int)number : def;

    /// <summary>The ranks of a club, highest first.</summary>
    public IReadOnlyList<ItemConf> GetClanRanks() => _catalogue.ClanRanks;

    JsonNode? _GameConfig(string name) => GetItemByName(name)?.Settings["v"];
}
