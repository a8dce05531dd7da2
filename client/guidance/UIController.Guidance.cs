using Quillmoor.Guidance;

namespace Quillmoor.Shell;

// What helps a player to find his way.
partial class UIController
{
    /// <summary>Offers a newcomer to show him around. The callback gets 1 when he wants it, 0 when not.</summary>
    public static void ShowTutorialSelectionWindow(Action<int> callback) =>
        WindowOverlayBackManager.instance.ShowWindow(R.data.tutorial.TutorialSelectionPopupWindow, new TutorialSelectionPopupWindowOptions { noQueue = true, buttonClickCallback = callback });

    /// <summary>Explains a part of the game.</summary>
    /// <param name="key">The name of the text in the catalogue.</param>
    public static void ShowInfoMetroWindow(string key)
    {
        var title = Items.instance.GetLanguageItem(key) is { } text ? LocalizationHandler.GetLocaleDynaConf(text, "title") : "";
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            title = title.Length > 0 ? title : Term("menu/questions"),
            widgets = [new(R.data.gameFAQ.FAQWidgetItem, new FAQWidgetItemOptions(key))],
        });
    }

    /// <summary>Opens the page with questions and answers; without one, the game explains itself.</summary>
    public static void ShowFAQWindow()
    {
        if (__Config.faqUrl.Length > 0) Util.OpenInAppUrl(__Config.faqUrl, "Quillmoor: FAQ");
        else ShowInfoMetroWindow("TEXASHOLDEM_INFO");
    }

    /// <summary>Shows the player around once more.</summary>
    public static void ShowTutorialAgain() => TutorialManager.instance.PlayAgain();
}
