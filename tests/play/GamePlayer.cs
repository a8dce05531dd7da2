using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.Threading;
using Avalonia.VisualTree;
using Quillmoor.Session.SigningIn;
using Quillmoor.Table;
using Quillmoor.Table.Felt;
using Quillmoor.Table.Model;
using Quillmoor.Table.Moves;

namespace Quillmoor.Tests;

/// <summary>A player in the whole game: the real client and a real server, which live in the same time.</summary>
sealed class GamePlayer : IAsyncDisposable
{
    const double Step = 0.2, LongestWait = 200;
    static readonly TimeSpan _timeToEnd = TimeSpan.FromSeconds(40); // more than any request may take
    static readonly string[] _harmless = ["Latency", "ping stopped", "loaded anew"];

    readonly string _serverData = Directory.CreateTempSubdirectory("quillmoor-server").FullName;
    readonly Func<Task<IRecording?>> _ownMicrophone = Social.VoiceChatManager.OpenMicrophone;
    readonly List<string> _expected = [];
    readonly HashSet<string> _errors = [];
    TimeoutException? _failure; // his errors would hide it

    /// <param name="start">The time at which he comes.</param>
    public GamePlayer(DateTimeOffset? start = null) => Stage = new(() => new MainWindow(), start);

    public Stage Stage { get; }

    public FreshClient Client { get; } = new();

    public GameServer Server { get; private set; } = null!;

    public bool HasMicrophone { get; set; } = true;

    /// <summary>How his server is started; its folder and its time are his own.</summary>
    public GameServerOptions ServerOptions { get; init; } = new();

    /// <summary>The table that he is at.</summary>
    public PokerRoomCtrl Table => PokerRoomCtrl.instance!;

    public PokerRoom.Data Room => Table.room!.data;

    /// <summary>It is his turn, and his buttons are there.</summary>
    public bool IsAsked => PokerPlayOptionsCtrl.instance?.IsPlayOptionsActive() == true;

    /// <summary>What went wrong so far in his game and its server.</summary>
    public IReadOnlySet<string> Errors
    {
        get
        {
            _NoteErrors();
            return _errors;
        }
    }

    /// <summary>An error that the test brings about. Any other one fails it when the player leaves.</summary>
    public void Expect(string error) => _expected.Add(error);

    /// <summary>The lobby is open, and the server can tell him news.</summary>
    public bool IsInLobby => UIController.GetScene(SceneKind.Lobby) is not null
        && SocketController.instance?.IsConnected() == true
        && SplashScreenCtrl.instance is null;

    /// <summary>True while what was sent to the server may take real time: the time of the game must not run ahead then.</summary>
    static bool _IsWaitingForServer => IO.IsWaiting || PokerRoomCtrl.instance?._reSyncingActive == true
        || SocketController.instance is { } socket && socket.IsInitialized() && !socket.IsConnected();

    /// <summary>Somebody who is known here, in the lobby.</summary>
    /// <param name="prepare">Hands him something before he comes, by his id.</param>
    public static async Task<GamePlayer> ComeAsync(Action<GameServer, string>? prepare = null)
    {
        var player = new GamePlayer();
        await player.EnterLobbyAsync(prepare);
        return player;
    }

    /// <summary>Somebody new in the lobby, where the dealer offers to show him around.</summary>
    public static async Task<GamePlayer> ArriveAsync()
    {
        var player = await ComeAsNewcomerAsync();
        await player.TellNameAsync();
        var purse = User.instance.stats.cash;
        await player.PressAsync("ContinueButton"); // the dealer's gift
        await player.UntilAsync(() => User.instance.stats.cash > purse);
        await player.UntilAsync(() => player.IsInLobby);
        return player;
    }

    /// <summary>Signs in as a guest and says who he is.</summary>
    public async Task TellNameAsync()
    {
        await PressAsync("DeviceLoginButton");
        await UntilAsync(() => Find<TextBox>("InputBox") is not null);
        Find<TextBox>("InputBox")!.Text = "Isla Marsh";
        await PressAsync("SubmitButton");
    }

    /// <summary>Somebody who has never been here, before the first window.</summary>
    public static async Task<GamePlayer> ComeAsNewcomerAsync()
    {
        var player = new GamePlayer();
        await player.StartAsNewcomerAsync();
        return player;
    }

    /// <inheritdoc cref="ComeAsNewcomerAsync"/>
    public async Task StartAsNewcomerAsync()
    {
        await _StartServerAsync();
        Main.Start(((MainWindow)Stage.Window).Layers);
    }

    /// <inheritdoc cref="ComeAsync"/>
    public async Task EnterLobbyAsync(Action<GameServer, string>? prepare = null)
    {
        await _StartServerAsync();
        var device = Guid.NewGuid().ToString("N");
        Server.Run(() =>
        {
            var user = Server.Accounts.Create($"uu:{device}");
            Server.Players.TryName(user, "Isla Marsh");
            Server.Players.Set(user, Part.Offers, $"{Server.Catalogue.Get("OFFERS", "WELCOME_BONUS").Id}", (long)Server.Now);
            foreach (var streak in new[] { "MONTHLY_STREAK", "DAILY_STREAK" }) // he was here today
            {
                Server.Players.Set(user, Part.Offers, $"{Server.Catalogue.Group(streak).First().Id}", (long)Server.Now);
            }
            Server.Players.Set(user, Part.Settings, "tuts", "tutna"); // and looks around by himself
            Server.Players.Add(user, "c", 60_000);
            Server.Players.Add(user, "sc", 10);
            prepare?.Invoke(Server, user);
        });
        LocalStore.instance.SetValue(Login.StoredLoginKey, new() { ["at"] = "uu", ["u"] = new JsonObject { ["id"] = device } });
        Main.Start(((MainWindow)Stage.Window).Layers);
        await UntilAsync(() => IsInLobby);
    }

    /// <summary>Goes on at another computer, or comes back to one: the game starts there with what it has kept.</summary>
    public async Task ChangeComputerAsync(string name)
    {
        var former = Main.instance;
        Client.MoveTo(name);
        Util.ReloadApplication();
        await UntilAsync(() => Main.instance is { } now && now != former);
    }

    /// <summary>Opens a table from the lobby; without chips he only watches.</summary>
    public async Task SitDownAsync(string table, long chips)
    {
        var options = new PokerRoomOptions { tableId = Items.instance.GetItemByName(table)!.itemId, buyInAmount = chips, src = "lobby" };
        UIController.ShowPokerRoom(options, forceQuitRoom: false);
        await UntilAsync(() => PokerRoomCtrl.instance?.room is { } room && (chips == 0 || room.data.seats.viewerSeatId >= 0));
        await CatchUpAsync(); // from now on he hears what happens there
    }

    /// <summary>Between two hands, takes nearly all chips from the house's players.</summary>
    public void LeaveLittleToOthers() => Server.Run(() =>
    {
        var (room, chips) = (Server.Rooms.OfPlayer(User.instance.userId)!, 0);
        if (room.Seats.Any(room.IsPlaying)) return;
        foreach (var seat in room.Seats.Where(seat => seat.House is not null && seat.Chips > 0)) seat.Chips = chips += 8;
    });

    /// <summary>Everything at once: the server plays on for a time, or until something is so there, and the player does nothing.</summary>
    public async Task HurryAsync(double seconds, Func<bool>? until = null)
    {
        Server.Hurry(TimeSpan.FromSeconds(seconds), until);
        await CatchUpAsync();
    }

    /// <summary>Lets time pass, and all that the server has to say arrive, until something is so.</summary>
    /// <param name="isSo">What is waited for.</param>
    /// <param name="limit">The seconds of the game after which it counts as a failure.
    /// Those in which the server has to answer don't count: a busy machine makes them many.</param>
    /// <param name="pace">The seconds that pass at once.</param>
    /// <param name="onStep">What he does meanwhile.</param>
    public async Task UntilAsync(Func<bool> isSo, double limit = LongestWait, double pace = Step, Action? onStep = null)
    {
        var sinceLastStep = System.Diagnostics.Stopwatch.StartNew();
        for (var (passed, waited) = (0.0, 0.0); !isSo();)
        {
            if (passed >= limit || waited >= LongestWait) throw _failure = new($"It never happened. {_Describe()}");
            var isWaiting = _IsWaitingForServer;
            var step = isWaiting ? Math.Min(Step, sinceLastStep.Elapsed.TotalSeconds) : pace;
            sinceLastStep.Restart();
            Stage.Pass(step);
            var sound = SoundController.instance;
            if (sound.IsVoiceChatPlaying()) sound.Mixer.Render(new float[(int)(step * Mixer.SampleRate) * 2]);
            if (!isWaiting) passed += step;
            waited = isWaiting ? waited + step : 0;
            await CatchUpAsync();
            onStep?.Invoke();
        }
    }

    /// <summary>What the server has sent before it answers a ping has arrived when the answer is there.</summary>
    public async Task CatchUpAsync()
    {
        _NoteErrors();
        if (SocketController.instance?.IsConnected() != true)
        {
            await Task.Delay(1);
            await Dispatcher.UIThread.InvokeAsync(() => { }, DispatcherPriority.Background);
            return;
        }
        var answer = new TaskCompletionSource();
        void OnAnswer() => answer.TrySetResult();
        SocketController.OnSocketPingCallBack.Listen(OnAnswer);
        SocketController.instance.SendSocketPingOnce();
        var limit = System.Diagnostics.Stopwatch.StartNew();
        while (!answer.Task.IsCompleted && limit.Elapsed < TimeSpan.FromSeconds(10) && SocketController.instance?.IsConnected() == true)
        {
            Stage.Pass(0);
            _NoteErrors();
            await Task.WhenAny(answer.Task, Task.Delay(1)); // the server needs the processor, too
        }
        SocketController.OnSocketPingCallBack.Leave(OnAnswer);
    }

    /// <summary>All of a kind that are on the screen, the last one on top.</summary>
    public IEnumerable<T> Shown<T>() where T : Control =>
        Stage.Window.GetVisualDescendants().OfType<T>().Where(control => control.IsEffectivelyVisible);

    /// <summary>The one on top.</summary>
    public T? Find<T>(string? name = null) where T : Control =>
        Shown<T>().LastOrDefault(control => name is null || control.Name == name);

    /// <summary>Waits until he can read this.</summary>
    public Task ReadAsync(string text) => UntilAsync(() => Stage.Texts.Contains(text));

    /// <summary>Waits for a button with this name or text and presses it.</summary>
    public async Task PressAsync(string button)
    {
        await UntilAsync(() => CanPress(button));
        Press(button);
    }

    public void Press(string button) => _FindButton(button)!.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));

    public bool CanPress(string button) => _FindButton(button) is { IsEffectivelyEnabled: true };

    public async ValueTask DisposeAsync()
    {
        var errors = string.Join('\n', Errors.Where(line => !_expected.Any(line.Contains)));
        SocketController.instance?.ClearConnections();
        Main.instance?.Destroy();
        MainSteps.StopAll();
        WinnersLoop.sessionWinCount = 0;
        Util.Reload = null; // a later test would start this game again, on a window that is gone
        await Server.DisposeAsync();
        await _EndRequestsAsync();
        Stage.Dispose();
        Client.Dispose();
        Environment.SetEnvironmentVariable("QUILLMOOR_SERVER", null);
        __Config.SetServer("");
        Social.VoiceChatManager.OpenMicrophone = _ownMicrophone;
        Directory.Delete(_serverData, recursive: true);
        if (errors.Length > 0) throw new InvalidOperationException(errors, _failure);
    }

    /// <summary>A request whose end nobody sees counts for ever, and all later tests would wait for it in real time.</summary>
    static async Task _EndRequestsAsync()
    {
        for (var limit = System.Diagnostics.Stopwatch.StartNew(); IO.IsWaiting;)
        {
            if (limit.Elapsed > _timeToEnd) throw new TimeoutException($"A request goes on although its server is gone: {IO.UnderWay}");
            MainSteps.StopAll(); // one may have begun after the game had ended
            await Task.Delay(1);
        }
    }

    /// <summary>The game's log holds the newest lines only, which are those of a few seconds. The server writes into it, too.</summary>
    void _NoteErrors() => _errors.UnionWith(Util.GetLogsString("ERROR").Split("\n\n")
        .Where(line => line.StartsWith("ERROR") && !_harmless.Any(line.Contains)));

    string _Describe()
    {
        var screen = $"{string.Join('\n', _errors)}\nOn the screen: {string.Join(" | ", Stage.Texts)}\n"
            + $"Under way: {IO.UnderWay}\n{Util.GetLogsString()}";
        if (PokerRoomCtrl.instance is not { room: { } room } table) return screen;
        var (seats, players) = (room.data.seats, room.data.game.players.list);
        var people = seats.list.Select(seat =>
            $"{seat.Key}:{seat.Value.userId} {seat.Value.cash} so {seat.Value.sitOutTime} {players.GetValueOrDefault(seat.Key)?.status}");
        return $"{screen}\nviewer {seats.viewerSeatId}, chose {table.autoPlay.Selected}, over {table.IsHandOver}, "
            + $"syncing {table._reSyncingActive}, asked {IsAsked}\n{string.Join('\n', people)}";
    }

    async Task _StartServerAsync()
    {
        Social.VoiceChatManager.OpenMicrophone = () => Task.FromResult<IRecording?>(HasMicrophone ? new Speech() : null);
        Util.ClearLogs();
        Server = await GameServer.StartAsync(ServerOptions with { DataFolder = _serverData, Time = Stage.Time, Log = Util.LogError });
        Environment.SetEnvironmentVariable("QUILLMOOR_SERVER", Server.Address);
    }

    Button? _FindButton(string button) => Shown<Button>().LastOrDefault(shown => shown.Name == button
        || shown.Content as string == button
        || shown.GetVisualDescendants().OfType<TextBlock>().Any(text => text.Text == button));

    /// <summary>He speaks as long as he is recorded.</summary>
    sealed class Speech : IRecording
    {
        readonly TimeSpan _start = GameClock.Main.Real.Now;

        double Seconds => (GameClock.Main.Real.Now - _start).TotalSeconds;

        public double ReadLevel() => _LevelAt(Seconds);

        public Task<byte[]> StopAsync()
        {
            static short SampleAt(int sample) =>
                (short)(20000 * _LevelAt((double)sample / Microphone.SampleRate) * Math.Sin(sample * 0.1));
            var count = (int)Math.Round(Seconds * Microphone.SampleRate);
            var samples = Enumerable.Range(0, count).SelectMany(sample => BitConverter.GetBytes(SampleAt(sample)));
            return Task.FromResult(WavFile.FromSamples([.. samples], channels: 1, Microphone.SampleRate));
        }

        static double _LevelAt(double seconds) => Math.Abs(Math.Sin(seconds * 5) * Math.Sin(seconds * 1.3)) * 0.6;
    }
}
