using Quillmoor.Table;
using Quillmoor.Table.Talk;

namespace Quillmoor.Scene;

// the windows for talking at a table
partial class UIController
{
    /// <summary>The small card of a player at the table; a second call for the same one closes it.</summary>
    public static void ShowPokerProfileSlider(string userId)
    {
        if (UserStore.instance.GetUser(userId) is null) return;
        if (ProfileSliderPanelCtrl.instance is { readyState: ReadyState.SHOW_COMPLETE } open && open.GetUserId() == userId && !open.IsWindowCloseCalled())
        {
            open.Close();
            return;
        }
        MetroOverlayManager.instance.CloseActiveWindow();
        ChatOptionsPanelCtrl.instance?.OClickCloseButton();
        WindowOverlayManager.instance.ShowWindow(R.data.poker.ProfileSliderPanel, new ProfileSliderPanelOptions { userId = userId, hasMask = false, noQueue = true, singleton = "ProfileSliderPanel", closableOnExitButton = true });
    }

    /// <summary>Words for what has just happened, for who plays.</summary>
    /// <param name="eventName">"FOLD", "EOH" or "EOH_WIN".</param>
    public static void ShowChatSuggestion(string eventName)
    {
        var me = User.instance.userId;
        if (PokerRoomCtrl.instance is { } table && table.IsPlayerPlayingOnTable(me) && table.IsPlayerSitOnTable(me) && User.instance.settings.showTableChat)
            SceneTopOverlayManager.instance.ShowWindow(R.data.poker.ChatSuggestionPanel, new ChatSuggestionPanelOptions(eventName) { hasMask = false, noQueue = true, singleton = "ChatSuggestionPanel" });
    }
}
