using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.Threading;
using Avalonia.VisualTree;
using Quillmoor.Session;
using Quillmoor.Shell;
using Quillmoor.Table;
using Quillmoor.Ui.Windows;

namespace Quillmoor.Tests;

/// <summary>The real client of one player at a table of the real server; both live in the same time.</summary>
sealed class TablePlayer : IAsyncDisposable
{
    readonly string _serverData = Directory.CreateTempSubdirectory("quillmoor-server").FullName;
    readonly FreshClient _client = new();

    public Stage Stage { get; } = new();

    public GameServer Server { get; private set; } = null!;

    public PokerRoomCtrl Table => PokerRoomCtrl.instance!;

    public PokerRoom.Data Room => Table.room!.data;

    /// <summary>What went wrong so far, a line each.</summary>
    public static string Errors => string.Join('\n', Util.GetLogsString("ERROR").Split("\n\n").Where(line => !line.Contains("Latency") && !line.Contains("ping stopped") && !line.Contains("loaded anew")));

    public bool IsAsked => PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() == true;

    public static async Task<TablePlayer> ComeAsync()
    {
        var player = new TablePlayer();
        await player._StartAsync();
        return player;
    }

    /// <summary>Opens a table from the lobby.</summary>
    public async Task SitDownAsync(string table, long chips)
    {
        UIController.ShowPokerRoom(new PokerRoomOptions { tableId = Items.instance.GetItemByName(table)!.itemId, buyInAmount = chips, src = "lobby" }, forceQuitRoom: false);
        await UntilAsync(() => PokerRoomCtrl.instance?.room is not null);
    }

    /// <summary>Lets time pass, and all that the server has to say arrive, until something is so.</summary>
    public async Task UntilAsync(Func<bool> isSo, double limit = 200, double pace = 0.1, Action? onStep = null)
    {
        var sinceLastStep = System.Diagnostics.Stopwatch.StartNew();
        for (var passed = 0.0; !isSo();)
        {
            Assert.True(passed < limit, $"It never happened. {Errors}\n{_Situation()}");

            // a new line, or a table that is loaded anew, takes real time: until it is there, the time of the game must not run ahead
            var isLineLost = SocketController.instance is { } socket && socket.IsInitialized() && !socket.IsConnected() || PokerRoomCtrl.instance?._reSyncingActive == true;
            var step = isLineLost ? Math.Min(0.1, sinceLastStep.Elapsed.TotalSeconds) : pace;
            sinceLastStep.Restart();
            Stage.Pass(step);
            passed += step;
            await CatchUpAsync();
            onStep?.Invoke();
        }
    }

    public void Press(string name) => _Find(name)!.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));

    /// <summary>What the server has sent before it answers a ping has arrived when the answer is there.</summary>
    public async Task CatchUpAsync()
    {
        if (SocketController.instance?.IsConnected() != true)
        {
            await Dispatcher.UIThread.InvokeAsync(() => { }, DispatcherPriority.Background);
            return;
        }
        var isAnswered = false;
        void OnAnswer() => isAnswered = true;
        SocketController.OnSocketPingCallBack += OnAnswer;
        SocketController.instance.SendSocketPingOnce();
        var limit = System.Diagnostics.Stopwatch.StartNew();
        while (!isAnswered && limit.Elapsed < TimeSpan.FromSeconds(2) && SocketController.instance.IsConnected())
        {
            Stage.Pass(0);
            await Dispatcher.UIThread.InvokeAsync(() => { }, DispatcherPriority.Background);
        }
        SocketController.OnSocketPingCallBack -= OnAnswer;
    }

    /// <summary>Between two hands, takes nearly all chips from the house's players.</summary>
    public void LeaveLittleToOthers() => Server.Run(() =>
    {
        var (room, chips) = (Server.Rooms.OfPlayer(User.instance.userId)!, 0);
        if (room.Seats.Any(room.IsPlaying)) return;
        foreach (var seat in room.Seats.Where(seat => seat.House is not null && seat.Chips > 0)) seat.Chips = chips += 8;
    });

    public bool CanPress(string name) => _Find(name) is { IsEffectivelyEnabled: true };

    public async ValueTask DisposeAsync()
    {
        SocketController.instance!.ClearConnections();
        MainSteps.StopAll();
        await Server.DisposeAsync();
        Stage.Dispose();
        _client.Dispose();
        Directory.Delete(_serverData, recursive: true);
    }

    Button? _Find(string name) =>
        Stage.Window.GetVisualDescendants().OfType<Button>().LastOrDefault(button => button.Name == name && button.IsEffectivelyVisible);

    static string _Situation()
    {
        if (PokerRoomCtrl.instance is not { room: { } room } table) return "No table is open.";
        var players = room.data.seats.list.Select(seat => $"{seat.Key}:{seat.Value.userId} {seat.Value.cash} so {seat.Value.sitOutTime} {room.data.game.players.list.GetValueOrDefault(seat.Key)?.status}");
        return $"viewer {room.data.seats.viewerSeatId}, chose {table.autoPlay.Selected}, over {table.IsHandOver}, syncing {table._reSyncingActive}, asked {PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive()}\n{string.Join('\n', players)}";
    }

    async Task _StartAsync()
    {
        Server = await GameServer.StartAsync(new GameServerOptions { DataFolder = _serverData, Time = Stage.Time });
        __Config.SetServer(Server.Address);
        var layers = new WindowLayers();
        Stage.Root.Children.Add(layers);
        UIController.Init();
        var isReady = false;
        Items.instance.Init(() => isReady = true);
        await Stage.Until(() => isReady);

        isReady = false;
        Login.instance.Init(session => User.instance.Init(session, () => isReady = true));
        Stage.Pass(1);
        Stage.Root.UpdateLayout();
        Press("DeviceLoginButton");
        await Stage.Until(() => isReady);

        _ = new SocketController();
        _ = new PokerRoomManager();
        SocketController.instance!.Init();
        PokerRoomManager.instance.Init();
        SocketController.instance.Connect();
        await Stage.Until(SocketController.instance.IsConnected);
    }
}
