/*
 * Shows what the piggy bank has saved and sells its opening. The public static methods work out
 * level, capacity and the day's factor from the shared User and Items instances. _Show redraws
 * savings and level when the stats change; _ShowDay redraws price, factor and countdown on Main's
 * Second. A click on collect leads to a refusal, a question or directly to _Buy, depending on how
 * full the bank is.
 */
using Avalonia.Animation.Easings;
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Economy.Market;
using Quillmoor.Economy.Payments;

namespace Quillmoor.Economy;

public sealed record PiggyBankStatsWindowOptions : ClosableWindowOptions;

/// <summary>Chips that were saved while playing. The player opens the bank by buying it.</summary>
public sealed class PiggyBankStatsWindowCtrl : ClosableWindowCtrl<PiggyBankStatsWindowOptions>
{
    const int LeastPart = 10; // a tenth must be in it
    const double Hops = 3, HopHeight = 28;

    [Part] readonly PigArt _pig = null!;
    [Part] readonly TextBlock _piggyBankLevel = null!;
    [Part] readonly NumberTweenCtrl _piggyBankCash = null!;
    [Part] readonly ProgressBar _progressBar = null!;
    [Part] readonly TextBlock _maxCapacityInfo = null!;
    [Part] readonly Border _rewardObject = null!;
    [Part] readonly TextBlock _rewardMultiplier = null!;
    [Part] readonly TextBlock _rewardInfo = null!;
    [Part] readonly TextBlock _rewardTimer = null!;
    [Part] readonly Button _collectButton = null!;
    [Part] readonly Button _infoButton = null!;
    [Part] readonly PurchaseStatusCtrl _purchaseStatus = null!;

    /// <summary>
    /// Looked up at each use, and null when the catalogue lacks it: _Buy then does nothing, and the
    /// capacity is 0.
    /// </summary>
    static Items.ItemConf? _Pack => Items.instance.GetGroupItem("INAPP_PURCHASES", "PACK_1_PIGGY_BANK");

    static BonusDays _Days => new(Items.instance.GetGroupItem("GAME_CONFIGS", "PGGYRM")?.Settings.Text("v"));

    /// <summary>
    /// With a cap of 5 in PGGYML, level 7 in the stats counts as 5, both for the capacity and for
    /// the tier shown.
    /// </summary>
    public static long CurrentPiggyBankLevel() => Math.Min(Items.instance.GetGameConfig("PGGYML", 0), User.instance.stats.piggyBankLevel);

    /// <summary>
    /// How many chips the bank holds. The catalogue writes it as what it holds at first and with each level: "100000x50000".
    /// </summary>
    public static long CurrentPiggyBankCapacity()
    {
        // Split returns at least one part, so rule[0] exists even without a pack. "100000x50000"
        // at level 3 gives 100000 + 50000 * 3 = 250000.
        var rule = (_Pack?.Goods.Text("c") ?? "").Split('x');
        return CatalogueFields.ToNumber(rule[0], 0) + CatalogueFields.ToNumber(rule.ElementAtOrDefault(1), 0) * CurrentPiggyBankLevel();
    }

    /// <summary>What today multiplies the chips with; 1 on an ordinary day.</summary>
    public static decimal GetRewardMultiplierAsNumber() => _Days.FactorAt((long)User.Now);

    /// <summary>The last second of it.</summary>
    public static long GetRewardMultiplierEnd() => _Days.EndAt((long)User.Now);

    public void OnClickCollectButton()
    {
        var (saved, capacity) = (User.instance.stats.piggyBankCash, CurrentPiggyBankCapacity());
        if (saved >= capacity)
        {
            _Buy();
            return;
        }
        // Multiplied rather than divided, so no rounding enters the test: at a capacity of
        // 250,000, 24,999 chips are refused and 25,000 pass.
        if (saved * LeastPart < capacity)
        {
            UIController.Flier(Term("flier/min_chips_required", ("0", $"{capacity / LeastPart:N0}")));
            return;
        }
        Run(async () =>
        {
            var (title, message) = (Term("confirm/piggy_bank_not_full"), Term("confirm/break_piggy_bank_confirm"));
            if (await this.Confirm(title, message, Term("common/open"))) _Buy();
        });
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        _collectButton.Click += (_, _) => OnClickCollectButton();
        _infoButton.Click += (_, _) => UIController.ShowInfoMetroWindow("PIGGY_INFO");
    }

    protected override void _SetOptions(PiggyBankStatsWindowOptions options)
    {
        _Show();
        _ShowDay();
        Follow(User.instance.StatsChanged, _Show);
        Follow(Main.instance?.Second, _ShowDay);
        Run(async () =>
        {
            await Count(0, 0.5, 1.2, drop => _pig.Drop = drop);
            // Read only after the drop, so that chips which arrive during it count.
            var isFull = User.instance.stats.piggyBankCash >= CurrentPiggyBankCapacity();
            if (isFull) await Count(0, Hops, 1.4, _Hop, new LinearEasing()); // it can't wait
        });

        // Each whole step of hop is one arc: at 0.5 the pig is 28 up (negative is up), at 1 it is
        // down again. Three whole hops therefore end at 0 and need no reset.
        void _Hop(double hop) => Pose.Of(_pig).Position = new(0, -HopHeight * Math.Abs(Math.Sin(hop * Math.PI)));
    }

    void _Buy()
    {
        if (_Pack is not { } pack) return;
        // Taken before the purchase, since the stats may already hold new values when the callback
        // runs.
        var (level, before) = (CurrentPiggyBankLevel(), User.instance.stats.cash);
        _purchaseStatus.Buy(pack, () =>
        {
            Analytics.TrackCustom("piggy_bank_claim", null, new()
            {
                ["piggy_level"] = level, ["cash_before"] = before, ["cash_after"] = User.instance.stats.cash,
            }, includeUserdata: true);
            Close();
        });
    }

    void _Show()
    {
        var (saved, capacity) = (User.instance.stats.piggyBankCash, CurrentPiggyBankCapacity());
        _piggyBankLevel.Text = Term("piggy_bank/tier_info", ("0", $"{CurrentPiggyBankLevel() + 1}"));
        _piggyBankCash.AnimateValue(Math.Min(saved, capacity));
        // At a capacity of 250,000, 5,000 saved chips fill the bar as 25,000 would; 0 leaves it
        // empty. The bar's maximum stays at 1 or more even when the capacity is 0.
        var shown = saved > 0 ? Math.Max(saved, capacity / LeastPart) : 0; // a few chips can be seen, too
        (_progressBar.Maximum, _progressBar.Value) = (Math.Max(1, capacity), shown);
        // The same test as in OnClickCollectButton, so the minimum is named for as long as a click
        // would be refused.
        _maxCapacityInfo.Text = saved * LeastPart < capacity
            ? Term("piggy_bank/min_curr_piggy", ("CurrentPiggyBankCapacity", $"{capacity / LeastPart:N0}"))
            : Term("piggy_bank/capacity_info", ("0", $"{capacity:N0}"), ("1", $"{CurrentPiggyBankLevel() + 1}"));
    }

    /// <summary>On some days the pig gives more than it holds; and the store may change its price.</summary>
    void _ShowDay()
    {
        if (_Pack is { } pack)
            _collectButton.Content = Term("piggy_bank/open_for", ("price", PurchaseHandler.instance?.GetLocalizedPrice(pack)));
        var (now, saved) = ((long)User.Now, User.instance.stats.piggyBankCash);
        var factor = _Days.FactorAt(now);
        _rewardObject.IsVisible = factor > 1;
        _rewardInfo.IsVisible = saved * LeastPart >= CurrentPiggyBankCapacity(); // before that he can't have it
        _rewardMultiplier.Text = $"{factor:0.##}×";
        // Only what comes on top: 30,000 chips at a factor of 1.5 give 15,000. The cast cuts off
        // any fraction of a chip.
        _rewardInfo.Text = Term("piggy_bank/piggy_2x_get_label", ("0", $"{(long)(saved * (factor - 1)):N0}"));
        _rewardTimer.Text = Term("piggy_bank/piggy_2x_ends_label", ("0", Util.TimeLeft(_Days.EndAt(now))));
    }
}
