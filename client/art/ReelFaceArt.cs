using Avalonia;
using Avalonia.Media;

namespace Quillmoor.Art;

/// <summary>What of a reel doesn't turn: the paper behind the symbols, or the shade that bends them.</summary>
public sealed class ReelFaceArt : DrawnControl
{
    public const double Corner = 10;

    static readonly IBrush _paper = Ink.Across((0, "#D9CFE6"), (0.12, "#FFFBF2"), (0.88, "#FFFBF2"), (1, "#D9CFE6"));
    static readonly IBrush _curve = Ink.Down(
        (0, "#E0240A34"), (0.12, "#80381450"), (0.31, "#00502060"), (0.69, "#00502060"), (0.88, "#80381450"), (1, "#E0240A34"));

    /// <summary>True for the shade.</summary>
    public bool IsShade { get; set; }

    protected override void Draw(DrawingContext context) => Draw(context, new Rect(Bounds.Size), IsShade);

    internal static void Draw(DrawingContext context, Rect area, bool isShade) =>
        context.DrawRectangle(isShade ? _curve : _paper, null, area, Corner, Corner);
}
