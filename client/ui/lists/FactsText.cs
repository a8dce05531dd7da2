/*
 * Lays the text out first, since only the finished lines tell where it wraps, then swaps a
 * separator at a wrap for a line break.
 */
using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui;

/// <summary>"Online · Chips 87K". Where such a line breaks, the dot goes.</summary>
public sealed class FactsText : TextBlock
{
    const string Dot = " · ";

    protected override Type StyleKeyOverride => typeof(TextBlock);

    protected override Size MeasureOverride(Size availableSize)
    {
        var size = base.MeasureOverride(availableSize);
        foreach (var line in TextLayout.TextLines.SkipLast(1))
        {
            var end = line.FirstTextSourceIndex + line.Length;
            if (Text is not { } text || end > text.Length || !text[..end].EndsWith(Dot, StringComparison.Ordinal)) continue;
            // When "Online · Chips 87K" wraps after the dot, end is 9 and the text becomes
            // "Online", a line break, "Chips 87K".
            SetCurrentValue(TextProperty, $"{text[..(end - Dot.Length)]}\n{text[end..]}");
            return base.MeasureOverride(availableSize);
        }
        return size;
    }
}
