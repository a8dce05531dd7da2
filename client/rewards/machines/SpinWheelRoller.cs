using Avalonia.Animation.Easings;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Machines;

/// <summary>The wheel itself: it turns to a prize, and each peg pushes the pointer aside with a tick.</summary>
public sealed class SpinWheelRoller : BaseComponent
{
    public const int Sectors = 12;

    const double SectorAngle = 360.0 / Sectors, IntroAngle = -10;

    // where between two pegs the next one touches the pointer, how far it pushes it, and how fast that springs back
    const double Touch = 0.72, MaxSwing = 34, SpringSeconds = 0.09;

    static readonly Momentum _run = new(0.04, 0.1, 1.6);

    [Part] readonly StillLayer _wheel = null!;
    [Part] readonly WheelArt _disc = null!;
    [Part] readonly WheelArt _pointer = null!;
    [Part] readonly LampsArt _lamps = null!;

    double _turn, _sinceTick = 1;

    public bool IsWheelInMotion { get; private set; }

    /// <summary>The place that stands under the pointer.</summary>
    public int Stop => (int)Math.Round((360 - _turn % 360) / SectorAngle) % Sectors;

    public void ShowPrizes(IReadOnlyList<WheelPrize> prizes) => _disc.Prizes = prizes;

    /// <summary>Swings into its place as the window opens.</summary>
    public Task IntroSpin() => Count(IntroAngle, 0, 1, _Show, new CubicEaseOut());

    /// <summary>Turns to a place. The harder it is pushed, the longer it runs.</summary>
    public async Task Rotate(double power, int stopPoint)
    {
        const double seconds = 10, secondsMore = 2;
        const int turns = 2, turnsMore = 4;
        if (IsWheelInMotion) return;
        IsWheelInMotion = true;
        SoundController.instance.Play("spinwheel_run");
        var from = _turn % 360;
        var to = 360 * (1 + turns + (int)(turnsMore * power)) - stopPoint * SectorAngle;
        var before = Timeline.Now;
        await Animate(seconds + secondsMore * power, new LinearEasing(), share =>
        {
            _sinceTick += (Timeline.Now - before).TotalSeconds;
            before = Timeline.Now;
            _Show(from + (to - from) * _run.WayAt(share));
        });
        (_turn, IsWheelInMotion) = (to % 360, false);
        _pointer.Swing = 0;
    }

    /// <summary>The lamps run around it for a win.</summary>
    public async Task Blink(double seconds)
    {
        const double pause = 0.12;
        for (_lamps.Step = 1; _lamps.Step * pause < seconds; _lamps.Step++) await Wait(pause);
        _lamps.Step = 0;
    }

    void _Show(double turn)
    {
        var (before, now) = (_turn / SectorAngle + 0.5, turn / SectorAngle + 0.5);
        if (IsWheelInMotion && Math.Floor(now) > Math.Floor(before))
        {
            _sinceTick = 0;
            SoundController.instance.Play("spinwheel_tick");
        }
        _turn = turn;
        Pose.Of(_wheel).Degrees = turn;
        var push = Math.Max(0, now - Math.Floor(now) - Touch) / (1 - Touch);
        var spring = _sinceTick < 1 ? Math.Exp(-_sinceTick / SpringSeconds) * Math.Cos(_sinceTick * 30) : 0;
        _pointer.Swing = -MaxSwing * (push > 0 ? push : spring);
    }
}
