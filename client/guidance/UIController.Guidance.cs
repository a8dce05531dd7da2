using Quillmoor.Guidance;

namespace Quillmoor.Shell;

// What helps a player to find his way.
partial class UIController
{
    /// <summary>Offers a newcomer to show him around. The callback gets 1 when he wants it, 0 when not.</summary>
    public static void ShowTutorialSelectionWindow(Action<int> callback) =>
        WindowOverlayBackManager.instance.ShowWindow(R.data.tutorial.TutorialSelectionPopupWindow, new TutorialSelectionPopupWindowOptions { noQueue = true, buttonClickCallback = callback });

    /// <summary>Shows the player around once more.</summary>
    public static void ShowTutorialAgain() => TutorialManager.instance.PlayAgain();
}
