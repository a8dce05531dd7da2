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

    /// <summary>Names a pot.</summary>
    /// <param name="title">The name.</param>
    /// <param name="isSmall">Whether it has to leave room for others.</param>
    public void SetTitle(string title, bool isSmall)
    {
        _bet.Title = title;
        _bet.Classes.Set("pot", !isSmall);
        _bet.Classes.Set("large", isSmall);
    }

    protected override void _SetOptions(PokerMoveStackOptions options)
    {
        _bet.Chips = Chips = options.Chips;
        _bet.Title = options.Title;
    }
}
