namespace Quillmoor.Foundation.Content;

partial class UpdateManager
{
    const double ProgressPause = 0.1;

    readonly CancellationToken _life = MainSteps.Life;
    readonly ContentCache _cache = new(UserFolder.DataPath);
    readonly Dictionary<string, Task<byte[]?>> _activeRequests = [];
    readonly Dictionary<string, Task<bool>> _filesOnTheirWay = [];

    /// <summary>Fetches files that a part of the game is about to need. What can't be fetched or stored is passed over.</summary>
    /// <param name="urls">Their addresses.</param>
    /// <param name="callback">Called at the end.</param>
    /// <param name="onProgress">Called with the number of files that are done and that of all.</param>
    public void DownloadAndCacheInGameFiles(IEnumerable<string> urls, Action callback, Action<int, int>? onProgress = null)
    {
        string[] paths = [.. urls.Select(Assets.GetFileNameFromUrl).Where(_IsMissing)];
        if (paths.Length == 0) callback();
        else MainSteps.Run(_ => _DownloadInGame(paths, callback, onProgress));
    }

    /// <summary>Forgets all fetched files and starts the game again.</summary>
    public static void ClearApplicationCache()
    {
        try
        {
            instance._cache.Clear();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Util.LogError($"Not all fetched files could be deleted: {e.Message}");
        }
        Assets.ClearIOResponseCache();
        Util.ReloadApplication();
    }

    /// <summary>Forgets a fetched file that turned out to be damaged; it is fetched again. False when there was none.</summary>
    public bool ForgetFile(string path)
    {
        if (!_cache.Remove(path)) return false;
        Util.LogWarning($"The copy of {path} is damaged and is fetched again");
        MainSteps.Run(_ => _Try(_cache.Save));
        return true;
    }

    /// <inheritdoc cref="ForgetFile"/>
    public bool ForgetMasterFile(string name) => _cache.MasterFile(name) is { } path && ForgetFile(path);

    /// <summary>The text of a file in the player's folder, or null.</summary>
    public string? ReadFileString(string relativePath) => _cache.ReadFileString(relativePath);

    /// <summary>Replaces a file in the player's folder. It gives false when the file is in use.</summary>
    /// <exception cref="IOException">The disk is full or can't be written.</exception>
    public Task<bool> WriteFileString(string relativePath, string text) => _cache.WriteFileString(relativePath, text);

    /// <summary>Runs something that writes. When the disk refuses it, the player is told, and the result is false.</summary>
    static async Task<bool> _SaveOrAsk(Func<Task> save)
    {
        if (await _Try(save)) return true;
        var reason = RichText.Escape(UserFolder.FindRefusal(UserFolder.DataPath) ?? "");
        MainSteps.Run(async _ =>
        {
            var tryAgain = Term("confirm/try_again_text");
            string[] answers = Util.CanEmailDev ? [Term("confirm/contact_devs"), tryAgain] : [tryAgain];
            var message = $"{Term("confirm/error_disk_space")}\n{reason}".TrimEnd();
            var answer = await UIController.Choose(Term("confirm/disk_error"), message, answers, canClose: false);
            if (Util.CanEmailDev && answer == 0) Util.EmailDev("DiskError");
            Util.ReloadApplication();
        });
        return false;
    }

    static void _ShowProgress(double progress)
    {
        SplashScreenCtrl.instance?.SetDownloadProgress(progress);
        LoadingWindowCtrl.instance?.SetDownloadProgress(progress);
    }

    async Task<bool> _DownloadList(string[] paths, string title, bool areJson = false)
    {
        foreach (var (i, path) in paths.Index())
        {
            SplashScreenCtrl.instance?.SetTitle($"{title} {i + 1}/{paths.Length}");
            var content = await _Download(_ContentAddress(path), skipErrors: false, isJson: areJson);
            if (!await _SaveOrAsk(() => _cache.Add(path, content!))) return false;
        }
        return true;
    }

    async Task _DownloadInGame(string[] paths, Action callback, Action<int, int>? onProgress)
    {
        onProgress?.Invoke(0, paths.Length);
        var next = _Bring(paths[0]);
        for (var i = 0; i < paths.Length; i++)
        {
            var file = next;
            if (i + 1 < paths.Length) next = _Bring(paths[i + 1]);
            if (!await file) break;
            onProgress?.Invoke(i + 1, paths.Length);
        }
        _life.ThrowIfCancellationRequested(); // the disk may have refused a file of a game that has ended meanwhile
        callback();
    }

    /// <summary>Fetches and stores a file once for all who need it, also for those who come before it is stored.</summary>
    /// <returns>False when the disk takes no more.</returns>
    async Task<bool> _Bring(string path)
    {
        if (_cache.Lists(path)) return true;
        if (_filesOnTheirWay.TryGetValue(path, out var file)) return await file;
        file = _filesOnTheirWay[path] = Store();
        try
        {
            return await file;
        }
        finally
        {
            _filesOnTheirWay.Remove(path);
        }

        async Task<bool> Store()
        {
            var content = await _Download(_ContentAddress(path), skipErrors: true);
            return content is null || await _Try(() => _cache.Add(path, content));
        }
    }

    /// <summary>Runs something that writes. A refusal of the disk is only logged.</summary>
    static async Task<bool> _Try(Func<Task> save)
    {
        try
        {
            await save();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Util.LogError($"A fetched file could not be stored: {e.Message}");
            return false;
        }
    }

    /// <summary>Fetches a file once for all who want it at the same time.</summary>
    /// <param name="url">Its address.</param>
    /// <param name="skipErrors">True to give null after a failure; false to ask the player until it works. The first call decides.</param>
    /// <param name="isJson">True when anything else than JSON is a failure, such as the page of a network that wants a sign-in.</param>
    async Task<byte[]?> _Download(string url, bool skipErrors, bool isJson = false)
    {
        if (_activeRequests.TryGetValue(url, out var active)) return await active;
        var download = _activeRequests[url] = _Fetch(url, skipErrors, isJson);
        try
        {
            return await download;
        }
        finally
        {
            _activeRequests.Remove(url);
        }
    }

    async Task<byte[]?> _Fetch(string url, bool skipErrors, bool isJson)
    {
        while (true)
        {
            var transfer = new HttpTransfer(url, null, null, isLong: true);
            MainSteps.Run(life => _FollowProgress(transfer, life));
            await Task.Run(transfer.RunAsync);
            _life.ThrowIfCancellationRequested();
            var error = transfer.Error ?? (isJson && !ContentCache.IsJson(transfer.Data) ? "json" : null);
            if (error == null) return transfer.Data;
            if (skipErrors) return null;
            await UIController.Choose("", Term("confirm/error_downloading") + error, [Term("confirm/retry_text")], canClose: false);
        }
    }

    // a file that is there at once moves no bar
    static async Task _FollowProgress(HttpTransfer transfer, CancellationToken life)
    {
        while (true)
        {
            await GameClock.Main.Real.Wait(ProgressPause, life);
            if (transfer.IsDone) return;
            _ShowProgress(transfer.DownloadProgress);
        }
    }
}
