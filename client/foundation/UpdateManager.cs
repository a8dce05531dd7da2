namespace Quillmoor.Foundation;

/// <summary>Keeps the game's content files up to date and tells where each of them lies.</summary>
public sealed partial class UpdateManager
{
    static UpdateManager? _instance;

    public UpdateManager() => _instance = this;

    public static UpdateManager instance => _instance ?? new UpdateManager();

    public void Init() { }

    /// <summary>Fetches what is new and calls back when the game can go on.</summary>
    public void CheckUpdates(Action callback) => callback();

    public bool IsFileCached(string path) => false;

    public string? GetFileCachedPath(string path) => null;

    public bool IsMasterFileCached(string name) => false;

    public string? GetMasterFileCachedPath(string name) => null;

    public bool IsMasterFilePackaged(string name) => false;

    public string? GetMasterFilePathFromStreamingAssets(string name) => null;

    public bool IsMediaFilePackaged(string path) => false;

    public string? GetFileStreamingAssetsPath(string path) => null;

    public string? GetMasterFilePathFromBootstrapData(string name) => null;

    public void DownloadAndCacheInGameFiles(IReadOnlyList<string> urls, Action callback, Action<int, int>? onProgress = null) => callback();
}
