using System.Text.Json;

namespace Quillmoor.Foundation.Content;

/// <summary>The content files that this computer has fetched, with a list of them that outlives the game.</summary>
sealed class ContentCache(string folder)
{
    const string ManifestName = "manifest.json";
    const double RetryPause = 0.1;
    const int MostTries = 50;

    readonly string _filesFolder = Path.GetFullPath(Path.Combine(folder, "cache")) + Path.DirectorySeparatorChar;
    readonly HashSet<string> _writeInProgress = [];
    readonly SemaphoreSlim _saving = new(1);
    readonly CancellationToken _life = MainSteps.Life;
    JsonObject _manifest = [];
    string? _savedManifest;

    /// <summary>Reads the list of files. Without one, or with a damaged one, all files are fetched again.</summary>
    public void Load()
    {
        _manifest = [];
        _savedManifest = null;
        if (ReadFileString(ManifestName) is not { } text) return;
        try
        {
            _manifest = JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false }) as JsonObject ?? [];
            _savedManifest = text.TrimEnd();
        }
        catch (JsonException)
        {
            Util.LogError("The list of fetched files is damaged: they will be fetched again");
        }
    }

    public bool Lists(string path) => (_manifest["cache"] as JsonObject)?.ContainsKey(path) == true;

    /// <summary>True when the file is listed and still there.</summary>
    public bool Holds(string path) => Lists(path) && _Place(path) is { } place && File.Exists(place);

    /// <summary>False when the file is damaged: the game would wait for it for ever.</summary>
    public bool HoldsJson(string path)
    {
        try
        {
            return IsJson(File.ReadAllBytes(_Place(path)!));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    public static bool IsJson(ReadOnlySpan<byte> content)
    {
        try
        {
            var reader = new Utf8JsonReader(content);
            while (reader.Read())
            {
            }
            return true;
        }
        catch (JsonException)
        {
            return false;
        }
    }

    public string? GetAddress(string path) => _Place(path) is { } place ? new Uri(place).AbsoluteUri : null;

    /// <summary>The path under which a master file was fetched, or null.</summary>
    public string? MasterFile(string name) => _manifest["master_index"].Text(name);

    /// <summary>Those of before go: each week brings a catalogue of another name.</summary>
    public void SetMasterFiles(IReadOnlyList<(string Name, string Path)> files)
    {
        var former = (_manifest["master_index"] as JsonObject ?? []).Select(file => file.Value?.ToString()).OfType<string>();
        foreach (var path in former.Except(files.Select(file => file.Path)).Where(Remove)) _Delete(path);
        _manifest["master_index"] = new JsonObject(files.Select(file => KeyValuePair.Create(file.Name, (JsonNode?)file.Path)));
    }

    public void SetBootstrapFile(string path) => _manifest["bootstrap_file"] = path;

    /// <summary>False for a path that leads out of the cache; no such file is fetched.</summary>
    public bool Accepts(string path)
    {
        if (_Place(path) != null) return true;
        Util.LogError($"This path leads out of the cache: {path}");
        return false;
    }

    /// <summary>Stores a file and lists it.</summary>
    /// <exception cref="IOException">The disk is full or can't be written.</exception>
    public async Task Add(string path, byte[] content)
    {
        var place = _Place(path) ?? throw new IOException("The path leads out of the cache.");
        await Task.Run(() =>
        {
            UserFolder.Create(Path.GetDirectoryName(place)!);
            UserFolder.WriteFile(place, content);
        });
        _life.ThrowIfCancellationRequested();
        _manifest.Section("cache")[path] = 1;
        await Save();
    }

    /// <summary>Forgets a file that turned out to be damaged. False when it was no file of the cache.</summary>
    public bool Remove(string path)
    {
        if (!Lists(path)) return false;
        ((JsonObject)_manifest["cache"]!).Remove(path);
        return true;
    }

    /// <summary>
    /// Writes the list of files if it has changed, after another save has ended. While another program holds it, this tries again
    /// for some seconds.
    /// </summary>
    /// <exception cref="IOException">The disk is full or can't be written.</exception>
    public async Task Save()
    {
        await _saving.WaitAsync(_life);
        try
        {
            for (var i = 0; i < MostTries; i++)
            {
                var text = _manifest.ToJsonString();
                if (text == _savedManifest) return;
                if (await WriteFileString(ManifestName, text))
                {
                    _savedManifest = text;
                    return;
                }
                Util.LogWarning("The list of fetched files is busy");
                await GameClock.Main.Real.Wait(RetryPause, _life);
            }
            throw new IOException("The list of fetched files can't be replaced.");
        }
        finally
        {
            _saving.Release();
        }
    }

    /// <summary>The text of a file in the player's folder, or null.</summary>
    public string? ReadFileString(string relativePath)
    {
        try
        {
            return File.ReadAllText(Path.Combine(folder, relativePath));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (e is not (FileNotFoundException or DirectoryNotFoundException)) Util.LogError($"{relativePath} can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Replaces a file in the player's folder. It gives false when the file is in use.</summary>
    /// <exception cref="IOException">The disk is full or can't be written.</exception>
    public async Task<bool> WriteFileString(string relativePath, string text)
    {
        var place = Path.Combine(folder, relativePath);
        if (!_writeInProgress.Add(place)) return false;
        try
        {
            var isReplaced = await Task.Run(() => _TryReplace(place, text + "\n"));
            _life.ThrowIfCancellationRequested();
            return isReplaced;
        }
        finally
        {
            _writeInProgress.Remove(place);
        }
    }

    public void Clear()
    {
        _manifest = [];
        _savedManifest = null;
        File.Delete(Path.Combine(folder, ManifestName));
        if (Directory.Exists(_filesFolder)) Directory.Delete(_filesFolder, recursive: true);
        Util.Log($"Deleted {_filesFolder}");
    }

    void _Delete(string path)
    {
        try
        {
            File.Delete(_Place(path)!);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Util.LogWarning($"{path} stays: {e.Message}");
        }
    }

    static bool _TryReplace(string place, string text)
    {
        UserFolder.Create(Path.GetDirectoryName(place)!);
        var draft = UserFolder.WriteDraft(place, text);
        try
        {
            File.Move(draft, place, overwrite: true);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            File.Delete(draft);
            Util.LogWarning($"{Path.GetFileName(place)} could not be replaced");
            return false;
        }
    }

    /// <summary>Where a file lies; null for a path that leads out of the cache.</summary>
    string? _Place(string path)
    {
        var place = Path.GetFullPath(Path.Combine(_filesFolder, path));
        return place.StartsWith(_filesFolder, StringComparison.Ordinal) && place.Length > _filesFolder.Length ? place : null;
    }
}
