/*
 * Plays the breaking of the piggy bank and then hands over to the window that shows the chips as a
 * reward. _SetOptions resets the texts and starts _Break, which runs the animation in awaited and
 * overlapping steps. The continue button doesn't wait for these steps: OnClickContinueButton reads
 * the sums from the options.
 */
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Economy;

public sealed record PiggyBankRewardWindowOptions : ClosableWindowOptions
{
    public long rewardCoin { get; init; }

    /// <summary>What the day has added.</summary>
    public long bonusCoin { get; init; }
}

/// <summary>The piggy bank trembles, breaks, and shows what was in it.</summary>
public sealed class PiggyBankRewardWindowCtrl : ClosableWindowCtrl<PiggyBankRewardWindowOptions>
{
    const double SecondsToBreak = 1.5, SecondsToReward = 0.5, Tremble = 5;

    [Part] readonly Control _rays = null!;
    [Part] readonly PigArt _pig = null!;
    [Part] readonly PileArt _chips = null!;
    [Part] readonly NumberTweenCtrl _rewardCash = null!;
    [Part] readonly TextBlock _bonusCash = null!;
    [Part] readonly Button _continueeButton = null!;

    protected override Control? FirstFocus => _continueeButton;

    public void OnClickContinueButton()
    {
        // A second click while the window is closing would show the reward twice.
        if (IsWindowCloseCalled()) return;
        // Summed from the options, not from the number on screen, so an early click still shows it
        // all: 100,000 and a bonus of 20,000 give 120,000.
        var chips = new JsonObject { ["c"] = Options!.rewardCoin + Options.bonusCoin };
        var reward = new StatsCollectReward(Term("piggy_bank/piggy_bank_reward_title"), null, chips);
        UIController.ShowStatsCollectWindow(reward, showWhileInPokerRoom: false);
        Close();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _continueeButton.Click += (_, _) => OnClickContinueButton();
    }

    protected override void _SetOptions(PiggyBankRewardWindowOptions options)
    {
        _rewardCash.SetValue(0);
        // _Break fades it in last; without a bonus, IsVisible keeps it hidden even then.
        _bonusCash.Opacity = 0;
        _bonusCash.IsVisible = options.bonusCoin > 0;
        _bonusCash.Text = Term("piggy_bank/extra_chips", ("chips", $"{options.bonusCoin:N0}"));
        SoundController.instance.Play("reward_collect_chest_bounce");
        Run(() => _Break(options));
    }

    async Task _Break(PiggyBankRewardWindowOptions options)
    {
        // The swing grows with share towards 5 degrees and stops at sin(60) * 5, about -1.5
        // degrees, so the next line has to set the pig upright.
        await Count(0, 1, SecondsToBreak, share => Pose.Of(_pig).Degrees = Math.Sin(share * 60) * Tremble * share, new LinearEasing());
        Pose.Of(_pig).Degrees = 0;
        SoundController.instance.Play("item_purchase");
        Run(() => Fade(_rays, 1, 0.2));
        Run(() => Fade(_chips, 1, 0.1));
        Run(() => Count(0.5, 1, 0.7, size => Pose.Of(_chips).Scale = size, new ElasticEaseOut()));
        Run(() => Rotate(_rays, 30, 10, new LinearEasing()));
        Run(() => Count(0, 1, 0.9, share => _pig.Break = share));
        await Wait(SecondsToReward);
        SoundController.instance.Play("woosh_quick");
        _rewardCash.AnimateValue(options.rewardCoin);
        await Fade(_bonusCash, 1, 0.4);
    }
}
