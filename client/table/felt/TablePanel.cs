using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;

namespace Quillmoor.Table.Felt;

/// <summary>
/// Puts everything in its place around the table. Seats count clockwise from the player's own, which is 0;
/// a "Bet" lies before its seat and grows towards the middle. Where seats are changed, flying chips and cards ask <see cref="PlaceOf"/>.
/// </summary>
public sealed class TablePanel : Panel
{
    public const double Middle = 550;

    static readonly Size _drawn = new(1100, 640);

    // from the lower left seat up to the dealer; the right side mirrors the left
    static readonly Dictionary<int, (Point Face, Point Bet)[]> _sides = new()
    {
        [9] =
        [
            (new(150, 404), new(300, 398)),
            (new(72, 313), new(222, 318)),
            (new(92, 222), new(226, 270)),
            (new(262, 146), new(336, 198)),
        ],
        [5] = [(new(110, 392), new(312, 424)), (new(150, 190), new(342, 204))],
    };

    public static readonly StyledProperty<int> SeatsProperty = AvaloniaProperty.Register<TablePanel, int>(nameof(Seats), 9);
    public static readonly AttachedProperty<int> SeatProperty = AvaloniaProperty.RegisterAttached<TablePanel, Control, int>("Seat", -1);
    public static readonly AttachedProperty<int> BetProperty = AvaloniaProperty.RegisterAttached<TablePanel, Control, int>("Bet", -1);

    static TablePanel()
    {
        AffectsArrange<TablePanel>(SeatsProperty);
        AffectsParentArrange<TablePanel>(SeatProperty, BetProperty);
    }

    /// <summary>5 or 9.</summary>
    public int Seats
    {
        get => GetValue(SeatsProperty);
        set => SetValue(SeatsProperty, value);
    }

    public static int GetSeat(Control control) => control.GetValue(SeatProperty);

    public static void SetSeat(Control control, int value) => control.SetValue(SeatProperty, value);

    public static int GetBet(Control control) => control.GetValue(BetProperty);

    public static void SetBet(Control control, int value) => control.SetValue(BetProperty, value);

    public (Point Face, Point Bet) PlaceOf(int seat)
    {
        if (seat == 0) return (new(282, 588), new(550, 424));
        var side = _sides[Seats];
        if (seat <= side.Length) return side[seat - 1];
        var (face, bet) = side[Seats - 1 - seat];
        return (face.WithX(_drawn.Width - face.X), bet.WithX(_drawn.Width - bet.X));
    }

    /// <summary>A full table has seats so near to the board that a long bet would lie over its cards.</summary>
    public bool IsBesideBoard(int seat) => Seats == 9 && seat is (2 or 3 or 6 or 7);

    /// <summary>The side of a face where long words have room below it: at the other one lie the neighbour's open cards.</summary>
    /// <returns>None where both are free.</returns>
    public HorizontalAlignment? FreeSideOf(int seat) => (Seats, seat) switch
    {
        (9, 3 or 5) => HorizontalAlignment.Left,
        (9, 4 or 6) => HorizontalAlignment.Right,
        _ => null,
    };

    protected override Size MeasureOverride(Size availableSize)
    {
        foreach (var child in Children) child.Measure(_drawn);
        return _drawn;
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        foreach (var child in Children) child.Arrange(_AreaOf(child));
        return _drawn;
    }

    /// <summary>A seat is held by its face, which is as wide as the seat is high, and reaches towards the middle.</summary>
    Rect _AreaOf(Control child)
    {
        var size = child.DesiredSize;
        if (GetSeat(child) is >= 0 and var seat)
        {
            var (face, half) = (PlaceOf(seat).Face, size.Height / 2);
            return new Rect(new Point(face.X < Middle ? face.X - half : face.X + half - size.Width, face.Y - half), size);
        }
        if (GetBet(child) is >= 0 and var bet)
        {
            var place = PlaceOf(bet).Bet;
            var share = bet == 0 ? 0.5 : place.X < Middle ? 0 : 1;
            return new Rect(place - new Point(size.Width * share, size.Height / 2), size);
        }
        return new Rect(_drawn);
    }
}
