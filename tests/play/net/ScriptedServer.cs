using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Net.WebSockets;
using System.Text;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace Quillmoor.Tests;

/// <summary>A game server that does what the test says, right or wrong.</summary>
sealed class ScriptedServer : IAsyncDisposable
{
    static readonly List<Socket> _heldPorts = [];

    readonly WebApplication _app;
    readonly ConcurrentDictionary<string, ConcurrentQueue<Func<HttpContext, Task>>> _answers = [];
    readonly CancellationTokenSource _end = new();

    ScriptedServer(WebApplication app) => _app = app;

    /// <summary>The calls in the order of their arrival, with all their parameters.</summary>
    public ConcurrentQueue<Call> Calls { get; } = [];

    /// <summary>What clients have sent over the socket, such as <c>["join_room","7"]</c>.</summary>
    public ConcurrentQueue<string> Emits { get; } = [];

    /// <summary>Pings that were answered.</summary>
    public int Pongs { get; private set; }

    public string Address { get; private set; } = "";

    /// <summary>What the handshake says: pings come in this time, and the client waits as long again.</summary>
    public TimeSpan PromisedPings { get; init; } = TimeSpan.FromSeconds(2);

    /// <summary>Whether the server keeps that promise.</summary>
    public bool IsFrozen { get; set; }

    public WebSocket? Socket { get; private set; }

    public static async Task<ScriptedServer> StartAsync(int port = 0, TimeSpan? promisedPings = null)
    {
        var builder = WebApplication.CreateSlimBuilder();
        builder.Logging.ClearProviders();
        builder.WebHost.UseUrls($"http://127.0.0.1:{(port == 0 ? _HoldPort() : port)}");
        builder.Services.Configure<HostOptions>(options => options.ShutdownTimeout = TimeSpan.Zero);
        var app = builder.Build();
        var server = new ScriptedServer(app) { PromisedPings = promisedPings ?? TimeSpan.FromSeconds(2) };
        app.UseWebSockets();
        app.Map("/socket.io/", server._ServeSocket);
        app.Map("/{**path}", server._Answer);
        await app.StartAsync();
        server.Address = app.Urls.First();
        return server;
    }

    /// <summary>What follows is done in turn; the last answer stands for all later calls.</summary>
    public ScriptedServer On(string path, params Func<HttpContext, Task>[] answers)
    {
        _answers[path] = new(answers);
        return this;
    }

    public static Func<HttpContext, Task> Say(string text) => context => context.Response.WriteAsync(text);

    public static Func<HttpContext, Task> Fail(int status) => context =>
    {
        context.Response.StatusCode = status;
        return Task.CompletedTask;
    };

    /// <summary>Promises more than it sends, and hangs up.</summary>
    public static Func<HttpContext, Task> SayHalf(string text) => async context =>
    {
        context.Response.ContentLength = Encoding.UTF8.GetByteCount(text);
        await context.Response.WriteAsync(text[..(text.Length / 2)]);
        await context.Response.Body.FlushAsync();
        context.Abort();
    };

    /// <summary>Takes the call and never answers.</summary>
    public Func<HttpContext, Task> Freeze() => context =>
    {
        var end = CancellationTokenSource.CreateLinkedTokenSource(_end.Token, context.RequestAborted);
        return Task.Delay(Timeout.Infinite, end.Token);
    };

    /// <summary>Sends an event as it stands, for example <c>["room_update",{}]</c>.</summary>
    public Task Emit(string message) => _Send("42" + message);

    public Task Ping() => _Send("2");

    public void HangUp() => Socket?.Abort();

    public async ValueTask DisposeAsync()
    {
        await _end.CancelAsync();
        HangUp();
        await _app.DisposeAsync();
    }

    /// <summary>A port that no other program gets as long as the tests run, also while its server is away:
    /// other tests start servers and clients all the time.</summary>
    static int _HoldPort()
    {
        if (!OperatingSystem.IsLinux()) return 0; // elsewhere a server can't share a port with who holds it
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        _heldPorts.Add(socket);
        return ((IPEndPoint)socket.LocalEndPoint!).Port;
    }

    async Task _Answer(HttpContext context)
    {
        var path = context.Request.Path.Value!.Replace("/api/", "").TrimStart('/');
        var fields = context.Request.Query.ToDictionary(field => field.Key, field => field.Value.ToString());
        if (context.Request.HasFormContentType)
        {
            foreach (var (key, value) in await context.Request.ReadFormAsync()) fields[key] = value.ToString();
        }

        Calls.Enqueue(new Call(path, fields));
        if (!_answers.TryGetValue(path, out var answers) || !answers.TryPeek(out var answer))
        {
            await context.Response.WriteAsync("""{"status":"s"}""");
            return;
        }

        if (answers.Count > 1) answers.TryDequeue(out _);
        try
        {
            await answer(context);
        }
        catch (OperationCanceledException)
        {
            // the client has given up, or the test is over
        }
    }

    async Task _ServeSocket(HttpContext context)
    {
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        Socket = socket;
        var milliseconds = (int)PromisedPings.TotalMilliseconds;
        await _Send($$"""0{"sid":"1","pingInterval":{{milliseconds}},"pingTimeout":{{milliseconds}}}""");
        await using var pings = new Timer(_ => _ = IsFrozen ? Task.CompletedTask : Ping(), null, PromisedPings, PromisedPings);
        try
        {
            var buffer = new byte[65536];
            while (await socket.ReceiveAsync(buffer, _end.Token) is { MessageType: WebSocketMessageType.Text } part)
            {
                var message = Encoding.UTF8.GetString(buffer, 0, part.Count);
                if (message == "40") await _Send("""40{"sid":"1"}""");
                else if (message == "3") Pongs++;
                else if (message.StartsWith("42")) Emits.Enqueue(message[2..]);
            }
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException)
        {
            // gone
        }
    }

    async Task _Send(string packet)
    {
        try
        {
            await Socket!.SendAsync(Encoding.UTF8.GetBytes(packet), WebSocketMessageType.Text, true, _end.Token);
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            // gone
        }
    }

    /// <summary>A call as the server has seen it.</summary>
    public sealed record Call(string Path, IReadOnlyDictionary<string, string> Fields);
}
