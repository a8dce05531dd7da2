/*
 * Celebrates a jackpot: the chips count up from zero while the rays turn and a crowd cheers. It
 * closes two seconds after its opening animation, or at a press on the background.
 */
using Avalonia.Controls;

namespace Quillmoor.Rewards.Machines;

public sealed record JackpotWinWindowOptions : ClosableWindowOptions
{
    public long jackpotAmount { get; init; }
}

/// <summary>Tells of a jackpot, and goes by itself or at a touch.</summary>
public sealed class JackpotWinWindowCtrl : ClosableWindowCtrl<JackpotWinWindowOptions>
{
    /// <summary>
    /// The count is shorter than the stay, 1.4 against 2 seconds, so that the full sum can be read
    /// before the window closes.
    /// </summary>
    const double SecondsToSee = 2, SecondsToCount = 1.4;

    [Part] readonly Control _background = null!;
    [Part] readonly Control _rays = null!;
    [Part] readonly NumberTweenCtrl _chips = null!;

    public override void OnFinishShowAnimation()
    {
        base.OnFinishShowAnimation();
        Run(async () =>
        {
            await Wait(SecondsToSee);
            Close();
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _background.PointerPressed += (_, _) => Close();
        AboveMoves.Keep(this, _background);
    }

    protected override void _SetOptions(JackpotWinWindowOptions options)
    {
        _chips.SetValue(0);
        _chips.AnimateValue(options.jackpotAmount, SecondsToCount);
        Run(() => Rotate(_rays, 40, 8));
        SoundController.instance.Play("crowd_cheer");
    }
}
