using Avalonia.Controls;

namespace Quillmoor.Scene;

/// <summary>A curtain that falls and rises while one screen gives way to the next.</summary>
public sealed class TransitionWindowCtrl : ClosableWindowCtrl<ClosableWindowOptions>
{
    const double SecondsUntilCrestLands = 0.3;

    [Part] readonly Panel _curtain = null!;
    [Part] readonly StillLayer _moor = null!;
    [Part] readonly TextBlock _tipMessages = null!;

    /// <summary>True until the curtain has risen.</summary>
    public static bool IsDown => Shown<TransitionWindowCtrl>() is { IsVisible: true };

    public override void OnFinishShowAnimation()
    {
        base.OnFinishShowAnimation();
        FPSOptimizationManager.instance.OnApplicationBusy(false);
        Close();
    }

    public override void OnFinishHideAnimation()
    {
        base.OnFinishHideAnimation();
        _curtain.Children.Remove(_moor); // the window is kept, but not its largest picture
    }

    protected override void _SetOptions(ClosableWindowOptions options)
    {
        if (_moor.Parent is null) _curtain.Children.Insert(0, _moor);
        FPSOptimizationManager.instance.OnApplicationBusy(true);
        SoundController.instance.Play("woosh_large");
        Run(async () =>
        {
            await Wait(SecondsUntilCrestLands);
            SoundController.instance.Play("transition_smash");
        });
        _tipMessages.Text = LoadingTips.Pick();
    }
}
