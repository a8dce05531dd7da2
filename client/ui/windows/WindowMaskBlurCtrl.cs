using Avalonia.Controls;
using Avalonia.Media.Imaging;

namespace Quillmoor.Ui.Windows;

/// <summary>
/// A mask that shows a still, blurred picture of what lay behind its window. A table is only dimmed, also when it comes behind an
/// open window: the player may have to move there.
/// </summary>
public sealed class WindowMaskBlurCtrl : WindowMaskCtrl
{
    const double SecondsToFadeIn = 0.15;

    [Part] readonly BlurredScreen _behind = null!;

    readonly Dictionary<ClosableWindowCtrl, Bitmap> _pictures = [];
    Task<Bitmap?>? _snapshot;

    /// <summary>There is no picture while something in passing lies over the screen: it would still be seen when it has gone.</summary>
    public override void PrepareForShowWindow()
    {
        var isPassing = EffectsOverlayManager.instance.ShownWindows.Any()
            || SystemOverlayManager.instance.GetSingletonWindowInstance("Flier") is { IsVisible: true };
        _snapshot = OpenTable.instance is null && !isPassing && TopLevel.GetTopLevel(this) is { } screen
            ? CameraBlur.TakeBlurSnapShot(screen)
            : null;
    }

    public override void Show(ClosableWindowCtrl window)
    {
        base.Show(window);
        foreach (var closed in _pictures.Keys.Where(other => other.IsWindowCloseCalled())) _Forget(closed);
        _behind.Picture = _pictures.GetValueOrDefault(window);
        if (_snapshot is not { } snapshot) return;
        _snapshot = null;
        Run(() => _Receive(window, snapshot));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Follow(OpenTable.Changed, _ForgetAll);
    }

    protected override void _OnFinishHideAnimation()
    {
        base._OnFinishHideAnimation();
        _ForgetAll();
    }

    protected override void OnDestroyed() => _ForgetAll();

    async Task _Receive(ClosableWindowCtrl window, Task<Bitmap?> snapshot)
    {
        if (await snapshot is not { } picture) return;
        if (IsDestroyed || !IsCovering(window))
        {
            picture.Dispose();
            return;
        }
        _Forget(window);
        _pictures[window] = picture;
        _behind.Picture = picture;
        await Count(0, 1, SecondsToFadeIn, opacity => _behind.Opacity = opacity);
    }

    void _ForgetAll()
    {
        _behind.Picture = null;
        foreach (var window in _pictures.Keys) _Forget(window);
    }

    void _Forget(ClosableWindowCtrl window)
    {
        if (_pictures.Remove(window, out var picture)) picture.Dispose();
    }
}
