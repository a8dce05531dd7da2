/*
 * Lets the player talk at a table through tabs for chat, emojis, gifts and voice. Options name one
 * player, or the whole table when the user id is empty, and nearly everything depends on them:
 * until they are set, no page is filled and no line is posted. Refresh decides which tabs may be
 * seen and then has the selected page shown, as does a change of tab. Chat lines, typed or picked,
 * all go through one method that lets only one be on its way.
 */
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Quillmoor.Social;

namespace Quillmoor.Table.Talk;

/// <summary>
/// The numbers matter: Tab casts the index of the selected tab straight to these values, so their
/// order must be that of the tabs in the strip.
/// </summary>
public enum TalkTab
{
    Chat,
    Emojis,
    Gifts,
    Voice,
}

/// <param name="onDone">Called when something was said or sent.</param>
public sealed record TalkTabsOptions(Action onDone) : BaseComponentOptions
{
    /// <summary>The one player it is all for; empty for the whole table.</summary>
    public string userId { get; init; } = "";
}

/// <summary>Words, emojis and gifts: for the whole table, or for one player there.</summary>
public sealed class TalkTabsCtrl : BaseComponent<TalkTabsOptions>
{
    [Part] readonly TabStrip _tabs = null!;
    [Part] readonly TabStripItem _chatTab = null!;
    [Part] readonly TabStripItem _emojisTab = null!;
    [Part] readonly TabStripItem _giftsTab = null!;
    [Part] readonly TabStripItem _voiceTab = null!;
    [Part] readonly Control _chat = null!;
    [Part] readonly Control _emojis = null!;
    [Part] readonly QuickChatWidgetCtrl _lines = null!;
    [Part] readonly QuickChatWidgetCtrl _smallEmojis = null!;
    [Part] readonly TablePurchaseWidgetCtrl _purchases = null!;
    [Part] readonly GiftSelectionWidgetCtrl _gifts = null!;
    [Part] readonly FeedPostVoiceWidgetCtrl _voice = null!;
    [Part] readonly TextBox _messageBox = null!;
    [Part] readonly Button _readButton = null!;
    [Part] readonly Button _sendButton = null!;

    public TalkTab Tab
    {
        // With nothing selected the index is -1, which matches no value, so every page is then
        // hidden.
        get => (TalkTab)_tabs.SelectedIndex;
        set => _tabs.SelectedIndex = (int)value;
    }

    /// <summary>True while the player writes.</summary>
    public bool IsWriting => _messageBox.IsFocused;

    /// <summary>True while a voice message is on its way.</summary>
    public bool IsSendingVoice => _voice.IsVoiceMessageUploading;

    /// <summary>What was begun waits here, at each table for each player.</summary>
    string _DraftKey => $"{FeedTypes.PlayerChat}_{_Table?.room?.roomId}_{Options?.userId}";

    /// <summary>
    /// Null while no table is open, so each use has to allow for that.
    /// </summary>
    static PokerRoomCtrl? _Table => PokerRoomCtrl.instance;

    /// <summary>Shows anew what can be done: watchers only talk, and the settings leave things out.</summary>
    public void Refresh()
    {
        // Without a table or room the comparison is with null and gives false, so the player
        // counts as a watcher.
        var isSeated = _Table?.room?.data.seats.viewerSeatId >= 0;
        _chatTab.IsVisible = User.instance.settings.showTableChat;
        _emojisTab.IsVisible = isSeated && User.instance.settings.enableEmoji;
        _giftsTab.IsVisible = isSeated && User.instance.settings.showTableGifts;
        _voiceTab.IsVisible = isSeated && Options?.userId == ""; // a voice speaks to all
        // The order decides the fallback below. A watcher who had Gifts open, with chat switched
        // on, is left with the chat tab alone: the strip hides and Chat is selected.
        TabStripItem[] shown = [.. new[] { _chatTab, _emojisTab, _giftsTab, _voiceTab }.Where(tab => tab.IsVisible)];
        _tabs.IsVisible = shown.Length > 1;
        if (shown.Length > 0 && !(_tabs.SelectedItem is TabStripItem now && shown.Contains(now))) _tabs.SelectedItem = shown[0];
        // Needed even when the selection stays, because no SelectionChanged comes then and the
        // page would keep its old content.
        _ShowTab();
    }

    public void FocusMessage() => _messageBox.Focus();

    protected override void OnCreated()
    {
        _messageBox.MaxLength = TableChat.LongestLine;
        _tabs.SelectionChanged += (_, _) => _ShowTab();
        _readButton.Click += (_, _) =>
        {
            ChatOptionsPanelCtrl.instance?.OClickCloseButton();
            UIController.ShowPokerRoomEventsWindow("chat");
        };
        _sendButton.Click += (_, _) => _PostOwn();
        // Runs for changes made by code too, so emptying the box after sending also empties the
        // stored draft.
        _messageBox.TextChanged += (_, _) => SessionStore.instance.SaveData(_DraftKey, _messageBox.Text ?? "");
        _messageBox.KeyDown += (_, e) =>
        {
            if (e.Key != Key.Enter) return;
            e.Handled = true;
            _PostOwn();
        };
    }

    protected override void _SetOptions(TalkTabsOptions options)
    {
        _readButton.IsVisible = options.userId == "";
        var name = UserStore.instance.GetUser(options.userId)?.info.name;
        _messageBox.PlaceholderText = string.IsNullOrEmpty(name)
            ? Term("room/say_something")
            : Term("room/say_something_to", ("name", name));
        _messageBox.Text = SessionStore.instance.GetData(_DraftKey);
        Refresh();
    }

    void _ShowTab()
    {
        // A tab can be selected before there are options; Refresh fills the page once they have
        // come.
        if (Options is not { } options) return;
        _chat.IsVisible = Tab == TalkTab.Chat;
        _emojis.IsVisible = Tab == TalkTab.Emojis;
        _gifts.IsVisible = Tab == TalkTab.Gifts;
        _voice.IsVisible = Tab == TalkTab.Voice;
        // Only the page being opened gets its options, and gets them anew each time, so it follows
        // the present state of the table.
        switch (Tab)
        {
            case TalkTab.Chat:
                // The list is chosen at this moment. For another player it is "PLAYER_WAIT_SELF"
                // while the user is out of the hand, otherwise "PLAYING_OTHER" or
                // "PLAYER_WAIT_OTHER", depending on whether that player is in it.
                _lines.SetOptions(new QuickChatWidgetOptions(_LinesFor(options.userId), line => _Post(line.Text, line.IsOwn)));
                _smallEmojis.SetOptions(new QuickChatWidgetOptions("EMOJI_ONLY", line => _Post(line.Text, isCustom: false))
                {
                    emojiOnly = true, addUserChatSuggestions = false,
                });
                break;
            case TalkTab.Emojis:
                // An emoji needs a receiver, so one meant for the whole table is bought with the
                // user's own id.
                var receiver = options.userId.Length > 0 ? options.userId : User.instance.userId;
                _purchases.SetOptions(new TablePurchaseWidgetOptions("EMOTICONS", receiver, TablePurchaseType.Emoticons, options.onDone));
                break;
            case TalkTab.Gifts:
                _gifts.SetOptions(new GiftSelectionWidgetOptions(options.onDone) { individualGiftUser = options.userId });
                break;
            case TalkTab.Voice:
                _voice.SetOptions(new FeedPostVoiceWidgetOptions(options.onDone));
                break;
        }
    }

    /// <summary>What one says to a player depends on who plays the running hand.</summary>
    static string _LinesFor(string userId) =>
        userId.Length == 0 ? "PLAYING_SELF"
        : _Table is not { } table || !table.IsPlayerPlayingOnTable(User.instance.userId) ? "PLAYER_WAIT_SELF"
        : userId == User.instance.userId ? "PLAYING_SELF"
        : table.IsPlayerPlayingOnTable(userId) ? "PLAYING_OTHER"
        : "PLAYER_WAIT_OTHER";

    void _PostOwn()
    {
        if (string.IsNullOrWhiteSpace(_messageBox.Text)) _messageBox.Focus();
        else _Post(_messageBox.Text, isCustom: true);
    }

    /// <summary>Another press while the line is on its way says nothing twice. Words that can't be sent are kept.</summary>
    void _Post(string text, bool isCustom)
    {
        // The disabled button is the lock for Enter and the picked lines as well, not just for its
        // own clicks.
        if (!_sendButton.IsEnabled || Options is not { } options) return;
        _sendButton.IsEnabled = false;
        Run(async () =>
        {
            var isSaid = false;
            try
            {
                isSaid = await TableChat.Say(this, text, isCustom, UserStore.instance.GetUser(options.userId));
            }
            finally
            {
                // In a finally block, since a failing call would otherwise leave the lock closed
                // and nothing more could be posted.
                _sendButton.IsEnabled = true;
            }
            if (!isSaid) return;
            // Clears only what was sent. If "hello" goes out and the box meanwhile says "hello
            // all", the newer words stay, and a picked line leaves a different draft alone.
            if (text == _messageBox.Text) _messageBox.Text = "";
            options.onDone();
        });
    }
}
