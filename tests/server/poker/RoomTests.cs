using Microsoft.Extensions.Time.Testing;

namespace Quillmoor.Tests.Poker;

public sealed class RoomTests : IAsyncLifetime
{
    const string SmallTable = "21002"; // five seats, blinds 25 and 50

    readonly string _folder = Directory.CreateTempSubdirectory("quillmoor").FullName;
    readonly FakeTimeProvider _time = new(DateTimeOffset.UtcNow);
    readonly List<string> _log = [];
    GameServer _server = null!;

    public async ValueTask InitializeAsync() => _server = await _StartAsync();

    public async ValueTask DisposeAsync()
    {
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
        Assert.Empty(_log);
    }

    [Fact]
    public async Task What_the_events_tell_is_what_the_server_has()
    {
        await using TableGuest guest = await TableGuest.ComeAsync(_server);
        await guest.JoinAsync(("tbid", SmallTable), ("buyin", "5000"), ("src", "lobby"));
        for (int hand = 0; hand < 25; hand++)
        {
            await guest.UntilAsync(_time, () => guest.Events.Any(e => e["a"]!.ToString() == "nh"));
            while (!guest.Events.Any(e => e["a"]!.ToString() == "eoh"))
            {
                await guest.UntilAsync(_time, () => guest.IsAsked || guest.Events.Any(e => e["a"]!.ToString() == "eoh"));
                _AssertSame(await guest.ReloadAsync(), guest.Seen.Room);
                if (guest.IsAsked)
                {
                    await guest.MoveAsync(Random.Shared.Next(10) switch { 0 => "ali", < 3 => "fld", _ => "cl" });
                    await guest.CatchUpAsync();
                }
            }

            _AssertSame(await guest.ReloadAsync(), guest.Seen.Room);
            guest.Events.Clear();
            if (guest.Chips == 0)
            {
                _server.Run(() => _server.Players.Add(guest.Id, "c", 5000));
                await guest.JoinAsync(("tbid", SmallTable), ("rmid", guest.RoomId), ("buyin", "5000"), ("src", "rejoin"));
            }
        }
    }

    static void _AssertSame(JsonObject server, JsonObject seen)
    {
        foreach (string path in new[] { "seats", "game", "kouids" })
        {
            JsonNode expected = server["data"]![path]!.DeepClone(), actual = seen["data"]![path]!.DeepClone();
            Assert.True(JsonNode.DeepEquals(expected, actual), $"{path}\nserver {expected.ToJsonString()}\nseen   {actual.ToJsonString()}");
        }
    }

    Task<GameServer> _StartAsync() => GameServer.StartAsync(new GameServerOptions
    {
        DataFolder = _folder, Deployment = TestPlayer.Keys, Time = _time, Log = _log.Add,
    });
}
