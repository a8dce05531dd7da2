using System.Net;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Quillmoor.Server.Casino;
using Quillmoor.Server.Clans;
using Quillmoor.Server.Competitions;
using Quillmoor.Server.Poker;
using Quillmoor.Server.Social;

namespace Quillmoor.Server;

public sealed record GameServerOptions
{
    /// <summary>0 takes a free one.</summary>
    public int Port { get; init; }

    /// <summary>The network address to listen on. Only this machine reaches the usual one.</summary>
    public IPAddress ListenOn { get; init; } = IPAddress.Loopback;

    public string DataFolder { get; init; } = Deployment.DataFolder;

    public string ContentFolder { get; init; } = Path.Combine(AppContext.BaseDirectory, "content");

    /// <summary>Where the keys come from; by default this installation's settings.</summary>
    public Deployment? Deployment { get; init; }

    public TimeProvider Time { get; init; } = TimeProvider.System;

    public Action<string> Log { get; init; } = Console.Error.WriteLine;

    /// <summary>Sees each request before the server does. A test can lose, delay or spoil answers here.</summary>
    public Func<HttpContext, RequestDelegate, Task>? Interceptor { get; init; }
}

/// <summary>
/// The local game server. Everything that happens in the game runs as a step, one at a time: an API call, a
/// message from a socket, a timer. So no area needs locks of its own.
/// </summary>
public sealed class GameServer : IAsyncDisposable
{
    static readonly TimeSpan _playedOfLongTimes = TimeSpan.FromMinutes(1);

    readonly Lock _step = new();
    readonly SemaphoreSlim _callers = new(1);
    readonly List<Action> _whenSaved = [];
    readonly List<Action> _untilEnd = [];
    readonly List<Action<Happening>> _listeners = [];
    readonly GameServerOptions _options;
    readonly ServerClock _clock;
    readonly WebApplication _app;
    TelemetryApi? _telemetry;
    bool _isRunning, _hasEnded;

    GameServer(GameServerOptions options)
    {
        _options = options;
        _clock = new ServerClock(options.Time);
        Deployment = options.Deployment ?? Deployment.Load();
        Api = new Api(this);
        StandIns = new SignInStandIns(this);
        var sockets = new SocketIoServer(new SocketIoOptions
        {
            PingInterval = TimeSpan.FromSeconds(2), PingTimeout = TimeSpan.FromSeconds(4),
        });

        // the three that take longest need nothing of each other
        var content = Task.Run(_LoadContent);
        var app = Task.Run(() => _Build(sockets));
        Database = Storage.Open(Path.Combine(options.DataFolder, "quillmoor.db"));
        try
        {
            (Content, Catalogue) = content.GetAwaiter().GetResult();
            _app = app.GetAwaiter().GetResult();
        }
        catch
        {
            Database.Dispose();
            throw;
        }
        Content.Catalogue = () => IsUnderMaintenance ? Catalogue.With("UMNTC_B", "999999999") : Catalogue.Document;
        Players = new Players(this);
        Logins = new Logins(this);
        Events = new Events(this, sockets);
        Buddies = new Buddies(this);
        Inventory = new Inventory(this);
        HousePlayers = new HousePlayers(this);
        PiggyBanks = new PiggyBanks(this);
        Rewards = new Rewards(this);
        DailyTasks = new DailyTasks(this);
        _AddAreas();
        Rooms = new Rooms(this);
        Feeds = new Feeds(this);
        Showdowns = new Showdowns(this);
        Tournaments = new Tournaments(this);
        Clans = new ClanRegister(this);
        _ = new Leaderboards(this);
        Database.Renew("erased players", Players.EraseRest);
        _KeepCopyAfter(TimeSpan.FromSeconds(20));
    }

    /// <summary>The server's address, as http://127.0.0.1:41235.</summary>
    public string Address { get; private set; } = "";

    public TimeProvider Time => _clock;

    /// <summary>The time in seconds, as the game counts it.</summary>
    public double Now => Time.GetUtcNow().ToUnixTimeMilliseconds() / 1000.0;

    public Deployment Deployment { get; }

    public ContentFiles Content { get; }

    public Catalogue Catalogue { get; }

    public Database Database { get; }

    public Api Api { get; }

    public Events Events { get; }

    public Players Players { get; }

    public Logins Logins { get; }

    public Buddies Buddies { get; }

    public HousePlayers HousePlayers { get; }

    public Rooms Rooms { get; }

    internal AccountsApi Accounts { get; private set; } = null!;

    internal SignInStandIns StandIns { get; }

    internal PiggyBanks PiggyBanks { get; }

    public Inventory Inventory { get; }

    public Feeds Feeds { get; }

    internal Rewards Rewards { get; }

    internal DailyTasks DailyTasks { get; }

    internal ProfileApi Profile { get; private set; } = null!;

    internal Showdowns Showdowns { get; }

    internal Tournaments Tournaments { get; }

    public ClanRegister Clans { get; }

    /// <summary>What the house players say.</summary>
    internal string TalkFile => Path.Combine(_options.ContentFolder, "talk.json");

    /// <summary>The clubs of the house players.</summary>
    internal string ClansFile => Path.Combine(_options.ContentFolder, "clubs.json");

    /// <summary>While it is true, players are told to come back later, at the game's start and in the middle of it.</summary>
    public bool IsUnderMaintenance
    {
        get;
        set
        {
            field = value;
            if (value) Run(Rooms.TellClosing);
        }
    }

    /// <summary>Raised with a player's id when he signs in: the areas add what the game wants to know at its start.</summary>
    public event Action<string, Reply>? SigningIn;

    /// <summary>From now on this hears of everything of a kind that happens to players, in the step in which it happens.</summary>
    public void On<T>(Action<T> hear) where T : Happening => _listeners.Add(happening =>
    {
        if (happening is T heard) hear(heard);
    });

    /// <summary>Tells all who want to know that something has happened.</summary>
    public void Tell(Happening happening) => _listeners.ForEach(hear => hear(happening));

    public static async Task<GameServer> StartAsync(GameServerOptions options)
    {
        var server = new GameServer(options);
        try
        {
            await server._app.StartAsync();
        }
        catch
        {
            await server.DisposeAsync();
            throw;
        }
        server.Address = server._app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        return server;
    }

    public void Log(string line) => _options.Log(line);

    /// <summary>
    /// Runs a step of the game: alone, and saved as a whole or, if it fails, not at all. A step within a step is
    /// a part of it.
    /// </summary>
    public T Run<T>(Func<T> step)
    {
        lock (_step)
        {
            if (_isRunning) return step();
            ObjectDisposedException.ThrowIf(_hasEnded, this);
            _isRunning = true;
            try
            {
                T result = default!;
                Database.InTransaction(() =>
                {
                    result = step();
                    Players.SendChanges();
                });
                _isRunning = false;
                _whenSaved.ForEach(action => action());
                return result;
            }
            catch when (Database.HasFailed)
            {
                _EndUnsaved();
                throw;
            }
            finally
            {
                _isRunning = false;
                _whenSaved.Clear();
                Players.ForgetChanges();
            }
        }
    }

    /// <inheritdoc cref="Run{T}"/>
    public void Run(Action step) => Run(() =>
    {
        step();
        return true;
    });

    /// <summary>
    /// Runs a step for somebody on the line. Until it is his turn he keeps no thread: when many wait, one must be left that answers
    /// their games, or all of them lose the line.
    /// </summary>
    internal async Task<T> RunForCallerAsync<T>(Func<T> step)
    {
        await _callers.WaitAsync();
        try
        {
            return Run(step);
        }
        finally
        {
            _callers.Release();
        }
    }

    /// <summary>Runs a step after a while, or at once if its time has passed. Disposing the result calls it off.</summary>
    public IDisposable After(TimeSpan time, Action step)
    {
        var delay = new Delay();
        delay.Timer = Time.CreateTimer(_ => _RunAlone(() =>
        {
            if (!delay.IsOff) step();
        }), null, time > TimeSpan.Zero ? time : TimeSpan.Zero, Timeout.InfiniteTimeSpan);
        return delay;
    }

    /// <summary>
    /// Runs a step after a while, or as the server ends if that comes first: it only waits until a table has shown what it tells of,
    /// or as people do before they answer.
    /// </summary>
    internal void AfterOrAtEnd(TimeSpan time, Action step)
    {
        _untilEnd.Add(Once);
        After(time, Once);

        void Once()
        {
            if (_untilEnd.Remove(Once)) step();
        }
    }

    /// <summary>
    /// Everything at once: nobody waits for what would happen in this time. So a sit-n-go, an event or a week is over in a moment.
    /// People can't move meanwhile; those who sit at tables miss their turns.
    /// </summary>
    /// <param name="time">How far to go at most. Of days only the last minute is played: before it the server sleeps.</param>
    /// <param name="until">When to stop before; then all of it is played.</param>
    public void Hurry(TimeSpan time, Func<bool>? until = null)
    {
        var end = Time.GetUtcNow() + time;
        if (until is null && time > TimeSpan.FromDays(1)) _clock.Skip(time - _playedOfLongTimes);
        while ((until is null || !Run(until)) && _clock.RunAhead(end)) { }
        _clock.CatchUp();
        Run(() => Events.ToEveryone("user_update", new JsonObject { ["a"] = "changes", ["_srvt"] = Now }));
    }

    internal void CompleteSignIn(string user, Reply reply) => SigningIn?.Invoke(user, reply);

    /// <summary>Waits with something that others notice until the running step is saved.</summary>
    internal void WhenSaved(Action action) => _whenSaved.Add(action);

    public async ValueTask DisposeAsync()
    {
        lock (_step)
        {
            _RunAlone(Rooms.PlayOut);
            _untilEnd.ToList().ForEach(_RunAlone);
        }
        await _app.DisposeAsync();
        lock (_step)
        {
            _hasEnded = true;
            Database.Dispose();
            _telemetry?.Dispose();
        }
    }

    /// <summary>Completes when the server was asked to end.</summary>
    public Task WaitAsync() => _app.WaitForShutdownAsync();

    /// <summary>Runs a step that nobody waits for: when it fails, the game goes on.</summary>
    void _RunAlone(Action step)
    {
        try
        {
            lock (_step)
            {
                if (!_hasEnded) Run(step);
            }
        }
        catch (Exception e)
        {
            Log(e.ToString());
        }
    }

    /// <summary>
    /// The tables know already what could not be saved. Going on would double chips or lose them; the next start
    /// gives everybody back what is saved.
    /// </summary>
    void _EndUnsaved()
    {
        _hasEnded = true;
        Log("The server can't save any more and ends. Is the disk full?");
        _app.Lifetime.StopApplication();
    }

    /// <summary>This is no step: everybody plays on while the data is copied.</summary>
    void _KeepCopyAfter(TimeSpan time) => Time.CreateTimer(_ =>
    {
        if (_hasEnded) return;
        try
        {
            Database.KeepCopy(Time.GetUtcNow());
        }
        catch (Exception e)
        {
            Log("The database can't be copied: " + e.Message);
        }
        _KeepCopyAfter(TimeSpan.FromMinutes(10)); // two at once would spoil each other
    }, null, time, Timeout.InfiniteTimeSpan);

    void _AddAreas()
    {
        Api.AddForAnyone("items/get", call => Reply.Of(Content.Catalogue()));
        Accounts = new AccountsApi(this);
        _ = new LinkedLogins(this);
        Profile = new ProfileApi(this);
        _ = new LikesApi(this);
        _ = new LevelsApi(this);
        _ = new BuddiesApi(this);
        _ = new GiftsApi(this);
        _ = new ReferralsApi(this);
        var videos = new VideoRewards(this);
        _ = new OffersApi(this, videos);
        _ = new MarketApi(this);
        _ = new PurchasesApi(this, videos);
        _ = new PromoCodesApi(this, _options.ContentFolder);
        _ = new CasinoApi(this);
        _ = new Streaks(this);
        _ = new Achievements(this);
        _telemetry = new TelemetryApi(this, _options.DataFolder);

        // The game calls these at its start. It goes on with any answer.
        foreach (var path in new[] { "push/register", "push/unregister" }) Api.Add(path, call => Reply.Ok());
    }

    (ContentFiles Files, Catalogue Catalogue) _LoadContent()
    {
        var files = new ContentFiles(Path.Combine(_options.ContentFolder, "media"), Deployment.BundleKey);
        KeyValuePair<string, string>[] settings = [.. TournamentPlan.SettingsFor(Deployment), .. Deployment.GameSettings];
        var catalogue = Catalogue.Load(_options.ContentFolder, files, Time, settings);
        foreach (var (name, _) in settings.Where(setting => !catalogue.HasSetting(setting.Key))) Log($"gameSettings: there is no {name}.");
        return (files, catalogue);
    }

    WebApplication _Build(SocketIoServer sockets)
    {
        // An empty one reads no settings from files or the environment that could open other ports.
        var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions());
        builder.Services.AddRoutingCore();
        builder.WebHost.UseKestrelCore().ConfigureKestrel(kestrel =>
        {
            kestrel.Limits.MaxRequestBodySize = Api.MaxBodyBytes;
            kestrel.Listen(_options.ListenOn, _options.Port);
        });
        var app = builder.Build();
        app.Use(_RefuseWebPagesAsync);
        if (_options.Interceptor is not null) app.Use(_options.Interceptor);
        sockets.MapTo(app);
        app.Map("/api/{**path}", Api.HandleAsync);
        app.Map("/content/{**path}", context => Content.HandleAsync(context));
        StandIns.MapTo(app);
        app.MapGet("/deeplink/{action}/{what?}", _OpenGameAsync);
        app.Map("/voice/{id}", context => Feeds.Voices.HandleAsync(context));
        return app;
    }

    /// <summary>A shared link leads from the browser into the game.</summary>
    static Task _OpenGameAsync(HttpContext context)
    {
        string Value(string name) => Uri.EscapeDataString(context.Request.RouteValues[name]?.ToString() ?? "");
        context.Response.Redirect($"quillmoor://open?action={Value("action")}&param1={Value("what")}");
        return Task.CompletedTask;
    }

    /// <summary>
    /// A browser names the page that a request comes from, or tells that it isn't a page to look at; the game does neither.
    /// </summary>
    async Task _RefuseWebPagesAsync(HttpContext context, RequestDelegate next)
    {
        var headers = context.Request.Headers;
        if (headers.Origin.Count > 0 || headers.TryGetValue("Sec-Fetch-Mode", out var mode) && mode != "navigate")
        {
            context.Response.StatusCode = StatusCodes.Status403Forbidden;
            return;
        }
        try
        {
            await next(context);
        }
        catch (Exception e) when (e is not OperationCanceledException)
        {
            if (!_hasEnded) Log($"{context.Request.Path}: {e}");
            if (!context.Response.HasStarted) context.Response.StatusCode = StatusCodes.Status500InternalServerError;
        }
    }

    sealed class Delay : IDisposable
    {
        public ITimer? Timer { get; set; }

        public bool IsOff { get; private set; }

        public void Dispose()
        {
            IsOff = true;
            Timer?.Dispose();
        }
    }
}
