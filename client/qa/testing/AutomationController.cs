using Avalonia;
using Avalonia.Controls;
using Avalonia.Interactivity;

namespace Quillmoor.Qa.Testing;

/// <summary>Plays at a table by itself, by the buttons that a player would press.</summary>
public sealed class AutomationController
{
    const double LoopInterval = 2;
    const int FramesBetweenLooks = 10;

    static readonly string[] _call = ["PokerPlayOptions", "Frame", "ButtonsContainer", "ButtonCall"];
    static readonly string[] _raise = ["PokerPlayOptions", "Frame", "ButtonsContainer", "ButtonRaise"];
    static readonly string[] _more = ["RaiseSlider", "MoreButton"];
    static readonly string[] _rejoin = ["BuyInPanel", "JoinButton"];
    static readonly string[] _seat = ["SeatOffer", "OfferButton"];

    CancellationTokenSource _loop = new();

    public static AutomationController instance { get; } = new();

    /// <summary>It has been started and not stopped.</summary>
    public bool active { get; private set; }

    /// <summary>The last wait ended without what was waited for.</summary>
    public bool isLastCheckTimedOut { get; private set; }

    static Visual? _Screen => MetroOverlayManager.instance is { } layer ? TopLevel.GetTopLevel(layer.Overlay) : null;

    public void StartAutomation()
    {
        StopAutomation();
        active = true;
        var loop = _loop = CancellationTokenSource.CreateLinkedTokenSource(MainSteps.Life);
        GameClock.Main.Run(() => _AutomationLoop(loop.Token));
    }

    public void StopAutomation()
    {
        active = false;
        _loop.Cancel();
    }

    /// <summary>Waits until something is there. It looks at once, and then every ten frames until the time is over.</summary>
    public async Task<bool> WaitFor(Automation.Condition condition, double waitTimeOut, CancellationToken life)
    {
        var start = GameClock.Main.Real.Now;
        isLastCheckTimedOut = false;
        while (!condition.Satisfied())
        {
            for (var frame = 0; frame < FramesBetweenLooks; frame++) await GameClock.Main.Real.NextFrame(life);
            if ((GameClock.Main.Real.Now - start).TotalSeconds <= waitTimeOut) continue;
            isLastCheckTimedOut = true;
            return false;
        }
        return true;
    }

    async Task _AutomationLoop(CancellationToken life)
    {
        using var light = PlatformServices.Screen.KeepOn();
        while (true)
        {
            await GameClock.Main.Real.Wait(LoopInterval, life);
            if (_Screen is not { } screen) continue;
            if (await _Press(screen, _call, 0, life)) continue;
            if (await _Press(screen, _raise, 0, life))
            {
                // the first press opens the choice of the amount, the second one bets
                for (var presses = 0; presses < Random.Shared.Next(1, 5) && await _Press(screen, _more, 1, life); presses++) { }
                await _Press(screen, _raise, 0, life);
                continue;
            }
            if (!await _Press(screen, _seat, 0, life)) await _Press(screen, _rejoin, 0, life);
        }
    }

    async Task<bool> _Press(Visual screen, string[] path, double waitTimeOut, CancellationToken life)
    {
        var sought = new Automation.ButtonAppeared(screen, path);
        if (!await WaitFor(sought, waitTimeOut, life)) return false;
        sought.button!.RaiseEvent(new RoutedEventArgs(Button.ClickEvent));
        return true;
    }
}
