namespace Quillmoor.Foundation.Content;

partial class UpdateManager
{
    const double RetryPause = 1;

    /// <summary>Fetches the lists of files, then what the game can't start without, then in the background all the rest.</summary>
    async Task _CheckUpdates(Action callback)
    {
        var bootstrapPath = await _FindBootstrapFile();
        _bootstrapData = await _FetchList(_ContentAddress(bootstrapPath + ".gz"), "bootstrap_file_response_error", _ => true);
        if (__Config.platform == "web")
        {
            callback();
            return;
        }

        if (!_PassVersionGate()) return;
        if (!await _UpdateMasterFiles()) return;
        callback();
        if (!await _UpdateMediaFiles()) return;
        _cache.SetBootstrapFile(bootstrapPath);
        await _SaveOrAsk(_cache.Save);
    }

    static string _ContentAddress(string path) => $"{__Config.mediaPath}/{path}";

    /// <summary>The bootloader file names the newest list of files for this kind of build.</summary>
    async Task<string> _FindBootstrapFile()
    {
        var key = "bootstrap_file" + __Config.buildTargetPostFix;
        var bootloader = await _FetchList(
            $"{__Config.bootloaderPath}/bootloader.json.gz?_rand={Random.Shared.Next(10_000_000)}",
            "bootloader_file_response_error", list => list.Text(key) is { Length: > 0 });
        return bootloader.Text(key)!;
    }

    /// <summary>Asks until a list comes that can be used.</summary>
    async Task<JsonObject> _FetchList(string url, string errorName, Func<JsonObject, bool> isUsable)
    {
        if (__Config.IS_FB_INSTANT) url = url.Replace(".gz", "");
        while (true)
        {
            if (await _FetchJson(url) is { } list && isUsable(list)) return list;
            _Track(errorName);
            await GameClock.Main.Real.Wait(RetryPause, _life);
        }
    }

    static Task<JsonObject?> _FetchJson(string url)
    {
        var reply = new TaskCompletionSource<JsonObject?>();
        IO.Request(url, null, response => reply.TrySetResult(response.json), new IORequestOptions
        {
            type = IORequestOptions.Type.JSON,
            waitTillSuccess = true,
        });
        return reply.Task;
    }

    /// <summary>False for a build that is too old to play.</summary>
    bool _PassVersionGate()
    {
        var name = _bootstrapData.Text("current_version", "");
        var isAllowed = __Config.versionCode >= _bootstrapData.Long("min_version_code", 0);
        if (!isAllowed) _ShowUpdateWindow(name, canCancel: false);
        else if (__Config.versionCode < _bootstrapData.Long("current_version_code", 0)) _ShowUpdateWindow(name, canCancel: true);
        return isAllowed;
    }

    static void _ShowUpdateWindow(string version, bool canCancel)
    {
        var details = new Dictionary<string, string?> { ["current_version"] = version, ["can_cancel"] = canCancel.ToString() };
        _Track($"update_window_show_cancancel_{(canCancel ? 1 : 0)}", details);
        // where no store is, the player takes along an address, or else what to look for
        var hasStore = Util.AppStoreUrl.Length > 0;
        var address = hasStore ? "" : DeploymentSettings.Get("downloadUrl");
        var copied = address.Length > 0 ? address : $"Quillmoor {version}";
        var message = Term("confirm/update_available");
        if (address.Length > 0) message += $"\n{RichText.Escape(address)}";
        else if (!hasStore) message += $" {Term("confirm/update_look")}\n\n<b>{RichText.Escape(copied)}</b>";
        var wayOn = Term(hasStore ? "common/goto_store" : "common/copy");
        string[] buttons = canCancel ? [Term("common/later_text"), wayOn] : [wayOn];
        MainSteps.Run(async _ =>
        {
            var button = await UIController.Choose(Term("confirm/version") + version, message, buttons, canClose: false);
            if (button == buttons.Length - 1 && hasStore)
            {
                Util.GotoAppStore();
            }
            else if (button == buttons.Length - 1)
            {
                Util.CopyToSystemClipboard(copied);
                UIController.Flier(Term(address.Length > 0 ? "flier/link_copied" : "flier/copied"));
            }
            if (!canCancel) _ShowUpdateWindow(version, canCancel); // nothing closes it for good
        });
    }

    /// <summary>Fetches the data files that neither came with the game nor were fetched before. False when the disk refused them.</summary>
    async Task<bool> _UpdateMasterFiles()
    {
        var files = _MasterFiles()
            .Where(file => _packedMasterFiles.GetValueOrDefault(file.Name) != file.Path && _cache.Accepts(file.Path))
            .ToArray();
        var missing = await Task.Run(() => files
            .Select(file => file.Path)
            .Where(path => !IsFileCached(path) || !_cache.HoldsJson(path))
            .ToArray());
        if (!await _DownloadList(missing, Term("splash/loading_files"), areJson: true)) return false;
        _cache.SetMasterFiles(files);
        return await _SaveOrAsk(_cache.Save);
    }

    Task<bool> _UpdateMediaFiles()
    {
        var paths = (_bootstrapData?["packed_media"] as JsonArray ?? []).Select(path => path?.ToString()).OfType<string>();
        return _DownloadList([.. paths.Where(_IsMissing)], Term("splash/loading_files"));
    }

    /// <summary>A media file that neither came with the game nor was fetched before.</summary>
    bool _IsMissing(string path) => !_packedMediaFiles.Contains(path) && !_cache.Lists(path) && _cache.Accepts(path);

    static void _Track(string action, Dictionary<string, string?>? details = null) => Analytics.TrackCustom(
        "update_manager_window", new(details ?? []) { ["action"] = action }, new() { ["duration"] = Analytics.GetTimeSinceAppLoad() },
        includePlatform: true, includeInstallSource: true, includeLocalisaion: true);
}
