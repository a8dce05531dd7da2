using Avalonia.Controls;

namespace Quillmoor.Ui.Effects;

/// <summary>Turns what is in it round and round while it is seen.</summary>
public sealed class InfiniteRotationCtrl : ContentControl
{
    public InfiniteRotationCtrl() => _ = new EndlessMotion(this, _Turn);

    /// <summary>Seconds for one turn.</summary>
    public double tweenTime { get; set; } = 2;

    protected override Type StyleKeyOverride => typeof(ContentControl);

    async Task _Turn(CancellationToken end)
    {
        var pose = Pose.Of(this);
        while (true) await GameClock.Main.Real.Animate(tweenTime, share => pose.Degrees = 360 * share, end);
    }
}
