namespace Quillmoor.Rewards;

public sealed record CollectChipsWindowOptions : StatsCollectWindowOptions
{
    /// <summary>The chips that are shown first; -1 for what the player has.</summary>
    public long chips { get; init; } = -1;

    /// <summary>The chips to count up to; -1 to count nothing.</summary>
    public long chipsAfter { get; init; } = -1;
}

/// <summary>Chips alone, from one number to another, whatever the player's balance is by now.</summary>
public sealed class CollectChipsWindowCtrl : StatsCollectWindowCtrl
{
    protected override long BalanceAfter => _Own is { chipsAfter: >= 0 and var after } ? after : BalanceBefore(0);

    CollectChipsWindowOptions? _Own => Options as CollectChipsWindowOptions;

    protected override long BalanceBefore(long given) => _Own?.chips switch
    {
        null or -1 => User.instance.stats.cash,
        < 0 => 0,
        var chips => chips.Value,
    };
}
