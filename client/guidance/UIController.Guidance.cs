using Quillmoor.Guidance;
using Quillmoor.Guidance.Notices;
using Quillmoor.Guidance.Ratings;
using Quillmoor.Guidance.Tutorial;

namespace Quillmoor.Scene;

// What helps a player to find his way.
partial class UIController
{
    const double SecondsToReadChat = 5;

    /// <summary>Offers a newcomer to show him around. The callback gets 1 when he wants it, 0 when not.</summary>
    public static void ShowTutorialSelectionWindow(Action<int> callback) =>
        WindowOverlayBackManager.instance.ShowWindow(R.data.tutorial.TutorialSelectionPopupWindow, new TutorialSelectionPopupWindowOptions
        {
            noQueue = true, buttonClickCallback = callback,
        });

    /// <summary>Asks the player for his name, and ends when the window has closed.</summary>
    public static Task ShowPlayerNameWindow() =>
        TutorialOverlayManager.instance.Open(R.data.coreUtil.PlayerNameWindow, new ClosableWindowOptions
        {
            widgets = [new(R.data.coreUtil.PlayerNamePanel, new PlayerNamePanelOptions())],
        });

    /// <summary>Explains a part of the game.</summary>
    /// <param name="key">The name of the text in the catalogue.</param>
    /// <param name="more">Another text below it.</param>
    public static void ShowInfoMetroWindow(string key, string? more = null)
    {
        var title = Items.instance.GetLanguageItem(key) is { } text ? LocalizationHandler.GetLocaleDynaConf(text, "title") : "";
        var texts = new[] { key, more }.OfType<string>()
            .Select(name => new ClosableWindowOptionsWidget(R.data.gameFAQ.FAQWidgetItem, new FAQWidgetItemOptions(name)));
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            title = title, widgets = [.. texts],
        });
    }

    /// <summary>Opens the page with questions and answers; without one, the rules.</summary>
    public static void ShowFAQWindow()
    {
        if (__Config.faqUrl.Length > 0) Util.OpenInAppUrl(__Config.faqUrl, "Quillmoor: FAQ");
        else ShowInfoMetroWindow("TEXASHOLDEM_INFO");
    }

    /// <summary>Asks how the player likes the game, and rewards his words.</summary>
    public static void ShowRatingFeedbackWindow(bool noQueue = false) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.RatingFeedbackWindow, new RatingFeedbackWindowOptions
        {
            windowId = "RatingFeedback", noQueue = noQueue, closableOnExitButton = true, skipIfWindowTemplateAlreadyInQueue = true,
        });

    /// <summary>Asks for a review in the store that the game came from.</summary>
    public static void ShowRatingMilestoneWindow(bool noQueue = false) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.RatingMilestoneWindow, new RatingMilestoneWindowOptions
        {
            windowId = "RatingMilestone", noQueue = noQueue, closableOnExitButton = true, skipIfWindowTemplateAlreadyInQueue = true,
        });

    /// <summary>Asks for a review in the platform's store and hands over its reward afterwards.</summary>
    public static void ShowRatingPupupWindow(bool noQueue = false) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.RatingPopupWindow, new RatingPopupWindowOptions
        {
            windowId = "RatingPopup", noQueue = noQueue, closableOnExitButton = true,
        });

    /// <summary>Asks the player to accept the privacy policy; the callback gets his yes.</summary>
    public static void ShowPrivacyPolicyPopup(Action<bool>? callback) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.PrivacyPolicyPopupWindow, new PrivacyPolicyPopupWindowOptions
        {
            callBack = callback, noQueue = true, hasMask = false,
        });

    /// <summary>Greets a player who was away for long with chips.</summary>
    public static void ShowWelcomeBackWindow() =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.WelcomeBackWindow, new WelcomeBackWindowOptions
        {
            hasMask = false, closableOnExitButton = true,
        });

    /// <summary>Shows the player around once more.</summary>
    public static void ShowTutorialAgain() => TutorialManager.instance.PlayAgain();

    /// <summary>
    /// The server is closed for a repair, as each of its replies says: the game starts anew in a moment, and waits there until it
    /// is open again.
    /// </summary>
    public static void ShowSideInPanelMaintenance() =>
        ShowNotice(R.data.coreUtil.SlideInPanelItemMaintenance, new SlideInPanelItemMaintenanceOptions { autoHide = false });

    /// <summary>Tells what the player has won in a showdown; may hold markup.</summary>
    public static void ShowSideInPanelShowdownReward(string message, double delay, long rank = 0) =>
        ShowNotice(R.data.coreUtil.SlideInPanelItemShowdownReward, new SlideInPanelItemShowdownRewardOptions(message, rank), delay);

    /// <summary>Tells what somebody has written to the player's division.</summary>
    public static void ShowSlideInPanelDivisionChat(UserBase? sender, string message) =>
        _ShowChat(new(sender, message));

    /// <summary>Tells what somebody has written to the player's showdown.</summary>
    public static void ShowSlideInPanelShowdownChat(UserBase? sender, string message, string showdownId) =>
        _ShowChat(new(sender, message, showdownId));

    /// <summary>Tells what the server has to say, and how much more waits to be read.</summary>
    /// <param name="message">The words.</param>
    /// <param name="onlyIfFree">Leaves it out while another notice is there or waits: for what may come by the dozen.</param>
    public static void ShowSlideInPushMessage(string message, bool onlyIfFree = false) => ShowSlideInPanel(new()
    {
        template = R.data.coreUtil.SlideInPanelItemPushMessage,
        options = new SlideInPanelItemPushMessageOptions(message, User.instance.atomic.notificationCount),
        skipIfWindowTemplateAlreadyInQueue = onlyIfFree,
    });

    /// <summary>Tells the player something in a small panel that goes by itself.</summary>
    internal static void ShowNotice(IViewTemplate<BaseComponent> template, SlideInPanelItemOptions options, double delay = 0) =>
        ShowSlideInPanel(new() { showDelay = delay, template = template, options = options });

    static void _ShowChat(SlideInPanelItemDivisionChatOptions chat) =>
        ShowNotice(R.data.coreUtil.SlideInPanelItemDivisionChat, chat with { hideInterval = SecondsToReadChat });
}
