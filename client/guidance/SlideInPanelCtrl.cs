using Avalonia.Controls;

namespace Quillmoor.Guidance;

/// <summary>Slides in over the screen with one notice, and goes by itself. A drag sends it away at once.</summary>
public sealed class SlideInPanelCtrl : ClosableWindowCtrl<SlideInPanelOptions>
{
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
        if (options.options is SlideInPanelItemOptions { autoHide: true, hideInterval: var seconds })
        {
            var shown = _content;
            Run(async () =>
            {
                await Wait(seconds);
                if (_content == shown) Close();
            });
        }
        SoundController.instance.Play("woosh_quick");
    }
}
