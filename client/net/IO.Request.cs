using System.Text;

namespace Quillmoor.Net;

// How a request runs and what its reply is read as.
partial class IO
{
    const string Recording = "audio/wav";

    static readonly List<HttpTransfer> _underWay = [];

    /// <summary>An answer or a file is on its way.</summary>
    internal static bool IsWaiting => _underWay.Count > 0;

    /// <summary>What is on its way, for who wonders why it takes so long.</summary>
    internal static string UnderWay => string.Join(", ", _underWay);

    /// <summary>Sends a form, or without parameters asks for a file. Failed attempts are repeated as the options say.</summary>
    public static void Request(
        string url, Dictionary<string, string?>? requestParams, Action<IOResponse>? callback, IORequestOptions options)
    {
        options.originalRequestURL ??= url;
        if (requestParams != null) options.originalRequestParams ??= new(requestParams);
        if (options.type == IORequestOptions.Type.Default) options.type = IORequestOptions.Type.JSON;
        options.channel = IORequestOptions.Channel.IO;
        var place = _FindNearestCopy(url, options.type);
        MainSteps.Run(life => _Request(place, requestParams, callback, options, life));
    }

    /// <summary>Files that came with the game or have been fetched before aren't fetched again.</summary>
    static string _FindNearestCopy(string url, IORequestOptions.Type type)
    {
        var updates = UpdateManager.instance;
        var file = Assets.GetFileNameFromUrl(url);
        if (updates.IsMediaFilePackaged(file)) url = updates.GetFileStreamingAssetsPath(file) ?? url;

        var isMedia = type is IORequestOptions.Type.Texture or IORequestOptions.Type.Audio or IORequestOptions.Type.AssetBundle;
        return isMedia && url.StartsWith("http") && updates.IsFileCached(file) ? updates.GetFileCachedPath(file) ?? url : url;
    }

    /// <summary>True when the copy on this computer was the fault: the file is fetched from the server then.</summary>
    static bool _ForgetsDamagedCopy(string url, IORequestOptions options) =>
        url.StartsWith("file:") && options.originalRequestURL is { } source && source.StartsWith("http")
        && UpdateManager.instance.ForgetFile(Assets.GetFileNameFromUrl(source));

    /// <summary>The query of an address holds the player's token: it is neither logged nor reported.</summary>
    static string _WithoutQuery(string url) => url.Split('?')[0];

    static async Task _Request(string url, Dictionary<string, string?>? requestParams, Action<IOResponse>? callback,
        IORequestOptions options, CancellationToken life)
    {
        var name = _WithoutQuery(url);
        if (options.autoReconnectCount == 0) Util.Log("Fetch: " + name);
        var start = GameClock.Main.Real.Now;
        var recording = options.uploadFileType == Recording ? options.uploadFileData : null;
        var transfer = new HttpTransfer(url, requestParams, recording, isLong: options.type != IORequestOptions.Type.JSON);
        var response = new IOResponse { orgOptions = options, httpRequest = transfer };
        var error = await _Wait(transfer, response, options.httpRequestProgressCallback, life);
        life.ThrowIfCancellationRequested();

        response.timeLapsed = (GameClock.Main.Real.Now - start).TotalSeconds;
        if (options.autoReconnectCount == 0) Util.Log(FormattableString.Invariant($"{name}\n IO API yield={response.timeLapsed:F3} secs"));
        try
        {
            if (error == null)
            {
                response.success = true;
                IORequestRetryWindowCtrl.instance?.HideIfShown(response); // first, for the callback may fail
                callback?.Invoke(response);
            }
            else if (_ForgetsDamagedCopy(url, options))
            {
                Request(options.originalRequestURL!, requestParams, callback, options);
            }
            else
            {
                HandleResponseError(url, requestParams, callback, response, error);
            }
        }
        finally
        {
            response.httpRequest = null;
        }
    }

    static async Task<string?> _Wait(HttpTransfer transfer, IOResponse response, Action<HttpTransfer>? tellProgress, CancellationToken life)
    {
        _underWay.Add(transfer);
        try
        {
            var work = Task.Run(() => _Transfer(transfer, response), CancellationToken.None);
            if (tellProgress is not null) await _FollowProgress(transfer, tellProgress, life);
            return await work;
        }
        finally
        {
            _underWay.Remove(transfer);
        }
    }

    static async Task _FollowProgress(HttpTransfer transfer, Action<HttpTransfer> tellProgress, CancellationToken life)
    {
        while (!transfer.IsDone)
        {
            tellProgress(transfer);
            await GameClock.Main.Real.NextFrame(life);
        }

        tellProgress(transfer);
    }

    /// <summary>Runs off the UI thread.</summary>
    /// <returns>What went wrong, or none.</returns>
    static async Task<string?> _Transfer(HttpTransfer transfer, IOResponse response)
    {
        await transfer.RunAsync().ConfigureAwait(false);
        if (transfer.Error is { } error) return "io_http_" + error;
        try
        {
            return _Read(response, transfer.Data);
        }
        catch (Exception e)
        {
            return "io_read_" + e.GetType().Name; // damaged pictures and sounds fail in many ways
        }
    }

    static string? _Read(IOResponse response, byte[] data)
    {
        switch (response.orgOptions.type)
        {
            case IORequestOptions.Type.JSON:
                response.json = ReplyJson.Parse(data) as JsonObject;
                return response.json == null ? "io_json_null" : _IsLocked(response) ? DatabaseLocked : null;
            case IORequestOptions.Type.Texture:
                response.texture = TextureAsset.Decode(data, response.orgOptions.originalRequestURL ?? "");
                return null;
            case IORequestOptions.Type.Audio:
                response.json = [];
                response.audio = AudioClip.Decode(data, Assets.GetFileNameFromUrl(response.orgOptions.originalRequestURL ?? ""));
                return null;
            case IORequestOptions.Type.AssetBundle:
                response.assetBundle = AssetBundles.Read(data, response.orgOptions.originalRequestURL ?? "");
                return null;
            default:
                response.text = Encoding.UTF8.GetString(data);
                return null;
        }
    }

    static bool _IsLocked(IOResponse response) =>
        response.orgOptions.mode == IORequestOptions.Mode.Api && response.json.Text("__err") == "lock";
}
