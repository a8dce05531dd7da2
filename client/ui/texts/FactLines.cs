using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui.Texts;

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
            int[] dots = [end - Between.Length, end - 1]; // it may have had room in the line, or not
            var place = Array.Find(dots, dot => dot > 0 && string.CompareOrdinal(text, dot, Between, 0, Between.Length) == 0);
            if (place == 0) continue;
            label.SetCurrentValue(TextBlock.TextProperty, $"{text[..place]}\n{text[(place + Between.Length)..]}");
            return MeasureOverride(availableSize); // there may be more lines
        }
        return size;
    }
}
