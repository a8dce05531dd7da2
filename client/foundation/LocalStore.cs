using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Quillmoor.Foundation;

/// <summary>
/// What the game keeps on this device: single values, the settings of the device and the data of the player who is signed in.
/// Changes of the last two may wait two seconds, so that many of them cost one write.
/// </summary>
public sealed class LocalStore
{
    const string SettingsKey = "__settings";
    const string UserKey = "__user_";

    // two fields of one name would only be noticed when somebody looks for it
    static readonly JsonDocumentOptions _strict = new() { AllowDuplicateProperties = false };
    static LocalStore? _instance;

    readonly LocalFiles _files;
    readonly StoredFields _settings;
    StoredFields? _userData;

    public LocalStore()
    {
        _instance?.Flush(); // a late write of its settings would undo what is changed here
        var folder = Path.Combine(UserFolder.DataPath, "store");
        _files = _instance?._files is { } files && files.Folder == folder ? files : new(folder); // some may still wait for the disk
        _instance = this;
        _settings = new StoredFields(this, SettingsKey);
    }

    public static LocalStore instance => _instance ?? new LocalStore();

    /// <summary>Called on the UI thread when the disk begins to refuse what is to be stored.</summary>
    public static Action? WriteRefused
    {
        get => LocalFiles.WriteRefused;
        set => LocalFiles.WriteRefused = value;
    }

    public JsonObject settings => _settings.Values;

    public string userId { get; private set; } = "";

    /// <summary>The player's data, or null until somebody is signed in.</summary>
    public JsonObject? userData => _userData?.Values;

    /// <summary>The object that is stored with a key, or null.</summary>
    /// <param name="key">Its key.</param>
    /// <param name="acceptsRest">True to get of a damaged object what can still be read; otherwise it counts as none.</param>
    public JsonObject? GetValue(string key, bool acceptsRest = false)
    {
        var text = _files.Read(key);
        if (__Config.IS_DEV_BUILD) Util.Log($"LocalStore reads {LocalFiles.NameOf(key)}: {text?.Length ?? 0} characters");
        if (string.IsNullOrEmpty(text)) return null;
        try
        {
            if (JsonNode.Parse(text, documentOptions: _strict) is JsonObject value) return value;
        }
        catch (JsonException)
        {
            // the line below tells it
        }
        Util.LogError($"The stored value {LocalFiles.NameOf(key)} is damaged");
        return acceptsRest && _ReadBeginning(text) is { Count: > 0 } rest ? rest : null;
    }

    /// <summary>Stores an object at once; null removes the key.</summary>
    public void SetValue(string key, JsonObject? value)
    {
        var text = value?.ToJsonString() ?? "";
        if (__Config.IS_DEV_BUILD) Util.Log($"LocalStore writes {LocalFiles.NameOf(key)}: {text.Length} characters");
        _files.Write(key, text);
    }

    /// <summary>
    /// Stores what must not be lost, such as a receipt, and returns when it is on the disk; false when the disk refuses it.
    /// </summary>
    public bool TryKeep(string key, JsonObject? value)
    {
        SetValue(key, value);
        _files.Flush();
        return !_files.IsWaiting(key);
    }

    /// <param name="key">The name of the setting.</param>
    /// <param name="text">Its new value.</param>
    /// <param name="deferredCommit">True to let the write wait for others.</param>
    public void SetLocalSetting(string key, string? text, bool deferredCommit) => _SetSetting(key, text, deferredCommit);

    /// <inheritdoc cref="SetLocalSetting(string, string?, bool)"/>
    public void SetLocalSetting(string key, double text, bool deferredCommit) => _SetSetting(key, text, deferredCommit);

    public string? GetLocalSetting(string key, string? def) => _GetText(settings, key, def);

    public double GetLocalSetting(string key, double def) =>
        !settings.ContainsKey(key) ? def
        : settings[key] is { } value && value.GetValueKind() == JsonValueKind.Number ? _ToDouble(value)
        : 0;

    /// <summary>Learns which settings another game on the same data has changed.</summary>
    public void RefreshSettings() => _settings.Refresh();

    /// <summary>Opens the data of the player who has signed in.</summary>
    public void LoadUserLocalData(string id)
    {
        if (_userData != null && userId == id) return;
        _userData?.Finish();
        userId = id;
        _userData = new StoredFields(this, UserKey + id);
    }

    /// <inheritdoc cref="SetLocalSetting(string, string?, bool)"/>
    public void SetUserData(string key, string? text, bool deferredCommit) => _SetUserData(key, text, deferredCommit);

    /// <inheritdoc cref="SetLocalSetting(string, string?, bool)"/>
    public void SetUserData(string key, long text, bool deferredCommit) => _SetUserData(key, text, deferredCommit);

    public string? GetUserData(string key, string? def) => userData == null ? def : _GetText(userData, key, def);

    public long GetUserData(string key, long def) =>
        userData == null || !userData.ContainsKey(key) ? def
        : userData[key] is { } value && value.GetValueKind() == JsonValueKind.Number ? Util.GetLong(userData, [key])
        : 0;

    public long IncrCounter(string key, long delta)
    {
        var sum = GetCounter(key) + delta;
        SetUserData(key, sum.ToString(CultureInfo.InvariantCulture), true);
        return sum;
    }

    public long GetCounter(string key) =>
        long.TryParse(GetUserData(key, ""), NumberStyles.Integer, CultureInfo.InvariantCulture, out var count) ? count : 0;

    public void ResetCounter(string key) => SetUserData(key, "", true);

    /// <summary>Stores all that still waits and returns when it is on the disk, before the game ends or starts again.</summary>
    public void Flush()
    {
        _settings.Finish();
        _userData?.Finish();
        _files.Flush();
    }

    /// <summary>The members of an object up to the first one that is damaged.</summary>
    static JsonObject _ReadBeginning(string text)
    {
        var members = new JsonObject();
        var reader = new Utf8JsonReader(Encoding.UTF8.GetBytes(text), isFinalBlock: false, default);
        try
        {
            reader.Read();
            while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
            {
                var name = reader.GetString()!;
                if (!JsonElement.TryParseValue(ref reader, out var value)) break;
                members[name] = JsonNode.Parse(value.Value.GetRawText());
            }
        }
        catch (JsonException)
        {
            // the rest is lost
        }
        return members;
    }

    static string? _GetText(JsonObject fields, string key, string? def) =>
        fields[key] is { } value && value.GetValueKind() == JsonValueKind.String ? value.GetValue<string>() : def;

    static double _ToDouble(JsonNode number) => double.Parse(number.ToJsonString(), CultureInfo.InvariantCulture);

    void _SetSetting(string key, JsonNode? value, bool deferredCommit) => _settings.Set(key, value, canWait: deferredCommit);

    // a write that waits already takes the change along
    void _SetUserData(string key, JsonNode? value, bool deferredCommit) =>
        _userData?.Set(key, value, canWait: deferredCommit || _userData.IsWritePending);
}
