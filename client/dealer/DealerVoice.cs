using System.Globalization;
using System.Text;

namespace Quillmoor.Dealer;

/// <summary>
/// How a dealer sounds. Lines that were recorded are played as they are; all else he murmurs: short syllables, as many as the
/// words have, in a melody of his own.
/// </summary>
sealed class DealerVoice
{
    const string Folder = "voice/", Vowels = "aeiou";
    const double SecondsPerSyllable = 0.125, PauseOfWord = 0.035, PauseOfClause = 0.16, LongestMurmur = 2.6;

    readonly AssetBundle _bundle;
    readonly Dictionary<char, AudioClip> _syllables = [];
    readonly int[] _melody;

    /// <summary>Reads his syllables. Without all of them he only moves his lips.</summary>
    /// <exception cref="InvalidDataException">A file of the package is damaged.</exception>
    public DealerVoice(AssetBundle bundle)
    {
        _bundle = bundle;
        foreach (var vowel in Vowels)
        {
            var file = $"{Folder}{vowel}.wav";
            if (bundle.Files.Contains(file)) _syllables[vowel] = AudioClip.Decode(bundle.Open(file));
        }
        const string melody = $"{Folder}melody.txt";
        var tones = bundle.Files.Contains(melody) ? Encoding.UTF8.GetString(bundle.Open(melody)) : "0";
        _melody = [.. tones.Split(' ').Select(tone => int.Parse(tone, CultureInfo.InvariantCulture))];
    }

    /// <summary>A line as somebody has recorded it, in the language that is shown or else in English; null when nobody has.</summary>
    public AudioClip? GetClip(string line, string language)
    {
        string[] languages = [language, LocalizationHandler.DefaultLanguageCode];
        var file = languages.Select(code => $"{Folder}{code}/{line}.ogg").FirstOrDefault(_bundle.Files.Contains);
        return file is null ? null : AudioClip.Decode(_bundle.Open(file), line);
    }

    /// <summary>Null for words without a sound.</summary>
    public AudioClip? Murmur(string words)
    {
        var syllables = Split(words);
        if (syllables.Count == 0 || _syllables.Count < Vowels.Length) return null;
        var last = _syllables['a'].Duration * 1.5;
        var sound = new float[(int)((syllables[^1].Start + last) * Mixer.SampleRate)];
        foreach (var (i, (vowel, start)) in syllables.Index())
        {
            // he sinks towards the end, but for a question
            var fall = i + 1 < syllables.Count ? -1.5 * i / syllables.Count : words.TrimEnd().EndsWith('?') ? 4 : -3;
            _Add(sound, _syllables[vowel], start, Math.Pow(2, (_melody[i % _melody.Length] + fall) / 12));
        }
        return new AudioClip([.. sound.Select(sample => (short)(Math.Clamp(sample, -1, 1) * short.MaxValue))], 1);
    }

    /// <summary>The vowel of each syllable, and the second at which it begins. What is very long is broken off.</summary>
    internal static List<(char Vowel, double Start)> Split(string words)
    {
        List<(char, double)> syllables = [];
        var (time, before) = (0.0, ' ');
        var letters = words.ToLowerInvariant().Normalize(NormalizationForm.FormD)
            .Where(letter => CharUnicodeInfo.GetUnicodeCategory(letter) != UnicodeCategory.NonSpacingMark);
        foreach (var letter in letters)
        {
            var vowel = letter == 'y' ? 'i' : char.IsAsciiDigit(letter) ? Vowels[letter % Vowels.Length] : letter;
            if (Vowels.Contains(vowel) && !Vowels.Contains(before))
            {
                if (time > LongestMurmur) break;
                syllables.Add((vowel, time));
                time += SecondsPerSyllable;
            }
            if (letter == ' ') time += PauseOfWord;
            if (letter is '.' or ',' or '!' or '?' or ':' && syllables.Count > 0) time += PauseOfClause;
            before = vowel;
        }
        return syllables;
    }

    /// <param name="sound">Takes it in.</param>
    /// <param name="syllable">As it was made.</param>
    /// <param name="start">In seconds.</param>
    /// <param name="pitch">Its new pitch as a multiple of the old one.</param>
    static void _Add(float[] sound, AudioClip syllable, double start, double pitch)
    {
        var first = (int)(start * Mixer.SampleRate);
        for (var i = 0; i + first < sound.Length && i * pitch + 1 < syllable.FrameCount; i++)
        {
            var (frame, way) = ((int)(i * pitch), (float)(i * pitch % 1));
            sound[first + i] += syllable.GetFrame(frame).Left * (1 - way) + syllable.GetFrame(frame + 1).Left * way;
        }
    }
}
