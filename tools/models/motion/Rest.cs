using System.Numerics;

namespace Quillmoor.Tools.Models.Motion;

/// <summary>Where the hands lie while there is nothing to do; x leads away from the middle.</summary>
/// <param name="Left">The wrist of the left hand.</param>
/// <param name="Right">The wrist of the right hand.</param>
/// <param name="Fingers">Where the fingers point.</param>
sealed record Rest(Vector3 Left, Vector3 Right, Vector3 Fingers)
{
    /// <summary>Flat on the table.</summary>
    public static Rest Apart { get; } = new(new(0.15f, 0.453f, 0.235f), new(0.15f, 0.453f, 0.235f), new(-0.62f, -0.05f, 0.78f));

    /// <summary>One hand on the other.</summary>
    public static Rest Folded { get; } = new(new(0.088f, 0.478f, 0.243f), new(0.083f, 0.455f, 0.258f), new(-0.95f, -0.1f, 0.3f));

    /// <summary>The left hand near the middle, the right one away from it, ready for the next hand.</summary>
    public static Rest Ready { get; } = new(new(0.1f, 0.455f, 0.25f), new(0.185f, 0.455f, 0.215f), new(-0.7f, -0.05f, 0.7f));
}
