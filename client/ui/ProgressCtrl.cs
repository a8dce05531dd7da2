namespace Quillmoor.Ui;

/// <summary>Shows a share from 0 to 1 and how it changes.</summary>
public abstract class ProgressCtrl : BaseComponent
{
    double _progress;
    int _lastTween;

    protected ProgressCtrl() => Theme = ThemeFinder.Of(GetType());

    /// <summary>The colours from 0 to 1; none leaves the look to the template.</summary>
    public ColorScale? colors { get; set; }

    public double progress
    {
        get => _progress;
        set
        {
            _StopTween();
            _Store(value);
        }
    }

    /// <summary>Runs from the present share to another one. The last call counts.</summary>
    public virtual void AnimateProgress(double toProgress, double timeDuration)
    {
        var (from, tween) = (_progress, ++_lastTween);
        Run(() => Animate(timeDuration, null, share =>
        {
            if (tween == _lastTween) _Store(from + (toProgress - from) * share);
        }));
    }

    protected override void OnCreated() => _Draw(_progress);

    protected abstract void _Draw(double share);

    protected void _StopTween() => _lastTween++;

    void _Store(double share)
    {
        _progress = Math.Clamp(share, 0, 1);
        if (Parts is not null) _Draw(_progress); // else as soon as it has its template
    }
}
