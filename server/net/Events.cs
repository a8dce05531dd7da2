using System.Text.Json;

namespace Quillmoor.Server;

/// <summary>
/// What the server tells the players by itself. An event leaves when the step that caused it is saved, and in
/// the order in which the steps ran.
/// </summary>
public sealed class Events
{
    readonly GameServer _server;
    readonly SocketIoServer _sockets;
    readonly List<(string Prefix, Func<string, string, bool> MayJoin)> _channels = [];
    readonly HashSet<string> _toldOfDamage = [];
    readonly Dictionary<SocketIoConnection, string> _users = [];

    internal Events(GameServer server, SocketIoServer sockets)
    {
        _server = server;
        _sockets = sockets;
        _On("join_user", _JoinUser);
        _On("leave_user", (client, data) => _Forget(client));
        _On("join_room", _JoinChannel);
        _On("leave_room", (client, data) => client.Leave(data.ToString()));
        _On("socket_ping", (client, data) => client.Emit("socket_ping_callback"));
        _On("python_emit", _Move);
        sockets.Disconnected += client => server.Run(() => _Forget(client));
    }

    /// <summary>Raised when a player's game is connected, with what it is told: some of that may have been lost with the line.</summary>
    public event Action<string, JsonObject>? Come;

    /// <summary>Sees each event before it leaves.</summary>
    public event Action<string, JsonObject>? Sending;

    /// <summary>Raised when a player's last connection has ended.</summary>
    public event Action<string>? Gone;

    /// <summary>
    /// Opens the channels whose name begins in a certain way, as rooms or walls do. The check gets the player's id
    /// and the channel's name. A channel that nobody opened can't be joined.
    /// </summary>
    public void OpenChannels(string prefix, Func<string, string, bool> mayJoin) => _channels.Add((prefix, mayJoin));

    /// <summary>Sends an event to everyone who has joined the channel.</summary>
    public void ToChannel(string channel, string name, JsonObject data) => _Send([channel], name, data);

    /// <summary>Sends an event to one player only, on all his connections.</summary>
    public void ToPlayer(string user, string name, JsonObject data) => ToPlayers([user], name, data);

    /// <summary>Sends the same event to several players. It is put together once, however many they are.</summary>
    public void ToPlayers(IEnumerable<string> users, string name, JsonObject data) => _Send([.. users.Select(_PlayerChannel)], name, data);

    /// <summary>Shows a player what somebody has done that concerns him, wherever he is in the game.</summary>
    /// <param name="user">The player.</param>
    /// <param name="from">Who has done it; "" for nobody.</param>
    /// <param name="what">What it was; its "t" names it.</param>
    /// <param name="news">What has changed for him by it.</param>
    public void Show(string user, string from, JsonObject what, JsonObject? news = null)
    {
        var told = new JsonObject { ["a"] = "ingamepush", ["_lsui"] = _server.Players.Public([from]) };
        foreach (var (key, value) in news ?? []) told[key] = value?.DeepClone();
        told["d"] = new JsonObject { ["f"] = from, ["n"] = what };
        ToPlayer(user, "user_update", told);
    }

    /// <summary>Sends an event to all players whose games are connected.</summary>
    public void ToEveryone(string name, JsonObject data) => ToPlayers(Online, name, data);

    /// <summary>The players whose games are connected.</summary>
    public IReadOnlyCollection<string> Online => [.. _users.Values.Distinct()];

    /// <summary>True while the player's game is connected.</summary>
    public bool IsOnline(string user) => _users.ContainsValue(user);

    /// <summary>True while any player's game is connected.</summary>
    public bool IsAnybodyOnline => _users.Count > 0;

    /// <summary>True while any player's game listens to a channel.</summary>
    public bool IsHeard(string channel) => _users.Keys.Any(client => client.IsIn(channel));

    /// <summary>True while the player's game listens to a channel.</summary>
    public bool Hears(string user, string channel) => _users.Any(entry => entry.Value == user && entry.Key.IsIn(channel));

    /// <summary>The player's game hears no more of a channel that he may not join any longer.</summary>
    public void Expel(string user, string channel)
    {
        foreach (var client in _users.Where(entry => entry.Value == user).Select(entry => entry.Key)) client.Leave(channel);
    }

    static string _PlayerChannel(string user) => "\0" + user; // no name that a client sends begins like this and is let in

    void _Send(string[] channels, string name, JsonObject data)
    {
        var sent = data.DeepClone().AsObject();
        Sending?.Invoke(name, sent);
        _server.WhenSaved(() => _sockets.Broadcast(channels, name, sent));
    }

    void _On(string name, Action<SocketIoConnection, JsonElement> handle) =>
        _sockets.On(name, (client, data) => _server.RunForCallerAsync(() =>
        {
            handle(client, data);
            return true;
        }));

    void _JoinUser(SocketIoConnection client, JsonElement data)
    {
        if ((_Text(data, "us") ?? "").Split(':', 2) is not [var user, var token] || !_server.Logins.IsValid(user, token)) return;
        if (_users.TryGetValue(client, out var earlier) && earlier != user) _Forget(client);
        _users[client] = user;
        client.Join(_PlayerChannel(user));
        var news = _server.Players.Changes(user, _server.Players.Record(user));
        if (_server.Database.RestoredFrom is { } time && _toldOfDamage.Add(user)) news["_restored"] = time.ToUnixTimeSeconds();
        Come?.Invoke(user, news);
        client.Emit("user_update", news);
    }

    void _JoinChannel(SocketIoConnection client, JsonElement data)
    {
        var channel = data.ToString();
        var user = _users.GetValueOrDefault(client, "");
        var opened = _channels.Find(entry => channel.StartsWith(entry.Prefix, StringComparison.Ordinal));
        if (opened.MayJoin is { } mayJoin && mayJoin(user, channel)) client.Join(channel);
    }

    /// <summary>A move at the table is the one API call that comes over the socket.</summary>
    void _Move(SocketIoConnection client, JsonElement data)
    {
        const string path = "rooms/player_move";
        var sent = Json.Object(_Text(data, "params") ?? "");
        var parameters = (sent ?? []).ToDictionary(entry => entry.Key, entry => entry.Value?.ToString() ?? "");
        var isDone = _Text(data, "path") == path && _server.Api.HandleForPlayer(new Call(path, parameters)).IsOk;
        if (isDone)
        {
            client.Emit("python_emit_callback");
        }
        else
        {
            var call = new JsonObject { ["path"] = _Text(data, "path"), ["params"] = _Text(data, "params") };
            client.Emit("python_emit_fail", new JsonObject { ["params"] = call });
        }
    }

    void _Forget(SocketIoConnection client)
    {
        if (_users.Remove(client, out var user))
        {
            client.Leave(_PlayerChannel(user));
            if (!IsOnline(user)) Gone?.Invoke(user);
        }
    }

    static string? _Text(JsonElement data, string key) =>
        data.ValueKind == JsonValueKind.Object && data.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.String
            ? value.GetString()
            : null;
}
