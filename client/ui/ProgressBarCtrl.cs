using Avalonia;
using Avalonia.Controls;

namespace Quillmoor.Ui;

/// <summary>A bar that fills from left to right.</summary>
public sealed class ProgressBarCtrl : ProgressCtrl
{
    [Part] readonly Border _filler = null!;
    [Part] readonly Control? _edgeSpark = null;

    /// <summary>So wide is the filling even at 0.</summary>
    public double minWidth { get; set; }

    protected override void OnCreated()
    {
        base.OnCreated();
        ((Control)_filler.Parent!).SizeChanged += (_, _) => _Draw(progress);
    }

    protected override void _Draw(double share)
    {
        var room = ((Control)_filler.Parent!).Bounds.Width;
        _filler.Width = Math.Max(room * share, minWidth);
        if (colors?.At(share) is { } brush) _filler.Background = brush;
        if (_edgeSpark is not null) Pose.Of(_edgeSpark).Position = new Point(_filler.Width, 0);
    }
}
