namespace Quillmoor.Foundation;

/// <summary>Steps that belong to the whole game and not to a view. They end when the game is reloaded.</summary>
public static class MainSteps
{
    static CancellationTokenSource _life = new();

    /// <summary>Cancelled when the game is reloaded.</summary>
    public static CancellationToken Life => _life.Token;

    public static void Run(Func<CancellationToken, Task> step)
    {
        var life = Life;
        GameClock.Main.Run(() => step(life));
    }

    internal static void StopAll()
    {
        var life = _life;
        _life = new CancellationTokenSource();
        life.Cancel();
    }
}
