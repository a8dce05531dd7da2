using Avalonia;
using Avalonia.Animation.Easings;

namespace Quillmoor.Table.Felt;

/// <summary>
/// Something that flies across the table: cards, chips, bets. It makes one flight at a time; a new one, or being placed,
/// ends the last where it is.
/// </summary>
public abstract class PokerAnimateItemCtrl<TOptions> : BaseComponent<TOptions> where TOptions : BaseComponentOptions
{
    protected const double TweenTime = 0.5;

    int _flight;

    /// <summary>Flies to a place; true when it has arrived there and was not called away.</summary>
    /// <param name="target">Where to.</param>
    /// <param name="scale">The size at the end.</param>
    /// <param name="degrees">The turn at the end.</param>
    /// <param name="delay">Seconds to wait first.</param>
    /// <param name="seconds">The time of the flight.</param>
    /// <param name="bend">How far the way bows to the side in its middle.</param>
    /// <param name="easing">How the speed changes.</param>
    public async Task<bool> FlyTo(Point target, double scale = 1, double degrees = 0, double delay = 0, double seconds = TweenTime,
        Vector bend = default, Easing? easing = null)
    {
        var flight = ++_flight;
        if (delay > 0) await Wait(delay);
        if (flight != _flight) return false;

        var pose = Pose.Of(this);
        var (from, fromScale, fromDegrees) = (pose.Position, pose.Scale, pose.Degrees);
        await Animate(seconds, easing, share =>
        {
            if (flight != _flight) return;
            pose.Position = from + (target - from) * share + bend * (4 * share * (1 - share));
            pose.Scale = fromScale + (scale - fromScale) * share;
            pose.Degrees = fromDegrees + (degrees - fromDegrees) * share;
        });
        return flight == _flight;
    }

    public void PlaceAt(Point target, double scale = 1)
    {
        _flight++;
        var pose = Pose.Of(this);
        (pose.Position, pose.Scale, pose.Degrees) = (target, scale, 0);
    }
}
