using System.Diagnostics;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Threading;
using Avalonia.VisualTree;
using Quillmoor.Art;
using Quillmoor.Dealer;
using Quillmoor.Qa;
using Quillmoor.Rewards.Machines;
using Quillmoor.Social;
using Quillmoor.Table;
using Quillmoor.Table.Talk;

namespace Quillmoor.Tools.Bench.Inside;

/// <summary>A new player signs in as a guest and goes through the welcome. The next start finds him known.</summary>
class FirstStart : Scene
{
    const string TourAnswer = "TutorialSkipButton";

    public override Task WaitUntilReady(Window window) => WaitForButton(window, "DeviceLoginButton");

    public override async Task Play(Window window, Action<string, double> tell)
    {
        string[] way = ["DeviceLoginButton", "NameButton", "SubmitButton", "ContinueButton", TourAnswer];
        for (var isAlone = false; !isAlone || IsReached(window, TourAnswer);)
        {
            // a window that is still opening may not hear the first click
            foreach (var name in way.Where(name => TryPress(window, name)))
                isAlone |= name == TourAnswer; // otherwise the dealer offers it again at the next start
            await Task.Delay(TimeSpan.FromSeconds(0.5));
        }
        await Task.Delay(TimeSpan.FromSeconds(2));
    }
}

/// <summary>A known player comes back.</summary>
class LaterStart : Scene
{
    // awaited, since the task with its button would keep the whole lobby in memory
    public override async Task WaitUntilReady(Window window) => await WaitForButton(window, "TexasHoldemButton");

    public override Task Play(Window window, Action<string, double> tell) => Task.Delay(TimeSpan.FromSeconds(3));
}

/// <summary>A known player stands in the lobby and does nothing.</summary>
sealed class WaitingLobby : LaterStart
{
    public override async Task Play(Window window, Action<string, double> tell)
    {
        await Task.Delay(TimeSpan.FromSeconds(8)); // the welcome is over
        await Measurement.Take(window, 10, tell);
    }
}

/// <summary>A player watches real hands from his seat. Somebody nearly always thinks.</summary>
sealed class PlayedTable : LaterStart
{
    public override async Task Play(Window window, Action<string, double> tell)
    {
        foreach (var name in new[] { "TexasHoldemButton", "PlayButton" }) await PressThrough(window, name);
        await Task.Delay(TimeSpan.FromSeconds(15));
        await Measurement.Take(window, 20, tell);
    }
}

/// <summary>Everybody at a table throws an emoji at everybody, again and again.</summary>
sealed class ThrownEmojis : LaterStart
{
    const int AtOnce = 64;

    public override async Task Play(Window window, Action<string, double> tell)
    {
        foreach (var name in new[] { "TexasHoldemButton", "PlayButton" }) await PressThrough(window, name);
        await Task.Delay(TimeSpan.FromSeconds(15));
        var (table, emojis) = (PokerRoomCtrl.instance!, TableWare.ListOf("EMOTICONS"));
        var isOver = false;
        async Task Throw()
        {
            for (var thrown = 0; !isOver; await Task.Delay(TimeSpan.FromSeconds(2)))
            {
                var seats = table.room!.data.seats.list.Where(seat => !string.IsNullOrEmpty(seat.Value.userId)).ToArray();
                var pairs = seats.SelectMany(from => seats.Select(to => (from.Key, from.Value.userId, To: to.Value.userId))).ToArray();
                for (var i = 0; i < AtOnce; i++)
                {
                    var (seat, sender, receiver) = pairs[i % pairs.Length];
                    table.OnReplayRoomUpdate(new JsonObject
                    {
                        ["a"] = "tp", ["sid"] = $"{seat}", ["uid"] = sender, ["c"] = table.room.data.seats.list[seat].cash,
                        ["iid"] = $"{emojis[thrown++ % emojis.Count].Item.itemId}", ["touids"] = new JsonArray(receiver),
                    });
                }
            }
        }

        var throwing = Throw();
        await Task.Delay(TimeSpan.FromSeconds(4)); // the pictures have come
        await Measurement.Take(window, 10, tell);
        isOver = true;
        await throwing;
    }
}

/// <summary>The reels of the slot machine turn.</summary>
sealed class TurningReels : LaterStart
{
    const double SymbolSize = 140;

    public override async Task Play(Window window, Action<string, double> tell)
    {
        await Press(window, "SlotMachineButton");
        await Task.Delay(TimeSpan.FromSeconds(3));
        using var pictures = new SymbolPictures(SymbolSize, DesignSurface.GetScale(SlotMachineWidgetCtrl.instance!));
        foreach (var reel in window.GetVisualDescendants().OfType<SlotItemUVRoller>())
        {
            reel.Pictures = pictures;
            GameClock.Main.Run(() => reel.RollOver(3, seconds: 14));
        }
        var lamps = window.GetVisualDescendants().OfType<LampsArt>().First();
        void FlashLamps() => lamps.Level = Random.Shared.NextDouble();
        using var music = new Timer(_ => Dispatcher.UIThread.Post(FlashLamps), null, 0, 80); // as often as the machine does
        await Measurement.Take(window, 10, tell);
        await Task.Delay(TimeSpan.FromSeconds(5));
    }
}

/// <summary>The wheel of prizes turns.</summary>
sealed class TurningWheel : LaterStart
{
    public override async Task Play(Window window, Action<string, double> tell)
    {
        await Press(window, "SpinWheelButton");
        await Task.Delay(TimeSpan.FromSeconds(3));
        GameClock.Main.Run(() => window.GetVisualDescendants().OfType<SpinWheelRoller>().Single().Rotate(power: 1, stopPoint: 3));
        await Measurement.Take(window, 10, tell);
    }
}

/// <summary>Hands at double speed, so that more cards and chips fly at the same time, and a dealer who never rests.</summary>
class MovingTable : Scene
{
    public override async Task Play(Window window, Action<string, double> tell)
    {
        GameClock.Main.TimeScale = 2;
        _Prepare(window.GetVisualDescendants().OfType<DealerCtrl>().Single());
        await Task.Delay(TimeSpan.FromSeconds(12)); // code is compiled and shaders are built
        await Measurement.Take(window, 10, tell);
    }

    protected virtual void _Prepare(DealerCtrl dealer) => GameClock.Main.Run(() => dealer.Deal(seconds: 1000));
}

/// <summary>The same without the dealer.</summary>
sealed class FlatTable : MovingTable
{
    protected override void _Prepare(DealerCtrl dealer) => dealer.Width = 0;
}

/// <summary>The same hand at its own speed each time: who is dealt what makes no difference between two clients.</summary>
sealed class SameHand : Scene
{
    public override async Task Play(Window window, Action<string, double> tell)
    {
        await Task.Delay(TimeSpan.FromSeconds(SampleTable.SecondsPerHand / 2)); // faces have come, and the dealer
        await Measurement.Take(window, SampleTable.SecondsPerHand, tell);
    }
}

/// <summary>A table in a pause.</summary>
sealed class StillTable : Scene
{
    public override async Task Play(Window window, Action<string, double> tell)
    {
        await Task.Delay(TimeSpan.FromSeconds(6));
        GameClock.Main.TimeScale = 0;
        await Task.Delay(TimeSpan.FromSeconds(2));
        await Measurement.Take(window, 10, tell);
    }
}

/// <summary>Hundreds of hands in a minute: what they leave behind adds up.</summary>
sealed class ManyHands : Scene
{
    const int Hands = 500;

    public override async Task Play(Window window, Action<string, double> tell)
    {
        await _Play(Hands / 10);
        tell(Client.Memory, ProcessMemory.MegabytesInUse());
        await _Play(Hands);
        tell(Client.MemoryLater, ProcessMemory.MegabytesInUse());
    }

    static async Task _Play(int hands)
    {
        var end = GameClock.Main.Game.Now.TotalSeconds + hands * SampleTable.SecondsPerHand;
        GameClock.Main.TimeScale = 200;
        while (GameClock.Main.Game.Now.TotalSeconds < end) await Task.Delay(100);
        GameClock.Main.TimeScale = 0;
        await Task.Delay(1000);
    }
}

/// <summary>A player goes from table to table: what a screen leaves behind adds up.</summary>
sealed class ManyChanges : LaterStart
{
    const int Changes = 50;

    public override async Task Play(Window window, Action<string, double> tell)
    {
        await Press(window, "TexasHoldemButton");
        await _Change(window, Changes / 10);
        tell(Client.Memory, ProcessMemory.MegabytesInUse());
        await _Change(window, Changes);
        tell(Client.MemoryLater, ProcessMemory.MegabytesInUse());
    }

    static async Task _Change(Window window, int times)
    {
        for (var i = 0; i < times; i++)
        {
            await Press(window, "PlayButton");
            while (PokerRoomCtrl.instance?.room is null) await Task.Delay(100);
            await Task.Delay(1000);
            UIController.ShowPokerLobby(PokerLobbyModes.TableSelector, forceQuitRoom: true);
            while (PokerRoomCtrl.instance is not null) await Task.Delay(100);
            await Task.Delay(1000);
        }
    }
}

/// <summary>A chat with 5,000 entries: how long until it stands there, and how smoothly it scrolls while others write.</summary>
sealed class LongFeed : LaterStart
{
    const int Entries = 5000, Step = 40;

    public override async Task Play(Window window, Action<string, double> tell)
    {
        await Task.Delay(TimeSpan.FromSeconds(8)); // the welcome is over
        UIController.ShowWorldChatWindow("shoutbox");
        while (FeedListWidgetCtrl.instance is not { } loading || loading.GetFeedItems().Count == 0) await Task.Delay(100);
        await Task.Delay(TimeSpan.FromSeconds(2));

        var list = FeedListWidgetCtrl.instance!;
        var entries = new JsonArray([.. Enumerable.Range(0, Entries).Select(_Write)]);
        var watch = Stopwatch.StartNew();
        list.ShowFeed(entries);
        window.UpdateLayout();
        tell(Client.Opened, watch.Elapsed.TotalMilliseconds);

        var scroll = list.GetVisualAncestors().OfType<ScrollViewer>().First();
        using var reading = new Timer(_ => Dispatcher.UIThread.Post(() => scroll.Offset += new Vector(0, Step)), null, 0, 16);
        var number = Entries;
        void AddOne() => list.AddNewFeedItem(FeedEntry.Read(_Write(number++)));
        using var writing = new Timer(_ => Dispatcher.UIThread.Post(AddOne), null, 0, 300);
        await Measurement.Take(window, 10, tell);
    }

    static JsonNode _Write(int number) => new JsonObject
    {
        ["k"] = $"bench {number}", ["f"] = User.instance.userId, ["t"] = number,
        ["m"] = string.Join(' ', Enumerable.Repeat($"Words {number}", 1 + number % 20)),
    };
}

/// <summary>A player looks into every main window again and again: what one leaves behind adds up.</summary>
sealed class ManyWindows : LaterStart
{
    static readonly TimeSpan _pause = TimeSpan.FromMilliseconds(20), _look = TimeSpan.FromMilliseconds(100);
    static readonly TimeSpan _limit = TimeSpan.FromSeconds(30);

    static readonly (string Name, Action Open)[] _windows =
    [
        ("market", () => UIController.ShowMarketWindow("deals")),
        ("buddies", () => UIController.ShowBuddiesWindow()),
        ("badges", UIController.ShowAchievementWindowNew),
        ("leaderboard", () => UIController.ShowLeaderboardWindowNew("global", "wc", "today")),
        ("clubs", UIController.ShowClans),
        ("profile", () => UIController.ShowProfile(User.instance, "stats")),
        ("menu", UIController.ShowMetroButtonsWindow),
        ("settings", UIController.ShowSettingsWindow),
        ("world chat", () => UIController.ShowWorldChatWindow("chat")),
        ("daily tasks", () => UIController.ShowDailyTaskMetroWindow()),
        ("wheel", () => UIController.ShowSpinWheel()),
        ("slot machine", () => UIController.ShowSlotMachineWindow()),
        ("private tables", () => UIController.ShowPrivateLobbyWindow()),
        ("hall of fame", () => UIController.ShowHallOfFame()),
        ("fair play", () => UIController.ShowFairPlayHandWindow(0)),
        ("questions", UIController.ShowFAQWindow),
    ];

    readonly List<WeakReference<BaseComponent>> _views = [];

    public override async Task Play(Window window, Action<string, double> tell)
    {
        await Task.Delay(TimeSpan.FromSeconds(5)); // what opens by itself has come
        while (_FindOpened().Any()) await _Close();
        Control.LoadedEvent.AddClassHandler<BaseComponent>((view, _) => _views.Add(new(view)));
        var times = int.Parse(Environment.GetEnvironmentVariable(Client.TimesVariable) ?? "100");
        await _OpenAll(times / 10);
        tell(Client.Memory, ProcessMemory.MegabytesInUse());
        await _OpenAll(times - times / 10 - 1);
        var before = _views.Count;
        await _OpenAll(1); // the last one of each may still be held by a focus or an animation
        tell(Client.MemoryLater, ProcessMemory.MegabytesInUse());
        var kept = _views.Take(before)
            .Select(view => view.TryGetTarget(out var target) && TopLevel.GetTopLevel(target) is null ? target.GetType().Name : null)
            .OfType<string>()
            .CountBy(name => name)
            .ToArray();
        tell(Client.Kept, kept.Sum(pair => pair.Value));
        foreach (var (name, count) in kept.OrderByDescending(pair => pair.Value)) Console.WriteLine($"{count} {name} are kept in memory");
    }

    static async Task _OpenAll(int times)
    {
        for (var i = 0; i < times; i++)
        {
            foreach (var (name, open) in _windows)
            {
                open();
                await _Until($"{name} did not open", () => _FindOpened().Any(shown => shown.readyState == ReadyState.SHOW_COMPLETE));
                await Task.Delay(_look);
                await _Close();
            }
        }
    }

    static async Task _Close()
    {
        foreach (var opened in _FindOpened()) opened.Close();
        await _Until("a window stays open", () => !_FindOpened().Any());
    }

    static async Task _Until(string fault, Func<bool> isSo)
    {
        for (var watch = Stopwatch.StartNew(); !isSo(); await Task.Delay(_pause))
            if (watch.Elapsed > _limit) throw new TimeoutException(fault);
    }

    static ClosableWindowCtrl[] _FindOpened()
    {
        BaseWindowManager[] layers =
        [
            MetroOverlayManager.instance, WindowOverlayManager.instance, WindowOverlayBackManager.instance,
            SceneTopOverlayManager.instance, SystemOverlayManager.instance,
        ];
        return [.. layers.SelectMany(layer => layer.Overlay.Children.OfType<ClosableWindowCtrl>()).Where(shown => shown.IsVisible)];
    }
}
