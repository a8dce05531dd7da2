/*
 * Lists each country of Countries.All as its flag with the country code beside it, both in one
 * rich text.
 */
using Avalonia.Controls;

namespace Quillmoor.Qa;

/// <summary>The flags of all countries as they stand in texts.</summary>
[GalleryPage("Art", "Flags", Order = 3)]
public sealed class FlagsPage : WrapPanel
{
    public FlagsPage()
    {
        // The same width for each label keeps the flags in straight columns.
        ItemWidth = 66;
        LineSpacing = 8;
        foreach (var country in Countries.All.Select(country => country.Code))
        {
            var label = new TextBlock { Classes = { "small", "soft" } };
            RichText.Show(label, $"{Util.GetCountryFlagEmojiFromCode(country)} {country}");
            Children.Add(label);
        }
    }
}
