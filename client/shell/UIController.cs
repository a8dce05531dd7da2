namespace Quillmoor.Shell;

/// <summary>Opens every window of the game. Each area adds a file with its own.</summary>
public static partial class UIController
{
    const string MessageSound = "window_message";

    /// <summary>Begins anew: no screen is open, nothing waits.</summary>
    public static void Init()
    {
        _scenes.Clear();
        OnLeavingTable = null;
        _activeTransition = _multiLoginAlertShown = false;
        _pendingslideInPanel.Clear();
        _pendingStatsCollectWindows.Clear();
    }

    public static void ShowSplashScreen()
    {
        WindowOverlayManager.instance.ShowWindow(R.data.coreUtil.SplashScreen, new ClosableWindowOptions
        {
            title = "",
            noQueue = true,
            hasMask = false,
            soundEffect = false,
        });
        SplashScreenCtrl.instance!.SetProgress(0.1);
    }

    /// <summary>A short message that goes by itself. It may hold markup.</summary>
    public static void Flier(string message) => SystemOverlayManager.instance.ShowWindow(R.data.coreComponents.Flier, new FlierOptions
    {
        message = message,
        hasMask = false,
        soundEffect = false,
        noQueue = true,
        singleton = "Flier",
    });

    /// <summary>Tells the player that a window is still to come.</summary>
    /// <param name="opener">The name of the missing opener, for example "ShowMarketWindow".</param>
    public static void NotBuilt(string opener)
    {
        Util.LogWarning($"{opener} is not built yet");
        Flier(LocalizationHandler.GetLocaleByKey("flier/coming_soon"));
    }

    public static void Alert(string title, string message) =>
        ShowMessageWindow(title, message, [new MessageWindowButtonOptions { text = "Ok" }], null, closableOnExitButton: true);

    /// <summary>
    /// Asks a question. The callback gets the number of the pressed button, or -1 when the dialog is closed without one.
    /// </summary>
    public static void Confirm(string title, string message, string[] buttonTexts, Action<int>? callback = null,
        bool usePointerDown = false, bool closableOnExitButton = false) =>
        ShowMessageWindow(title, message, [.. buttonTexts.Select(text => new MessageWindowButtonOptions { text = text, usePointerDown = usePointerDown })],
            callback, closableOnExitButton);

    /// <summary>Asks whether to do something.</summary>
    /// <param name="title">The question.</param>
    /// <param name="message">What happens then; what players wrote in it must be escaped.</param>
    /// <param name="yes">The button that does it.</param>
    public static Task<bool> Ask(string title, string message, string yes)
    {
        var answer = new TaskCompletionSource<bool>();
        Confirm(title, message, [LocalizationHandler.GetLocaleByKey("common/cancel"), yes], button => answer.TrySetResult(button == 1), closableOnExitButton: true);
        return answer.Task;
    }

    public static void ShowMessageWindow(string title, string message, IReadOnlyList<MessageWindowButtonOptions> buttons,
        Action<int>? callback = null, bool closableOnExitButton = false)
    {
        SoundController.instance.Play(MessageSound);
        SystemOverlayManager.instance.ShowWindow(R.data.coreUtil.MessageWindow_Metro, new MessageWindowOptions
        {
            title = title,
            message = message,
            buttons = buttons,
            buttonTemplate = R.data.coreUtil.MessageWindowButton_Metro,
            buttonClickCallback = callback,
            noQueue = true,
            closableOnExitButton = closableOnExitButton,
        });
    }

    /// <summary>A message with text that can be copied, such as a link.</summary>
    public static void ShowLinkMessageWindow(string title, string message, Action<int>? callback = null, bool closableOnExitButton = false)
    {
        SoundController.instance.Play(MessageSound);
        EffectsOverlayManager.instance.ShowWindow(R.data.coreUtil.MessageWindow_Link, new LinkMessageWindowOptions
        {
            title = title,
            message = message,
            buttons = [new MessageWindowButtonOptions { text = "Ok" }],
            buttonTemplate = R.data.coreUtil.MessageWindowButton_Link,
            buttonClickCallback = callback,
            noQueue = true,
            closableOnExitButton = closableOnExitButton,
        });
    }
}
