namespace Quillmoor.Ui.Messages;

/// <summary>Slides in over the screen with one notice, and goes by itself. A press sends it away at once.</summary>
public sealed class SlideInPanelCtrl : NoticeWindowCtrl<SlideInPanelOptions>
{
    SlideInPanelItemCtrl? _content;

    protected override void OnCreated()
    {
        base.OnCreated();
        Container.PointerPressed += (_, _) => Close(); // its buttons keep theirs
    }

    protected override void _SetOptions(SlideInPanelOptions options)
    {
        _content?.Destroy();
        _content = Util.CreateInstance(options.template!, Container) as SlideInPanelItemCtrl;
        _content!.SetOptions(options.options);
        _Stay(options.options is SlideInPanelItemOptions { autoHide: true, hideInterval: var seconds } ? seconds : double.PositiveInfinity);
        SoundController.instance.Play("woosh_quick");
    }
}
