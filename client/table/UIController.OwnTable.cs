using Quillmoor.Table.Panels;
using Quillmoor.Table.Seats;

namespace Quillmoor.Scene;

// what a player does with the table that he sits at
partial class UIController
{
    /// <summary>Gives up the seat. The callback gets false when the window for it has closed.</summary>
    public static void ShowPokerLeaveRoomWindow(Action<bool>? callback = null)
    {
        SceneTopOverlayManager.instance.ShowWindow(R.data.poker.PokerLeaveRoomWindow, new PokerLeaveRoomWindowOptions
        {
            hasMask = false,
            noQueue = true,
            soundEffect = false,
            initCallback = window => _WhenClosed(window, () => callback?.Invoke(false)),
        });
    }

    /// <summary>What the host of a private table can change.</summary>
    public static void ShowPrivateRoomSettingsMetrowWindow() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SmallMenu, new MetroWindowOptions
        {
            windowId = "privateroom",
            title = Term("settings/settings_title"),
            widgets = [new(R.data.metro.MetroButtonsPvtRoomPanelCtrl, new MetroButtonsPvtRoomPanelOptions())],
        });
}
