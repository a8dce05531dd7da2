namespace Quillmoor.Server;

/// <summary>The server's time. It can be made to run ahead: what is due meanwhile happens at once, one thing after the other.</summary>
sealed class ServerClock(TimeProvider time) : TimeProvider
{
    /// <summary>The timers of a machine that slept go on where they stood: look at the clock at least so often.</summary>
    static readonly TimeSpan _longestRest = TimeSpan.FromMinutes(1);

    readonly Lock _change = new();
    readonly SortedSet<Wait> _waits = new(Comparer<Wait>.Create(
        (one, other) => (one.Due, one.Number).CompareTo((other.Due, other.Number))));
    TimeSpan _ahead;
    long _count;

    public override DateTimeOffset GetUtcNow() => time.GetUtcNow() + _ahead;

    /// <summary>Only waits for one moment: nothing here happens at regular times.</summary>
    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        Wait wait;
        lock (_change)
        {
            wait = new Wait(this, () => callback(state), GetUtcNow() + dueTime, _count++);
            _waits.Add(wait);
        }
        wait.Start(time, dueTime);
        return wait;
    }

    /// <summary>Goes to the next thing that is due before a time, and lets it happen; then to that time, when nothing is left.</summary>
    /// <returns>False when that time has come.</returns>
    public bool RunAhead(DateTimeOffset end)
    {
        Wait? next;
        lock (_change)
        {
            next = _waits.Min is { } first && first.Due <= end ? first : null;
            var jump = (next?.Due ?? end) - GetUtcNow();
            if (jump > TimeSpan.Zero) _ahead += jump;
        }
        next?.Happen();
        return next is not null;
    }

    /// <summary>Lets time pass in which nothing happens, as when the computer sleeps.</summary>
    public void Skip(TimeSpan time)
    {
        lock (_change) _ahead += time;
    }

    /// <summary>After a jump everything else comes sooner.</summary>
    public void CatchUp()
    {
        Wait[] waits;
        lock (_change) waits = [.. _waits];
        foreach (var wait in waits)
        {
            var left = wait.Due - GetUtcNow();
            wait.Start(time, left > TimeSpan.Zero ? left : TimeSpan.Zero);
        }
    }

    sealed class Wait(ServerClock clock, Action callback, DateTimeOffset due, long number) : ITimer
    {
        ITimer? _timer;

        public DateTimeOffset Due => due;

        public long Number => number;

        public void Start(TimeProvider time, TimeSpan left)
        {
            var rest = left < _longestRest ? left : _longestRest;
            _timer?.Dispose();
            _timer = time.CreateTimer(_ => _GoOn(time, left - rest), null, rest, Timeout.InfiniteTimeSpan);
        }

        void _GoOn(TimeProvider time, TimeSpan left)
        {
            var untilDue = Due - clock.GetUtcNow();
            if (untilDue < left) left = untilDue; // the machine has slept
            if (left > TimeSpan.Zero) Start(time, left);
            else Happen();
        }

        public void Happen()
        {
            if (_TryEnd()) callback();
        }

        public bool Change(TimeSpan dueTime, TimeSpan period) => throw new NotSupportedException();

        public void Dispose() => _TryEnd();

        public ValueTask DisposeAsync()
        {
            _TryEnd();
            return ValueTask.CompletedTask;
        }

        bool _TryEnd()
        {
            lock (clock._change)
            {
                _timer?.Dispose();
                return clock._waits.Remove(this);
            }
        }
    }
}
