using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Guidance;

/// <summary>Slides in over the screen with one notice, and goes by itself. A drag sends it away at once.</summary>
public sealed class SlideInPanelCtrl : ClosableWindowCtrl<SlideInPanelOptions>
{
    const double SecondsBetweenLooks = 0.2;

    /// <summary>Between what stands in the upper corners, in the lobby as at the table.</summary>
    static readonly Point _usualPlace = new(252, 16);

    [Part] readonly Panel _container = null!;

    SlideInPanelItemCtrl? _content;

    protected override void OnCreated()
    {
        base.OnCreated();
        _container.PointerMoved += (_, e) =>
        {
            if (e.GetCurrentPoint(_container).Properties.IsLeftButtonPressed) Close();
        };
    }

    protected override void _SetOptions(SlideInPanelOptions options)
    {
        _content?.Destroy();
        _content = Util.CreateInstance(options.template!, _container) as SlideInPanelItemCtrl;
        _content!.SetOptions(options.options);
        _Place();
        var (shown, seconds) = (_content, options.options is SlideInPanelItemOptions { autoHide: true, hideInterval: var interval } ? interval : double.MaxValue);
        Run(() => _CloseLater(shown, seconds));
        SoundController.instance.Play("woosh_quick");
    }

    void _Place()
    {
        _container.Measure(Size.Infinity);
        var size = _container.DesiredSize.Deflate(_container.Margin);
        var place = NoticePlace.Find(this, size, _usualPlace);
        if (_container.Margin.Left == place.X && _container.Margin.Top == place.Y) return;
        _container.Margin = new(place.X, place.Y, 0, 0);
        (ShowClip, HideClip) = place.Y > Bounds.Height / 2 && Bounds.Height > 0 ? ("Rise", "Sink") : ("Show", "Hide");
    }

    async Task _CloseLater(SlideInPanelItemCtrl notice, double seconds)
    {
        for (var shown = 0.0; shown < seconds; shown += SecondsBetweenLooks)
        {
            await Wait(SecondsBetweenLooks);
            if (_content != notice || IsWindowCloseCalled()) return;
            if (!_container.IsPointerOver) _Place(); // a window may have opened beneath it
        }
        Close();
    }
}
