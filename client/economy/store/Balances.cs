namespace Quillmoor.Economy;

/// <summary>What the player owned at some moment, to see what a purchase has brought.</summary>
public readonly record struct Balances(long Cash, long SpecialCash, long SpinChips, long SlotChips)
{
    public static Balances Now
    {
        get
        {
            var stats = User.instance.stats;
            return new(stats.cash, stats.specialCash, stats.spinChips, stats.slotChips);
        }
    }

    /// <summary>What has come since then, by currency.</summary>
    public IReadOnlyList<(string Currency, long Before, long Gain)> GainsUntil(Balances later) =>
        [.. new (string Currency, long Before, long Gain)[]
        {
            ("c", Cash, later.Cash - Cash), ("sc", SpecialCash, later.SpecialCash - SpecialCash),
            ("spc", SpinChips, later.SpinChips - SpinChips), ("slc", SlotChips, later.SlotChips - SlotChips),
        }.Where(entry => entry.Gain >= 1)];
}
