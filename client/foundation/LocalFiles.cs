using System.Security.Cryptography;
using System.Text;

namespace Quillmoor.Foundation;

/// <summary>
/// Small texts by key in the player's folder, each in a file of its own. They are written in the background, in order;
/// what waits to be written is read from memory.
/// </summary>
sealed class LocalFiles(string folder)
{
    readonly Lock _lock = new();
    readonly Dictionary<string, string> _unwritten = [];
    Task _writing = Task.CompletedTask;

    /// <summary>What a key is called in the folder and in the log. A key with a login in it, which is secret and can be long, is cut and numbered.</summary>
    public static string NameOf(string key) => key.Split(':') is [var start, _, ..]
        ? $"{Uri.EscapeDataString(start)}-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(key)))}"
        : Uri.EscapeDataString(key);

    /// <summary>The stored text, or null.</summary>
    public string? Read(string key)
    {
        lock (_lock)
        {
            if (_unwritten.TryGetValue(key, out var text)) return text;
        }
        try
        {
            return UserProtection.Unlock(File.ReadAllText(_Path(key)));
        }
        catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Util.LogError($"The stored value {NameOf(key)} can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Stores a text; an empty one removes the key.</summary>
    public void Write(string key, string text)
    {
        lock (_lock)
        {
            _unwritten[key] = text;
            _writing = _writing.ContinueWith(_ => _WriteNewest(key), TaskScheduler.Default);
        }
    }

    /// <summary>Returns when all is on the disk.</summary>
    public void Flush()
    {
        Task writing;
        lock (_lock) writing = _writing;
        writing.Wait();
    }

    string _Path(string key) => Path.Combine(folder, NameOf(key) + ".json");

    void _WriteNewest(string key)
    {
        string? text;
        lock (_lock)
        {
            if (!_unwritten.TryGetValue(key, out text)) return;
        }
        try
        {
            UserFolder.Create(folder);
            if (text.Length > 0) UserFolder.WriteFile(_Path(key), UserProtection.Lock(text));
            else File.Delete(_Path(key));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Util.LogError($"The value {NameOf(key)} could not be stored, the old one stays: {e.Message}");
        }
        lock (_lock)
        {
            if (ReferenceEquals(_unwritten.GetValueOrDefault(key), text)) _unwritten.Remove(key);
        }
    }
}
