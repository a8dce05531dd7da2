using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;
using Quillmoor.Table;

namespace Quillmoor.Tools.Bench.Inside;

/// <summary>
/// A new player signs in, plays a hand by the buttons and looks at the main windows. What he should see must come to the screen.
/// </summary>
sealed class FirstEvening : FirstStart
{
    const double LeastDetails = 0.2;

    // long, because all cores may be busy: nothing here waits longer than it has to
    static readonly TimeSpan _limit = TimeSpan.FromSeconds(90), _pause = TimeSpan.FromMilliseconds(100);

    /// <summary>Buttons of the lobby, and how the ids of their windows begin.</summary>
    static readonly (string Button, string WindowId)[] _windows =
    [
        ("MarketButton", "Market"), ("BuddiesButton", "PokerBuddies"), ("QuestsButton", "Achievements"),
        ("LeaderBoardButton", "leaderboard"), ("ProfileButton", "profile_"), ("MetroButton", "menu"),
    ];

    static string _missing = "";

    public override async Task Play(Window window, Action<string, double> tell)
    {
        await _Do("sign in", () => base.Play(window, tell));
        await _Do("take a seat", () => _SitDown(window));
        await _Do("play a hand", () => _PlayHand(window));
        await _Do("go back to the lobby", () => _Leave(window));
        foreach (var (button, id) in _windows) await _Do($"see the window behind {button}", () => _LookAtWindow(window, button, id));
        tell(Client.WindowsSeen, _windows.Length);
    }

    /// <summary>Ends the game when a step fails, with a line that says what is missing and a picture of the screen.</summary>
    static async Task _Do(string what, Func<Task> step)
    {
        _missing = "a button could not be pressed";
        try
        {
            await step().WaitAsync(_limit);
        }
        catch (Exception e)
        {
            var reason = e is TimeoutException ? $"for {_limit.TotalSeconds:N0} seconds {_missing}" : e.Message.ReplaceLineEndings(" ");
            var picture = _SavePicture(new ScreenPicture(), "fault");
            Console.WriteLine($"{Client.FaultSign}A new player can't {what}: {reason}. What he saw is in {picture}");
            Environment.Exit(1);
        }
    }

    static async Task _Until(string missing, Func<bool> isSo, Action? onRound = null)
    {
        for (_missing = missing; !isSo(); await Task.Delay(_pause)) onRound?.Invoke();
    }

    static async Task _SitDown(Window window)
    {
        await PressThrough(window, "TexasHoldemButton");
        await PressThrough(window, "PlayButton");
        await _Until("no table came", () => PokerRoomCtrl.instance?.room is not null);
    }

    /// <summary>Until a hand is over in which he has made a move.</summary>
    static async Task _PlayHand(Window window)
    {
        await _Until("it was never his turn", () => IsReached(window, "ButtonCall"));
        await _Look(window, "table", () => [window]);
        var hasMoved = false;
        bool IsOver() => hasMoved && PokerRoomCtrl.instance!.room!.data.game.timeEnd > 0;
        await _Until("no hand came to its end", IsOver, () => hasMoved |= TryPress(window, "ButtonCall"));
    }

    static async Task _Leave(Window window)
    {
        await PressThrough(window, "LeaveButton");
        await PressThrough(window, "LeaveRoomButton");
        bool IsAway() => PokerRoomCtrl.instance is null && !_FindWindows(window).OfType<TransitionWindowCtrl>().Any();
        await _Until("the table stayed", IsAway, () => TryPress(window, "Button")); // a question: the way on is its last button
    }

    static async Task _LookAtWindow(Window window, string button, string id)
    {
        var before = new ScreenPicture();
        await PressThrough(window, button);
        ClosableWindowCtrl? FindOpened() => _FindWindows(window)
            .FirstOrDefault(shown => shown.GetOptions()?.windowId?.StartsWith(id, StringComparison.Ordinal) == true);
        bool IsKeptWaiting() => _FindWindows(window)
            .Any(shown => shown.readyState == ReadyState.SHOW_COMPLETE && shown.GetOptions() is { hasMask: true });
        ClosableWindowCtrl? opened = null;
        await _Until("it did not open", () => (opened = FindOpened()) is not null, _EachSecond(() =>
        {
            if (IsKeptWaiting()) BackKey.Press(); // by one that has opened by itself
        }));
        // a part may have little to show yet, as the wall of a newcomer
        await _Look(window, button, () => [.. opened!.GetInstances(), opened], before);
        await _Until("it did not close", () => !opened!.IsEffectivelyVisible, _EachSecond(BackKey.Press));
    }

    static Action _EachSecond(Action action)
    {
        var rounds = 0;
        return () =>
        {
            if (++rounds % 10 == 0) action();
        };
    }

    static ClosableWindowCtrl[] _FindWindows(Window window) =>
        [.. window.GetVisualDescendants().OfType<ClosableWindowCtrl>().Where(shown => shown.IsEffectivelyVisible)];

    /// <summary>Returns when one of these views shows more than a plain ground on the screen, and something else than before.</summary>
    static async Task _Look(Window window, string name, Func<IEnumerable<Visual>> findViews, ScreenPicture? before = null)
    {
        Rect AreaOf(Visual view) => view.Bounds.TransformToAABB(view.GetVisualParent()?.TransformToVisual(window) ?? Matrix.Identity);
        await _Until("it was nearly empty", () =>
        {
            var picture = new ScreenPicture();
            return findViews().Select(AreaOf)
                .Any(area => picture.CountDetails(PixelRect.FromRect(area, scale: 1), before) >= LeastDetails);
        }, _EachSecond(() => TryPress(window, "ContinueButton"))); // a gift may have come before it at the same moment
        await Task.Delay(_pause * 5); // a window may still be on its way
        _SavePicture(new ScreenPicture(), name);
    }

    static string _SavePicture(ScreenPicture picture, string name)
    {
        var file = Path.GetFullPath(Path.Combine(AppContext.BaseDirectory, "..", "shots", $"{name}.png"));
        picture.Save(file);
        return file;
    }
}
