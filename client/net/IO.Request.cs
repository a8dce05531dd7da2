using System.Text.Json;

namespace Quillmoor.Net;

// How a request runs, is read and is repeated.
partial class IO
{
    static readonly JsonDocumentOptions _strict = new() { AllowDuplicateProperties = false };

    internal static string ApiBase { get; set; } = "";

    internal static string SigningKey { get; set; } = "";

    /// <summary>Sends a form, or without parameters asks for a file. Failed attempts are repeated as the options say.</summary>
    public static void Request(
        string url, Dictionary<string, string?>? requestParams, Action<IOResponse>? callback, IORequestOptions options)
    {
        options.originalRequestURL ??= url;
        if (requestParams != null) options.originalRequestParams ??= new(requestParams);
        if (options.type == IORequestOptions.Type.Default) options.type = IORequestOptions.Type.JSON;
        options.channel = IORequestOptions.Channel.IO;
        GameClock.Main.Run(() => _Request(url, requestParams, callback, options));
    }

    /// <summary>What happens after a failed attempt: another one, a word to the player, or the callback.</summary>
    public static void HandleResponseError(
        string url, Dictionary<string, string?>? requestParams, Action<IOResponse>? callback, IOResponse ioResponse, string error) =>
        GameClock.Main.Run(() => _Retry(url, requestParams, callback, ioResponse));

    static async Task _Request(
        string url, Dictionary<string, string?>? requestParams, Action<IOResponse>? callback, IORequestOptions options)
    {
        var start = GameClock.Main.Real.Now;
        var isLong = options.type is not IORequestOptions.Type.JSON;
        var recording = options.uploadFileType == "audio/wav" ? options.uploadFileData : null;
        var transfer = new HttpTransfer(url, requestParams, recording, isLong);
        var response = new IOResponse { orgOptions = options, httpRequest = transfer };
        await Task.Run(async () =>
        {
            await transfer.RunAsync();
            if (transfer.Error == null) _Read(response, transfer.Data);
        });
        response.timeLapsed = (GameClock.Main.Real.Now - start).TotalSeconds;

        if (_GetError(response) is { } error)
        {
            HandleResponseError(url, requestParams, callback, response, error);
            return;
        }

        response.success = true;
        callback?.Invoke(response);
        response.httpRequest = null;
    }

    static void _Read(IOResponse response, byte[] data)
    {
        if (response.orgOptions.type == IORequestOptions.Type.JSON) response.json = _Parse(data);
        else response.text = System.Text.Encoding.UTF8.GetString(data);
    }

    static JsonObject? _Parse(byte[] data)
    {
        try
        {
            return JsonNode.Parse(data, documentOptions: _strict) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    static string? _GetError(IOResponse response)
    {
        var options = response.orgOptions;
        if (response.httpRequest!.Error is { } error) return "io_http_" + error;
        if (options.type != IORequestOptions.Type.JSON) return null;
        if (response.json == null) return "io_json_null";
        if (options.mode != IORequestOptions.Mode.Api || response.json["__err"]?.ToString() != "lock") return null;
        options.autoReconnectCount = -1;
        return "dblock";
    }

    static async Task _Retry(string url, Dictionary<string, string?>? requestParams, Action<IOResponse>? callback, IOResponse response)
    {
        var options = response.orgOptions;
        if (options.skipRetryOnError) return;
        if (!options.waitTillSuccess && options.autoReconnectCount >= MAX_AUTO_RETRY - 1)
        {
            response.json = null;
            callback?.Invoke(response);
            return;
        }

        options.autoReconnectCount++;
        await GameClock.Main.Real.Wait(0.5 + Random.Shared.NextDouble() / 2);
        Request(url, requestParams, callback, options);
    }
}
