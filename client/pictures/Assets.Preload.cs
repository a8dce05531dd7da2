namespace Quillmoor.Pictures;

// Files that a window or table needs are fetched before it is shown.
partial class Assets
{
    public static void PreloadAsset(string url, Action<bool> callback, bool showLoader = false) =>
        PreloadAssets([url], callback, showLoader);

    /// <summary>Calls back with true when all files are there, with false when the player doesn't want to wait for them.</summary>
    public static void PreloadAssets(IReadOnlyList<string>? urls, Action<bool> callback, bool showLoader = false)
    {
        string[] missing = __Config.IS_PRELOADER_DISABLED ? [] : [.. (urls ?? []).Where(url => !instance._cache.ContainsKey(url))];
        if (missing.Length == 0)
        {
            callback(true);
            return;
        }

        Action<bool>? answer = callback;
        LoadingWindowCtrl? window = null;
        UpdateManager.instance.DownloadAndCacheInGameFiles(missing, () => End(true), (completed, total) =>
        {
            if (completed == 0 && showLoader && answer != null) _ShowLoadingWindow(opened => window = opened, () => End(false));
            window?.UpdateStatus(completed, total);
        });

        void End(bool isComplete)
        {
            var waiting = answer;
            answer = null;
            window?.Close();
            window = null;
            waiting?.Invoke(isComplete);
        }
    }

    static void _ShowLoadingWindow(Action<LoadingWindowCtrl> onOpened, Action onCancel) =>
        EffectsOverlayManager.instance.ShowWindow(R.data.coreUtil.LoadingWindow, new LoadingWindowOptions
        {
            hasMask = false,
            noQueue = true,
            soundEffect = false,
            initCallback = window => onOpened((LoadingWindowCtrl)window),
            onCancel = onCancel,
        });
}
