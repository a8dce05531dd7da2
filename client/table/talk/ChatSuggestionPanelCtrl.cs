namespace Quillmoor.Table.Talk;

/// <param name="eventName">"FOLD", "EOH" or "EOH_WIN".</param>
public sealed record ChatSuggestionPanelOptions(string eventName) : ClosableWindowOptions;

/// <summary>A few words and emojis for the moment, such as after a fold. It stays for some seconds.</summary>
public sealed class ChatSuggestionPanelCtrl : ClosableWindowCtrl<ChatSuggestionPanelOptions>
{
    const double SecondsShown = 6;

    [Part] readonly QuickChatWidgetCtrl _lines = null!;
    [Part] readonly TablePurchaseWidgetCtrl _emojis = null!;

    int _shown;

    public static ChatSuggestionPanelCtrl? instance => Shown<ChatSuggestionPanelCtrl>();

    protected override void _SetOptions(ChatSuggestionPanelOptions options)
    {
        _lines.SetOptions(new QuickChatWidgetOptions($"CHAT_SUGGEST_{options.eventName}", line =>
        {
            // the words go on without the window
            if (PokerRoomCtrl.instance is { } table) table.Run(() => TableChat.Say(table, line.Text, isCustom: false));
            Close();
        }) { addUserChatSuggestions = false });
        _emojis.IsVisible = User.instance.settings.enableEmoji;
        if (_emojis.IsVisible)
        {
            var list = $"EMOTICONS_SUGGEST_{options.eventName}";
            _emojis.SetOptions(new TablePurchaseWidgetOptions(list, User.instance.userId, TablePurchaseType.SuggestionEmoji, Close));
        }
        var shown = ++_shown;
        Run(async () =>
        {
            await Wait(SecondsShown);
            if (shown == _shown) Close();
        });
    }
}
