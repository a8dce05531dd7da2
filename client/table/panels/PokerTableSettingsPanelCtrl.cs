using Avalonia.Controls;
using Quillmoor.Economy.Inventory;
using Quillmoor.Profile;

namespace Quillmoor.Table.Panels;

public sealed record PokerTableSettingsPanelOptions : WidgetItemOptions;

/// <summary>What the player wants to see at tables, and whether his chips fill up by themselves.</summary>
public sealed class PokerTableSettingsPanelCtrl : WidgetItemCtrl<PokerTableSettingsPanelOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Button _dealerButton = null!;
    [Part] readonly Button _toolsButton = null!;

    /// <summary>The settings that fit a table: chips fill up by themselves only where everybody may buy at any time.</summary>
    public static IEnumerable<PokerTableSettingItemOptions> SettingsOf(User.Settings settings, PokerLobbyGameTypes mode, bool isPrivate, string sidePotDefault)
    {
        yield return new("eemoji", "settings/show_animated_emojis", settings.enableEmoji, localSetting: true);
        yield return new("ststg", "settings/show_table_gifts", settings.showTableGifts, localSetting: true);
        yield return new("ststc", "settings/show_table_chat", settings.showTableChat, localSetting: true);
        yield return new("stssp", "settings/show_side_pot", (string.IsNullOrEmpty(settings.showSidePot) ? sidePotDefault : settings.showSidePot) == "1", localSetting: true);
        yield return new("dcgv", "settings/dealer_near", PokerRoomCtrl.IsDealerNear, localSetting: true);
        if (isPrivate || mode != PokerLobbyGameTypes.TexasHoldem) yield break;
        yield return new("starbc", "room/auto_rebuy", settings.autoReBuyChips, localSetting: false);
        yield return new("statoc", "room/auto_top_off", settings.autoTopOffChips, localSetting: false);
    }

    protected override void OnCreated()
    {
        _toolsButton.Click += (_, _) => UIController.ShowPokerTableToolsOptions();
        _dealerButton.Click += (_, _) =>
        {
            MetroOverlayManager.instance?.CloseActiveWindow();
            PokerRoomCtrl.instance?.OnClickDealer();
        };
    }

    protected override void _SetOptions(PokerTableSettingsPanelOptions options)
    {
        var table = PokerRoomCtrl.instance;
        var settings = SettingsOf(User.instance.settings, table?.gameMode ?? PokerLobbyGameTypes.Default, table?.tableConf?.pokerTableInfo?.isPrivateTable == true, $"{Items.instance.GetGameConfig("ssp", 1)}");
        _dealerButton.IsVisible = PokerRoomCtrl.Front is { IsReplay: false }; // what was recorded stays as it was
        Badge.SetText(_dealerButton, InventoryController.instance.GetNewCount() is > 0 and var news ? $"{news}" : null);
        _list.RenderItems(new DataListOptions { itemsList = [.. settings], componentTemplate = R.data.settings.TableSettingItem });
    }
}

/// <param name="key">The setting.</param>
/// <param name="label">The term that says what it does.</param>
/// <param name="value">Whether it is on.</param>
/// <param name="localSetting">It belongs to this computer; else the server keeps it.</param>
public sealed record PokerTableSettingItemOptions(string key, string label, bool value, bool localSetting) : SettingItemOptions(key, Term(label), value, localSetting);

/// <summary>A switch whose effect is seen at the table at once.</summary>
public sealed class PokerTableSettingItemCtrl : SettingItemCtrl
{
    public override void OnSelectToggleButton(bool selected)
    {
        base.OnSelectToggleButton(selected);
        PokerRoomCtrl.instance?.UpdateDealerView();
        if (Item?.key == "dcgv") Analytics.TrackUIEvent("game/camera_view", selected ? "1" : "0");
        if (!User.instance.settings.showTableGifts) PokerRoomCtrl.instance?.gifts.Clear();
    }
}
