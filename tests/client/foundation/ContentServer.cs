using System.Collections.Concurrent;
using System.Net;
using System.Text;

namespace Quillmoor.Tests;

/// <summary>Serves content files from memory and remembers what was asked for.</summary>
sealed class ContentServer : IDisposable
{
    readonly HttpListener _listener;

    public ContentServer()
    {
        _listener = WebListener.Start(out var address);
        Address = address;
        _ = Task.Run(_Serve);
    }

    public string Address { get; }

    /// <summary>The files by path; a file that isn't here is refused.</summary>
    public ConcurrentDictionary<string, string> Files { get; } = new();

    public ConcurrentQueue<string> Requests { get; } = new();

    /// <summary>The paths asked for since the last call.</summary>
    public string[] TakeRequests()
    {
        string[] paths = [.. Requests];
        Requests.Clear();
        return paths;
    }

    public void Dispose() => _listener.Close();

    async Task _Serve()
    {
        try
        {
            while (true) _Answer(await _listener.GetContextAsync());
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
        {
            // the test is over
        }
    }

    void _Answer(HttpListenerContext call)
    {
        var path = call.Request.Url!.AbsolutePath.Split("/content/", 2)[1];
        Requests.Enqueue(path);
        if (!Files.TryGetValue(path, out var content)) call.Response.StatusCode = 404;
        call.Response.Close(Encoding.UTF8.GetBytes(content ?? ""), willBlock: false);
    }
}
