using System.Globalization;

namespace Quillmoor.Language;

/// <summary>The game's texts. Term("common/yes") can be written everywhere, as {s:Term common/yes} in a template.</summary>
public static class Texts
{
    /// <summary>Between a name and what belongs to it; French has a space before it, too.</summary>
    public static string Colon => Term("common/colon");

    /// <summary>
    /// The text of a term in the player's language. Values take the named places in it: Term("common/time_ago", ("time", time)).
    /// </summary>
    public static string Term(string term, params (string Name, object? Value)[] values)
    {
        if (values.Length == 0) return LocalizationHandler.GetLocaleByKey(term);
        var texts = values.ToDictionary(value => value.Name, value => Convert.ToString(value.Value, CultureInfo.InvariantCulture));
        return LocalizationHandler.GetLocaleWithParams(term, texts);
    }
}
