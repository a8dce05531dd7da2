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
        var shown = ProfileSliderPanelCtrl.instance;
        if (shown is { readyState: ReadyState.SHOW_COMPLETE } && shown.GetUserId() == userId && !shown.IsWindowCloseCalled())
        {
            shown.Close();
            return;
        }
        MetroOverlayManager.instance.CloseActiveWindow();
        ChatOptionsPanelCtrl.instance?.OClickCloseButton();
        WindowOverlayManager.instance.ShowWindow(R.data.poker.ProfileSliderPanel, new ProfileSliderPanelOptions
        {
            userId = userId, hasMask = false, noQueue = true, singleton = "ProfileSliderPanel", closableOnExitButton = true,
        });
    }

    /// <summary>Words for what has just happened, for who plays.</summary>
    /// <param name="eventName">"FOLD", "EOH" or "EOH_WIN".</param>
    public static void ShowChatSuggestion(string eventName)
    {
        var me = User.instance.userId;
        var isPlaying = PokerRoomCtrl.instance is { } table && table.IsPlayerPlayingOnTable(me) && table.IsPlayerSitOnTable(me);
        if (!isPlaying || !User.instance.settings.showTableChat) return;
        SceneTopOverlayManager.instance.ShowWindow(R.data.poker.ChatSuggestionPanel, new ChatSuggestionPanelOptions(eventName)
        {
            hasMask = false, noQueue = true, singleton = "ChatSuggestionPanel",
        });
    }
}
