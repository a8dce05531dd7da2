namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>Leaves nothing over the lobby or the table but what lies at the edge.</summary>
    public static void CloseWindowsOverScene()
    {
        BaseWindowManager[] layers = [SceneTopOverlayManager.instance, WindowOverlayBackManager.instance, WindowOverlayManager.instance];
        foreach (var layer in layers) layer.CloseAllActiveWindows();
    }

    /// <summary>Lets the dealer say something, with a button to go on.</summary>
    public static void ShowDealerMessageWindow(string message, bool closableOnExitButton = false) => ShowDealerMessageWindow(
        new DealerMessageWindowOptions { closableOnExitButton = closableOnExitButton },
        new DealerMessagePanelOptions { buttonText = Term("common/ok_text"), message = message },
        "window");

    /// <summary>Lets the dealer say something, on the layer "window", "tutorial" or "effects".</summary>
    public static void ShowDealerMessageWindow(
        DealerMessageWindowOptions windowOptions, DealerMessagePanelOptions panelOptions, string overlay)
    {
        BaseWindowManager? layer = overlay switch
        {
            "window" => WindowOverlayManager.instance,
            "tutorial" => TutorialOverlayManager.instance,
            "effects" => EffectsOverlayManager.instance,
            _ => null,
        };
        var panel = new ClosableWindowOptionsWidget(R.data.coreUtil.DealerMessagePanel, panelOptions);
        layer?.ShowWindow(R.data.coreUtil.DealerMessageWindow, windowOptions with { widgets = [panel] });
    }

    /// <summary>Lets the dealer ask something. The callback gets the number of the pressed button.</summary>
    public static void ConfirmDealer(
        string message, string[] buttonTexts, Action<int>? callback = null,
        string characterPosition = "default", bool usePointerDown = false) =>
        WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.DealerMessageWindow, new DealerMessageWindowOptions
        {
            characterPosition = characterPosition,
            widgets =
            [
                new(R.data.coreUtil.DealerConfirmPanel, new DealerConfirmPanelOptions
                {
                    message = message,
                    buttonClickCallback = callback,
                    buttons = [.. buttonTexts.Select(text =>
                        new DealerConfirmButtonOptions { text = text, usePointerDown = usePointerDown })],
                }),
            ],
        });

    /// <summary>A dealer's message that can close itself.</summary>
    public static void ShowPromoGirlMessageWindow(PromoGirlMessageWindowOptions options) =>
        WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.PromoGirlMessageWindow, options);

    /// <summary>A bubble that explains something on the screen.</summary>
    public static void ShowTooltip(TooltipOptions options) => TutorialOverlayManager.instance.ShowWindow(R.data.coreUtil.Tooltip, options);
}
