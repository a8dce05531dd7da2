/*
 * Fills a list with the emojis named in the game's settings and hands each pick to the
 * FeedPostWidgetCtrl that encloses it. A press on an EmojisItemCtrl climbs to EmojisWidgetCtrl,
 * which climbs on to the post line; where no such parent is found, the press does nothing.
 */
using Avalonia.Controls;

namespace Quillmoor.Social;

public sealed record EmojisWidgetOptions : BaseComponentOptions;

/// <summary>The emojis to write with. What is picked goes to the line around it.</summary>
public sealed class EmojisWidgetCtrl : BaseComponent<EmojisWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    public void OnClickEmojisItem(string emoji) => Up<FeedPostWidgetCtrl>()?.AppendEmoji(emoji);

    public void OnClickButtonClose() => Up<FeedPostWidgetCtrl>()?.OnClickCloseEmojiButton();

    protected override void _SetOptions(EmojisWidgetOptions options)
    {
        // The setting is one string with commas between the emojis. Empty pieces are dropped, so
        // "a,,b, " gives two items and an empty setting an empty list.
        var emojis = Util.DecodeEncodedNonAsciiCharacters(Items.instance.GetGameConfig("EMOJIS", "")) ?? "";
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.feed.EmojisItemCtrl, items = emojis.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries) });
    }
}

public sealed class EmojisItemCtrl : DataListItemCtrl<string>
{
    [Part] readonly TextBlock _text = null!;
    [Part] readonly Button _button = null!;

    string _inputString = "";

    protected override void OnCreated() => _button.Click += (_, _) => Up<EmojisWidgetCtrl>()?.OnClickEmojisItem(_inputString);

    /// <summary>
    /// The string is kept as it came, so that a press sends the emoji itself and not what RichText
    /// made of it.
    /// </summary>
    protected override void _SetOptions(string emoji) => RichText.Show(_text, _inputString = emoji);
}
