namespace Quillmoor.Foundation;

/// <summary>A write that waits two seconds for further changes.</summary>
sealed class DelayedWrite(Action write)
{
    const double Delay = 2;

    CancellationTokenSource? _pending;

    public bool IsPending => _pending != null;

    /// <summary>Writes in two seconds, or with the write that waits already.</summary>
    public void Start()
    {
        if (IsPending) return;
        var pending = _pending = new CancellationTokenSource();
        GameClock.Main.Run(async () =>
        {
            await GameClock.Main.Real.Wait(Delay, pending.Token);
            WriteNow();
        });
    }

    public void WriteNow()
    {
        _pending?.Cancel();
        _pending = null;
        write();
    }

    /// <summary>Writes now if a write was waiting.</summary>
    public void Finish()
    {
        if (IsPending) WriteNow();
    }
}
