namespace Quillmoor.Language;

/// <summary>A language that the game speaks.</summary>
/// <param name="code">Names the folder of its texts.</param>
/// <param name="name">Its name in English, as it is stored.</param>
/// <param name="displayName">As those who speak it call it.</param>
/// <param name="flag">The country whose flag stands for it.</param>
/// <param name="countryCodes">Where players may prefer it.</param>
public sealed record LanguageOptions(string code, string name, string displayName, string flag, string[] countryCodes);
