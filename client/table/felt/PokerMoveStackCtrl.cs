namespace Quillmoor.Table.Felt;

public sealed record PokerMoveStackOptions(long Chips) : BaseComponentOptions;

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

    /// <summary>The chips leave for the pot, which has the sum already.</summary>
    public void HideSum() => _bet.Classes.Add("going");

    /// <summary>One pile has to do where there is little room.</summary>
    public void SetNarrow(bool isNarrow) => _bet.Classes.Set("narrow", isNarrow);

    /// <summary>
    /// Names a pot among all that lie there, and marks those that the viewer can win. The first of two is the large one; more than
    /// two are short, to fit between the seats.
    /// </summary>
    public void SetPlace(string name, int index, int count, bool isOwn)
    {
        _bet.Title = index == 0 || count <= 2 ? name : null;
        _bet.IsShort = count > 2;
        _bet.Classes.Set("pot", index == 0 && count <= 2);
        _bet.Classes.Set("own", isOwn && count > 1);
    }

    protected override void _SetOptions(PokerMoveStackOptions options) => _bet.Chips = Chips = options.Chips;
}
