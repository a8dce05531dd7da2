using System.Globalization;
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

    static LocalStore? _instance;

    readonly LocalFiles _files = new(Path.Combine(UserFolder.DataPath, "store"));
    readonly DelayedWrite _settingsWrite;
    readonly DelayedWrite _userDataWrite;

    public LocalStore()
    {
        _instance?.Flush(); // a late write of its settings would undo what is changed here
        _instance = this;
        _settingsWrite = new DelayedWrite(() => SetValue(SettingsKey, settings));
        _userDataWrite = new DelayedWrite(() => SetValue(UserKey + userId, userData));
        settings = GetValue(SettingsKey) ?? [];
    }

    public static LocalStore instance => _instance ?? new LocalStore();

    public JsonObject settings { get; }

    public string userId { get; private set; } = "";

    /// <summary>The player's data, or null until somebody is signed in.</summary>
    public JsonObject? userData { get; private set; }

    /// <summary>The object that is stored with a key, or null.</summary>
    public JsonObject? GetValue(string key)
    {
        var text = _files.Read(key);
        if (__Config.IS_DEV_BUILD) Util.Log($"LocalStore reads {LocalFiles.NameOf(key)}: {text?.Length ?? 0} characters");
        if (string.IsNullOrEmpty(text)) return null;
        try
        {
            if (JsonNode.Parse(text) is JsonObject value) return value;
        }
        catch (JsonException)
        {
            // the line below tells it
        }
        Util.LogError($"The stored value {LocalFiles.NameOf(key)} is damaged and counts as none");
        return null;
    }

    /// <summary>Stores an object at once; null removes the key.</summary>
    public void SetValue(string key, JsonObject? value)
    {
        var text = value?.ToJsonString() ?? "";
        if (__Config.IS_DEV_BUILD) Util.Log($"LocalStore writes {LocalFiles.NameOf(key)}: {text.Length} characters");
        _files.Write(key, text);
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

    /// <summary>Opens the data of the player who has signed in.</summary>
    public void LoadUserLocalData(string id)
    {
        if (userData != null && userId == id) return;
        _userDataWrite.Finish();
        userId = id;
        userData = GetValue(UserKey + id) ?? [];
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
        _settingsWrite.Finish();
        _userDataWrite.Finish();
        _files.Flush();
    }

    static string? _GetText(JsonObject fields, string key, string? def) =>
        fields[key] is { } value && value.GetValueKind() == JsonValueKind.String ? value.GetValue<string>() : def;

    static double _ToDouble(JsonNode number) => double.Parse(number.ToJsonString(), CultureInfo.InvariantCulture);

    void _SetSetting(string key, JsonNode? value, bool deferredCommit)
    {
        settings[key] = value;
        if (deferredCommit) _settingsWrite.Start();
        else _settingsWrite.WriteNow();
    }

    void _SetUserData(string key, JsonNode? value, bool deferredCommit)
    {
        if (userData == null) return;
        userData[key] = value;
        // a write that waits already takes this change along
        if (deferredCommit || _userDataWrite.IsPending) _userDataWrite.Start();
        else _userDataWrite.WriteNow();
    }
}
