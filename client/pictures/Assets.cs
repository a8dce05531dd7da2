using System.Collections.Concurrent;

namespace Quillmoor.Pictures;

/// <summary>
/// Fetches pictures and sounds by their addresses and keeps them. However many views ask for an address at the same time,
/// it is fetched once.
/// </summary>
public sealed partial class Assets
{
    const double LongestPause = 30;

    static readonly ConcurrentDictionary<string, string> _fileNameCache = new();

    readonly Dictionary<string, IOResponse> _cache = [];
    readonly Dictionary<string, List<Action<IOResponse>>> _callbacks = [];

    public Assets() => instance = this;

    public static Assets instance { get; private set; } = new();

    /// <summary>The reply holds the picture, or none after a failure. An empty address is ignored.</summary>
    public static void GetTexture(string? url, Action<IOResponse> callback) =>
        instance._Get(url, IORequestOptions.Type.Texture, callback);

    /// <summary>The reply holds the sound, or none after a failure. An empty address is ignored.</summary>
    public static void GetAudio(string? url, Action<IOResponse> callback) =>
        instance._Get(url, IORequestOptions.Type.Audio, callback);

    /// <summary>The reply holds the package, or none after a failure.</summary>
    internal static void GetAssetBundle(string url, Action<IOResponse> callback) =>
        instance._Get(url, IORequestOptions.Type.AssetBundle, callback);

    /// <summary>The address without the server's part and without its query.</summary>
    public static string GetFileNameFromUrl(string url) => _fileNameCache.GetOrAdd(url, address =>
        (__Config.mediaPath == "" ? address : address.Replace(__Config.mediaPath + "/", "")).Split('?')[0]);

    /// <summary>Forgets what was fetched; views that still show it keep it.</summary>
    public static void RemoveFromCache(string url) => instance._cache.Remove(url);

    public static void ClearIOResponseCache() => instance._cache.Clear();

    public void CleanUpEventListeners() => _callbacks.Clear();

    void _Get(string? url, IORequestOptions.Type type, Action<IOResponse> callback)
    {
        if (string.IsNullOrEmpty(url)) return;
        if (_cache.TryGetValue(url, out var known))
        {
            callback(known);
        }
        else if (_callbacks.TryGetValue(url, out var waiting))
        {
            waiting.Add(callback);
        }
        else
        {
            _callbacks[url] = [callback];
            _Fetch(url, type, attempt: 1);
        }
    }

    // Pauses and their ends are decided here: a file that isn't there need not be asked for again.
    void _Fetch(string url, IORequestOptions.Type type, int attempt)
    {
        var options = new IORequestOptions { type = type, showErr = 0, autoReconnectCount = IO.MAX_AUTO_RETRY };
        var address = __Config.FindMedia(url);
        IO.Request(address, null, response =>
        {
            if (response.success || !_MayComeLater(response, address, type, attempt)) _Deliver(url, response);
            else MainSteps.Run(life => _FetchLater(url, type, attempt, life));
        }, options);
    }

    async Task _FetchLater(string url, IORequestOptions.Type type, int attempt, CancellationToken life)
    {
        await GameClock.Main.Real.Wait(Math.Min(LongestPause, Math.Pow(2, attempt - 2)), life);
        _Fetch(url, type, attempt + 1);
    }

    /// <summary>Sounds and the game's own pictures are worth any patience, others a few attempts.</summary>
    static bool _MayComeLater(IOResponse response, string url, IORequestOptions.Type type, int attempt)
    {
        if (response.httpRequest?.Error is not { } error) return false; // it came, but can't be read
        var isAnswer = error.Length == 3 && error[0] == '4' && error is not ("408" or "429");
        var isFromServer = __Config.mediaPath != "" && url.StartsWith(__Config.mediaPath, StringComparison.Ordinal);
        var isOwn = isFromServer || type == IORequestOptions.Type.Audio;
        return !isAnswer && (isOwn || attempt < IO.MAX_AUTO_RETRY);
    }

    void _Deliver(string url, IOResponse response)
    {
        if (response.success) _cache[url] = response;
        if (!_callbacks.Remove(url, out var waiting)) return;
        foreach (var callback in waiting)
        {
            try
            {
                callback(response);
            }
            catch (Exception e)
            {
                // the others wait for the same file
                Util.LogError($"A view could not take {GetFileNameFromUrl(url)}: {e}");
            }
        }
    }
}
