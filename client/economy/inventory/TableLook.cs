using Avalonia.Media;
using Quillmoor.Art;
using Quillmoor.Dealer;
using Quillmoor.Table;

namespace Quillmoor.Economy.Inventory;

/// <summary>
/// Who deals at the open table, and on which cloth: as the player has chosen, but at a private table as its host has. Whoever
/// has chosen no table gets the cloth of the room.
/// </summary>
public static class TableLook
{
    /// <summary>The player is a guest at a private table: only its host chooses there.</summary>
    public static bool IsUpToHost => PokerRoomCtrl.instance is { IsReplay: false, IsPrivate: true } table
        && table.room?.info.hostUserId != User.instance.userId;

    public static void Init()
    {
        PokerRoomCtrl.OnComponentActive.Listen(_OnTable);
        PokerRoomCtrl.OnJoinPokerRoom.Listen(_Show);
        SocketController.OnRoomUpdate.Listen(_OnRoomUpdate);
        User.instance.InfoChanged.Listen(_Show);
    }

    /// <summary>Who shows an outfit, or null if there is nobody.</summary>
    public static DealerLook? DealerIn(Items.ItemConf? outfit)
    {
        if (outfit?.Settings is not { } settings) return null;
        var package = Util.GetAssetBundleUrl(Items.instance.GetItem(settings.Text("la_g")));
        return package is null ? null : new(package, settings.Text("otf", ""));
    }

    /// <summary>The cloth of a design, or without one that of the room; null where there is neither.</summary>
    public static Color? ClothOf(Items.ItemConf? design, PokerRoomCtrl? table) =>
        Color.TryParse(design?.Settings.Text("tbco"), out var cloth) ? cloth : table?.tableConf?.pokerTableInfo?.tableColorCenter;

    static void _OnTable(bool isOpen)
    {
        if (isOpen) _Show();
    }

    static void _Show()
    {
        var own = Items.instance.GetItem(InventoryController.instance.GetSelectedDealerCostume());
        DealerLook.Own = DealerIn(own) ?? DealerLook.Usual;
        if (PokerRoomCtrl.instance is not { } table) return;
        if (table.IsReplay || !table.IsPrivate) _ShowChoiceOf(User.instance, table);
        else if (table.room?.info.hostUserId is { Length: > 0 } id) UserStore.instance.GetOrFetchUser(id, host =>
        {
            if (!table.IsDestroyed && table.room?.info.hostUserId == id) _ShowChoiceOf(host, table);
        });
    }

    /// <summary>What a host hasn't chosen is up to each player.</summary>
    static void _ShowChoiceOf(UserBase? player, PokerRoomCtrl table)
    {
        var items = Items.instance;
        Items.ItemConf? Chosen(string kind) => items.GetItem(player?.info.GetInventoryShowcasedItem(kind) ?? -1);
        var outfit = Chosen("dc") ?? items.GetItem(InventoryController.instance.GetSelectedDealerCostume());
        var design = Chosen("pt") ?? items.GetItem(User.instance.info.GetInventoryShowcasedItem("pt"));
        if (DealerIn(outfit) is { } dealer) table.dealer.Look = dealer;
        if (ClothOf(design, table) is { } cloth) FeltArt.SetFelt(table, cloth);
    }

    /// <summary>The host has chosen anew, and his guests hear of it.</summary>
    static void _OnRoomUpdate(SocketResponse response)
    {
        if (response.json.Text("a") != "inv_sh" || response.json!["inv_sh"] is not JsonObject chosen) return;
        if (PokerRoomCtrl.instance is not { IsReplay: false, IsPrivate: true, room.info: { } room }) return;
        if (UserStore.instance.GetUser(room.hostUserId) is not { } host) return;
        foreach (var (kind, news) in new[] { ("dc", "flier/host_updated_dealer"), ("pt", "flier/host_updated_table") })
        {
            if (chosen.Int(kind, -1) is var item && (item == -1 || item == host.info.GetInventoryShowcasedItem(kind))) continue;
            if (host != User.instance) UIController.Flier(Term(news, ("0", RichText.Escape(host.info.name))));
        }
        var shown = host.info.inventoryShowcaseStats?.DeepClone() as JsonObject ?? []; // his ring and trophy stay
        foreach (var (kind, item) in chosen) shown[kind] = item?.DeepClone();
        host.info.UpdateData(new JsonObject { ["inv_sh"] = shown });
        _Show();
    }
}
