using Avalonia;
using Avalonia.Controls;
using Avalonia.Interactivity;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Windows;

/// <summary>Slides in over the screen with one notice, and goes by itself. A drag sends it away at once, and so does a press.</summary>
public sealed class SlideInPanelCtrl : NoticeWindowCtrl<SlideInPanelOptions>
{
    /// <summary>So much earlier it goes when the player waits for the next thing, such as what he has just collected.</summary>
    const double SecondsSaved = 3;

    /// <summary>So long at least it offers a button: whoever is asked to join something has to read and decide.</summary>
    const double SecondsToPress = 8;

    /// <summary>A hand trembles while it presses a button.</summary>
    const double LeastDrag = 24;

    /// <summary>Beside which it finds its place, as a part of the screen.</summary>
    const double WidestPanel = 0.42;

    SlideInPanelItemCtrl? _content;
    Point _pressed;

    /// <summary>
    /// A window has no room to spare: what can wait comes when it has closed. But it keeps away nothing that the player waits for.
    /// </summary>
    protected override bool _StepsAside => base._StepsAside || _IsUnderPanel || EffectsOverlayManager.instance.ShownWindows.Any(window => window.IsMomentary) || UIController.IsInWindow && Options is not { isUrgent: true } && !EffectsOverlayManager.instance.Notices.HasUrgent;

    /// <summary>At a table it can't move far enough to the left for a wide panel.</summary>
    bool _IsUnderPanel => UIController.IsTableOpen && Parent is Control { Bounds.Width: var width } && MetroOverlayManager.instance.SideWidth > width * WidestPanel;

    protected override bool _IsOver => Options?.isStillTrue?.Invoke() == false || Options is { showWhileInPokerRoom: false } && UIController.IsTableOpen;

    protected override void OnCreated()
    {
        base.OnCreated();
        Container.AddHandler(PointerPressedEvent, (_, e) => _pressed = e.GetPosition(Container), RoutingStrategies.Tunnel);
        Container.PointerMoved += (_, e) =>
        {
            if (e.GetCurrentPoint(Container).Properties.IsLeftButtonPressed && Point.Distance(e.GetPosition(Container), _pressed) > LeastDrag) Close();
        };
        Container.Tapped += (_, _) =>
        {
            var visit = _content?.Visit;
            if (visit is null && _content.FindDescendantOfType<Button>() is not null) return; // its buttons answer it
            Close(); // unless the hand has trembled: then it is on its way already
            visit?.Invoke();
        };
    }

    protected override void _SetOptions(SlideInPanelOptions options)
    {
        _content?.Destroy();
        _content = Util.CreateInstance(options.template!, Container) as SlideInPanelItemCtrl;
        _content!.SetOptions(options.options);
        var seconds = options.options is SlideInPanelItemOptions { autoHide: true, hideInterval: var interval } ? interval : double.MaxValue;
        // looked for again each time: a button isn't there before the notice has been laid out
        _Stay(() => _content.FindDescendantOfType<Button>() is not null ? Math.Max(seconds, SecondsToPress)
            : EffectsOverlayManager.instance.Notices.HasUrgent ? seconds - SecondsSaved : seconds);
        SoundController.instance.Play("woosh_quick");
    }
}
