using System.Text.Encodings.Web;
using System.Text.Json;

namespace Quillmoor.Tools.Texts;

/// <summary>The texts of one group in one language, such as "room" in French: a line for each, in the order of their keys.</summary>
sealed class TextFile(string path)
{
    static readonly JsonSerializerOptions _plain = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly List<string> _lines = [.. File.ReadAllLines(path)];

    public string? this[string key]
    {
        get => _PlaceOf(key) is >= 0 and var place
            ? JsonSerializer.Deserialize<string>(_lines[place][(_Start(key).Length + 1)..].TrimEnd(','))
            : null;
        set
        {
            var line = $"{_Start(key)} {JsonSerializer.Serialize(value, _plain)},";
            if (_PlaceOf(key) is >= 0 and var present) _lines[present] = line;
            else _lines.Insert(_lines.FindIndex(other => _IsBehind(other, key)), line);
        }
    }

    public void Save()
    {
        for (var place = 1; place < _lines.Count - 1; place++)
        {
            if (_lines[place] is [' ', ' ', '"' or '}', ..] and not [.., '{'])
                _lines[place] = _lines[place].TrimEnd(',') + (_lines[place + 1] == "}" ? "" : ",");
        }
        File.WriteAllText(path, string.Join('\n', _lines) + '\n');
    }

    static string _Start(string key) => $"  \"{key}\":";

    static string _KeyOf(string line) => line.Split('"')[1];

    /// <summary>Whether a line of the file comes after that key: they are sorted.</summary>
    static bool _IsBehind(string line, string key) => line == "}"
        || line.StartsWith("  \"", StringComparison.Ordinal) && string.CompareOrdinal(_KeyOf(line), key) > 0;

    int _PlaceOf(string key) => _lines.FindIndex(line => line.StartsWith(_Start(key), StringComparison.Ordinal));
}
