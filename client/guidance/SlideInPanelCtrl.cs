namespace Quillmoor.Guidance;

/// <summary>Slides in over the screen with one notice, and goes by itself. A drag sends it away at once.</summary>
public sealed class SlideInPanelCtrl : NoticeWindowCtrl<SlideInPanelOptions>
{
    /// <summary>So much earlier it goes when the player waits for the next thing, such as what he has just collected.</summary>
    const double SecondsSaved = 3;

    SlideInPanelItemCtrl? _content;

    protected override void OnCreated()
    {
        base.OnCreated();
        Container.PointerMoved += (_, e) =>
        {
            if (e.GetCurrentPoint(Container).Properties.IsLeftButtonPressed) Close();
        };
        Container.Tapped += (_, _) =>
        {
            if (_content?.Visit is not { } visit) return;
            Close(); // unless the hand has trembled: then it is on its way already
            visit();
        };
    }

    protected override void _SetOptions(SlideInPanelOptions options)
    {
        _content?.Destroy();
        _content = Util.CreateInstance(options.template!, Container) as SlideInPanelItemCtrl;
        _content!.SetOptions(options.options);
        var seconds = options.options is SlideInPanelItemOptions { autoHide: true, hideInterval: var interval } ? interval : double.MaxValue;
        _Stay(() => EffectsOverlayManager.instance.Notices.HasUrgent ? seconds - SecondsSaved : seconds);
        SoundController.instance.Play("woosh_quick");
    }
}
