namespace Quillmoor.Ui.Windows;

/// <summary>
/// Shows one thing after the other, in the order in which they came. What may not come yet lets the next one pass. It lives as
/// long as its layer.
/// </summary>
public sealed class NoticeQueue(BaseWindowManager layer)
{
    const double SecondsBetweenLooks = 0.25;

    readonly List<Entry> _waiting = [];
    object? _shown;
    TaskCompletionSource _urgentCame = new();

    /// <summary>Something is shown, or waits.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>Whether something may come as soon as the present one goes.</summary>
    public bool HasNext => _waiting.Any(entry => entry.MayCome());

    /// <summary>Whether something that the player looks out for may come as soon as the present one goes.</summary>
    public bool HasUrgent => _waiting.Any(entry => entry.IsUrgent && entry.MayCome());

    /// <param name="mayCome">Asked again and again until it is true.</param>
    /// <param name="show">Shows it and ends when it has gone.</param>
    /// <param name="key">What is shown or waits already is not taken twice.</param>
    /// <param name="isUrgent">It comes before all that waits and isn't urgent: the player looks out for it.</param>
    /// <param name="letsPass">While it is shown, it holds up nothing urgent.</param>
    public void Add(Func<bool> mayCome, Func<Task> show, object? key = null, bool isUrgent = false, bool letsPass = false)
    {
        if (key is not null && (key.Equals(_shown) || _waiting.Any(entry => key.Equals(entry.Key)))) return;
        _waiting.Insert(isUrgent ? _waiting.Count(entry => entry.IsUrgent) : _waiting.Count, new(mayCome, show, key, isUrgent, letsPass));
        if (isUrgent) _urgentCame.TrySetResult();
        if (!IsRunning) layer.RunStep(_ShowAll);
    }

    /// <summary>Forgets all that waits.</summary>
    public void Clear() => _waiting.Clear();

    async Task _ShowAll(Timeline time, CancellationToken life)
    {
        IsRunning = true;
        try
        {
            while (_waiting.Count > 0)
            {
                if (_waiting.Find(entry => entry.MayCome()) is not { } next)
                {
                    await time.Wait(SecondsBetweenLooks, life);
                    continue;
                }
                _waiting.Remove(next);
                _shown = next.Key;
                var isGone = next.Show();
                while (next.LetsPass && !isGone.IsCompleted && !HasUrgent)
                {
                    if (_urgentCame.Task.IsCompleted) _urgentCame = new();
                    await await Task.WhenAny(isGone, _urgentCame.Task, time.Wait(SecondsBetweenLooks, life));
                }
                if (!next.LetsPass || isGone.IsCompleted) await isGone;
                _shown = null;
            }
        }
        finally
        {
            (_shown, IsRunning) = (null, false);
        }
    }

    sealed record Entry(Func<bool> MayCome, Func<Task> Show, object? Key, bool IsUrgent, bool LetsPass);
}
