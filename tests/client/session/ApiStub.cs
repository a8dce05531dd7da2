using System.Net;
using System.Net.Sockets;
using System.Text;
using Quillmoor.Net;
using Quillmoor.Session;

namespace Quillmoor.Tests;

/// <summary>A game server that answers as the test says, and a fresh folder for what the client stores.</summary>
sealed class ApiStub : IDisposable
{
    readonly HttpListener _listener = new();
    readonly string _folder = Directory.CreateTempSubdirectory("quillmoor").FullName;
    readonly Dictionary<string, JsonObject> _replies = [];
    readonly List<(string Path, Dictionary<string, string> Fields)> _calls = [];

    public ApiStub()
    {
        Environment.SetEnvironmentVariable("QUILLMOOR_DATA", _folder);
        Environment.SetEnvironmentVariable("QUILLMOOR_DEPLOYMENT", Path.Combine(_folder, "deployment.json"));
        DeploymentSettings.Forget();
        var address = $"http://127.0.0.1:{_FindFreePort()}";
        _listener.Prefixes.Add(address + "/");
        _listener.Start();
        __Config.SetServer(address);
        _ = new LocalStore();
        _ = new IO();
        _ = new Login();
        _ = new User();
        _ = new UserStore();
        _ = Task.Run(_Serve);
    }

    /// <summary>From now on the path is answered with this.</summary>
    public void Answer(string path, string json)
    {
        lock (_calls) _replies[path] = (JsonObject)JsonNode.Parse(json)!;
    }

    /// <summary>What was sent to a path, call by call.</summary>
    public Dictionary<string, string>[] Calls(string path)
    {
        lock (_calls) return [.. _calls.Where(call => call.Path == path).Select(call => call.Fields)];
    }

    /// <summary>Puts a text into the client's store, whatever it is.</summary>
    public void Store(string key, string text)
    {
        var store = Directory.CreateDirectory(Path.Combine(_folder, "store"));
        File.WriteAllText(Path.Combine(store.FullName, Uri.EscapeDataString(key) + ".json"), text);
    }

    public void Dispose()
    {
        _listener.Close();
        LocalStore.instance.Flush();
        Directory.Delete(_folder, recursive: true);
    }

    static int _FindFreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    async Task _Serve()
    {
        try
        {
            while (true) await _Reply(await _listener.GetContextAsync());
        }
        catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
        {
            // the test is over
        }
    }

    async Task _Reply(HttpListenerContext call)
    {
        using var reader = new StreamReader(call.Request.InputStream);
        var form = (await reader.ReadToEndAsync()).Split('&', StringSplitOptions.RemoveEmptyEntries).Select(field => field.Split('='));
        var path = call.Request.Url!.AbsolutePath["/api/".Length..];
        string reply;
        lock (_calls)
        {
            _calls.Add((path, form.ToDictionary(field => WebUtility.UrlDecode(field[0]), field => WebUtility.UrlDecode(field[1]))));
            reply = _replies.GetValueOrDefault(path)?.ToJsonString() ?? """{"status":"f"}""";
        }
        call.Response.ContentType = "application/json";
        call.Response.Close(Encoding.UTF8.GetBytes(reply), willBlock: false);
    }
}
