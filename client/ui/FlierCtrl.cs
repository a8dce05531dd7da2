/*
 * Shows a short message with a sound and sets how long it stays, depending on its length and on
 * whether another message waits.
 */
using Avalonia.Controls;

namespace Quillmoor.Ui;

public record FlierOptions : ClosableWindowOptions
{
    /// <summary>May hold markup.</summary>
    public string? message { get; init; }
}

/// <summary>A short message that goes by itself, sooner when another one waits.</summary>
public sealed class FlierCtrl : NoticeWindowCtrl<FlierOptions>
{
    const double SecondsOnScreen = 4, SecondsWhenOthersWait = 1.8, SecondsPerLetter = 0.07;

    [Part] readonly TextBlock _message = null!;

    public override void Close()
    {
        // Asked before base.Close, so that closing again stays silent.
        if (!IsWindowCloseCalled()) SoundController.instance.Play("woosh_quick");
        base.Close();
    }

    protected override bool _StepsAside => false;

    protected override void _SetOptions(FlierOptions options)
    {
        RichText.Show(_message, options.message);
        SoundController.instance.Play("woosh_quick");
        // Markup is stripped so that only visible letters count: 100 letters stay 7 seconds, 57 or
        // fewer the minimum of 4.
        var seconds = Math.Max(SecondsOnScreen, RichText.Strip(options.message).Length * SecondsPerLetter);
        // Passed as a function, so the queue is looked at when _Stay asks, not now.
        _Stay(() => SystemOverlayManager.instance.Messages.HasNext ? SecondsWhenOthersWait : seconds);
    }
}
