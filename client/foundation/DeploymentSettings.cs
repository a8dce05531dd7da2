using System.Security.Cryptography;
using System.Text.Json;
using System.Text.RegularExpressions;

namespace Quillmoor.Foundation;

/// <summary>
/// What a deployment decides: addresses, links, and keys of outside services. Everything stands in the flat file
/// deployment.json and can be overridden in the environment (signingKey: QUILLMOOR_SIGNING_KEY). The local server reads it, too.
/// </summary>
public static partial class DeploymentSettings
{
    const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";

    // keys that server and client must share; whoever starts first makes them
    static readonly (string Name, string Alphabet, int Length)[] _randomKeys =
        [("signingKey", Letters, 50), ("deviceLoginKey", Letters + "0123456789", 50), ("bundleKey", Letters + "0123456789", 16)];

    static readonly Lock _lock = new();
    static JsonObject? _values;
    static bool _isDamaged;

    /// <summary>The file with the settings.</summary>
    public static string FilePath =>
        Environment.GetEnvironmentVariable("QUILLMOOR_DEPLOYMENT") is { Length: > 0 } path
            ? Path.GetFullPath(path)
            : Path.Combine(UserFolder.PlatformPath, "deployment.json");

    /// <summary>
    /// True when the file could not be understood. Its last good copy counts then, or what can still be read of it, and the
    /// damaged one is kept beside it.
    /// </summary>
    public static bool IsDamaged
    {
        get
        {
            _GetValues();
            return _isDamaged;
        }
    }

    /// <summary>The value of a setting, or an empty text, which means for a service that it is off.</summary>
    public static string Get(string name, string def = "") =>
        Environment.GetEnvironmentVariable(_VariableName(name))
        ?? (_GetValues()[name] is JsonValue setting ? setting.ToString() : def);

    /// <summary>Reads the file again at the next use.</summary>
    internal static void Forget()
    {
        lock (_lock) _values = null;
    }

    static string _VariableName(string name) => "QUILLMOOR_" + _WordStart().Replace(name, "_").ToUpperInvariant();

    [GeneratedRegex("(?<=[a-z0-9])(?=[A-Z])")]
    private static partial Regex _WordStart();

    static JsonObject _GetValues()
    {
        lock (_lock) return _values ??= _Load(FilePath);
    }

    static JsonObject _Load(string path)
    {
        var values = new JsonObject();
        try
        {
            _isDamaged = false;
            values = _ReadOrMend(path);
            if (_randomKeys.All(key => values.ContainsKey(key.Name)))
            {
                _KeepCopy(path);
                return values;
            }
            UserFolder.Create(Path.GetDirectoryName(path)!);
            using var turn = _WaitForTurn(path + ".lock");
            values = _ReadOrMend(path);
            _AddKeys(values);
            UserFolder.WriteFile(path, values.ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
            _KeepCopy(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _AddKeys(values); // for this time only
            Util.LogError($"The deployment settings can't be read or stored: {e.Message}");
        }
        return values;
    }

    static JsonObject _ReadOrMend(string path)
    {
        try
        {
            return _Read(path);
        }
        catch (JsonException e)
        {
            Util.LogError($"{path} is damaged: {e.Message}");
        }
        _isDamaged = true;
        var text = File.ReadAllText(path);
        UserFolder.WriteFile(path + ".damaged", text);
        var values = _ReadCopy(path) ?? new JsonObject(_Entry().Matches(text).DistinctBy(entry => entry.Groups["name"].Value)
            .Select(entry => KeyValuePair.Create(entry.Groups["name"].Value, JsonNode.Parse(entry.Groups["value"].Value))));
        UserFolder.WriteFile(path, values.ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
        return values;
    }

    static JsonObject? _ReadCopy(string path)
    {
        try
        {
            return _Read(path + ".copy") is { Count: > 0 } values ? values : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    static void _KeepCopy(string path)
    {
        var text = File.ReadAllText(path);
        if (!File.Exists(path + ".copy") || File.ReadAllText(path + ".copy") != text) UserFolder.WriteFile(path + ".copy", text);
    }

    /// <summary>An entry of the file, as far as it is whole.</summary>
    [GeneratedRegex("""(?<name>(?<=")\w+)"\s*:\s*(?<value>"[^"\\\p{Cc}]*"|\d{1,15}(?=\s*[,}])|true|false)""")]
    private static partial Regex _Entry();

    static void _AddKeys(JsonObject values)
    {
        foreach (var (name, alphabet, length) in _randomKeys)
        {
            if (!values.ContainsKey(name)) values[name] = RandomNumberGenerator.GetString(alphabet, length);
        }
    }

    /// <exception cref="JsonException">The file can't be understood.</exception>
    static JsonObject _Read(string path)
    {
        if (!File.Exists(path) || File.ReadAllText(path) is not { } text || string.IsNullOrWhiteSpace(text)) return [];
        return JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false }) as JsonObject
            ?? throw new JsonException("It holds no JSON object.");
    }

    // The server may make the keys at the same moment. This runs once, before there is a game clock to wait on.
    static FileStream _WaitForTurn(string path)
    {
        for (var attempt = 0; ; attempt++)
        {
            try
            {
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (attempt < 100)
            {
                using var pause = new ManualResetEventSlim();
                pause.Wait(10);
            }
        }
    }
}
