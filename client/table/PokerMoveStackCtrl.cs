namespace Quillmoor.Table;

public sealed record PokerMoveStackOptions(long Chips, string? Title = null) : BaseComponentOptions;

/// <summary>Chips on the felt: what a player has bet in this round, or a pot.</summary>
public sealed class PokerMoveStackCtrl : PokerAnimateItemCtrl<PokerMoveStackOptions>
{
    [Part] readonly Bet _bet = null!;

    public long Chips { get; private set; }

    /// <summary>Counts to the new sum, also while it still counts to another.</summary>
    public Task CountTo(long chips)
    {
        if (chips == Chips) return Task.CompletedTask;
        Chips = chips;
        return Count(_bet.Chips, chips, 0.4, shown =>
        {
            if (Chips == chips) _bet.Chips = (long)Math.Round(shown);
        });
    }

    public void SetTitle(string title) => _bet.Title = title;

    protected override void _SetOptions(PokerMoveStackOptions options)
    {
        _bet.Chips = Chips = options.Chips;
        _bet.Title = options.Title;
    }
}
