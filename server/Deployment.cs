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
    readonly JsonObject _settings;

    Deployment(JsonObject settings) => _settings = settings;

    /// <summary>Signs the requests of the game.</summary>
    public string SigningKey => Get("signingKey");

    /// <summary>Signs the device keys of guests.</summary>
    public string DeviceLoginKey => Get("deviceLoginKey");

    /// <summary>Where the server keeps its data.</summary>
    public static string DataFolder =>
        Environment.GetEnvironmentVariable("QUILLMOOR_SERVER_DATA") is { Length: > 0 } folder
            ? folder
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Quillmoor", "server");

    /// <summary>An entry's value, or "" if it isn't set.</summary>
    public string Get(string name) =>
        Environment.GetEnvironmentVariable("QUILLMOOR_" + UpperSnake(name)) is { Length: > 0 } value
            ? value
            : _settings[name] is JsonValue entry ? entry.ToString() : "";

    /// <summary>Reads the settings of this installation. Keys that nobody has made yet are made now.</summary>
    public static Deployment Load()
    {
        string file = Environment.GetEnvironmentVariable("QUILLMOOR_DEPLOYMENT") is { Length: > 0 } named
            ? named
            : Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Quillmoor", "deployment.json");
        return Load(file);
    }

    internal static Deployment Load(string file)
    {
        var deployment = new Deployment(Read(file));
        if (deployment.SigningKey != "" && deployment.DeviceLoginKey != "")
        {
            return deployment;
        }

        // The game may be making its keys at the same moment: whoever puts the file there first has made them.
        PrivateFiles.CreateFolder(Path.GetDirectoryName(Path.GetFullPath(file))!);
        JsonObject settings = Read(file);
        settings["signingKey"] ??= RandomNumberGenerator.GetString(Letters, 50);
        settings["deviceLoginKey"] ??= RandomNumberGenerator.GetString(Letters + "0123456789", 50);
        string written = file + "." + Environment.ProcessId;
        PrivateFiles.Write(written, settings.ToJsonString(new JsonSerializerOptions { WriteIndented = true }));
        try
        {
            File.Move(written, file, overwrite: deployment._settings.Count > 0);
        }
        catch (IOException) when (File.Exists(file))
        {
            File.Delete(written);
        }

        return new Deployment(Read(file));
    }

    /// <summary>Settings that live only as long as the object, for tests.</summary>
    public static Deployment Of(params (string Name, string Value)[] entries) =>
        new(new JsonObject(entries.Select(entry => KeyValuePair.Create(entry.Name, (JsonNode?)entry.Value))));

    static JsonObject Read(string file) =>
        File.Exists(file) ? JsonNode.Parse(File.ReadAllText(file)) as JsonObject ?? [] : [];

    static string UpperSnake(string name) =>
        string.Concat(name.Select(letter => char.IsUpper(letter) ? "_" + letter : char.ToUpperInvariant(letter).ToString()));
}
