using Avalonia.Animation.Easings;
using Avalonia.Controls;

namespace Quillmoor.Economy.Videos;

public sealed record TrialVideoWindowOptions : ClosableWindowOptions
{
    /// <summary>It ends before its time.</summary>
    public bool breaksOff { get; init; }

    /// <summary>Gets true when it was seen to its end.</summary>
    public Action<bool>? callback { get; init; }
}

/// <summary>Stands for a video: some seconds of the moor by night. Who leaves before the end has earned nothing.</summary>
public sealed class TrialVideoWindowCtrl : ClosableWindowCtrl<TrialVideoWindowOptions>
{
    const double Length = 6;

    [Part] readonly ProgressBar _progress = null!;
    [Part] readonly TextBlock _remaining = null!;

    bool _isSeen;

    public override void OnFinishHideAnimation()
    {
        var callback = Options?.callback;
        base.OnFinishHideAnimation();
        callback?.Invoke(_isSeen);
    }

    protected override void _SetOptions(TrialVideoWindowOptions options) => Run(async () =>
    {
        await Count(0, options.breaksOff ? 0.5 : 1, options.breaksOff ? Length / 2 : Length, share =>
        {
            _progress.Value = share;
            _remaining.Text = Util.FormatTimeRemaining(Math.Ceiling(Length * (1 - share)));
        }, new LinearEasing());
        _isSeen = !options.breaksOff;
        Close();
    });
}
