using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Quillmoor.Table.Seats;

/// <summary>
/// A ring that runs back to its top. With each step only its tip is drawn anew: what lies behind the ring takes much longer
/// to draw than the ring itself.
/// </summary>
public sealed class TimeRing : Panel
{
    const double Piece = 20; // degrees

    public static readonly StyledProperty<double> ShareProperty = AvaloniaProperty.Register<TimeRing, double>(nameof(Share), 1);
    public static readonly StyledProperty<IBrush?> StrokeProperty = AvaloniaProperty.Register<TimeRing, IBrush?>(nameof(Stroke));

    readonly Arc _body = new(), _tip = new();

    public TimeRing()
    {
        Children.AddRange([_body, _tip]);
        _Show();
    }

    /// <summary>How much of it is left, from 1 to 0.</summary>
    public double Share
    {
        get => GetValue(ShareProperty);
        set => SetValue(ShareProperty, value);
    }

    public IBrush? Stroke
    {
        get => GetValue(StrokeProperty);
        set => SetValue(StrokeProperty, value);
    }

    public double Thickness
    {
        get;
        set
        {
            field = value;
            _Show();
        }
    } = 5;

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == ShareProperty || change.Property == StrokeProperty) _Show();
    }

    void _Show()
    {
        var end = 360 * Math.Clamp(Share, 0, 1);
        var joint = Math.Max(0, Math.Ceiling(end / Piece) - 1) * Piece;
        _body.Show(0, joint, Stroke, Thickness);
        _tip.Show(joint, end, Stroke, Thickness);
    }

    sealed class Arc : DrawnControl
    {
        (double From, double To, IBrush? Stroke, double Thickness) _shown;

        public void Show(double from, double to, IBrush? stroke, double thickness)
        {
            if (_shown == (from, to, stroke, thickness)) return;
            _shown = (from, to, stroke, thickness);
            InvalidateVisual();
        }

        protected override void Draw(DrawingContext context)
        {
            var (from, to, stroke, thickness) = _shown;
            if (to <= from) return;
            var radius = (Math.Min(Bounds.Width, Bounds.Height) - thickness) / 2;
            Point At(double degrees)
            {
                var angle = Matrix.ToRadians(degrees);
                return new(Bounds.Width / 2 + radius * Math.Sin(angle), Bounds.Height / 2 - radius * Math.Cos(angle));
            }
            var line = new StreamGeometry();
            using (var pen = line.Open())
            {
                pen.BeginFigure(At(from), isFilled: false);
                pen.ArcTo(At(to), new Size(radius, radius), 0, to - from > 180, SweepDirection.Clockwise);
                pen.EndFigure(isClosed: false);
            }
            context.DrawGeometry(null, new Pen(stroke, thickness, lineCap: PenLineCap.Round), line);
        }
    }
}
