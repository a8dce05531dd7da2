/*
 * Lists the emojis from the game config and hands a clicked one to the input around the list. The
 * click climbs from the item to the widget, and from there to the nearest IEmojiInput above it.
 * Insert is the helper that puts an emoji into a TextBox.
 */
using Avalonia.Controls;

namespace Quillmoor.Ui.Inputs;

public sealed record EmojisWidgetOptions : BaseComponentOptions;

/// <summary>Something that is written in and takes emojis.</summary>
public interface IEmojiInput
{
    void AppendEmoji(string emoji);
}

/// <summary>The emojis that a player can put into what he writes.</summary>
public sealed class EmojisWidgetCtrl : BaseComponent<EmojisWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    /// <summary>Puts an emoji where the cursor is.</summary>
    public static void Insert(TextBox input, string emoji)
    {
        var text = input.Text ?? "";
        // An emoji goes in whole or not at all: with 9 of 10 characters used, one of length 2 is
        // left out. A MaxLength of 0 means no limit.
        if (input.MaxLength > 0 && text.Length + emoji.Length > input.MaxLength) return;
        // Worked out before the text is replaced, as that can move the cursor.
        var place = Math.Clamp(input.CaretIndex, 0, text.Length);
        input.Text = text.Insert(place, emoji);
        input.CaretIndex = place + emoji.Length;
        input.Focus();
    }

    public void OnClickEmojisItem(string emoji) => Up<IEmojiInput>()?.AppendEmoji(emoji);

    protected override void _SetOptions(EmojisWidgetOptions options)
    {
        var emojis = Util.DecodeEncodedNonAsciiCharacters(Items.instance.GetGameConfig("EMOJIS", "")) ?? "";
        _list.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.feed.EmojisItemCtrl,
            items = emojis.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries),
        });
    }
}

public sealed class EmojisItemCtrl : DataListItemCtrl<string>
{
    [Part] readonly Button _button = null!;
    [Part] readonly TextBlock _text = null!;

    protected override void OnCreated() =>
        _button.Click += (_, _) => Up<EmojisWidgetCtrl>()?.OnClickEmojisItem(Item!);

    protected override void _SetOptions(string emoji) => RichText.Show(_text, emoji);
}
