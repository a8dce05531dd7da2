/*
 * Shows what RichText makes of markup: fixed samples, drawn once in the constructor, and a preview
 * that _ShowMarkup draws again whenever the text in the Markup box changes.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

[GalleryPage("Theme", "Text", Order = 2)]
public partial class TextPage : UserControl
{
    static readonly string[] _samples =
    [
        "<b>Bold</b>, <i>italic</i>, <u>underlined</u>, <s>struck out</s>",
        "<color=yellow>Chips</color>, <color=green>gain</color>, <color=red>loss</color>, <color=#00B8ED>tokens</color>, "
            + "<color=#7B6CE4>accent</color>",
        "<size=18>Small</size> body <size=30>title</size> <size=35>headline</size>",
        "\U0001F1E9\U0001F1EA Lena, \U0001F1E7\U0001F1F7 Tomás and \U0001F1EF\U0001F1F5 Kenji sit down",
        "Nice hand 👏 😀 😂 😉 😎 😍 🤔 😮 😅 😢 😴 😡 🥳 👍 🙏 👋",
        "🍀 🔥 ❤️ 🎉 ♠️ ♥️ ♦️ ♣️ 🃏 💰 🌙 🪶",
        $"A player's name stays what it is: {RichText.Escape("<b>Otto</b>")}",
    ];

    public TextPage()
    {
        InitializeComponent();
        foreach (var sample in _samples)
        {
            var label = new TextBlock { TextWrapping = Avalonia.Media.TextWrapping.Wrap };
            RichText.Show(label, sample);
            RichSamples.Children.Add(label);
        }
        Markup.TextChanged += (_, _) => _ShowMarkup();
        // The handler runs on later changes only, so the text that is already in the box needs
        // this first call.
        _ShowMarkup();
    }

    void _ShowMarkup()
    {
        RichText.Show(MarkupShown, Markup.Text);
        // Only the input is escaped, not the whole string: typed tags are to appear as letters,
        // while the bold around the name still works.
        RichText.Show(MarkupOfPlayer, $"<b>Otto:</b> {RichText.Escape(Markup.Text)}");
    }
}
