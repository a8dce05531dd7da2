namespace Quillmoor.Shell;

partial class UIController
{
    /// <summary>The menu of the game.</summary>
    public static void ShowMetroButtonsWindow() => MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SmallMenu, new MetroWindowOptions
    {
        windowId = "menu",
        title = "OPTIONS",
        widgets = [new(R.data.metro.MetroButtonPanelSmall, new MetroButtonsPanelOptions())],
    });

    /// <summary>What the host of a private table can change.</summary>
    public static void ShowPrivateRoomSettingsMetrowWindow() => MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_SmallMenu, new MetroWindowOptions
    {
        windowId = "privateroom",
        title = "Settings",
        widgets = [new(R.data.metro.MetroButtonsPvtRoomPanelCtrl, new MetroButtonsPvtRoomPanelOptions())],
    });

    /// <summary>Lets the dealer say something, on the layer "window", "tutorial" or "effects".</summary>
    public static void ShowDealerMessageWindow(DealerMessageWindowOptions windowOptions, DealerMessagePanelOptions panelOptions, string overlay)
    {
        BaseWindowManager? layer = overlay switch
        {
            "window" => WindowOverlayManager.instance,
            "tutorial" => TutorialOverlayManager.instance,
            "effects" => EffectsOverlayManager.instance,
            _ => null,
        };
        layer?.ShowWindow(R.data.coreUtil.DealerMessageWindow, windowOptions with { widgets = [new(R.data.coreUtil.DealerMessagePanel, panelOptions)] });
    }
}
