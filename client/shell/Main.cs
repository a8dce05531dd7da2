namespace Quillmoor.Shell;

/// <summary>
/// The running game: starts it, ticks once a second and carries the steps of all that outlives a window.
/// A reload destroys it and makes a new one.
/// </summary>
public sealed partial class Main : BaseComponent
{
    const double SecondsPerTick = 1.01;

    Action? _onTimerTick;

    public Main() => instance = this;

    /// <summary>Null while the game is torn down, and in tests that need none.</summary>
    public static Main? instance { get; private set; }

    /// <summary>Raised every 1.01 s once the player's data is there. No handler is registered twice.</summary>
    public event Action? OnTimerTick
    {
        add => _onTimerTick = _onTimerTick - value + value;
        remove => _onTimerTick -= value;
    }

    protected override Timeline Timeline => GameClock.Main.Real;

    /// <summary>Starts a step that ends with the game, not with a window.</summary>
    public new void Run(Func<Task> step) => base.Run(step);

    /// <summary>Waits in real time, for steps of singletons; cancelled by a reload.</summary>
    public new Task Wait(double seconds) => base.Wait(seconds);

    public new Task NextFrame() => base.NextFrame();

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    internal async Task Tick()
    {
        while (true)
        {
            await Wait(SecondsPerTick);
            _onTimerTick?.Invoke();
        }
    }
}
