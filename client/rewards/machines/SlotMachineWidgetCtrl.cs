/*
 * Plays the slot machine's side of a spin. The base class's Spin gets the result from the server
 * first, then has _ShowDraw roll the reels to it and _Celebrate tell the prize; _OnReady follows
 * when no further spin does. Beside this, _PollJackpot keeps the jackpot's figure fresh between
 * spins. The two lamp loops share _lamps.Step: at 0 the lamps follow the sound, at any other step
 * they run in a ring.
 */
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Machines;

public sealed record SlotMachineWidgetOptions : WidgetItemOptions;

/// <summary>Three reels, and a jackpot that grows with every stake.</summary>
public sealed class SlotMachineWidgetCtrl : CasinoMachineCtrl
{
    const double SecondsBetweenPolls = 20, FirstReelSeconds = 4, Beat = 1;
    const int Jackpot = 0; // the symbol that wins it three times

    /// <summary>
    /// The 3 must agree with the number of _Reels, since each reel takes its own entry of the
    /// result's stops.
    /// </summary>
    static readonly MachineKind _kind = new(CasinoMachine.Slots, "SLOTS_REFILL", 3, SlotItemUVRoller.SymbolCount)
    {
        RaisedKey = "_slt_5x", Icon = "icon_slotmachine", ShowSound = "slot_show", StakeSound = "slot_insert_chip",
        NoTokensTerm = "confirm/dont_have_enough_tokens", RefillTerm = "confirm/buy_slot_chips_confirm",
        LockedText = level => $"{Term("slot/unlocks_at_level")} {level}",
    };

    [Part] readonly SlotItemUVRoller _reel1 = null!;
    [Part] readonly SlotItemUVRoller _reel2 = null!;
    [Part] readonly SlotItemUVRoller _reel3 = null!;
    [Part] readonly Control _winLine = null!;
    [Part] readonly Control _tension = null!;
    [Part] readonly LampsArt _lamps = null!;
    [Part] readonly TextBlock _headerText = null!;
    [Part] readonly Control _headerChip = null!;
    [Part] readonly NumberTweenCtrl _headerTextNumberTween = null!;
    [Part] readonly TextBlock _jackpotLabel = null!;
    [Part] readonly NumberTweenCtrl _jackpotChipsText = null!;
    [Part] readonly TextBlock _bestWinText = null!;
    /// <summary>
    /// This and the next two may be null, so each use has to allow for it.
    /// </summary>
    [Part] readonly SlotMachineRewardsListWidgetCtrl? _payTable = null;
    [Part] readonly Control? _prizesPanel = null;
    [Part] readonly Button? _prizesButton = null;

    SlotItemUVRoller[] _Reels => [_reel1, _reel2, _reel3];

    public static SlotMachineWidgetCtrl? instance => Shown<SlotMachineWidgetCtrl>();

    protected override MachineKind Kind => _kind;

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        // Prizes[^1] below needs at least one prize, and the polling needs a machine.
        if (Machine is not { Prizes.Count: > 0 } machine) return;
        _jackpotChipsText.SetValue(TopPrize, force: true); // at least; what it has gathered may be told late
        // Prizes are sorted by their chips, so the last is the one that TopPrize counts.
        _jackpotLabel.Text = LocalizationHandler.GetLocaleDynaConf(machine.Prizes[^1].Item, "n");
        (_reel1.Stop, _reel2.Stop, _reel3.Stop) = (3, 1, 6); // nothing that wins
        _payTable?.SetOptions(new SlotMachineRewardsListWidgetOptions(machine));
        _ShowBestWin();
        if (IsLocked) _headerText.Text = LocalizationHandler.GetLocaleDynaConf(machine.Item, "n");
        else _Say("slot/ready_label");
        Run(_PollJackpot);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _ShowPrizes(false);
        _prizesButton?.Click += (_, _) => _ShowPrizes(_prizesPanel?.IsVisible == false);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The reels share one set, so giving back the first reel's is enough.
        _reel1.Pictures?.Dispose();
    }

    protected override Task _Prepare() => Wait(Beat);

    /// <summary>A second press shows the result at once.</summary>
    protected override void _OnClickSpin()
    {
        // Spin disables the button, and _ShowDraw enables it again as a stop button. A braked reel
        // still ends on its drawn symbol.
        if (!IsSpinning) base._OnClickSpin();
        else foreach (var reel in _Reels) reel.Brake();
    }

    protected override async Task _ShowDraw(SpinResult result)
    {
        _ShowPrizes(false);
        _payTable?.Show(null);
        _winLine.Opacity = 0;
        _Say("slot/slot_label");
        SoundController.instance.Play("slot_start");
        // Has to come before the reels start, as RollOver takes its pictures at the beginning.
        _PreparePictures();
        Run(_LightTheLamps);
        var stopped = 0;
        (SpinButton.IsEnabled, SpinButton.Content) = (true, Term("slot/stop"));
        // The reels take 4, 5 and 6 seconds, so this waits for the last one unless the player
        // stops them.
        await Task.WhenAll(_Reels.Select(Roll));
        (SpinButton.IsEnabled, SpinButton.Content) = (false, Term("slot/spin"));
        await Wait(Beat);

        async Task Roll(SlotItemUVRoller reel, int i)
        {
            await reel.RollOver(result.Stops[i], FirstReelSeconds + i);
            SoundController.instance.Play("slot_end");
            stopped++;
            var stars = new string('★', stopped);
            _headerText.Text = $"{stars} {Term("slot/slot_label")} {stars}";
            // With the stops 0, 0, 4 the tension rises as the second reel stands and the third
            // still turns.
            if (stopped == 2 && result.Stops[0] == Jackpot && result.Stops[1] == Jackpot) await Fade(_tension, 1, 0.2);
        }
    }

    /// <summary>
    /// Takes about 6 seconds, or 8 with a jackpot or best win. Spin awaits it, so auto-play can't
    /// start the next round over it.
    /// </summary>
    protected override async Task _Celebrate(SpinResult result)
    {
        _tension.Opacity = 0;
        SoundController.instance.Play("slot_won");
        _payTable?.Show(result);
        _Say("room/you_won", result.WonOnce, result.Times);
        Run(() => Fade(_winLine, 1, 0.2));
        Run(_RunTheLamps);
        await Wait(Beat);
        _Splash(result);
        if (result.IsJackpot || result.IsBest)
        {
            await Wait(2 * Beat);
            // A jackpot that is also the best win opens only this window.
            if (result.IsJackpot) UIController.ShowJackptWinWindow(result.Won, R.data.metaGame.JackpotWinWindow);
            else _ShowBestWin(result);
        }
        await Wait(2 * Beat);
        // Shows the purse without the win, so that it can climb by it: with 10,500 in cash and 500
        // won, from 10,000 to 10,500.
        _Say("slot/you_have", User.instance.stats.cash - result.Won);
        await Wait(Beat);
        _headerTextNumberTween.AnimateValue(User.instance.stats.cash);
        SoundController.instance.Play("number_scroll");
        await Wait(2 * Beat);
        _ShowBestWin();
        _ShowPool(result.Pool);
    }

    protected override void _OnReady() => _Say("slot/ready_label");

    /// <summary>Beside a table there is no room for them next to the reels: they lie over these until the next spin.</summary>
    void _ShowPrizes(bool isShown)
    {
        _prizesPanel?.IsVisible = isShown;
        _prizesButton?.Content = Term(isShown ? "slot/hide_paytable_btn_label" : "slot/show_paytable_btn_label");
    }

    protected override void _Say(string term, long? chips = null, int times = 1)
    {
        _headerText.Text = Term(term) + (times > 1 ? $"  {times} ×" : "");
        // Only null hides the chip; an amount of 0 still shows it.
        _headerChip.IsVisible = chips is not null;
        if (chips is { } amount) _headerTextNumberTween.SetValue(amount, force: true);
    }

    /// <summary>Drawn for the size in which they are seen, and given back with the machine. All reels have the same.</summary>
    void _PreparePictures()
    {
        var scale = DesignSurface.GetScale(this) * (TopLevel.GetTopLevel(this)?.RenderScaling ?? 1);
        // Drawn anew only when the scale has changed. A reel lets go of its pictures when it
        // stops, so the old set can be given back before the next roll.
        if (_reel1.Pictures?.Scale == scale) return;
        _reel1.Pictures?.Dispose();
        // A reel that has no width yet gets pictures of size 140; one 200 wide gets 156.
        var size = _reel1.Bounds.Width > 0 ? _reel1.Bounds.Width * 0.78 : 140;
        _reel1.Pictures = _reel2.Pictures = _reel3.Pictures = new SymbolPictures(size, scale);
    }

    void _ShowBestWin() => _bestWinText.Text = BestWin > 0 ? Term("slot/biggest_win", ("user_best_win", $"{BestWin:N0}")) : "";

    /// <summary>
    /// The pool comes on top of the largest prize: 100,000 and a pool of 2,500 show 102,500.
    /// </summary>
    void _ShowPool(long pool) => _jackpotChipsText.AnimateValue(TopPrize + pool);

    async Task _PollJackpot()
    {
        while (true)
        {
            var answer = new TaskCompletionSource<IOResponse>();
            IO.Api("casinogames/get_last_winner", new() { ["mid"] = $"{Machine!.Item.itemId}" }, answer.SetResult,
                new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, showErr = 0 });
            // Life ends the wait, and with it this endless loop.
            var reply = await answer.Task.WaitAsync(Life);
            // An answer that comes during a spin is dropped; _Celebrate shows that spin's own pool
            // at its end.
            if (reply.IsDone && !IsSpinning) _ShowPool(reply.json!.Long("b", 0));
            await Wait(SecondsBetweenPolls);
        }
    }

    /// <summary>The lamps follow the sound while the reels turn.</summary>
    async Task _LightTheLamps()
    {
        // Ends with the spin, or as soon as _RunTheLamps sets the first step.
        while (IsSpinning && _lamps.Step == 0)
        {
            var loud = SoundController.instance.GetSpectrum() is { } sound ? SoundLevel.Of(sound) : 1;
            // Brightens at once but fades by at most 0.12 a round: in silence, full light takes 9
            // rounds, about 0.7 seconds, to go out.
            _lamps.Level = Math.Max(loud, _lamps.Level - 0.12);
            await Wait(0.08); // often enough for the eye; each change draws the whole case
        }
    }

    /// <summary>They run in a ring for a win.</summary>
    async Task _RunTheLamps()
    {
        const int steps = 24;
        // 23 steps of 0.11 seconds make about 2.5, well within _Celebrate. Step must be back at 0
        // by the next spin, or _LightTheLamps would end at once.
        for (_lamps.Step = 1; _lamps.Step < steps; _lamps.Step++) await Wait(0.11);
        (_lamps.Step, _lamps.Level) = (0, 1);
    }
}
