using Avalonia.Controls;

namespace Quillmoor.Table.Talk;

public sealed record ChatOptionsPanelOptions : BaseComponentOptions;

/// <summary>The box above the chat button. Board, own cards and moves stay in sight, so one can talk and play.</summary>
public sealed class ChatOptionsPanelCtrl : BaseComponent<ChatOptionsPanelOptions>
{
    [Part] readonly Panel _content = null!;

    TalkTabsCtrl? _talk;

    public static ChatOptionsPanelCtrl? instance => PokerRoomCtrl.instance?.controls.ChatOptionsPanel;

    public bool IsWidgetOpen() => IsVisible;

    /// <summary>Opens the box at a tab. Where it shows that already, it closes.</summary>
    public void Toggle(TalkTab tab)
    {
        if (IsVisible && _talk?.Tab == tab)
        {
            OClickCloseButton();
            return;
        }
        ProfileSliderPanelCtrl.instance?.Close();
        if (_talk is null)
        {
            _talk = Util.CreateInstance(R.data.poker.TalkTabs, _content);
            _talk.SetOptions(new TalkTabsOptions(() =>
            {
                OClickCloseButton();
                ShowToWatcher();
            }));
            this.WhenPressedBeside(OClickCloseButton);
        }
        _talk.Tab = tab;
        _talk.Refresh();
        SoundController.instance.Play("woosh_quick");
        if (!IsVisible)
        {
            IsVisible = true;
            Run(() => PlayClip("Show"));
        }
        if (tab == TalkTab.Chat) _talk.FocusMessage();
    }

    public void OClickCloseButton()
    {
        if (!IsVisible) return;
        if (_talk?.IsSendingVoice == true)
        {
            UIController.Flier(Term("flier/voice_chat_pls_wait"));
            return;
        }
        IsVisible = false;
        (TopLevel.GetTopLevel(this)?.FocusManager)?.Focus(null);
    }

    /// <summary>The player has lost his seat. He can still say something; all else is for who sits there.</summary>
    internal void OnSeatLost() => _talk?.Refresh();

    protected override void OnCreated() => IsVisible = false;

    protected override void _SetOptions(ChatOptionsPanelOptions options) { }

    /// <summary>Who only watches has no seat for a bubble: he reads his words in the chat.</summary>
    internal static void ShowToWatcher()
    {
        if (PokerRoomCtrl.instance?.room?.data.seats.viewerSeatId != -1) return;
        Analytics.TrackCustom("chat_event", new() { ["from_ui"] = "room_controls_ui" }, null, includeABTests: true);
        var isChatOpen = MetroOverlayManager.instance.GetActiveWindow()?.GetOptions()?.windowId == "table_chat";
        if (!isChatOpen) UIController.ShowPokerRoomEventsWindow("chat"); // or else that would close it
    }
}
