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
    static readonly (string Name, string Alphabet)[] _randomKeys =
        [("signingKey", Letters), ("deviceLoginKey", Letters + "0123456789")];

    static readonly Lock _lock = new();
    static JsonObject? _values;
    static bool _isDamaged;

    /// <summary>The file with the settings.</summary>
    public static string FilePath =>
        Environment.GetEnvironmentVariable("QUILLMOOR_DEPLOYMENT") is { Length: > 0 } path
            ? Path.GetFullPath(path)
            : Path.Combine(UserFolder.PlatformPath, "deployment.json");

    /// <summary>True when the file can't be understood. The game can't start then: it may name another server, or hold its key.</summary>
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
            values = _Read(path);
            if (_randomKeys.All(key => values.ContainsKey(key.Name))) return values;
            UserFolder.Create(Path.GetDirectoryName(path)!);
            using var turn = _WaitForTurn(path + ".lock");
            values = _Read(path);
            _AddKeys(values);
            UserFolder.WriteFile(path, values.ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
        }
        catch (JsonException e)
        {
            // an error for the person who wrote it: never replace it by new keys
            _isDamaged = true;
            Util.LogError($"{path} is damaged: {e.Message}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            _AddKeys(values); // for this time only
            Util.LogError($"The deployment settings can't be read or stored: {e.Message}");
        }
        return values;
    }

    static void _AddKeys(JsonObject values)
    {
        foreach (var (name, alphabet) in _randomKeys)
        {
            if (!values.ContainsKey(name)) values[name] = RandomNumberGenerator.GetString(alphabet, 50);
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
