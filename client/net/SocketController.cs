namespace Quillmoor.Net;

/// <summary>
/// The game's own line to the server: it keeps the socket connected, joins the channels that features ask for and hands
/// on what the server sends.
/// </summary>
public sealed partial class SocketController : BaseComponent
{
    const double ReconnectDelay = 1;

    /// <summary>The joined channels, each with the number of those who listen.</summary>
    readonly Dictionary<string, int> _activeRoomIds = [];
    SocketIOHandler? _socket;
    string? _host;
    string? _userSignature;
    int _reconnectAttempt;
    bool _isReconnecting;
    bool _wasConnected;

    public SocketController() => instance = this;

    public static SocketController? instance { get; private set; }

    // What a message tells of the game is in place when these are told; only the table reads its events itself, because it has to
    // put them in order.

    public static Change<SocketResponse> OnRoomUpdate { get; private set; } = new();

    public static Change<SocketResponse> OnUserUpdate { get; private set; } = new();

    public static Change<SocketResponse> OnFeedUpdate { get; private set; } = new();

    public static Change<SocketResponse> OnShowdownUpdate { get; private set; } = new();

    /// <summary>"connecting", "getting_host", "connected" or "disconnected".</summary>
    public static string Status { get; private set; } = "connecting";

    /// <summary>Tells each new <see cref="Status"/>.</summary>
    public static Change<string> OnConnectionStatusUpdate { get; private set; } = new();

    public static Change OnSocketPingCallBack { get; private set; } = new();

    protected override Timeline Timeline => GameClock.Main.Real;

    public void Init() => IO.OnIOResponse.Listen(_OnIOResponse);

    public new bool IsInitialized() => _socket != null;

    public bool IsConnected() => _socket?.IsConnected() == true;

    /// <summary>"user id:token"</summary>
    public string? GetUserSignature() => _userSignature;

    /// <summary>Opens a new connection in place of the present one.</summary>
    public void Connect()
    {
        _TellStatus("connecting");
        _DropSocket();
        _socket = new SocketIOHandler();
        _socket.SetCallback(_OnSocketEvent);
        _userSignature = $"{User.instance.userId}:{User.instance.config.token}";
        if (string.IsNullOrEmpty(_host))
        {
            Util.Log("Socket Server Down");
            _ReConnect("first_connect_no_host");
            return;
        }

        Util.Log("Socket: " + _host);
        _socket.Init(_host);
    }

    /// <summary>
    /// Joins a channel now and after each connect. Several may listen: the channel is left when the last of them has disposed
    /// of his part, or left. A view writes this.JoinRoom(…).
    /// </summary>
    public IDisposable JoinRoom(string roomId)
    {
        _activeRoomIds[roomId] = _activeRoomIds.GetValueOrDefault(roomId) + 1;
        _socket?.JoinRoom(roomId);
        return new Part(() => LeaveRoom(roomId));
    }

    /// <summary>Ends one's own part only.</summary>
    public void LeaveRoom(string roomId)
    {
        if (!_activeRoomIds.TryGetValue(roomId, out var listeners)) return;
        if (listeners > 1)
        {
            _activeRoomIds[roomId] = listeners - 1;
            return;
        }
        _activeRoomIds.Remove(roomId);
        _socket?.LeaveRoom(roomId);
    }

    /// <summary>Calls the API by way of the socket; ask <see cref="IsConnected"/> first.</summary>
    public void PythonEmit(string path, Dictionary<string, string?> requestParams) => _socket?.PythonEmit(path, requestParams);

    /// <summary>Lets the server tell all that it knows of the player. With each new line it does so by itself.</summary>
    public void AskForPlayer() => _socket?.JoinUser(new() { ["us"] = _userSignature });

    /// <summary>Writes into the log how long the server of this line takes to answer: for developers.</summary>
    public void LogAnswerTime()
    {
        if (string.IsNullOrEmpty(_host)) return;
        var url = $"{SocketIOHandler.ToAddress(_host)}api/developer/lb_ping";
        IO.Request(url, null, reply => Util.LogError(FormattableString.Invariant($"{url}\n Socket yield={reply.timeLapsed:F3} secs")), new());
    }

    /// <summary>Closes the connection for good, before the game is reloaded.</summary>
    public void ClearConnections()
    {
        StopSocketPing();
        _DropSocket();
        _isReconnecting = false;
    }

    /// <summary>The game has stood still for so long that the server has given it up: the connection is made anew.</summary>
    public void OnApplicationResume() => _ReConnect("application_resume");

    protected override void OnDestroyed()
    {
        IO.OnIOResponse.Leave(_OnIOResponse);
        _DropSocket();
        if (instance != this) return;
        instance = null;
        (OnRoomUpdate, OnUserUpdate, OnFeedUpdate, OnShowdownUpdate) = (new(), new(), new(), new());
        (OnConnectionStatusUpdate, OnSocketPingCallBack, SharedState.AskAgain) = (new(), new(), new());
    }

    static void _TellStatus(string status)
    {
        Status = status;
        OnConnectionStatusUpdate.Tell(status);
    }

    void _DropSocket()
    {
        _socket?.LeaveUser();
        _socket?.OnDestroy();
        _socket = null;
    }

    void _OnIOResponse(IOResponse response)
    {
        if (response.json.Text("host") is not { Length: > 0 } host) return;
        _host = host;
        Util.Log("Host : " + host);
    }

    void _OnSocketEvent(SocketResponse response)
    {
        switch (response.eventName)
        {
            case "room_update":
                OnRoomUpdate.Tell(response); // the table puts its events in order first
                break;
            case "user_update" when response.json is { } json:
                SharedState.Take(json, handle: () => OnUserUpdate.Tell(response));
                break;
            case "feed_update" when response.json is { } json:
                SharedState.TakeFromRoom(json, () => OnFeedUpdate.Tell(response));
                break;
            case "showdown_update" when response.json is { } json:
                SharedState.TakeFromRoom(json, () => OnShowdownUpdate.Tell(response));
                break;
            case "socket_ping_callback":
                _UpdateLatency();
                OnSocketPingCallBack.Tell();
                break;
            case "python_emit_fail":
                _TrackFailedEmit(response);
                break;
            case "connect":
                _TrackConnection(response.eventName);
                _reconnectAttempt = 0;
                _JoinChannels();
                break;
            case "error" or "reconnect_failed":
                _TrackConnection(response.eventName);
                _OnLost();
                break;
        }
    }

    void _JoinChannels()
    {
        AskForPlayer();
        foreach (var id in _activeRoomIds.Keys) _socket!.JoinRoom(id);
        _TellStatus("connected");
        if (_wasConnected || _activeRoomIds.Count > 0) SharedState.Tell(SharedState.AskAgain);
        _wasConnected = true;
        StartSocketPing();
    }

    void _OnLost()
    {
        _TellStatus("disconnected");
        if (_reconnectAttempt++ == 0) _ReConnect("reconnect_failed");
        else Run(() => _ReConnectLater(_socket));
    }

    /// <summary>The first loss is mended at once, each later one after a pause, unless there is a new connection by then.</summary>
    async Task _ReConnectLater(SocketIOHandler? lost)
    {
        await Wait(ReconnectDelay);
        if (_socket == lost) _ReConnect("reconnect_failed_delay");
    }

    void _ReConnect(string source)
    {
        if (_isReconnecting || string.IsNullOrEmpty(User.instance.userId)) return;
        _isReconnecting = true;
        _TellStatus("getting_host");
        IO.Api("socket_server/get_host", new() { ["src"] = source }, response => Run(() => _OnHost(response)), new IORequestOptions
        {
            signMode = IORequestOptions.SignMode.Signed,
            waitTillSuccess = true,
        });
    }

    async Task _OnHost(IOResponse response)
    {
        if (IsDestroyed) return; // the game has begun anew, with a line of its own
        var isKnown = response.IsDone && !string.IsNullOrEmpty(_host);
        if (!isKnown) await Wait(ReconnectDelay);
        _isReconnecting = false;
        if (isKnown) Connect();
        else _ReConnect("reconnect_failed_delay");
    }

    sealed class Part(Action leave) : IDisposable
    {
        Action? _leave = leave;

        public void Dispose()
        {
            _leave?.Invoke();
            _leave = null;
        }
    }
}
