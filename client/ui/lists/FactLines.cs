using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui;

/// <summary>Around a text like "Online · Chips 87K": where it breaks, the dot goes.</summary>
public sealed class FactLines : Decorator
{
    const string Between = " · ";

    protected override Size MeasureOverride(Size availableSize)
    {
        var size = base.MeasureOverride(availableSize);
        if (Child is not TextBlock { IsVisible: true, Text: { } text } label) return size;
        foreach (var line in label.TextLayout.TextLines.SkipLast(1))
        {
            var end = line.FirstTextSourceIndex + line.Length;
            if (end > text.Length || !text[..end].EndsWith(Between, StringComparison.Ordinal)) continue;
            label.SetCurrentValue(TextBlock.TextProperty, $"{text[..(end - Between.Length)]}\n{text[end..]}");
            return MeasureOverride(availableSize); // there may be more lines
        }
        return size;
    }
}
