using Avalonia.Controls;

namespace Quillmoor.Table.Talk;

/// <param name="chatType">The name of the set of lines in the catalogue.</param>
/// <param name="onPost">Gets the line that the player has pressed.</param>
public sealed record QuickChatWidgetOptions(string chatType, Action<QuickLine> onPost) : BaseComponentOptions
{
    /// <summary>Puts the player's own last lines before the others.</summary>
    public bool addUserChatSuggestions { get; init; } = true;
    public bool emojiOnly { get; init; }
}

/// <summary>Lines that are said with one press.</summary>
public sealed class QuickChatWidgetCtrl : BaseComponent<QuickChatWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    internal void PostMessage(QuickLine line) => Options?.onPost(line);

    protected override void _SetOptions(QuickChatWidgetOptions options) => _list.RenderItems(new DataListOptions
    {
        itemsList = TableChat.LinesOf(options.chatType, options.addUserChatSuggestions ? TableChat.GetRecent() : null),
        componentTemplate = options.emojiOnly ? R.data.poker.QuickChatItemFlatEmoji : R.data.poker.QuickChatItemFlat,
    });
}

/// <summary>One of them.</summary>
public sealed class QuickChatItemCtrl : DataListItemCtrl<QuickLine>
{
    [Part] readonly Button _button = null!;
    [Part] readonly TextBlock _message = null!;

    protected override void OnCreated() => _button.Click += (_, _) => Up<QuickChatWidgetCtrl>()?.PostMessage(Item!);

    protected override void _SetOptions(QuickLine line)
    {
        RichText.Show(_message, RichText.Escape(line.Shown));
        _button.Classes.Set("mine", line.IsOwn);
    }
}
