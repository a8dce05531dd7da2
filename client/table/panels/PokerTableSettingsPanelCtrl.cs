using Avalonia.Controls;
using Quillmoor.Economy.Inventory;
using Quillmoor.Profile.Settings;

namespace Quillmoor.Table.Panels;

public sealed record PokerTableSettingsPanelOptions : WidgetItemOptions;

/// <summary>What the player wants to see at tables, and whether his chips fill up by themselves.</summary>
public sealed class PokerTableSettingsPanelCtrl : WidgetItemCtrl<PokerTableSettingsPanelOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly Button _dealerButton = null!;
    [Part] readonly Button _toolsButton = null!;

    static readonly SettingSwitch _dealerNear = new("dcgv", "settings/dealer_near", _ => PokerRoomCtrl.IsDealerNear);

    /// <summary>The settings that fit a table: chips fill up by themselves only where everybody may buy at any time.</summary>
    static SettingSwitch[] _SettingsOf(PokerRoomCtrl? table)
    {
        SettingSwitch[] all =
            [SettingSwitch.Emojis, SettingSwitch.TableGifts, SettingSwitch.TableChat, SettingSwitch.SidePots, _dealerNear];
        var isOpenToAll = table is { IsReplay: false, gameMode: PokerLobbyGameTypes.TexasHoldem, IsPrivate: false };
        return isOpenToAll ? [.. all, SettingSwitch.AutoReBuy, SettingSwitch.AutoTopOff] : all;
    }

    protected override void OnCreated()
    {
        _toolsButton.Click += (_, _) => UIController.ShowPokerTableToolsOptions();
        _dealerButton.Click += (_, _) =>
        {
            MetroOverlayManager.instance.CloseActiveWindow();
            UIController.ShowDealerMode();
        };
    }

    protected override void _SetOptions(PokerTableSettingsPanelOptions options)
    {
        _dealerButton.IsVisible = PokerRoomCtrl.instance is { IsReplay: false }; // what was recorded stays as it was
        Badge.SetCount(_dealerButton, InventoryController.instance.GetNewCount());
        _list.RenderItems(new DataListOptions
        {
            itemsList = [.. _SettingsOf(PokerRoomCtrl.instance).Select(item => item.Now)],
            componentTemplate = R.data.settings.TableSettingItem,
        });
    }
}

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
