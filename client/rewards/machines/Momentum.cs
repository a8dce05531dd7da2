namespace Quillmoor.Rewards.Machines;

/// <summary>The way of something heavy that is set going, runs, and slows down: from 0 to 1, with the share of the time.</summary>
/// <param name="Rise">The share of the time in which it gathers speed.</param>
/// <param name="Brake">When it begins to slow down.</param>
/// <param name="Fall">1 slows down evenly; more loses most of the speed at first.</param>
public sealed record Momentum(double Rise, double Brake, double Fall)
{
    double _Whole => Rise / 2 + (Brake - Rise) + (1 - Brake) / (Fall + 1);

    public double WayAt(double share) => share switch
    {
        <= 0 => 0,
        >= 1 => 1,
        _ when share < Rise => share * share / (2 * Rise) / _Whole,
        _ when share < Brake => (share - Rise / 2) / _Whole,
        _ => 1 - (1 - Brake) / (Fall + 1) * Math.Pow((1 - share) / (1 - Brake), Fall + 1) / _Whole,
    };
}
