using System.Security.Cryptography;
using System.Text;
using Avalonia.Threading;

namespace Quillmoor.Foundation;

/// <summary>
/// Small texts by key in the player's folder, each in a file of its own. They are written in the background; what waits
/// to be written is read from memory. What the disk refuses goes on waiting: each later write tries it again.
/// </summary>
sealed class LocalFiles(string folder)
{
    readonly Lock _lock = new();
    readonly Dictionary<string, string> _unwritten = [];
    Task _writing = Task.CompletedTask;
    bool _isRefused;

    /// <summary>Called on the UI thread when the disk begins to refuse.</summary>
    public static Action? WriteRefused { get; set; }

    public string Folder => folder;

    /// <summary>
    /// What a key is called in the folder and in the log. A key with a login in it, which is secret and can be long, is cut and
    /// numbered.
    /// </summary>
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
        lock (_lock) _unwritten[key] = text;
        _StartWriting();
    }

    /// <summary>Returns when all is on the disk, or when the disk has refused it once more.</summary>
    public void Flush() => _StartWriting().Wait();

    /// <summary>True while a text has not reached the disk.</summary>
    public bool IsWaiting(string key)
    {
        lock (_lock) return _unwritten.ContainsKey(key);
    }

    string _Path(string key) => Path.Combine(folder, NameOf(key) + ".json");

    Task _StartWriting()
    {
        lock (_lock) return _writing = _writing.ContinueWith(_ => _WriteAll(), TaskScheduler.Default);
    }

    void _WriteAll()
    {
        KeyValuePair<string, string>[] waiting;
        lock (_lock) waiting = [.. _unwritten];
        if (waiting.Length == 0) return;

        var wasRefused = _isRefused;
        _isRefused = false;
        foreach (var (key, text) in waiting) _Store(key, text);
        if (_isRefused && !wasRefused) Dispatcher.UIThread.Post(() => WriteRefused?.Invoke());
    }

    void _Store(string key, string text)
    {
        try
        {
            UserFolder.Create(folder);
            if (text.Length > 0) UserFolder.WriteFile(_Path(key), UserProtection.Lock(text));
            else File.Delete(_Path(key));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Util.LogError($"The value {NameOf(key)} could not be stored, the old one stays: {e.Message}");
            _isRefused = true;
            return;
        }
        lock (_lock)
        {
            if (ReferenceEquals(_unwritten.GetValueOrDefault(key), text)) _unwritten.Remove(key);
        }
    }
}
