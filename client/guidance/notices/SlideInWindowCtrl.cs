using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Guidance.Notices;

public record SlideInWindowOptions : ClosableWindowOptions
{
    /// <summary>Begins closed, wherever it was left.</summary>
    public bool closeOnInit { get; init; }
}

/// <summary>
/// A drawer at the left edge. Its handle stays in sight: a click opens and closes it, and it can be drawn out by hand. While a
/// side panel is open, the handle makes room.
/// </summary>
public abstract class SlideInWindowCtrl : ClosableWindowCtrl<SlideInWindowOptions>
{
    const double SecondsToSlide = 0.2, SecondsToRetract = 0.5, Retraction = -20;

    /// <summary>How far the pointer has to move before a click is a drag.</summary>
    const double Tremble = 4;

    [Part] readonly Panel _content = null!;
    [Part] readonly Panel _contentOffset = null!;
    [Part] readonly Control _sheet = null!;
    [Part] readonly Border _shade = null!;
    [Part] protected readonly Button HandleButton = null!;

    double _showPercentage;
    int _slide;
    bool _isOpen, _isRetracted;

    /// <summary>Where the hand has pressed the handle, and where the closed drawer's edge was as seen from there.</summary>
    (double At, double Closed)? _press;

    /// <summary>How far the hand has drawn it with its last move; null when it doesn't draw.</summary>
    double? _drawn;

    /// <summary>It is fully open, or closed.</summary>
    public event Action<bool>? OnSliderOpenClose;

    public bool isOpen() => _isOpen;

    public void SetOpen(bool isOpen)
    {
        if (isOpen) _SetRetracted(false);
        Run(() => _ShowWithAnimation(isOpen ? 1 : 0));
    }

    /// <summary>A handle that has made room only comes back at first.</summary>
    public void OnClickHandleButton()
    {
        if (_drawn is not null) return;
        if (_showPercentage > 0) SetOpen(false);
        else if (_isRetracted) _SetRetracted(false);
        else SetOpen(true);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        HandleButton.Click += (_, _) => OnClickHandleButton();
        HandleButton.AddHandler(PointerPressedEvent, (_, e) => _OnMouseDownHandleButton(e.GetPosition(this).X), handledEventsToo: true);
        HandleButton.AddHandler(PointerMovedEvent, (_, e) => _OnDragHandleButton(e.GetPosition(this).X), handledEventsToo: true);
        HandleButton.AddHandler(PointerReleasedEvent, (_, _) => _OnStopDragHandleButton(), handledEventsToo: true);
        HandleButton.PointerCaptureLost += (_, _) => _OnStopDragHandleButton();
        _shade.PointerPressed += (_, _) => SetOpen(false);
        MetroOverlayManager.instance.OnWindowEvent += _OnSideWindow;
        _SetShowPercentage(0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        MetroOverlayManager.instance.OnWindowEvent -= _OnSideWindow;
    }

    protected override void _SetOptions(SlideInWindowOptions options)
    {
        if (options.closeOnInit) _SetShowPercentage(0);
        _CheckRetraction();
    }

    protected virtual void _SetSliderState(bool isOpen)
    {
        _isOpen = isOpen;
        HandleButton.Classes.Set("picked", isOpen);
        OnSliderOpenClose?.Invoke(isOpen);
        if (!isOpen) _CheckRetraction();
    }

    void _OnMouseDownHandleButton(double x) => _press = (x, x - _showPercentage * _content.Width);

    void _OnDragHandleButton(double x)
    {
        if (_press is not var (pressedAt, closedAt)) return;
        if (_drawn is null && Math.Abs(x - pressedAt) < Tremble) return;
        if (_showPercentage == 0 && _isRetracted)
        {
            _SetRetracted(false);
            return;
        }
        _slide++; // the hand has it now
        var share = (x - closedAt) / _content.Width;
        _drawn = share - _showPercentage;
        if (share is >= 0 and <= 1) _SetShowPercentage(share);
    }

    /// <summary>It goes on where the hand has led it last.</summary>
    void _OnStopDragHandleButton()
    {
        _press = null;
        if (_drawn is not { } last) return;
        _drawn = null;
        var isOpening = last >= 0 && (_showPercentage > 0.8 || !_isOpen);
        Run(() => _ShowWithAnimation(isOpening ? 1 : 0));
    }

    async Task _ShowWithAnimation(double target)
    {
        var (slide, from) = (++_slide, _showPercentage);
        if (target == from)
        {
            _SetShowPercentage(target);
            return;
        }
        SoundController.instance.Play("woosh_large");
        await Animate(SecondsToSlide, null, share =>
        {
            if (slide == _slide) _SetShowPercentage(share >= 1 ? target : from + (target - from) * share);
        });
    }

    void _SetShowPercentage(double value)
    {
        _showPercentage = value;
        Pose.Of(_content).Position = new Point(Math.Round(_content.Width * value), 0);
        _sheet.IsVisible = _shade.IsVisible = value > 0; // closed, not even its shadow is seen
        _shade.Opacity = value;
        if (value == 0 && _isOpen) _SetSliderState(false);
        else if (value == 1 && !_isOpen) _SetSliderState(true);
    }

    void _OnSideWindow(string action, ClosableWindowCtrl window) => _CheckRetraction();

    void _CheckRetraction() => _SetRetracted(!_isOpen && MetroOverlayManager.instance.GetWindowCount() > 0);

    void _SetRetracted(bool value)
    {
        if (value == _isRetracted) return;
        _isRetracted = value;
        Run(() => Move(_contentOffset, new Point(value ? Retraction : 0, 0), SecondsToRetract));
    }
}
