using Avalonia.Media;
using Quillmoor.Art;
using Quillmoor.Art.Flags;

namespace Quillmoor.Ui.Texts;

/// <summary>The small pictures that stand in texts.</summary>
public static class TextPictures
{
    const int FirstFlagLetter = 0x1F1E6;

    static readonly Dictionary<string, IImage?> _emojis = [];

    static readonly Lazy<FlagPainter> _flags = new(() =>
        new FlagPainter(File.ReadLines(Path.Combine(AppContext.BaseDirectory, "assets", "flags", "flags.txt"))));

    /// <param name="mark">The two letters of a country, written in flag characters.</param>
    public static IImage? FindFlag(string mark) =>
        _flags.Value.GetImage(string.Concat(mark.EnumerateRunes().Select(rune => (char)('A' + rune.Value - FirstFlagLetter))));

    /// <summary>None for an emoji that the game doesn't draw: it is left to the computer's fonts.</summary>
    public static IImage? FindEmoji(string emoji)
    {
        emoji = emoji.TrimEnd('\uFE0F');
        if (_emojis.TryGetValue(emoji, out var known)) return known;
        return _emojis[emoji] = EmojiShapes.Find(emoji) is { } draw ? new DrawnImage(draw) : null;
    }
}
