namespace Quillmoor.Foundation;

/// <summary>Texts that outlive a window but not the game, like the draft of a comment.</summary>
public sealed class SessionStore
{
    static SessionStore? _instance;

    public SessionStore() => _instance = this;

    public static SessionStore instance => _instance ?? new SessionStore();

    public static JsonObject SessionData { get; } = [];

    public void SaveData(string? key, string text)
    {
        if (!string.IsNullOrEmpty(key)) SessionData[key] = text;
    }

    public string GetData(string? key) =>
        !string.IsNullOrEmpty(key) && SessionData[key] is JsonValue text ? text.GetValue<string>() : "";

    public void ClearData(string? key)
    {
        if (!string.IsNullOrEmpty(key)) SessionData.Remove(key);
    }
}
