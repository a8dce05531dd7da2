using System.Globalization;
using Quillmoor.Session.SigningIn;

namespace Quillmoor.Net;

/// <summary>Calls the game server and downloads files.</summary>
public sealed partial class IO
{
    public static readonly int MAX_AUTO_RETRY = 5;

    const int MaxSentSignatureText = 5119;
    const string ErrorReportPath = "developer/log_err";

    static double _lastApiTime;
    static string? _lastApiUrl;
    static int _callNumber;
    static readonly string _theThingPlatform = "a";

    /// <summary>Signs the requests. The server has the same.</summary>
    static string _theThing => DeploymentSettings.Get("signingKey");

    /// <summary>A new instance begins without listeners, and waits for nothing that an earlier game has asked for.</summary>
    public IO()
    {
        CleanUpEventListeners();
        _openQuestions.Clear();
        _underWay.Clear();
        instance = this;
    }

    public static IO? instance { get; private set; }

    /// <summary>Tells each reply of the API, before the caller of the API sees it.</summary>
    public static Change<IOResponse> OnIOResponse { get; private set; } = new();

    public static void CleanUpEventListeners() => OnIOResponse = new();

    public static string? GetLastApiUrl() => _lastApiUrl;

    /// <summary>Calls the API of the game server. The callback runs later, on the UI thread.</summary>
    public static void Api(
        string path, Dictionary<string, string?>? requestParams, Action<IOResponse>? callback = null, IORequestOptions? options = null)
    {
        if (path != ErrorReportPath) _lastApiUrl = path;
        options ??= new IORequestOptions();
        if (options.type == IORequestOptions.Type.Default) options.type = IORequestOptions.Type.JSON;
        if (options.showErr == -1) options.showErr = 1;
        options.ApiStartTime = (float)GameClock.Main.Real.Now.TotalSeconds;
        options.ApiPath = path;
        options.ApiBase = __Config.apiPath;
        options.mode = IORequestOptions.Mode.Api;

        // a copy: retries must repeat exactly what was signed, whatever the caller does with his map
        Dictionary<string, string?> sent = requestParams == null ? [] : new(requestParams);
        sent["__v"] = __Config.versionCode.ToString(CultureInfo.InvariantCulture);
        if (options.signMode == IORequestOptions.SignMode.Signed) _Sign(sent);

        var (url, body) = _Address(path, sent, options);
        Request(url, body, Answer, options);

        void Answer(IOResponse response)
        {
            if (!response.isCancelled)
            {
                if (response.json is { } json) SharedState.Take(json, response);
                OnIOResponse.Tell(response);
            }
            callback?.Invoke(response);
        }
    }

    /// <summary>The text that is signed: all parameters, ordered by their keys.</summary>
    public static string SerializeUrlParams(Dictionary<string, string?> requestParams, bool skipHashParams) =>
        string.Join('&', requestParams.OrderBy(field => field.Key, StringComparer.Ordinal).Select(field =>
            skipHashParams && field.Key is "__h" or "__hparams" ? "" : $"{field.Key}={field.Value}"));

    /// <summary>The letters of all keys and values.</summary>
    public static long GetRequestParamsLength(Dictionary<string, string?>? requestParams) =>
        requestParams?.Sum(field => (long)field.Key.Length + (field.Value?.Length ?? 0)) ?? 0;

    static (string Url, Dictionary<string, string?>? Body) _Address(string path, Dictionary<string, string?> sent, IORequestOptions options)
    {
        var url = $"{__Config.apiPath}/api/{path}";
        if (options.apiCacheKey is { } file)
        {
            var updates = UpdateManager.instance;
            if (updates.IsMasterFileCached(file) && updates.GetMasterFileCachedPath(file) is { } cached) return (cached, null);
            if (updates.IsMasterFilePackaged(file) && updates.GetMasterFilePathFromStreamingAssets(file) is { } packed)
                return (packed, null);
        }

        if (options.type != IORequestOptions.Type.Audio) return (url, sent);
        var query = sent.Select(field => $"{Uri.EscapeDataString(field.Key)}={Uri.EscapeDataString(field.Value ?? "")}");
        return ($"{url}?{string.Join('&', query)}", null);
    }

    static void _Sign(Dictionary<string, string?> sent)
    {
        sent.Remove("__h");
        sent.Remove("__hparams");
        sent["__u"] = User.instance.userId;
        sent["__t"] = User.instance.config.token;
        sent["__s"] = User.instance.session_id;
        if (Login.instance.loginHandler?.GetAuthType() == "sim") sent["_s"] = Login.instance.simLoginHandler.GetSimulationToken();

        var now = (GameClock.Main.UtcNow - DateTimeOffset.UnixEpoch).TotalSeconds;
        if (_lastApiTime > 0) sent["__tdap"] = _FormatPause(now - _lastApiTime);
        _lastApiTime = now;

        var text = SerializeUrlParams(sent, skipHashParams: true);
        sent["__h"] = $"{_theThingPlatform}::{SecureHash.sha256(text, _theThing)}";
        if (text.Length <= MaxSentSignatureText) sent["__hparams"] = text;
    }

    /// <summary>Seconds whose last digits are a running number: no two calls sign alike, or the server took them for repeats.</summary>
    static string _FormatPause(double seconds) =>
        seconds.ToString("F3", CultureInfo.InvariantCulture) + (++_callNumber % 1_000_000).ToString("D6", CultureInfo.InvariantCulture);
}
