namespace Quillmoor.Tests;

/// <summary>Lets the game and the server that a test starts use certain keys, until it is disposed.</summary>
sealed class GameKeys : IDisposable
{
    readonly (string Name, string? Before)[] _before;

    public GameKeys(string signing, string? deviceLogin = null)
    {
        (string Name, string? Key)[] keys = [("QUILLMOOR_SIGNING_KEY", signing), ("QUILLMOOR_DEVICE_LOGIN_KEY", deviceLogin)];
        _before = [.. keys.Select(key => (key.Name, Environment.GetEnvironmentVariable(key.Name)))];
        foreach (var (name, key) in keys) Environment.SetEnvironmentVariable(name, key);
    }

    public void Dispose()
    {
        foreach (var (name, key) in _before) Environment.SetEnvironmentVariable(name, key);
    }
}
