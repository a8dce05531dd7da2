namespace Quillmoor;

public static partial class Util
{
    const int FirstFlagLetter = 0x1F1E6;

    /// <summary>The flag of a country as a character for texts; an empty text for an unknown country.</summary>
    public static string GetCountryFlagEmojiFromCode(string? countryCode)
    {
        var code = countryCode?.ToUpperInvariant() ?? "";
        if (Countries.Find(code) == null) return "";
        return string.Concat(code.Select(letter => char.ConvertFromUtf32(FirstFlagLetter + letter - 'A')));
    }
}
