namespace Quillmoor;

public static partial class Util
{
    static readonly Dictionary<string, int> _lazyExecCounter = [];

    /// <summary>
    /// Calls back once, some seconds after the last request with this key. It is dropped when the target is destroyed;
    /// without a target it belongs to the whole game.
    /// </summary>
    public static void LazyExec(string key, double seconds, Action callback, BaseComponent? target = null)
    {
        if (target != null)
            target.RunStep((timeline, life) => _LazyExec(key, seconds, callback, timeline, life));
        else if (GameClock.Main is { } clock)
            MainSteps.Run(life => _LazyExec(key, seconds, callback, clock.Real, life));
    }

    /// <summary>Drops the request with this key that still waits.</summary>
    public static void LazyExecCancel(string key)
    {
        if (_lazyExecCounter.TryGetValue(key, out var generation)) _lazyExecCounter[key] = generation + 1;
    }

    static async Task _LazyExec(string key, double seconds, Action callback, Timeline timeline, CancellationToken life)
    {
        var generation = _lazyExecCounter[key] = _lazyExecCounter.GetValueOrDefault(key) + 1;
        await timeline.Wait(seconds, life);
        if (_lazyExecCounter[key] == generation) callback();
    }
}
