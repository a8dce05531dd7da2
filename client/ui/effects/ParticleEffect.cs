/*
 * Draws a burst of chips, tokens or stars that leave the centre of the control one after another.
 * Play makes the particles and runs a single clock over the whole burst; each tick stores the
 * seconds and asks for a redraw. Draw works out every position afresh from those seconds, so a
 * particle keeps only its random leap, size and turn. Clear ends a burst, and a new Play or
 * leaving the visual tree calls it too.
 */
using Avalonia;
using Avalonia.Media;
using Avalonia.Media.Immutable;
using Quillmoor.Art;

namespace Quillmoor.Ui.Effects;

/// <summary>What a <see cref="ParticleEffect"/> lets fly.</summary>
public enum ParticleKind
{
    Chips,
    Tokens,
    Experience,
}

/// <summary>
/// A source of small things that leap up and fly to a target, like won chips to a purse. Without a target they scatter and fade.
/// </summary>
public sealed class ParticleEffect : DrawnControl
{
    const double EmissionSeconds = 0.45;
    const double FlightSeconds = 0.75;

    static readonly Color[] _chipColors =
        [.. ((string[])["#E2455C", "#E0A63E", "#7B4FD0", "#2E9C86", "#3B6FE0"]).Select(Avalonia.Media.Color.Parse)];
    static readonly IImmutableSolidColorBrush _star = new ImmutableSolidColorBrush(Avalonia.Media.Color.Parse("#FFD98A"));
    static readonly Geometry _starShape = Geometry.Parse(
        "M0,-1 L0.26,-0.36 0.95,-0.31 0.42,0.14 0.59,0.81 0,0.44 -0.59,0.81 -0.42,0.14 -0.95,-0.31 -0.26,-0.36 Z");

    CancellationTokenSource _flight = new();
    (Point Leap, double Size, double Turn)[] _particles = [];
    double _seconds;

    public ParticleEffect() => IsHitTestVisible = false;

    public ParticleKind Kind { get; set; }

    /// <summary>The colour of all chips; none for mixed ones.</summary>
    public Color? Color { get; set; }

    /// <summary>Where the particles fly to.</summary>
    public Visual? AttractorTarget { get; set; }

    /// <summary>How many particles come out.</summary>
    public int Count { get; set; }

    /// <summary>Takes away what still flies.</summary>
    public void Clear()
    {
        _flight.Cancel();
        // A cancelled source stays cancelled, so the next burst needs its own.
        _flight = new CancellationTokenSource();
        _particles = [];
        InvalidateVisual();
    }

    public void Play()
    {
        Clear();
        // Checked after Clear, so a count of zero or less still takes away the previous burst.
        if (Count <= 0) return;
        _particles = [.. Enumerable.Range(0, Count).Select(_ => _NewParticle())];
        // The token is taken now because _flight is replaced by the next Clear, and this burst
        // must listen to its own.
        var (total, life) = (EmissionSeconds + FlightSeconds, _flight.Token);
        GameClock.Main.Run(async () =>
        {
            await GameClock.Main.Game.Animate(total, share => _Show(share * total), life);
            Clear();
        });
    }

    protected override void Draw(DrawingContext context)
    {
        var source = new Rect(Bounds.Size).Center;
        // Looked up at each drawing, so a target that moves is followed. It is null when the
        // target shares no visual tree with this control, and then the particles scatter.
        var target = AttractorTarget is { } view ? view.TranslatePoint(new Rect(view.Bounds.Size).Center, this) : null;
        for (var i = 0; i < _particles.Length; i++)
        {
            // Starts are spread over EmissionSeconds. Of three particles the second starts at 0.15
            // s, so at 0.525 s it is halfway: (0.525 - 0.15) / 0.75 = 0.5. At 0 or below it hasn't
            // started, from 1 on it has arrived.
            var way = (_seconds - EmissionSeconds * i / _particles.Length) / FlightSeconds;
            if (way is > 0 and < 1) _Draw(context, i, way, source, target);
        }
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        Clear();
    }

    static (Point Leap, double Size, double Turn) _NewParticle()
    {
        var (angle, length) = (Random.Shared.NextDouble() * Math.Tau, 24 + Random.Shared.NextDouble() * 34);
        // Y grows downwards, so taking away 0.5 makes most leaps go up.
        return (new Point(Math.Cos(angle), Math.Sin(angle) - 0.5) * length, 7 + Random.Shared.NextDouble() * 3, Random.Shared.Next(360));
    }

    void _Show(double seconds)
    {
        _seconds = seconds;
        InvalidateVisual();
    }

    void _Draw(DrawingContext context, int index, double way, Point source, Point? target)
    {
        var (leap, size, turn) = _particles[index];
        var (bend, end) = (source + leap, target ?? source + leap * 1.6);
        // it lingers at the top of its leap, then the target draws it in
        var pull = target == null ? 1 - (1 - way) * (1 - way) : way * way * (3 - 2 * way);
        // A quadratic Bézier curve with the leap as its control point. The weights add up to 1: at
        // a pull of 0.5 they are 0.25, 0.5 and 0.25.
        var place = source * ((1 - pull) * (1 - pull)) + bend * (2 * pull * (1 - pull)) + end * (pull * pull);
        var color = Color ?? _chipColors[index % _chipColors.Length];
        var tilt = 0.55 + 0.45 * Math.Abs(Math.Cos(way * 5 + index));
        // On the way to a target it stays opaque until 0.875 of its flight, then fades quickly: at
        // 0.95 the opacity is 0.4.
        using (context.PushOpacity(target == null ? 1 - way : Math.Min(1, (1 - way) * 8)))
        {
            if (Kind == ParticleKind.Chips)
                ChipArt.DrawFace(context, place, size, tilt, color, turn + way * 180);
            else if (Kind == ParticleKind.Tokens)
                TokenArt.Draw(context, place, size * 2, turn + way * 90);
            else
                _DrawStar(context, place, size * 0.8, turn + way * 120);
        }
    }

    static void _DrawStar(DrawingContext context, Point place, double size, double degrees)
    {
        // Scaled and turned about its own centre before it is moved; moved first, it would swing
        // around the control's corner.
        var turn = Matrix.CreateRotation(Matrix.ToRadians(degrees));
        using (context.PushTransform(Matrix.CreateScale(size, size) * turn * Matrix.CreateTranslation(place.X, place.Y)))
            context.DrawGeometry(_star, null, _starShape);
    }
}
