namespace Quillmoor;

// Addresses of the pictures, sounds and bundles that the catalogue names.
public static partial class Util
{
    /// <summary>The letters that mark content made for the running platform.</summary>
    public static string GetCurrentBuildTargetKey() =>
        OperatingSystem.IsMacOS() ? "o"
        : OperatingSystem.IsWindows() ? "wn"
        : OperatingSystem.IsIOS() ? "i"
        : OperatingSystem.IsAndroid() ? "a"
        : OperatingSystem.IsBrowser() ? "wg"
        : "";

    /// <summary>The address of a content file, made for this platform if there is one.</summary>
    /// <param name="data">The settings of an item.</param>
    /// <param name="propertyName">The setting with the file's path.</param>
    public static string? GetProperyAssetBundleCheck(JsonObject data, string propertyName) =>
        AddressOfMedia(FindMediaPath(data, propertyName));

    /// <summary>The address of a content file on the present server.</summary>
    internal static string? AddressOfMedia(string? path) => path == null ? null : $"{__Config.mediaPath}/{path}";

    /// <inheritdoc cref="GetProperyAssetBundleCheck"/>
    /// <returns>Its path on any server.</returns>
    internal static string? FindMediaPath(JsonObject data, string propertyName)
    {
        var own = data.Text(propertyName + __Config.buildTargetPostFix);
        var plain = data.Text(propertyName);
        return __Config.IS_TEXTURE_ASSET_BUNDLE_DISABLED ? plain
            : __Config.IS_LOAD_ONLY_ASSET_BUNDLE ? own
            : own ?? plain;
    }

    public static string? GetThumbUrl(int itemId) => GetThumbUrl(Items.instance.GetItem(itemId));

    /// <summary>The address of an item's picture; an empty text when it has none.</summary>
    public static string? GetThumbUrl(Items.ItemConf? item, string keyName = "th") =>
        item?.Settings is { } settings && settings.ContainsKey(keyName) ? GetProperyAssetBundleCheck(settings, keyName) : "";

    /// <summary>The address of the picture of an item that this one refers to.</summary>
    public static string? GetLinkedImageThumbUrl(Items.ItemConf? item, string linkedItemKey = "lnk", string keyName = "th") =>
        GetThumbUrl(Items.instance.GetItem(item?.Settings.Text(linkedItemKey)), keyName);

    public static string GetAudioUrl(Items.ItemConf? item) =>
        item?.Settings.Text("m") is { } path ? $"{__Config.mediaPath}/{path}" : "";

    /// <summary>The key of a package, made for this platform if there is one; null when the item names none.</summary>
    public static string? GetAssetBundleUrl(Items.ItemConf? bundleItem)
    {
        var settings = bundleItem?.Settings;
        var path = settings.Text("asb" + __Config.buildTargetPostFix) ?? settings.Text("asb");
        if (string.IsNullOrEmpty(path)) return null;
        return path.StartsWith(AssetBundles.Local, StringComparison.Ordinal) ? path : $"{__Config.mediaPath}/{path}";
    }

    /// <summary>Orders items by their setting "o", highest first.</summary>
    public static int FnItemsSortByOrder(Items.ItemConf a, Items.ItemConf b) => _Order(b).CompareTo(_Order(a));

    /// <summary>The place of a table among its kind, from 1 for the smallest blinds; 0 for an unknown one.</summary>
    public static int GetSortedTableIndex(Items.ItemConf tableItem)
    {
        var group = (tableItem.pokerTableInfo?.gameMode, tableItem.pokerTableInfo?.isPrivateTable) switch
        {
            ("sitngo", true) => "5_PLAYER_SITNGO_PVT",
            ("sitngo", _) => "5_PLAYER_SITNGO",
            ("texasholdem", true) => "5_PLAYER_PVT",
            _ => "5_PLAYER",
        };
        var tables = (Items.instance.GetGroup(group)?.items ?? []).ToList();
        tables.Sort(_FnSortBySmallBlindAmount);
        return tables.FindLastIndex(table => table.itemId == tableItem.itemId) + 1;
    }

    static int _FnSortBySmallBlindAmount(Items.ItemConf a, Items.ItemConf b) =>
        (a.pokerTableInfo?.smallBlind ?? 0).CompareTo(b.pokerTableInfo?.smallBlind ?? 0);

    static long _Order(Items.ItemConf item) => item.Settings.Long("o", 0);
}
