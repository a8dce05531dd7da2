using Avalonia;

namespace Quillmoor.Guidance.Tutorial;

/// <summary>The side of its target on which a bubble stands.</summary>
public enum BubbleSide { Above, Below, Left, Right }

/// <summary>Where a bubble stands, so that it points at its target, covers nothing of it and stays within the window.</summary>
/// <param name="Corner">Its left upper corner.</param>
/// <param name="Side">Its side of the target.</param>
/// <param name="Tip">How far along its edge the tip sits.</param>
/// <param name="HasFigure">Whether the dealer finds a place on its upper edge.</param>
public readonly record struct BubblePlace(Point Corner, BubbleSide Side, double Tip, bool HasFigure)
{
    /// <summary>What the dealer takes up at the beginning of the upper edge.</summary>
    public static readonly Size Figure = new(168, 118);

    const double Gap = 26, Border = 12, Round = 40;

    /// <param name="target">What the bubble explains.</param>
    /// <param name="bubble">Its size, without the dealer.</param>
    /// <param name="window">The room that there is.</param>
    /// <param name="alignment">One of <see cref="TutorialWindowMessageItemAlignment"/>.</param>
    /// <param name="wantsFigure">Whether the dealer should stand behind it.</param>
    public static BubblePlace Of(Rect target, Size bubble, Size window, string alignment, bool wantsFigure = false)
    {
        var wanted = _SideOf(target, window, alignment);
        var side = new[] { wanted, _Opposite(wanted), BubbleSide.Above, BubbleSide.Below, BubbleSide.Left, BubbleSide.Right }
            .Cast<BubbleSide?>().FirstOrDefault(side => _HasRoom(side!.Value, target, bubble, window)) ?? wanted;

        var isBeside = side is BubbleSide.Left or BubbleSide.Right;
        var aim = wantsFigure && !isBeside ? new Point(Math.Min(target.Center.X, target.X + Round), target.Center.Y) : target.Center;
        var corner = side switch
        {
            BubbleSide.Left => new Point(target.X - Gap - bubble.Width, aim.Y - bubble.Height * _Share(alignment)),
            BubbleSide.Right => new Point(target.Right + Gap, aim.Y - bubble.Height * _Share(alignment)),
            _ => new Point(
                wantsFigure ? aim.X - Figure.Width - Round : aim.X - bubble.Width / 2,
                side == BubbleSide.Above ? target.Y - Gap - bubble.Height : target.Bottom + Gap),
        };
        corner = new(_Within(corner.X, window.Width - bubble.Width), _Within(corner.Y, window.Height - bubble.Height));
        var tip = isBeside
            ? Math.Clamp(aim.Y - corner.Y, Math.Min(Round, bubble.Height / 2), Math.Max(bubble.Height - Round, bubble.Height / 2))
            : Math.Clamp(aim.X - corner.X, Round, bubble.Width - Round);
        var figure = new Rect(corner - new Point(0, Figure.Height), Figure);
        return new(corner, side, tip, wantsFigure && figure.Y >= 0 && !figure.Intersects(target));
    }

    static BubbleSide _SideOf(Rect target, Size window, string alignment) => alignment switch
    {
        "TopCenter" => BubbleSide.Above,
        "BottomCenter" => BubbleSide.Below,
        "LeftCenter" or "LeftTop" or "LeftBottom" => BubbleSide.Left,
        "RightCenter" or "RightTop" or "RightBottom" => BubbleSide.Right,
        _ => target.Center.Y > window.Height / 2 ? BubbleSide.Above : BubbleSide.Below,
    };

    static BubbleSide _Opposite(BubbleSide side) => side switch
    {
        BubbleSide.Above => BubbleSide.Below,
        BubbleSide.Below => BubbleSide.Above,
        BubbleSide.Left => BubbleSide.Right,
        _ => BubbleSide.Left,
    };

    static bool _HasRoom(BubbleSide side, Rect target, Size bubble, Size window) => side switch
    {
        BubbleSide.Above => target.Y - Gap - bubble.Height >= Border,
        BubbleSide.Below => target.Bottom + Gap + bubble.Height <= window.Height - Border,
        BubbleSide.Left => target.X - Gap - bubble.Width >= Border,
        _ => target.Right + Gap + bubble.Width <= window.Width - Border,
    };

    /// <summary>How much of a bubble beside its target stands above the middle of that.</summary>
    static double _Share(string alignment) => alignment switch
    {
        "LeftTop" or "RightTop" => 0.75,
        "LeftBottom" or "RightBottom" => 0.25,
        _ => 0.5,
    };

    static double _Within(double place, double last) => Math.Max(Border, Math.Min(place, last - Border));
}
