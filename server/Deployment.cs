using System.Security.Cryptography;
using System.Text.Json;

namespace Quillmoor.Server;

/// <summary>
/// What this installation decides for itself. Each entry of the settings file can be overridden by an
/// environment variable, as QUILLMOOR_SIGNING_KEY for signingKey.
/// </summary>
public sealed class Deployment
{
    const string Letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    static readonly (string Name, string Letters, int Length)[] _keys =
        [("signingKey", Letters, 50), ("deviceLoginKey", Letters + "0123456789", 50), ("bundleKey", Letters + "0123456789", 16)];
    readonly JsonObject _settings;

    Deployment(JsonObject settings) => _settings = settings;

    /// <summary>Signs the requests of the game.</summary>
    public string SigningKey => Get("signingKey");

    /// <summary>Signs the device keys of guests.</summary>
    public string DeviceLoginKey => Get("deviceLoginKey");

    /// <summary>Enciphers the packages of content that the game downloads; without it they go as they are.</summary>
    public string BundleKey => Get("bundleKey");

    /// <summary>Where the server keeps its data.</summary>
    public static string DataFolder =>
        Environment.GetEnvironmentVariable("QUILLMOOR_SERVER_DATA") is { Length: > 0 } folder ? folder : Path.Combine(Folder, "server");

    static string Folder => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Quillmoor");

    /// <summary>Other values for the game's settings, as "CSN=MOONLIGHT_SALE;FPOFR=100".</summary>
    public IEnumerable<KeyValuePair<string, string>> GameSettings => Get("gameSettings")
        .Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
        .Select(entry => entry.Split('=', 2) is [var key, var value]
            ? KeyValuePair.Create(key, value)
            : throw new InvalidDataException($"gameSettings: {entry} has no value."));

    /// <summary>An entry's value, or "" if it isn't set.</summary>
    public string Get(string name) =>
        Environment.GetEnvironmentVariable("QUILLMOOR_" + _UpperSnake(name))
        ?? (_settings[name] is JsonValue entry ? entry.ToString() : "");

    /// <summary>Reads the settings of this installation. Keys that nobody has made yet are made now.</summary>
    public static Deployment Load()
    {
        var named = Environment.GetEnvironmentVariable("QUILLMOOR_DEPLOYMENT");
        return Load(named is { Length: > 0 } ? named : Path.Combine(Folder, "deployment.json"));
    }

    internal static Deployment Load(string file)
    {
        var settings = _Read(file);
        if (!_keys.All(key => settings.ContainsKey(key.Name)))
        {
            // The game may be making the keys at the same moment: only one of them has the lock.
            PrivateFiles.CreateFolder(Path.GetDirectoryName(Path.GetFullPath(file))!);
            using var turn = _WaitForLock(file + ".lock");
            settings = _Read(file); // by now the other one may have made them
            foreach (var (name, letters, length) in _keys.Where(key => !settings.ContainsKey(key.Name)))
                settings[name] = RandomNumberGenerator.GetString(letters, length);
            PrivateFiles.Write(file + ".new", settings.ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
            File.Move(file + ".new", file, overwrite: true);
        }
        var deployment = new Deployment(settings);
        return deployment.SigningKey != "" && deployment.DeviceLoginKey != ""
            ? deployment
            : throw new InvalidDataException($"{file}: the signingKey or the deviceLoginKey is empty.");
    }

    static FileStream _WaitForLock(string file)
    {
        for (var attempt = 0; ; attempt++)
        {
            try
            {
                return new FileStream(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException) when (attempt < 100)
            {
                Thread.Sleep(10);
            }
        }
    }

    /// <summary>Settings that live only as long as the object, for tests.</summary>
    public static Deployment Of(params (string Name, string Value)[] entries) =>
        new(new JsonObject(entries.Select(entry => KeyValuePair.Create(entry.Name, (JsonNode?)entry.Value))));

    /// <summary>A file that can't be read is for its writer to mend; new keys would shut all players out.</summary>
    static JsonObject _Read(string file) =>
        !File.Exists(file) ? [] : Json.Object(File.ReadAllText(file)) ?? throw new InvalidDataException($"{file} is no valid JSON object.");

    static string _UpperSnake(string name) =>
        string.Concat(name.Select(letter => char.IsUpper(letter) ? "_" + letter : char.ToUpperInvariant(letter).ToString()));
}
