using System.Buffers;
using System.Net.WebSockets;
using System.Text;
using System.Threading.Channels;

namespace Quillmoor.Net;

/// <summary>What the server sent.</summary>
/// <param name="Name">Empty when the message could not be read.</param>
/// <param name="Data">The event's first argument, if there was one.</param>
/// <param name="Message">The whole message: an array of name and data.</param>
public readonly record struct GameEvent(string Name, JsonNode? Data, string Message);

/// <summary>
/// One connection to one Socket.IO server (Engine.IO 4, WebSocket transport, default namespace, text events).
/// After a loss, or for another address, make a new one.
/// </summary>
public sealed class GameConnection : IAsyncDisposable
{
    const int MaxMessageBytes = 16 * 1024 * 1024;
    static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(3);
    static readonly TimeSpan _closeTimeout = TimeSpan.FromSeconds(1);
    static readonly TimeSpan _longestSilence = TimeSpan.FromMinutes(2);

    readonly ClientWebSocket _socket = new();
    readonly SemaphoreSlim _sending = new(1);
    readonly ArrayBufferWriter<byte> _message = new(4096);
    readonly Channel<GameEvent> _events = Channel.CreateUnbounded<GameEvent>();
    readonly TimeProvider _time;
    Task _reading = Task.CompletedTask;
    TimeSpan _silenceLimit = TimeSpan.FromSeconds(45);

    GameConnection(TimeProvider time) => _time = time;

    /// <summary>The events in the order the server sent them. The sequence ends when the connection does.</summary>
    public IAsyncEnumerable<GameEvent> Events => _events.Reader.ReadAllAsync();

    /// <summary>
    /// Connects to a server. The server says how often it pings and how long it waits for an answer; the connection
    /// counts as lost when nothing at all arrives for that long together.
    /// </summary>
    /// <exception cref="WebSocketException">The server can't be reached or refuses.</exception>
    /// <exception cref="TimeoutException">The server doesn't answer in time.</exception>
    public static async Task<GameConnection> ConnectAsync(Uri address, CancellationToken cancellation = default, TimeProvider? time = null)
    {
        var connection = new GameConnection(time ?? TimeProvider.System);
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        limit.CancelAfter(_connectTimeout);
        try
        {
            await connection._OpenAsync(address, limit);
            connection._reading = connection._ReadAsync();
            return connection;
        }
        catch (Exception e)
        {
            connection._socket.Dispose();
            if (limit.IsCancellationRequested && !cancellation.IsCancellationRequested)
            {
                throw new TimeoutException($"{address} did not answer in time.", e);
            }

            throw;
        }
    }

    /// <summary>Sends an event, with one argument or without.</summary>
    /// <exception cref="WebSocketException">The connection is lost.</exception>
    public async Task EmitAsync(string name, JsonNode? data = null)
    {
        var message = data == null ? new JsonArray(name) : new JsonArray(name, data.DeepClone());
        try
        {
            await _SendAsync(Encoding.UTF8.GetBytes($"42{message.ToJsonString()}"));
        }
        catch (Exception e) when (e is OperationCanceledException or ObjectDisposedException)
        {
            throw new WebSocketException("The connection is lost.", e);
        }
    }

    public async ValueTask DisposeAsync()
    {
        using var limit = new CancellationTokenSource(_closeTimeout);
        try
        {
            await _SendAsync([.. "41"u8], limit.Token, last: true);
            await _reading.WaitAsync(limit.Token);
        }
        catch (Exception e) when (e is WebSocketException or OperationCanceledException or ObjectDisposedException)
        {
            // The connection was lost before.
        }

        _socket.Dispose();
        await _reading;
    }

    async Task _OpenAsync(Uri address, CancellationTokenSource limit)
    {
        var endpoint = new UriBuilder(address)
        {
            Scheme = address.Scheme is "https" or "wss" ? "wss" : "ws",
            Path = "/socket.io/",
            Query = "EIO=4&transport=websocket",
        };
        if (address.IsLoopback)
        {
            _socket.Options.Proxy = null; // The system's proxy can't reach this machine's own servers.
        }

        await _socket.ConnectAsync(endpoint.Uri, limit.Token);
        limit.CancelAfter(_connectTimeout); // a slow line needs as long again for the greetings
        while (true)
        {
            ReadOnlyMemory<byte> packet = await _ReceiveAsync(limit.Token);
            switch (packet.Span)
            {
                case [(byte)'0', .. var handshake]:
                    _silenceLimit = _ReadSilenceLimit(ReplyJson.Parse(handshake));
                    await _SendAsync([.. "40"u8], limit.Token);
                    break;
                case [(byte)'2']:
                    await _SendAsync([.. "3"u8], limit.Token);
                    break;
                case [(byte)'4', (byte)'0', ..]:
                    return;
                default:
                    throw new WebSocketException("The server refused the connection.");
            }
        }
    }

    async Task _ReadAsync()
    {
        using var limit = new CancellationTokenSource(_silenceLimit, _time);
        try
        {
            while (true)
            {
                limit.CancelAfter(_silenceLimit);
                ReadOnlyMemory<byte> packet = await _ReceiveAsync(limit.Token);
                switch (packet.Span)
                {
                    case [(byte)'2']:
                        await _SendAsync([.. "3"u8], limit.Token);
                        break;
                    case [(byte)'4', (byte)'2', .. var json]:
                        _events.Writer.TryWrite(_ReadEvent(json.TrimStart("0123456789"u8)));
                        break;
                    case [(byte)'1'] or [(byte)'4', (byte)'1', ..]:
                        return;
                }
            }
        }
        catch (Exception)
        {
            // Lost or silent: each ends the connection, and the end of the events tells it.
        }
        finally
        {
            _socket.Abort();
            _events.Writer.TryComplete();
        }
    }

    TimeSpan _ReadSilenceLimit(JsonNode? handshake)
    {
        var milliseconds = (_ReadNumber("pingInterval") ?? 25_000) + (_ReadNumber("pingTimeout") ?? 20_000);
        return TimeSpan.FromMilliseconds(Math.Clamp(milliseconds, 100, _longestSilence.TotalMilliseconds));

        double? _ReadNumber(string key) =>
            (handshake as JsonObject)?[key] is JsonValue value && value.TryGetValue(out double number) ? number : null;
    }

    /// <summary>One message that can't be read must not end the connection: those after it still count.</summary>
    static GameEvent _ReadEvent(ReadOnlySpan<byte> json)
    {
        var message = Encoding.UTF8.GetString(json);
        return ReplyJson.Parse(json) is JsonArray { Count: > 0 } parts && parts[0] is JsonValue name && name.TryGetValue(out string? text)
            ? new GameEvent(text, parts.Count > 1 ? _TakeOut(parts, 1) : null, message)
            : new GameEvent("", null, message);
    }

    static JsonNode? _TakeOut(JsonArray parts, int place)
    {
        var part = parts[place];
        parts.RemoveAt(place);
        return part;
    }

    async Task<ReadOnlyMemory<byte>> _ReceiveAsync(CancellationToken cancellation)
    {
        _message.ResetWrittenCount();
        ValueWebSocketReceiveResult part;
        do
        {
            part = await _socket.ReceiveAsync(_message.GetMemory(4096), cancellation);
            _message.Advance(part.Count);
            if (part.MessageType != WebSocketMessageType.Text || _message.WrittenCount > MaxMessageBytes)
            {
                throw new WebSocketException("The server closed the connection or sent what can't be read.");
            }
        }
        while (!part.EndOfMessage);
        return _message.WrittenMemory;
    }

    async Task _SendAsync(byte[] packet, CancellationToken cancellation = default, bool last = false)
    {
        await _sending.WaitAsync(cancellation);
        try
        {
            await _socket.SendAsync(packet, WebSocketMessageType.Text, endOfMessage: true, cancellation);
            if (last)
            {
                await _socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, cancellation);
            }
        }
        finally
        {
            _sending.Release();
        }
    }
}
