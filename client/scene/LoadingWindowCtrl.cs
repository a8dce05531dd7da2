using Avalonia.Controls;

namespace Quillmoor.Scene;

public record LoadingWindowOptions : ClosableWindowOptions
{
    /// <summary>The player doesn't want to wait.</summary>
    public Action? onCancel { get; init; }
}

/// <summary>Shows how many files are there already while a window or table waits for them.</summary>
public sealed class LoadingWindowCtrl : ClosableWindowCtrl<LoadingWindowOptions>
{
    const double BarSeconds = 0.5;

    [Part] readonly TextBlock _progressCount = null!;
    [Part] readonly ProgressBarCtrl _progressBar = null!;
    [Part] readonly Button _skipButton = null!;

    /// <summary>The window while it exists.</summary>
    public static LoadingWindowCtrl? instance => Shown<LoadingWindowCtrl>();

    public void UpdateStatus(int completed, int total) => _progressCount.Text = $"{completed}/{total}";

    /// <summary>Shows how far the downloads have come, from 0 to 1.</summary>
    public void SetDownloadProgress(double progress) => _progressBar.AnimateProgress(progress, BarSeconds);

    protected override void OnCreated()
    {
        base.OnCreated();
        _skipButton.Click += (_, _) => OnClickSkipButton();
    }

    protected override void _SetOptions(LoadingWindowOptions options) { }

    public void OnClickSkipButton()
    {
        Options?.onCancel?.Invoke();
        Close();
    }
}
