using System.Text.RegularExpressions;

namespace Quillmoor;

public static partial class Util
{
    static readonly Lazy<Regex> _badWords = new(_ReadBadWords);

    /// <summary>Covers bad words with stars.</summary>
    /// <param name="message">What somebody wrote.</param>
    /// <param name="skipIfDisabled">True leaves the text as it is unless the player wants the filter.</param>
    public static string FilterLanguage(string message, bool skipIfDisabled = true) =>
        skipIfDisabled && !User.instance.settings.enableFoulLanguageFilter
            ? message
            : _badWords.Value.Replace(message, word => new string('*', word.Length));

    /// <summary>The lists of all languages in one expression; digits and signs around a word don't hide it.</summary>
    static Regex _ReadBadWords()
    {
        var lists = Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "assets", "words"), "*.txt");
        var words = lists.SelectMany(File.ReadLines).Where(word => word.Length > 0).Select(Regex.Escape);
        return new Regex($@"(?<!\p{{L}})({string.Join('|', words)})(?!\p{{L}})", RegexOptions.IgnoreCase | RegexOptions.CultureInvariant);
    }
}
