namespace Quillmoor.Scene;

/// <summary>
/// Watches how quickly frames follow each other while something moves. A machine that can't keep up loses a level of the 3D
/// scene's quality every half minute until it can. Each start of the game begins with full quality.
/// </summary>
public sealed class FPSOptimizationManager
{
    public const int FPS_THRESHOLD = 40;
    public const double FPS_CHECK_INTERVAL = 30;
    public const int FullQuality = 10;

    /// <summary>In a quieter time nothing can be told.</summary>
    const double LeastMovement = 3;

    readonly Func<(long Frames, double Seconds)> _count;
    int _performanceLevel = FullQuality;
    int _averageFramesPerSec = 60, _framesPerSec = 60, _watch;
    bool _active, _isPaused;

    /// <param name="count">The frames that have followed another one so far, and the seconds that they took.</param>
    public FPSOptimizationManager(Func<(long Frames, double Seconds)> count) => _count = count;

    public static FPSOptimizationManager instance { get; internal set; } = new(() => FrameLoop.Moved);

    /// <summary>Raised after a level was applied.</summary>
    public event Action? OnApplyPerformanceLevel;

    public void Init()
    {
        _performanceLevel = FullQuality;
        SetActive(true);
        _Track();
    }

    public void SetActive(bool active)
    {
        _active = active;
        _Watch();
    }

    public bool GetActive() => _active;

    /// <summary>From 10 for full quality to 0.</summary>
    public int GetPerformanceLevel() => _performanceLevel;

    /// <summary>The last average of half a minute.</summary>
    public int GetFramesPerSeconds() => _averageFramesPerSec;

    public void SetPerformanceLevel(int level)
    {
        _performanceLevel = Math.Clamp(level, 0, FullQuality);
        OnApplyPerformanceLevel?.Invoke();
    }

    /// <summary>A change of the scene doesn't count; after it the watch begins anew.</summary>
    public void OnApplicationBusy(bool isBusy)
    {
        _isPaused = isBusy;
        _Watch();
    }

    void _Watch()
    {
        var watch = ++_watch;
        if (_active && !_isPaused) MainSteps.Run(life => _Watch(watch, life));
    }

    async Task _Watch(int watch, CancellationToken life)
    {
        await GameClock.Main.Real.Wait(FPS_CHECK_INTERVAL, life);
        while (watch == _watch)
        {
            var before = _count();
            await GameClock.Main.Real.Wait(FPS_CHECK_INTERVAL - 1, life);
            var framesBefore = _count().Frames;
            await GameClock.Main.Real.Wait(1, life);
            var (frames, seconds) = _count();
            _framesPerSec = (int)(frames - framesBefore);
            if (watch == _watch && seconds - before.Seconds >= LeastMovement) _Judge((frames - before.Frames) / (seconds - before.Seconds));
        }
    }

    void _Judge(double framesPerSecond)
    {
        _averageFramesPerSec = (int)Math.Round(framesPerSecond);
        if (_averageFramesPerSec < FPS_THRESHOLD)
        {
            SetPerformanceLevel(_performanceLevel - 1);
            _Track();
        }
        if (_performanceLevel == 0) SetActive(false);
    }

    void _Track() => Analytics.TrackCustom("performance_level",
        new() { ["fpsc"] = Analytics.GetActiveContext(), ["active_window_name"] = Analytics.GetActiveWindowName() },
        new()
        {
            ["afps"] = _averageFramesPerSec,
            ["fps"] = _framesPerSec,
            ["pl"] = _performanceLevel,
            ["cram"] = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20,
        },
        includeVersion: true, includePlatform: true, includeMonetisation: true,
        includeABTests: true, includeUserdata: true, includeGamePlayTime: true);
}
