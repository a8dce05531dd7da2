namespace Quillmoor.Dealer;

/// <summary>What a slow machine gives up, one after the other.</summary>
/// <param name="HasGleam">Edges in the light behind him, and what shines.</param>
/// <param name="IsSmooth">Smooth edges; without them a picture takes a third of the time.</param>
/// <param name="HasSideLight">A second, cooler light.</param>
/// <param name="Pace">The share of the usual pictures in a second.</param>
/// <param name="IsAlive">Without it he stands still as in a portrait.</param>
readonly record struct DealerQuality(bool HasGleam, bool IsSmooth, bool HasSideLight, double Pace, bool IsAlive)
{
    public static DealerQuality Now => Chosen ?? Of(FPSOptimizationManager.instance.GetPerformanceLevel());

    /// <summary>What a tester wants to see, however quick the machine is.</summary>
    public static DealerQuality? Chosen { get; set; }

    /// <param name="level">From 10 for all to 0.</param>
    public static DealerQuality Of(int level) => new(level > 9, level > 8, level > 7, level > 5 ? 1 : 0.5, level > 3);
}
