using Avalonia;
using Avalonia.Controls.Shapes;

namespace Quillmoor.Ui;

/// <summary>A ring that fills clockwise from the top. Its tip runs ahead of the filling.</summary>
public sealed class ProgressRingCtrl : ProgressCtrl
{
    [Part] readonly Arc _filler = null!;
    [Part] readonly Shape? _fillerTip = null;

    bool _playedFocus;

    /// <summary>Empties where it would fill.</summary>
    public bool reverseFill { get; set; }

    /// <summary>From this share on the ring calls for attention, once in each run; -1 for never.</summary>
    public double focusOnProgress { get; set; } = -1;

    /// <summary>How far from the middle the tip runs.</summary>
    public double edgeSparkRadius { get; set; } = 10;

    public Action? OnUpdateProgressCallback { get; set; }

    public void Show() => _filler.IsVisible = true;

    public void Hide()
    {
        _StopTween();
        _filler.IsVisible = false;
    }

    public override void AnimateProgress(double toProgress, double timeDuration)
    {
        if (IsDestroyed) return;
        _playedFocus = false;
        base.AnimateProgress(toProgress, timeDuration);
    }

    protected override void _Draw(double share)
    {
        _filler.SweepAngle = 360 * (reverseFill ? 1 - share : share);
        var brush = colors?.At(share);
        if (brush is not null) _filler.Stroke = brush;
        if (_fillerTip is not null) _DrawTip(_fillerTip, share);
        if (brush is not null && _fillerTip is not null) _fillerTip.Fill = brush;
        OnUpdateProgressCallback?.Invoke();
        if (focusOnProgress < 0 || share <= focusOnProgress || _playedFocus) return;
        _playedFocus = true;
        Run(_Focus);
    }

    async Task _Focus()
    {
        await Scale(this, 1.15, 0.12);
        await Scale(this, 1, 0.25);
    }

    void _DrawTip(Shape tip, double share)
    {
        var angle = Math.PI / 2 - Math.Tau * share;
        Pose.Of(tip).Position = new Point(edgeSparkRadius * Math.Cos(angle), -edgeSparkRadius * Math.Sin(angle));
    }
}
