namespace Quillmoor.Foundation.Content;

/// <summary>
/// Keeps the game's content files up to date: the first step of every start. It also blocks builds that are too old,
/// and tells the others where each file lies.
/// </summary>
public sealed partial class UpdateManager
{
    static UpdateManager? _instance;

    readonly Dictionary<string, string> _packedMasterFiles = [];
    readonly HashSet<string> _packedMediaFiles = [];
    JsonObject? _bootstrapData;
    bool _active;

    public UpdateManager() => _instance = this;

    public static UpdateManager instance => _instance ?? new UpdateManager();

    /// <summary>Learns what came with the game and what has been fetched before. In the web, nothing has.</summary>
    public void Init()
    {
        if (__Config.platform == "web") return;
        _active = true;
        foreach (var file in AppBuildInfo.MASTER_FILES) _packedMasterFiles[file["name"]] = file["url"];
        _packedMediaFiles.UnionWith(AppBuildInfo.PACKED_MEDIA);
        _cache.Load();
    }

    /// <summary>Fetches what is new and calls back when the game can go on.</summary>
    public void CheckUpdates(Action callback)
    {
        var isChecked = __Config.platform == "web" ? __Config.MODE == ConfigModes.Live : __Config.MODE != ConfigModes.Local;
        if (isChecked) MainSteps.Run(_ => _CheckUpdates(callback));
        else callback();
    }

    /// <summary>True when the file has been fetched and is still there.</summary>
    public bool IsFileCached(string path) => _active && !__Config.IS_PRELOADER_DISABLED && _cache.Holds(path);

    /// <summary>The address of a fetched file, or null.</summary>
    public string? GetFileCachedPath(string path) => _active && _cache.Lists(path) ? _cache.GetAddress(path) : null;

    public bool IsMasterFileCached(string name) => _active && _cache.MasterFile(name) is { } path && IsFileCached(path);

    public string? GetMasterFileCachedPath(string name) => _cache.MasterFile(name) is { } path ? GetFileCachedPath(path) : null;

    public bool IsMasterFilePackaged(string name) => _active && _packedMasterFiles.ContainsKey(name);

    public string? GetMasterFilePathFromStreamingAssets(string name) =>
        _packedMasterFiles.TryGetValue(name, out var path) ? _PackedAddress(path) : null;

    /// <summary>True when the file came with the game.</summary>
    public bool IsMediaFilePackaged(string path) => _active && _packedMediaFiles.Contains(path);

    public string? GetFileStreamingAssetsPath(string path) => IsMediaFilePackaged(path) ? _PackedAddress(path) : null;

    public string? GetMasterFilePathFromBootstrapData(string name) =>
        _MasterFiles().Where(file => file.Name == name).Select(file => file.Path).FirstOrDefault();

    static string _PackedAddress(string path) =>
        new Uri(Path.Combine(AppContext.BaseDirectory, "Build", "packed_media", path)).AbsoluteUri;

    IEnumerable<(string Name, string Path)> _MasterFiles()
    {
        foreach (var file in _bootstrapData?["master_files"] as JsonArray ?? [])
        {
            if (file.Text("name") is { } name && file.Text("url") is { } path) yield return (name, path);
        }
    }
}
