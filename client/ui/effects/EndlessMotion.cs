using Avalonia;
using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Quillmoor.Ui.Effects;

/// <summary>Runs something without an end, such as a spinner, only while its control can be seen: a hidden one costs nothing.</summary>
public sealed class EndlessMotion
{
    readonly Control _control;
    readonly Func<CancellationToken, Task> _motion;
    Visual[] _around = [];
    CancellationTokenSource? _running;

    /// <param name="control">Who must be seen.</param>
    /// <param name="motion">What to do until the token is cancelled. If it ends by itself, <see cref="Restart"/> begins it anew.</param>
    public EndlessMotion(Control control, Func<CancellationToken, Task> motion)
    {
        _control = control;
        _motion = motion;
        control.AttachedToVisualTree += (_, _) => _Follow();
        control.DetachedFromVisualTree += (_, _) => _Unfollow();
        if (control.IsAttachedToVisualTree()) _Follow();
    }

    bool IsSeen => _around.Length > 0 && _control.IsEffectivelyVisible && _around[^1] is not Window { WindowState: WindowState.Minimized };

    public void Restart()
    {
        Stop();
        _Update();
    }

    public void Stop()
    {
        _running?.Cancel();
        _running = null;
    }

    void _Follow()
    {
        _around = [.. _control.GetSelfAndVisualAncestors()];
        foreach (var visual in _around) visual.PropertyChanged += _OnPropertyChanged;
        _Update();
    }

    void _Unfollow()
    {
        foreach (var visual in _around) visual.PropertyChanged -= _OnPropertyChanged;
        _around = [];
        Stop();
    }

    void _OnPropertyChanged(object? sender, AvaloniaPropertyChangedEventArgs change)
    {
        if (change.Property == Visual.IsVisibleProperty || change.Property == Window.WindowStateProperty) _Update();
    }

    void _Update()
    {
        if (!IsSeen)
        {
            Stop();
        }
        else if (_running is null)
        {
            _running = new CancellationTokenSource();
            var end = _running.Token;
            GameClock.Main.Run(() => _motion(end));
        }
    }
}
