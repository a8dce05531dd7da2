namespace Quillmoor.Scene;

/// <summary>
/// The running game: starts it, ticks once a second and carries the steps of all that outlives a window.
/// A reload destroys it and makes a new one.
/// </summary>
public sealed partial class Main : BaseComponent
{
    const double SecondsPerTick = 1.01;
    const double LongestSleep = 60;

    static readonly TimeSpan _longestAbsence = TimeSpan.FromSeconds(1800);

    DateTimeOffset? _lastApplicationLostFocusTime; // by the time of day: the computer may sleep meanwhile
    double _lastApplicationFocusTime = -1;

    public Main() => instance = this;

    /// <summary>Null while the game is torn down, and in tests that need none.</summary>
    public static Main? instance { get; private set; }

    /// <summary>Each second, for countdowns.</summary>
    public Change Second { get; } = new();

    /// <summary>Raised every 1.01 s once the player's data is there. No handler is registered twice.</summary>
    public event Action? OnTimerTick
    {
        add => Second.Listen(value!);
        remove => Second.Leave(value!);
    }

    protected override Timeline Timeline => GameClock.Main.Real;

    static double _Now => GameClock.Main.Real.Now.TotalSeconds;

    /// <summary>Starts a step that ends with the game, not with a window.</summary>
    public new void Run(Func<Task> step) => base.Run(step);

    /// <summary>Waits in real time, for steps of singletons; cancelled by a reload.</summary>
    public new Task Wait(double seconds) => base.Wait(seconds);

    public new Task NextFrame() => base.NextFrame();

    /// <summary>Seconds since the player came back to the game's window.</summary>
    public double GetTimeSinceLastApplicatinFocus() => _Now - _lastApplicationFocusTime;

    /// <summary>The window has gained or lost the focus. After half an hour away the game starts anew.</summary>
    public void OnApplicationFocus(bool hasFocus)
    {
        if (!hasFocus)
        {
            _lastApplicationLostFocusTime = GameClock.Main.UtcNow;
            return;
        }
        _lastApplicationFocusTime = _Now;
        if (GameClock.Main.UtcNow - _lastApplicationLostFocusTime > _longestAbsence) Util.ReloadApplication();
    }

    protected override void OnDestroyed()
    {
        IO.CleanUpEventListeners();
        ErrorTrace.instance?.CleanUpEventListeners();
        Assets.instance.CleanUpEventListeners();
        SocketController.instance?.Destroy();
        if (instance == this) instance = null;
    }

    internal async Task Tick()
    {
        while (true)
        {
            var last = GameClock.Main.UtcNow;
            await Wait(SecondsPerTick);
            // only the time of day runs on while the computer sleeps
            if ((GameClock.Main.UtcNow - last).TotalSeconds > LongestSleep) SocketController.instance?.OnApplicationResume();
            Second.Tell();
        }
    }
}
