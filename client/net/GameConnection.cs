using System.Buffers;
using System.Net.WebSockets;
using System.Text.Json;
using System.Threading.Channels;

namespace Quillmoor.Net;

/// <summary>What the server sent. The data is the event's first argument; its kind is Undefined if there was none.</summary>
public readonly record struct GameEvent(string Name, JsonElement Data);

/// <summary>
/// One connection to one Socket.IO server (Engine.IO 4, WebSocket transport, default namespace, text events).
/// After a loss, or for another address, make a new one.
/// </summary>
public sealed class GameConnection : IAsyncDisposable
{
    const int MaxMessageBytes = 16 * 1024 * 1024;
    static readonly TimeSpan _connectTimeout = TimeSpan.FromSeconds(3);
    static readonly TimeSpan _closeTimeout = TimeSpan.FromSeconds(1);

    readonly ClientWebSocket _socket = new();
    readonly SemaphoreSlim _sending = new(1);
    readonly ArrayBufferWriter<byte> _message = new(4096);
    readonly Channel<GameEvent> _events = Channel.CreateUnbounded<GameEvent>();
    Task _reading = Task.CompletedTask;

    GameConnection()
    {
    }

    /// <summary>The events in the order the server sent them. The sequence ends when the connection does.</summary>
    public IAsyncEnumerable<GameEvent> Events => _events.Reader.ReadAllAsync();

    /// <summary>
    /// Connects to a server. The connection counts as lost when nothing at all arrives for as long as the
    /// <paramref name="silenceLimit"/>.
    /// </summary>
    /// <exception cref="WebSocketException">The server can't be reached or refuses.</exception>
    /// <exception cref="TimeoutException">The server doesn't answer in time.</exception>
    public static async Task<GameConnection> ConnectAsync(
        Uri address, TimeSpan silenceLimit, CancellationToken cancellation = default)
    {
        var connection = new GameConnection();
        using var limit = CancellationTokenSource.CreateLinkedTokenSource(cancellation);
        limit.CancelAfter(_connectTimeout);
        try
        {
            await connection._OpenAsync(address, limit.Token);
            connection._reading = connection._ReadAsync(silenceLimit);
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

    /// <summary>Sends an event without an argument.</summary>
    /// <exception cref="WebSocketException">The connection is lost.</exception>
    public Task EmitAsync(string name) => _SendEventAsync([name]);

    /// <summary>Sends an event with one argument.</summary>
    /// <exception cref="WebSocketException">The connection is lost.</exception>
    public Task EmitAsync(string name, object? data) => _SendEventAsync([name, data]);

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

    async Task _OpenAsync(Uri address, CancellationToken cancellation)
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

        await _socket.ConnectAsync(endpoint.Uri, cancellation);
        while (true)
        {
            ReadOnlyMemory<byte> packet = await _ReceiveAsync(cancellation);
            switch (packet.Span)
            {
                case [(byte)'0', ..]:
                    await _SendAsync([.. "40"u8], cancellation);
                    break;
                case [(byte)'2']:
                    await _SendAsync([.. "3"u8], cancellation);
                    break;
                case [(byte)'4', (byte)'0', ..]:
                    return;
                default:
                    throw new WebSocketException("The server refused the connection.");
            }
        }
    }

    async Task _ReadAsync(TimeSpan silenceLimit)
    {
        using var limit = new CancellationTokenSource();
        try
        {
            while (true)
            {
                limit.CancelAfter(silenceLimit);
                ReadOnlyMemory<byte> packet = await _ReceiveAsync(limit.Token);
                switch (packet.Span)
                {
                    case [(byte)'2']:
                        await _SendAsync([.. "3"u8], limit.Token);
                        break;
                    case [(byte)'4', (byte)'2', .. var json]:
                        JsonElement[] parts = JsonSerializer.Deserialize<JsonElement[]>(json.TrimStart("0123456789"u8))!;
                        _events.Writer.TryWrite(new GameEvent(parts[0].GetString()!, parts.ElementAtOrDefault(1)));
                        break;
                    case [(byte)'1'] or [(byte)'4', (byte)'1', ..]:
                        return;
                }
            }
        }
        catch (Exception)
        {
            // Lost, silent or not understandable: each ends the connection, and the end of the events tells it.
        }
        finally
        {
            _socket.Abort();
            _events.Writer.TryComplete();
        }
    }

    async Task _SendEventAsync(object?[] nameAndData)
    {
        byte[] json = JsonSerializer.SerializeToUtf8Bytes(nameAndData, JsonSerializerOptions.Web);
        try
        {
            await _SendAsync([.. "42"u8, .. json]);
        }
        catch (Exception e) when (e is OperationCanceledException or ObjectDisposedException)
        {
            throw new WebSocketException("The connection is lost.", e);
        }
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
