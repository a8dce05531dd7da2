using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Quillmoor.Ui;

public record FlierOptions : ClosableWindowOptions
{
    /// <summary>May hold markup.</summary>
    public string? message { get; init; }
}

/// <summary>A short message that goes by itself. A new message takes the place of the old one and stays its full time.</summary>
public sealed class FlierCtrl : ClosableWindowCtrl<FlierOptions>
{
    const double SecondsOnScreen = 3;

    [Part] readonly TextBlock _message = null!;

    int _messages;

    protected override void _SetOptions(FlierOptions options)
    {
        RichText.Show(_message, options.message);
        var isTitleBehind = this.FindAncestorOfType<WindowLayers>()?.HasTitle == true;
        Classes.Set("low", isTitleBehind);
        (ShowClip, HideClip) = isTitleBehind ? ("Rise", "Sink") : ("Show", "Hide");
        SoundController.instance.Play("woosh_quick");
        Run(_CloseLater);
    }

    async Task _CloseLater()
    {
        var message = ++_messages;
        await Wait(SecondsOnScreen);
        if (message != _messages || IsWindowCloseCalled()) return;
        SoundController.instance.Play("woosh_quick");
        Close();
    }
}
