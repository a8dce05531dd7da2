using System.Net;
using System.Net.Http.Headers;

namespace Quillmoor.Net;

/// <summary>One exchange with a web server. It runs off the UI thread; its figures can be read at any time.</summary>
public sealed class HttpTransfer
{
    const int MaxBytes = 256 * 1024 * 1024;
    const double SecondsToConnect = 3;

    // The system's proxy can't reach this machine's own servers.
    static readonly HttpClient _web = _CreateClient(useProxy: true);
    static readonly HttpClient _ownMachine = _CreateClient(useProxy: false);

    readonly string _url;
    readonly HttpContent? _content;
    readonly CancellationTokenSource _limit = new();
    readonly TimeSpan? _silenceLimit;
    long _expectedBytes;
    long _receivedBytes;

    /// <param name="url">A web address, or the path of a file on this computer.</param>
    /// <param name="fields">Sent as a form; none or an empty map asks by GET.</param>
    /// <param name="recording">A sound that goes along with the form.</param>
    /// <param name="isLong">Downloads may take any time as long as something arrives; other requests have a limit in all.</param>
    internal HttpTransfer(string url, Dictionary<string, string?>? fields, byte[]? recording, bool isLong)
    {
        _url = url;
        if (fields is { Count: > 0 })
            _content = recording is null ? _CreateForm(fields) : new PartByPart(_CreateForm(fields, recording), _OnSent);
        _silenceLimit = isLong || recording != null ? SilenceLimit : null;
    }

    /// <summary>0 to 1; 0 while the length of the reply is unknown.</summary>
    public double DownloadProgress => _expectedBytes > 0 ? Math.Min(1, (double)_receivedBytes / _expectedBytes) : 0;

    /// <summary>0 to 1: how much of a recording has left; of other requests nothing is known until the server answers.</summary>
    public double UploadProgress { get; private set; }

    public bool IsDone { get; private set; }

    /// <summary>What arrived; empty after a failure.</summary>
    public byte[] Data { get; private set; } = [];

    /// <summary>Why it failed; none after a success. It never names the address.</summary>
    public string? Error { get; private set; }

    /// <summary>How long an ordinary request may take in all.</summary>
    internal static TimeSpan RequestLimit { get; set; } = TimeSpan.FromSeconds(10);

    /// <summary>How long a download may stand still.</summary>
    internal static TimeSpan SilenceLimit { get; set; } = TimeSpan.FromSeconds(30);

    /// <summary>Where it leads, without what only the server should know, and how far it is.</summary>
    public override string ToString() => $"{_url.Split('?')[0]} ({(IsDone ? Error ?? "done" : $"{_receivedBytes} bytes")})";

    internal async Task RunAsync()
    {
        try
        {
            _limit.CancelAfter(_silenceLimit ?? RequestLimit);
            Data = _url.StartsWith("http", StringComparison.OrdinalIgnoreCase)
                ? await _FetchAsync().ConfigureAwait(false)
                : await File.ReadAllBytesAsync(_GetFilePath(), _limit.Token).ConfigureAwait(false);
        }
        catch (Exception e)
        {
            Error = _Describe(e);
        }
        finally
        {
            IsDone = true;
            _content?.Dispose();
            _limit.Dispose();
        }
    }

    static HttpClient _CreateClient(bool useProxy) => new(new SocketsHttpHandler
    {
        ConnectTimeout = TimeSpan.FromSeconds(SecondsToConnect),
        AutomaticDecompression = DecompressionMethods.All,
        PooledConnectionLifetime = TimeSpan.FromMinutes(2), // so that a server can move
        UseCookies = false,
        UseProxy = useProxy,
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
    };

    static FormUrlEncodedContent _CreateForm(Dictionary<string, string?> fields) =>
        new(fields.Select(field => KeyValuePair.Create(field.Key, field.Value ?? "")));

    static MultipartFormDataContent _CreateForm(Dictionary<string, string?> fields, byte[] recording)
    {
        var form = new MultipartFormDataContent();
        foreach (var (key, value) in fields) form.Add(new StringContent(value ?? ""), $"\"{key}\"");
        var file = new ByteArrayContent(recording);
        file.Headers.ContentType = new MediaTypeHeaderValue("audio/wav");
        form.Add(file, "\"file\"", "\"audio.wav\"");
        return form;
    }

    static string _Describe(Exception e) => e switch
    {
        OperationCanceledException => "timeout",
        HttpRequestException { StatusCode: { } status } => $"{(int)status}",
        HttpRequestException http => $"{http.HttpRequestError}",
        _ => e.GetType().Name,
    };

    /// <summary>As long as something leaves, the line isn't silent.</summary>
    void _OnSent(double share)
    {
        UploadProgress = share;
        if (_silenceLimit is { } limit) _limit.CancelAfter(limit);
    }

    string _GetFilePath() => _url.StartsWith("file:", StringComparison.OrdinalIgnoreCase) ? new Uri(_url).LocalPath : _url;

    async Task<byte[]> _FetchAsync()
    {
        var address = new Uri(_url);
        using var request = new HttpRequestMessage(_content == null ? HttpMethod.Get : HttpMethod.Post, address) { Content = _content };
        var client = address.IsLoopback ? _ownMachine : _web;
        using var reply = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, _limit.Token).ConfigureAwait(false);
        UploadProgress = 1;
        reply.EnsureSuccessStatusCode();
        _expectedBytes = reply.Content.Headers.ContentLength ?? 0;

        await using var stream = await reply.Content.ReadAsStreamAsync(_limit.Token).ConfigureAwait(false);
        using var data = new MemoryStream();
        var part = new byte[64 * 1024];
        while (await stream.ReadAsync(part, _limit.Token).ConfigureAwait(false) is > 0 and var count)
        {
            if (_silenceLimit is { } limit) _limit.CancelAfter(limit);
            data.Write(part, 0, count);
            _receivedBytes = data.Length;
            if (data.Length > MaxBytes) throw new InvalidDataException("The reply is too long.");
        }

        return data.ToArray();
    }

    /// <summary>Sends a content in parts, so that it is known how far it has come.</summary>
    sealed class PartByPart : HttpContent
    {
        const int PartSize = 16 * 1024;

        readonly HttpContent _content;
        readonly Action<double> _tellShare;

        public PartByPart(HttpContent content, Action<double> tellShare)
        {
            (_content, _tellShare) = (content, tellShare);
            Headers.ContentType = content.Headers.ContentType;
        }

        protected override async Task SerializeToStreamAsync(Stream stream, TransportContext? context)
        {
            var data = await _content.ReadAsByteArrayAsync().ConfigureAwait(false);
            for (var sent = 0; sent < data.Length;)
            {
                var part = data.AsMemory(sent, Math.Min(PartSize, data.Length - sent));
                await stream.WriteAsync(part).ConfigureAwait(false);
                sent += part.Length;
                _tellShare((double)sent / data.Length);
            }
        }

        protected override bool TryComputeLength(out long length)
        {
            length = _content.Headers.ContentLength ?? 0;
            return _content.Headers.ContentLength is not null;
        }

        protected override void Dispose(bool disposing)
        {
            if (disposing) _content.Dispose();
            base.Dispose(disposing);
        }
    }
}
