namespace Quillmoor.Sound;

/// <summary>The sounds that come with the game. A file's name without its ending is the name of its clip.</summary>
public sealed class SoundCollections
{
    const int MaxKeptBytes = 500_000;

    readonly Dictionary<string, FileInfo> _files = [];
    readonly Dictionary<string, Task<AudioClip?>> _clips = [];

    public SoundCollections(string folder)
    {
        foreach (var file in new DirectoryInfo(folder).EnumerateFiles())
        {
            var name = Path.GetFileNameWithoutExtension(file.Name);
            if (!_files.TryAdd(name, file)) Util.LogError($"Sound name already exists in index: {name}");
        }
    }

    /// <summary>The names of all clips.</summary>
    public IEnumerable<string> Names => _files.Keys;

    /// <summary>Reads a clip off the UI thread. Music is read anew each time, as it takes much memory.</summary>
    /// <returns>Null for an unknown name; the task's result is null for a damaged file.</returns>
    public Task<AudioClip?>? GetClip(string name)
    {
        if (_clips.TryGetValue(name, out var known)) return known;
        if (!_files.TryGetValue(name, out var file)) return null;
        var clip = Task.Run(() => _Read(name, file));
        if (file.Length <= MaxKeptBytes && file.Extension == ".wav") _clips[name] = clip;
        return clip;
    }

    static AudioClip? _Read(string name, FileInfo file)
    {
        try
        {
            return AudioClip.Decode(File.ReadAllBytes(file.FullName), name);
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Util.LogError($"The sound {name} can't be read: {e.Message}");
            return null;
        }
    }
}
