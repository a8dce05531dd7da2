using System.Globalization;
using System.Text.RegularExpressions;
using Avalonia;
using Avalonia.Automation;
using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Layout;
using Avalonia.Media;

namespace Quillmoor.Ui.Texts;

/// <summary>
/// The one way to show text with markup: b, i, u, s, color, size, br, flags and emojis.
/// Whatever a player or another outsider wrote goes through <see cref="Escape"/> before it joins such a text.
/// </summary>
public static partial class RichText
{
    /// <summary>Stands invisibly behind a bracket that is no markup.</summary>
    const char Guard = '\u2060';

    /// <summary>Text with markup in a template: <c>ui:RichText.Markup="{s:Term tournament/rules}"</c>.</summary>
    public static readonly AttachedProperty<string?> MarkupProperty =
        AvaloniaProperty.RegisterAttached<TextBlock, string?>("Markup", typeof(RichText));

    static IDisposable[]? _everyText;

    static RichText()
    {
        // on Windows and macOS a screen reader would pass over what stands in a template, which is nearly all text
        AutomationProperties.AccessibilityViewProperty.OverrideDefaultValue<TextBlock>(AccessibilityView.Content);
        MarkupProperty.Changed.AddClassHandler<TextBlock>((label, change) => _Write(label, (string?)change.NewValue ?? ""));
        TextBlock.FontSizeProperty.Changed.AddClassHandler<TextBlock>((label, _) =>
        {
            // pictures are as large as the letters around them
            if (label.Inlines?.Any(part => part is InlineUIContainer) == true && GetMarkup(label) is { } markup) _Write(label, markup);
        });
    }

    /// <summary>
    /// From now on no text can stop the window, whoever wrote or pasted it: with some marks that turn the direction Avalonia fails, and
    /// lays out nothing any more. They are left out; Hebrew and Arabic do without them.
    /// </summary>
    public static void Init() => _everyText ??= [_LeaveTurnsOut(TextBlock.TextProperty), _LeaveTurnsOut(Run.TextProperty)];

    public static string? GetMarkup(TextBlock label) => label.GetValue(MarkupProperty);

    public static void SetMarkup(TextBlock label, string? markup) => label.SetValue(MarkupProperty, markup);

    /// <summary>Shows a text with markup.</summary>
    public static void Show(TextBlock label, string? markup) => label.SetCurrentValue(MarkupProperty, markup);

    /// <summary>Shows what a player wrote, as he wrote it: Hebrew and Arabic begin at the right.</summary>
    /// <param name="label">Where it stands.</param>
    /// <param name="text">His words.</param>
    /// <param name="markup">The same with markup, if it has any.</param>
    public static void ShowWritten(TextBlock label, string text, string? markup = null)
    {
        label.FlowDirection = _IsFromRight(text.FirstOrDefault(char.IsLetter)) ? FlowDirection.RightToLeft : FlowDirection.LeftToRight;
        Show(label, markup ?? Escape(text));
    }

    /// <summary>
    /// Makes outside text harmless: a name such as "&lt;b&gt;Otto" is shown as it was written. Doing it twice does no harm.
    /// </summary>
    public static string Escape(string? text) => text is null ? "" : _TagStart().Replace(text, "<" + Guard);

    /// <summary>The words alone, for places that show no markup.</summary>
    public static string Strip(string? markup) =>
        string.Concat(_Pieces(markup ?? "").Select(piece => piece.Kind switch
        {
            PieceKind.Text => piece.Value,
            PieceKind.Break => "\n",
            _ => "",
        }));

    /// <summary>The emojis in a text that the game draws, each at its place.</summary>
    public static IReadOnlyList<EmojiInText> EmojisIn(string text) =>
    [
        .. from Match mark in _Mark().Matches(text)
           where mark.Groups["emoji"].Success
           let image = TextPictures.FindEmoji(mark.Groups["emoji"].Value)
           where image is not null
           select new EmojiInText(mark.Index, mark.Length, image),
    ];

    static IDisposable _LeaveTurnsOut(AvaloniaProperty<string?> text) => text.Changed.AddClassHandler<AvaloniaObject>((owner, change) =>
    {
        if (change.NewValue is string words && _Turn().IsMatch(words)) owner.SetCurrentValue(text, _Turn().Replace(words, ""));
    });

    static bool _IsFromRight(char letter) => letter is >= '\u0590' and <= '\u08FF' or >= '\uFB1D' and <= '\uFEFC';

    static void _Write(TextBlock label, string markup)
    {
        var pieces = _Pieces(markup);
        label.Inlines?.Clear();
        if (pieces is [] or [{ Kind: PieceKind.Text }])
        {
            label.Text = pieces.FirstOrDefault().Value ?? "";
            return;
        }
        label.Text = null;
        var inlines = label.Inlines ??= [];
        var styles = new Stack<(string Tag, Style Style)>();
        // a picture goes the way of what stands before it: between words of both directions that is the way of the whole text
        var way = !markup.Any(_IsFromRight) ? "" : label.FlowDirection == FlowDirection.RightToLeft ? "\u200F" : "\u200E";
        var last = PieceKind.Break;
        foreach (var piece in pieces)
        {
            var style = styles.TryPeek(out var top) ? top.Style : new Style();
            switch (piece.Kind)
            {
                case PieceKind.Text: inlines.Add(style.Apply(new Run(piece.Value))); break;
                case PieceKind.Break: inlines.Add(new LineBreak()); break;
                case PieceKind.Picture:
                    if (way != "" && last == PieceKind.Text) inlines.Add(new Run(way));
                    inlines.Add(_Picture(piece, label));
                    break;
                case PieceKind.Open: styles.Push((piece.Tag, style.With(piece.Tag, piece.Value))); break;
                case PieceKind.Close: _Close(styles, piece.Tag); break;
            }
            last = piece.Kind;
        }
    }

    /// <summary>Ends the innermost tag of that name; what was opened inside it and never closed ends with it.</summary>
    static void _Close(Stack<(string Tag, Style Style)> styles, string tag)
    {
        if (!styles.Any(open => open.Tag == tag)) return;
        while (styles.Pop().Tag != tag) { }
    }

    /// <summary>A picture among letters.</summary>
    static InlineUIContainer _Picture(Piece piece, TextBlock label)
    {
        var aspect = piece.Picture!.Size.AspectRatio;
        var height = label.FontSize * (aspect > 1.2 ? 0.95 : 1.2); // flags are as high as capitals, emojis as lines
        var picture = new SteadyImage
        {
            Source = piece.Picture,
            Width = height * aspect,
            Height = height,
            Margin = new Thickness(1, 0, 1, -2),
            VerticalAlignment = VerticalAlignment.Center,
            UseLayoutRounding = false,
        };
        picture.Measure(Size.Infinity);
        return new InlineUIContainer(picture) { BaselineAlignment = BaselineAlignment.Center };
    }

    /// <summary>
    /// Its size never changes, however little room there is: a label that comes back to the screen may measure it again while it is
    /// drawn, and a new size would then end all drawing for good.
    /// </summary>
    sealed class SteadyImage : Image
    {
        protected override Size MeasureCore(Size availableSize) => base.MeasureCore(Size.Infinity);
    }

    static List<Piece> _Pieces(string markup)
    {
        List<Piece> pieces = [];
        var end = 0;
        foreach (Match mark in _Mark().Matches(markup))
        {
            if (_Read(mark) is not { } piece) continue;
            _AddText(pieces, markup[end..mark.Index]);
            pieces.Add(piece);
            end = mark.Index + mark.Length;
        }
        _AddText(pieces, markup[end..]);
        return pieces;
    }

    static void _AddText(List<Piece> pieces, string text)
    {
        if (text != "") pieces.Add(new Piece(PieceKind.Text, Value: text.Replace("<" + Guard, "<")));
    }

    static Piece? _Read(Match mark)
    {
        if (mark.Groups["flag"].Success)
            return TextPictures.FindFlag(mark.Value) is { } flag ? new Piece(PieceKind.Picture, Picture: flag) : null;
        if (mark.Groups["emoji"].Success)
            return TextPictures.FindEmoji(mark.Groups["emoji"].Value) is { } emoji ? new Piece(PieceKind.Picture, Picture: emoji) : null;
        var tag = mark.Groups["tag"].Value.ToLowerInvariant();
        if (tag == "br") return new Piece(PieceKind.Break);
        return new Piece(mark.Groups["close"].Value == "/" ? PieceKind.Close : PieceKind.Open, tag, mark.Groups["value"].Value.Trim('"'));
    }

    [GeneratedRegex("<(?!\u2060)")]
    private static partial Regex _TagStart();

    [GeneratedRegex("[\u202A-\u202E\u2066-\u2069]")]
    private static partial Regex _Turn();

    // a skin tone belongs to the emoji before it; those that are joined to one are left to the computer's fonts
    [GeneratedRegex(
        @"<(?<close>/?)(?<tag>br|b|i|u|s|color|size|style|nobr)(=(?<value>[^<>]{1,40}))?\s*/?>"
        + @"|(?<flag>(\uD83C[\uDDE6-\uDDFF]){2})"
        + @"|(?<!\u200D)(?<emoji>[\u2615\u2660-\u2666\u2764]\uFE0F|\uD83C[\uDC00-\uDFFF]|\uD83D[\uDC00-\uDEFF]|\uD83E[\uDD00-\uDFFF])"
        + @"(?>(\uD83C[\uDFFB-\uDFFF])?)(?!\uFE0F?\u200D)",
        RegexOptions.IgnoreCase)]
    private static partial Regex _Mark();

    enum PieceKind { Text, Break, Picture, Open, Close }

    readonly record struct Piece(PieceKind Kind, string Tag = "", string Value = "", IImage? Picture = null);

    readonly record struct Style(bool IsBold, bool IsItalic, TextDecorationCollection? Line, IBrush? Color, double? Size)
    {
        public Style With(string tag, string value) => tag switch
        {
            "b" => this with { IsBold = true },
            "i" => this with { IsItalic = true },
            "u" => this with { Line = TextDecorations.Underline },
            "s" => this with { Line = TextDecorations.Strikethrough },
            "color" => this with { Color = TextColors.Find(value) ?? Color },
            "size" => this with { Size = _SizeOf(value) ?? Size },
            "style" => this with { IsBold = true, Size = _SizeOf("30") },
            _ => this,
        };

        public Run Apply(Run run)
        {
            if (IsBold) run.FontWeight = FontWeight.Bold;
            if (IsItalic) run.FontStyle = FontStyle.Italic;
            if (Line is not null) run.TextDecorations = Line;
            if (Color is not null) run.Foreground = Color;
            if (Size is { } size) run.FontSize = size;
            return run;
        }

        /// <summary>The texts name sizes of their own; each becomes the nearest of the theme's, which knows five.</summary>
        static double? _SizeOf(string value)
        {
            if (!double.TryParse(value, CultureInfo.InvariantCulture, out var size)) return null;
            var name = size switch
            {
                <= 20 => "SmallSize",
                <= 25 => "BodySize",
                <= 30 => "TitleSize",
                <= 40 => "HeadlineSize",
                _ => "FigureSize",
            };
            return Application.Current!.TryGetResource(name, null, out var found) ? (double)found! : null;
        }
    }
}

/// <summary>An emoji, and the letters that stand for it.</summary>
public readonly record struct EmojiInText(int Index, int Length, IImage Image);
