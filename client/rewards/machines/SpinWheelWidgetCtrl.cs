/*
 * Lets the player charge a spin by holding the button, then turns the wheel to the stop in the
 * server's answer. Pressing starts _Charge, which raises _power together with the bar; releasing
 * sends the bar back but leaves _power, and the click that follows hands it to SpinTheWheel.
 * _ShowDraw turns the wheel with that same _power, and _Celebrate shows the win. The charge loop
 * and the bar's animations share the counter _charge: whoever raised it last owns the bar.
 */
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Machines;

public sealed record SpinWheelWidgetOptions : WidgetItemOptions;

/// <summary>The wheel of prizes. The longer the player holds the button, the further it turns; where it stops the server says.</summary>
public sealed class SpinWheelWidgetCtrl : CasinoMachineCtrl
{
    /// <summary>
    /// A full charge takes two seconds of holding. A press shorter than half a second still spins
    /// with 0.25.
    /// </summary>
    const double LeastPower = 0.25, ChargeInSecond = 0.5, RewindSeconds = 0.5, CancelSeconds = 0.1, Beat = 1;

    static readonly MachineKind _kind = new(CasinoMachine.Wheel, "SPIN_REFILL", 1, SpinWheelRoller.Sectors)
    {
        RaisedKey = "_spn_5x", Icon = "icon_spinwheel", ShowSound = "spinwheel_show", StakeSound = "spinwhell_insert_chip",
        NoTokensTerm = "confirm/dont_have_enough_tokens_spin", RefillTerm = "confirm/buy_spin_chips_confirm",
        LockedText = level => Term("spin/unlocks_at_level_spin", ("0", level)),
    };

    [Part] readonly SpinWheelRoller _wheel = null!;
    [Part] readonly ProgressBar _spinButtonProgressBar = null!;
    [Part] readonly TextBlock _label = null!;
    [Part] readonly NumberTweenCtrl _prizeBaseAmount = null!;
    [Part] readonly TextBlock _times = null!;
    [Part] readonly TextBlock _bestWin = null!;

    double _power;
    /// <summary>
    /// Number of the latest charge or bar movement. Older ones compare their own number with it and
    /// stop touching the bar.
    /// </summary>
    int _charge;

    public static SpinWheelWidgetCtrl? instance => Shown<SpinWheelWidgetCtrl>();

    protected override MachineKind Kind => _kind;

    /// <summary>Spins with a charge from 0.25 to 1.</summary>
    public Task SpinTheWheel(double power)
    {
        _power = Math.Clamp(power, LeastPower, 1);
        return Spin();
    }

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        // Without a machine there are no prizes to put on the wheel, so the texts and the intro
        // are left out too.
        if (Machine is not { } machine) return;
        _wheel.ShowPrizes([.. machine.Prizes.Select(prize =>
            new WheelPrize(Util.FormatNumber(prize.Chips), IsFirst: prize == machine.Prizes[^1]))]);
        _OnReady();
        _ShowBest();
        Run(_wheel.IntroSpin);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        SpinButton.PropertyChanged += (_, change) =>
        {
            if (change.Property != Button.IsPressedProperty) return;
            if (SpinButton.IsPressed) Run(_Charge);
            else Run(() => _Rewind(CancelSeconds)); // a click comes after this and keeps its power
        };
    }

    protected override void _OnClickSpin()
    {
        // While a spin or the automatic spins run, the click is dropped; the next press starts
        // again from zero power.
        if (IsAutoSpinOn || IsSpinning) return;
        Run(() => SpinTheWheel(_power));
        Run(() => _Rewind(RewindSeconds));
    }

    /// <summary>
    /// Stands in for the player's hand: draws a power from 0.3 up to 1 and fills the bar at the
    /// pace of a real charge, so 0.6 takes 1.2 seconds.
    /// </summary>
    protected override async Task _Prepare()
    {
        const double least = 0.3;
        _power = least + Random.Shared.NextDouble() * (1 - least);
        SoundController.instance.Play("spinwheel_load");
        await _MoveBar(_power, 2 * _power);
        Run(() => _Rewind(RewindSeconds));
    }

    /// <summary>
    /// The power alters the length of the run, not the stop. With 0.25 and stop 3 the wheel heads
    /// for 4 × 360 - 90 = 1350 degrees in 10.5 seconds; with 1 it makes three more turns.
    /// </summary>
    protected override Task _ShowDraw(SpinResult result) => _wheel.Rotate(_power, result.Stops[0]);

    protected override async Task _Celebrate(SpinResult result)
    {
        // Shows the single prize beside its factor: 5000 won at the raised stake reads as "5 ×"
        // and 1000.
        _Say("room/you_won", result.WonOnce, result.Times);
        Run(() => _wheel.Blink(5 * Beat));
        Run(async () =>
        {
            await Scale(_prizeBaseAmount, 1.25, 0.15);
            await Scale(_prizeBaseAmount, 1, 0.5, new ElasticEaseOut());
        });
        _Splash(result);
        SoundController.instance.Play("spinwheel_win");
        if (result.IsBest)
        {
            await Wait(2 * Beat);
            _ShowBestWin(result);
        }
        // For a best win both waits add up to the five beats of the lamps; otherwise this ends
        // after three and the lamps run on.
        await Wait(3 * Beat);
        _ShowBest();
    }

    protected override void _OnReady() => _Say("spin/win_up_to", TopPrize);

    protected override void _Say(string term, long? chips = null, int times = 1)
    {
        _label.Text = Term(term);
        _times.Text = times > 1 ? $"{times} ×" : "";
        _prizeBaseAmount.Opacity = chips is null ? 0 : 1; // its place stays
        _prizeBaseAmount.SetValue(chips ?? 0, force: true);
    }

    async Task _Charge()
    {
        var charge = ++_charge;
        (_power, _spinButtonProgressBar.Value) = (0, 0);
        SoundController.instance.Play("spinwheel_load");
        var start = Timeline.Now;
        while (charge == _charge && SpinButton.IsPressed)
        {
            _power = Math.Min(1, (Timeline.Now - start).TotalSeconds * ChargeInSecond);
            _spinButtonProgressBar.Value = _power * _spinButtonProgressBar.Maximum;
            await NextFrame();
        }
    }

    Task _Rewind(double seconds) => _MoveBar(0, seconds);

    Task _MoveBar(double to, double seconds)
    {
        // Taking a new number ends a running _Charge and silences an earlier movement, which would
        // otherwise go on writing its own values to the bar.
        var charge = ++_charge;
        return Count(_spinButtonProgressBar.Value, to * _spinButtonProgressBar.Maximum, seconds, value =>
        {
            if (charge == _charge) _spinButtonProgressBar.Value = value;
        }, new SineEaseOut());
    }

    void _ShowBest() => _bestWin.Text = BestWin > 0 ? Term("spin/your_biggest_win", ("0", $"{BestWin:N0}")) : "";
}
