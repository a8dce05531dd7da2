using System.Text;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Presenters;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.Media.TextFormatting;

namespace Quillmoor.Ui.Inputs;

/// <summary>The words in a text input, with the game's own emojis: not every computer has a font with all of them.</summary>
public sealed class InputPresenter : TextPresenter
{
    /// <summary>What is pasted ends where the input is full, also in the middle of an emoji: the half of it goes.</summary>
    static InputPresenter() => TextBox.TextChangedEvent.AddClassHandler<TextBox>((box, _) =>
    {
        if (box.Text is not { } text || text.Length != box.MaxLength) return;
        var place = _Whole(text[..box.CaretIndex]).Length;
        (box.Text, box.CaretIndex) = (_Whole(text), place);
    });

    protected override TextLayout CreateTextLayout()
    {
        var plain = base.CreateTextLayout();
        if (PasswordChar != default || !string.IsNullOrEmpty(PreeditText)) return plain;
        var text = Text ?? "";
        if (RichText.EmojisIn(text) is not { Count: > 0 } emojis) return plain;
        var font = new Typeface(FontFamily, FontStyle, FontWeight, FontStretch);
        var letters = new GenericTextRunProperties(font, FontSize, foregroundBrush: Foreground);
        var paragraph = new GenericTextParagraphProperties(
            FlowDirection, TextAlignment, true, false, letters, TextWrapping, LineHeight, 0, LetterSpacing);
        var (width, height) = (plain.MaxWidth, plain.MaxHeight);
        plain.Dispose();
        return new TextLayout(new Source(text, emojis, letters), paragraph, null, width, height);
    }

    /// <summary>
    /// Who presses a button in the middle of a word keeps what he has written of it: in Korean every last syllable is half written.
    /// </summary>
    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property != PreeditTextProperty || !string.IsNullOrEmpty(PreeditText)) return;
        if (change.OldValue is string { Length: > 0 } word && TemplatedParent is TextBox { IsFocused: false } box)
            box.RaiseEvent(new TextInputEventArgs { RoutedEvent = TextInputEvent, Text = word });
    }

    static string _Whole(string text) => string.Concat(text.EnumerateRunes().Where(letter => letter != Rune.ReplacementChar));

    sealed class Source(string text, IReadOnlyList<EmojiInText> emojis, TextRunProperties letters) : ITextSource
    {
        public TextRun? GetTextRun(int index)
        {
            if (index >= text.Length) return new TextEndOfParagraph(); // without it the cursor is drawn before an emoji that comes last
            var next = emojis.FirstOrDefault(emoji => emoji.Index >= index);
            if (next.Image is null) return new TextCharacters(text.AsMemory(index), letters);
            if (next.Index == index) return new EmojiRun(next, letters);
            return new TextCharacters(text.AsMemory(index, next.Index - index), letters);
        }
    }

    sealed class EmojiRun(EmojiInText emoji, TextRunProperties letters) : DrawableTextRun
    {
        const double Above = 0.95, Whole = 1.2;

        public override int Length => emoji.Length;

        public override TextRunProperties Properties => letters;

        public override Size Size { get; } = new(letters.FontRenderingEmSize * Whole, letters.FontRenderingEmSize * Whole);

        public override double Baseline => letters.FontRenderingEmSize * Above;

        public override void Draw(DrawingContext context, Point origin) => context.DrawImage(emoji.Image, new Rect(origin, Size));
    }
}
