using System.Collections.Concurrent;
using Microsoft.Extensions.Time.Testing;

namespace Quillmoor.Tests;

/// <summary>Gives each test a server with an empty database and a clock that stands still.</summary>
public abstract class ServerTests : IAsyncLifetime
{
    private protected readonly string _folder = Directory.CreateTempSubdirectory("quillmoor").FullName;

    /// <summary>What the server has complained of.</summary>
    private protected readonly ConcurrentQueue<string> _log = [];

    private protected GameServer _server = null!;

    private protected FakeTimeProvider _time = new(new DateTimeOffset(2027, 1, 4, 12, 0, 0, TimeSpan.Zero));

    private protected Deployment _deployment = TestPlayer.Keys;

    private protected string _content = Path.Combine(AppContext.BaseDirectory, "content");

    public async ValueTask InitializeAsync() => await _StartAsync();

    public virtual async ValueTask DisposeAsync()
    {
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
        GC.SuppressFinalize(this);
        Assert.DoesNotContain(_log, line => line.Split(' ', ':')[0].EndsWith("Exception")); // a timer's, which nobody else sees
    }

    /// <summary>Winds the clock in small steps, so that what follows from one thing happens, too.</summary>
    private protected void _Pass(double minutes)
    {
        for (var second = 0.0; second < minutes * 60; second++) _time.Advance(TimeSpan.FromSeconds(1));
    }

    /// <summary>The same while somebody listens: he answers the server's pings, however long the machine takes.</summary>
    private protected async Task _PassAsync(int minutes, TestSocket listener)
    {
        for (var minute = 0; minute < minutes; minute++)
        {
            _Pass(minutes: 1);
            await listener.CatchUpAsync();
        }
    }

    /// <param name="meanwhile">What happens while the server is off.</param>
    private protected async Task _RestartAsync(Action? meanwhile = null)
    {
        await _server.DisposeAsync();
        meanwhile?.Invoke();
        await _StartAsync();
    }

    async Task _StartAsync() => _server = await GameServer.StartAsync(new GameServerOptions
    {
        DataFolder = _folder,
        ContentFolder = _content,
        Deployment = _deployment,
        Time = _time,
        Log = _log.Enqueue,
    });
}
