namespace Quillmoor.Lobby;

/// <summary>
/// The slider that runs through all tables of a kind, cheapest first. Each owns an equal part of it, and the place within
/// that part is the buy-in.
/// </summary>
/// <param name="Tables">How many there are.</param>
/// <param name="IsMaxBuyIn">A border between two tables then belongs to the left one, at its highest buy-in, else to the right one.</param>
public readonly record struct TableSlider(int Tables, bool IsMaxBuyIn)
{
    const double Nudge = 0.000001;

    /// <summary>The table at a place from 0 to 1.</summary>
    public int TableAt(double place)
    {
        var table = Math.Floor(place * (IsMaxBuyIn ? 1 - Nudge : 1 + Nudge) * Tables);
        return double.IsFinite(table) ? (int)Math.Max(0, Math.Min(table, Tables - 1)) : 0;
    }

    /// <summary>How far the buy-in is from the lowest, 0, to the highest, 1.</summary>
    public double BuyInAt(double place) => double.IsFinite(place) ? Math.Clamp(place * Tables - TableAt(place), 0, 1) : 0;

    /// <summary>Where a table stands with its highest or its lowest buy-in.</summary>
    public double PlaceOf(int table) => Tables == 0 ? 0 : (double)(IsMaxBuyIn ? table + 1 : table) / Tables;
}
