using Avalonia.Controls;

namespace Quillmoor.Table.Seats;

/// <summary>Seconds of the room's clock in which a player's network was down.</summary>
public sealed record NetworkLatencyInfo(long startTime, long endTime);

/// <summary>A sign at a seat that shows in a replay when this player's network was down.</summary>
public sealed class NetorkLatencyIndicator : Decorator
{
    const double SecondsBetweenLooks = 0.1;

    readonly EndlessMotion _motion;
    IReadOnlyList<NetworkLatencyInfo> _latencyList = [];

    public NetorkLatencyIndicator()
    {
        IsVisible = false;
        _motion = new EndlessMotion(this, _Watch);
    }

    /// <summary>Gives the times of a player in the replay that is shown; null at a live table.</summary>
    public Func<string, IReadOnlyList<NetworkLatencyInfo>?>? FindDrops { get; set; }

    /// <summary>The room's clock, which follows the replay.</summary>
    public Func<double>? GetTimeNow { get; set; }

    public static bool IsDown(IReadOnlyList<NetworkLatencyInfo> drops, double now) =>
        drops.Any(drop => drop.startTime <= now && now < drop.endTime);

    /// <summary>Takes the player of the seat, or "" for an empty one.</summary>
    public void Init(string userId)
    {
        var drops = FindDrops?.Invoke(userId);
        _latencyList = drops ?? [];
        IsVisible = drops is not null;
        Child?.IsVisible = false;
        _motion.Restart();
    }

    async Task _Watch(CancellationToken end)
    {
        while (_latencyList.Count > 0 && GetTimeNow is not null)
        {
            Child?.IsVisible = IsDown(_latencyList, GetTimeNow());
            await GameClock.Main.Game.Wait(SecondsBetweenLooks, end);
        }
    }
}
