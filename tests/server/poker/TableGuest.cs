using Microsoft.Extensions.Time.Testing;

namespace Quillmoor.Tests.Poker;

/// <summary>A player at a table, with what his game sees of it.</summary>
sealed class TableGuest : IAsyncDisposable
{
    readonly TestPlayer _player;
    readonly TestSocket _socket;

    TableGuest(TestPlayer player, TestSocket socket)
    {
        _player = player;
        _socket = socket;
        socket.Received += _OnReceived;
    }

    public string Id => _player.Id;

    public string Login => _player.Login;

    public SeenRoom Seen { get; private set; } = null!;

    /// <summary>Room events since he came.</summary>
    public List<JsonObject> Events { get; } = [];

    public List<JsonObject> PlayerEvents { get; } = [];

    /// <summary>Lines of the table's chat.</summary>
    public List<JsonObject> Said { get; } = [];

    public string RoomId => Seen.Room["id"]!.ToString();

    public string InviteCode => Seen.Room["info"]!["invcd"]!.ToString();

    /// <summary>His seat, or "".</summary>
    public string Seat => Seen.Data["seats"]!.AsObject().FirstOrDefault(s => s.Value!["u"]!.ToString() == Id).Key ?? "";

    public long Chips => (long)Seen.Data["seats"]![Seat]!["c"]!;

    public bool IsAsked => Seat != "" && Seen.Game["p"]?[Seat]?["s"]?.ToString() == "p";

    public static async Task<TableGuest> ComeAsync(GameServer server)
    {
        var player = await TestPlayer.SignInAsync(server);
        var guest = new TableGuest(player, await TestSocket.ConnectAsync(server, player));
        await guest.CatchUpAsync();
        guest.PlayerEvents.Clear(); // his record, which comes with each connection
        return guest;
    }

    /// <summary>One who has these chips, and the level that private tables and events ask for.</summary>
    public static async Task<TableGuest> ComeAsync(GameServer server, long chips)
    {
        var guest = await ComeAsync(server);
        server.Run(() =>
        {
            server.Players.Set(guest.Id, Server.Part.Stats, "c", chips);
            server.Players.Set(guest.Id, Server.Part.Stats, "l", 5);
        });
        return guest;
    }

    /// <summary>Joins a table; the answer's error, or "".</summary>
    public async Task<string> JoinAsync(params (string Key, string Value)[] parameters)
    {
        var answer = await _player.CallAsync("rooms/join", parameters);
        if (answer["status"]!.ToString() != "s") return answer["err"]!.ToString();
        var room = answer["_rooms"]![0]!.AsObject();
        Seen = new SeenRoom(room, Id);
        await _socket.EmitAsync("join_room", room["id"]!.ToString());
        await _socket.EmitAsync("join_room", $"player_chat:{room["id"]}");
        await CatchUpAsync();
        return "";
    }

    public Task<JsonObject> CallAsync(string path, params (string Key, string Value)[] parameters) => _player.CallAsync(path, parameters);

    public Task<string> RefusalAsync(string path, params (string Key, string Value)[] parameters) => _player.RefusalAsync(path, parameters);

    /// <summary>Says something to the table with his own voice.</summary>
    public Task<JsonObject> SpeakAsync(byte[] recording) =>
        _player.SpeakAsync("feed/add_feed", recording,
            ("type", "player_chat"), ("touid", RoomId), ("m", ""), ("sock", "1"), ("custom", "0"));

    public Task<byte[]?> FetchAsync(string url) => _player.FetchAsync(url);

    /// <summary>Sends a move the way the game does while its socket is connected.</summary>
    public Task MoveAsync(string move, long chips = 0, long? turn = null) => _socket.EmitAsync("python_emit", new JsonObject
    {
        ["path"] = "rooms/player_move",
        ["params"] = new JsonObject
        {
            ["rmid"] = RoomId, ["sid"] = Seat, ["e"] = move, ["c"] = chips.ToString(), ["_src"] = "b_" + move, ["ts"] = turn?.ToString(),
            ["__u"] = Id, ["__t"] = _player.Token, ["__s"] = "run",
        }.ToJsonString(),
    });

    /// <summary>Ends his private table with the hand that is played there.</summary>
    public Task<JsonObject> CloseTableAsync() => CallAsync("private_room/update_settings", ("key", "clneoh"), ("value", "1"));

    public Task MoveIfAskedAsync(string move) => IsAsked ? MoveAsync(move) : Task.CompletedTask;

    /// <summary>The events that tell one of these things.</summary>
    public IEnumerable<JsonObject> Heard(params string[] actions) => Events.Where(told => actions.Contains(told["a"]!.ToString()));

    public Task CatchUpAsync() => _socket.CatchUpAsync();

    /// <summary>Lets time pass at the table until something is so.</summary>
    public async Task UntilAsync(FakeTimeProvider time, Func<bool> isSo, double limit = 120, double step = 0.1, Func<Task>? onStep = null)
    {
        await CatchUpAsync();
        for (var passed = 0.0; !isSo(); passed += step)
        {
            Assert.True(passed < limit, "It never happened.");
            time.Advance(TimeSpan.FromSeconds(step));
            await CatchUpAsync();
            if (onStep is not null)
            {
                await onStep();
                await CatchUpAsync();
            }
        }
    }

    /// <summary>The room as the server has it now.</summary>
    public async Task<JsonObject> ReloadAsync() =>
        (await CallAsync("rooms/join", ("rmid", RoomId), ("src", "resync_socket_connected")))["_rooms"]![0]!.AsObject();

    public async ValueTask DisposeAsync()
    {
        await _socket.DisposeAsync();
        _player.Dispose();
    }

    void _OnReceived(string name, JsonObject told)
    {
        if (name == "user_update")
        {
            PlayerEvents.Add(told);
        }
        else if (name == "feed_update")
        {
            Said.Add(told);
        }
        else if (name == "room_update" && Seen is not null && told["__emit_id"]!.ToString() == RoomId && !_Knows(told))
        {
            Events.Add(told);
            Seen.Apply(told);
        }
    }

    /// <summary>It happened before he came to the room.</summary>
    bool _Knows(JsonObject told) => told["evc"] is { } count && (long)count <= Seen.Count;
}
