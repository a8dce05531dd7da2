namespace Quillmoor.Net;

/// <summary>
/// One connection to a socket server, from the first attempt to its end. It tells of "connect" once, and at the end of
/// either "error" (it never was open) or "reconnect_failed" (it was lost).
/// </summary>
public sealed class SocketIOHandler : IIOHandler
{
    readonly CancellationTokenSource _life = new();
    Action<SocketResponse>? _callback;
    JsonObject? _joinParams;
    GameConnection? _client;
    bool _isStarted;

    public void SetCallback(Action<SocketResponse>? callback) => _callback = callback;

    public bool IsConnected() => _client != null;

    /// <summary>Connects. Only the first call counts.</summary>
    public void Init(string address)
    {
        if (_isStarted) return;
        _isStarted = true;
        MainSteps.Run(main => _Receive(address, main));
    }

    public void JoinUser(Dictionary<string, string?> joinParams)
    {
        _joinParams = _ToJson(joinParams);
        _Emit("join_user", _joinParams);
    }

    /// <summary>Takes leave of the server and closes the connection.</summary>
    public void LeaveUser()
    {
        if (!IsConnected()) return;
        if (_joinParams != null) _Emit("leave_user", _joinParams);
        _Close();
    }

    public void JoinRoom(string roomId) => _Emit("join_room", roomId);

    public void LeaveRoom(string roomId) => _Emit("leave_room", roomId);

    public void SendSocketPing() => _Emit("socket_ping");

    /// <summary>Calls the API by way of the socket. Nothing is signed: the player's token tells who calls.</summary>
    public void PythonEmit(string path, Dictionary<string, string?> requestParams)
    {
        if (!IsConnected()) return;
        Util.Log("Python Emit Room");
        requestParams["__u"] = User.instance.userId;
        requestParams["__t"] = User.instance.config.token;
        requestParams["__s"] = User.instance.session_id;
        _Emit("python_emit", new JsonObject { ["path"] = path, ["params"] = _ToJson(requestParams).ToJsonString() });
    }

    public void OnDestroy()
    {
        _callback = null;
        _life.Cancel();
        _Close();
    }

    static JsonObject _ToJson(Dictionary<string, string?> fields) =>
        new(fields.Select(field => KeyValuePair.Create(field.Key, (JsonNode?)(field.Value ?? ""))));

    static SocketResponse _Read(GameEvent received) =>
        new() { eventName = received.Name, message = received.Message, json = received.Data as JsonObject };

    internal static Uri ToAddress(string host) => new(host.Contains("://") ? host : "http://" + host);

    void _Close()
    {
        var client = _client;
        _client = null;
        if (client != null) _ = Task.Run(async () => await client.DisposeAsync());
    }

    void _Emit(string name, JsonNode? data = null)
    {
        if (_client is { } client) _ = SendAsync();

        async Task SendAsync()
        {
            try
            {
                await client.EmitAsync(name, data).ConfigureAwait(false);
            }
            catch (System.Net.WebSockets.WebSocketException)
            {
                // The end of the connection is told by the side that reads.
            }
        }
    }

    async Task _Receive(string address, CancellationToken main)
    {
        using var life = CancellationTokenSource.CreateLinkedTokenSource(main, _life.Token);
        var end = "error";
        try
        {
            // what arrives is read beside the UI thread, and handed over on it in its order
            var client = _client = await Task.Run(() => GameConnection.ConnectAsync(ToAddress(address), life.Token));
            end = "reconnect_failed";
            _Deliver(new SocketResponse { eventName = "connect" });
            await foreach (var received in client.Events.WithCancellation(life.Token)) _Deliver(_Read(received));
        }
        catch (Exception e)
        {
            if (life.IsCancellationRequested) return; // the game has hung up
            Util.LogWarning($"Socket: {e.Message}"); // whatever it was: there is no connection, and that is told below
        }
        finally
        {
            _Close();
        }
        _Deliver(new SocketResponse { eventName = end });
    }

    // each on its own: one that fails must not take the next ones with it
    void _Deliver(SocketResponse response)
    {
        Util.Log($"Socket: {response.eventName}, {response.message?.Length ?? 0} letters");
        try
        {
            _callback?.Invoke(response);
        }
        catch (Exception e)
        {
            ErrorTrace.Report($"The event {response.eventName}", e);
        }
    }
}
