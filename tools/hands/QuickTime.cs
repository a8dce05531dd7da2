namespace Quillmoor.Tools.Hands;

/// <summary>A clock that jumps from one timer to the next: a server that waits for nothing else plays hours within seconds.</summary>
sealed class QuickTime : TimeProvider
{
    readonly PriorityQueue<Timer, (DateTimeOffset Due, long Order)> _timers = new();
    DateTimeOffset _now = DateTimeOffset.UnixEpoch.AddYears(57);
    long _order;

    public override DateTimeOffset GetUtcNow() => _now;

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(() => callback(state));
        if (dueTime != Timeout.InfiniteTimeSpan) _timers.Enqueue(timer, (_now + dueTime, _order++));
        return timer;
    }

    /// <summary>Lets the next thing happen that somebody waits for.</summary>
    public void Step()
    {
        if (_timers.TryDequeue(out var timer, out var at))
        {
            _now = at.Due;
            timer.Callback?.Invoke();
        }
    }

    sealed class Timer(Action callback) : ITimer
    {
        public Action? Callback { get; private set; } = callback;

        public bool Change(TimeSpan dueTime, TimeSpan period) => false;

        public void Dispose() => Callback = null;

        public ValueTask DisposeAsync()
        {
            Dispose();
            return ValueTask.CompletedTask;
        }
    }
}
