using Avalonia.Controls;

namespace Quillmoor.Ui.Messages;

public record FlierOptions : ClosableWindowOptions
{
    /// <summary>May hold markup.</summary>
    public string? message { get; init; }
}

/// <summary>A short message that goes by itself. The next one takes its place.</summary>
public sealed class FlierCtrl : NoticeWindowCtrl<FlierOptions>
{
    const double SecondsOnScreen = 3;

    [Part] readonly TextBlock _message = null!;

    public override void Close()
    {
        if (!IsWindowCloseCalled()) SoundController.instance.Play("woosh_quick");
        base.Close();
    }

    protected override bool _IsCovered => false;

    protected override void _SetOptions(FlierOptions options)
    {
        RichText.Show(_message, options.message);
        SoundController.instance.Play("woosh_quick");
        _Stay(SecondsOnScreen);
    }
}
