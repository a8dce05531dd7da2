using Avalonia.Controls;
using Quillmoor.Economy.Market;

namespace Quillmoor.Rewards.Machines;

public sealed record CasinoMachineOptions : WidgetItemOptions;

/// <summary>
/// What the slot machine and the wheel have in common: stake, raised stake, auto-play and refill. The server draws; the
/// machine shows it.
/// </summary>
public abstract class CasinoMachineCtrl : WidgetItemCtrl
{
    const string DrawPath = "casinogames/get_random";
    const double MusicFadeSeconds = 2;
    const int MostRefills = 10;

    [Part] protected readonly Button SpinButton = null!;
    [Part] protected readonly NumberTweenCtrl? Purse = null;
    [Part] protected readonly ParticleEffect ChipsSplash = null!;
    [Part(In = "Switches")] readonly ToggleSwitch _autoSpinButton = null!;
    [Part(In = "Switches")] readonly ToggleSwitch _x5Button = null!;
    [Part(In = "Switches")] readonly TextBlock _x5Label = null!;
    [Part(In = "Switches")] readonly TextBlock _chipsLabel = null!;
    [Part(In = "Switches")] readonly TextBlock _chipsRemaining = null!;
    [Part] readonly Control _lockedPanel = null!;
    [Part(In = "LockedPanel")] readonly TextBlock _lockedText = null!;
    [Part] readonly Button? _closeButton = null;
    [Part] readonly CasinoMachineWinnerCtrl? _lastWinner = null;

    public bool IsSpinning { get; private set; }

    public bool IsAutoSpinOn
    {
        get => _autoSpinButton.IsChecked == true;
        set => _autoSpinButton.IsChecked = value;
    }

    protected CasinoMachine? Machine => CasinoMachine.Find(Kind.Name);

    /// <summary>The chips of its largest prize.</summary>
    protected long TopPrize => Machine is { Prizes: [.., var first] } ? first.Chips : 0;

    /// <summary>The best that the player has won here.</summary>
    protected long BestWin => (User.instance.info.casinoGames?[$"{Machine?.Item.itemId}"]).Long("c", 0);

    protected bool IsLocked => Machine?.IsLocked == true;

    protected abstract MachineKind Kind { get; }

    /// <summary>Spins, and with auto-play again and again: until it is switched off or the chips are used up.</summary>
    public async Task Spin()
    {
        if (IsSpinning || Machine is null || IsLocked) return;
        IsSpinning = true;
        SpinButton.IsEnabled = false;
        try
        {
            do
            {
                if (IsAutoSpinOn) await _Prepare();
                using var held = this.HoldNews(DrawPath);
                if (await _Draw() is not { } result)
                {
                    _ResetToDefault();
                    return;
                }
                await _ShowDraw(result);
                held.Dispose();
                await _Celebrate(result);
                _lastWinner?.Refresh();
            }
            while (IsAutoSpinOn);
        }
        finally
        {
            IsSpinning = false;
            SpinButton.IsEnabled = true;
        }
        _OnReady();
    }

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (Machine is not { } machine) return;
        _x5Label.Text = Term("slot/bet_times", ("count", CasinoMachine.RaisedStake));
        _x5Button.IsChecked = LocalStore.instance.GetUserData(Kind.RaisedKey, "0") == "1";
        if (_Deal is { } deal) _chipsLabel.Text = LocalizationHandler.GetLocaleDynaConf(deal.Item, "n");
        _chipsRemaining.Text = $"{_ChipsLeft:N0}";
        Purse?.SetValue(User.instance.stats.cash, force: true);
        _lastWinner?.SetOptions(new CasinoMachineWinnerOptions(machine));
        _lockedPanel.IsVisible = IsLocked;
        SpinButton.IsEnabled = !IsLocked; // Enter would press it behind the panel
        _lockedText.Text = Kind.LockedText(machine.Item.info.levelRequired);
        SoundController.instance.StopBackgroundSounds(MusicFadeSeconds);
        SoundController.instance.Play(Kind.ShowSound);
        IsAutoSpinOn = false;
    }

    protected override void OnCreated()
    {
        WhenDestroyed(PlatformServices.Screen.KeepOn().Dispose); // nobody touches anything while it plays by itself
        SpinButton.Click += (_, _) => _OnClickSpin();
        _x5Button.IsCheckedChanged += (_, _) => LocalStore.instance.SetUserData(Kind.RaisedKey, _IsRaised ? "1" : "0", true);
        _autoSpinButton.IsCheckedChanged += (_, _) =>
        {
            if (IsAutoSpinOn && !IsSpinning) Run(Spin);
        };
        _closeButton?.Click += (_, _) => Close();
        Follow(User.instance.StatsChanged, () =>
        {
            _ShowChipsLeft();
            Purse?.AnimateValue(User.instance.stats.cash);
        });
    }

    protected virtual void _OnClickSpin() => Run(Spin);

    /// <summary>What auto-play does before each spin.</summary>
    protected abstract Task _Prepare();

    /// <summary>Turns until the result stands.</summary>
    protected abstract Task _ShowDraw(SpinResult result);

    /// <summary>Ends when the next spin may begin.</summary>
    protected abstract Task _Celebrate(SpinResult result);

    /// <summary>The machine waits for the player.</summary>
    protected abstract void _OnReady();

    /// <summary>Shows a text where the machine tells what goes on, with chips behind it or none.</summary>
    protected abstract void _Say(string term, long? chips = null, int times = 1);

    /// <summary>More chips fly for more money.</summary>
    protected void _Splash(SpinResult result)
    {
        const int most = 50, jackpot = 100, chipsForAll = 100_000, least = 5;
        var count = result.IsJackpot ? jackpot : (int)Math.Min(result.Won * most / chipsForAll + least, most);
        Util.PlayParticleEffect(ChipsSplash, count, Purse);
        SoundController.instance.Play("chips_collect");
    }

    protected void _ShowBestWin(SpinResult result)
    {
        var reward = new StatsCollectReward(Term("profile_panel/biggest_win"), null, result.Gain);
        UIController.ShowStatsCollectWindowWithSprite([reward], R.data.spriteCollection_Icons.GetSprite(Kind.Icon), isCounted: true);
    }

    TokenDeal? _Deal => Items.instance.GetGroupItem("DEALS", Kind.Deal)?.As(TokenDeal.Read);

    long _ChipsLeft => Machine is { } machine ? User.instance.stats.GetStatsByName(machine.Currency) : 0;

    bool _IsRaised => _x5Button.IsChecked == true;

    long _Stake => (Machine?.Stake ?? 1) * (_IsRaised ? CasinoMachine.RaisedStake : 1);

    void _ShowChipsLeft()
    {
        var left = $"{_ChipsLeft:N0}";
        if (left == _chipsRemaining.Text) return;
        _chipsRemaining.Text = left;
        Run(async () =>
        {
            await Scale(_chipsRemaining, 1.35, 0.1);
            await Scale(_chipsRemaining, 1, 0.3);
        });
    }

    /// <summary>Asks the server for a result. None comes when the player can't or doesn't want to pay, or was told why not.</summary>
    async Task<SpinResult?> _Draw()
    {
        while (true)
        {
            if (_ChipsLeft < _Stake && !await _Refill()) return null;
            SoundController.instance.Play(Kind.StakeSound);
            var reply = await _Ask();
            _ShowChipsLeft(); // the stake is gone at once, whatever it brings
            if (reply.IsDone)
            {
                var result = SpinResult.Read(reply.json!, Machine!.Item, Kind.Stops, Kind.Places);
                if (result is null) UIController.Flier(Term("common/unknown_error_text"));
                return result;
            }
            if (reply.Error == "dbue")
            {
                if (!await _Refill()) return null;
                continue;
            }
            IOErrors.ShowError(reply);
            return null;
        }
    }

    /// <summary>The question is repeated until an answer comes: it is the same one, so that the stake is taken once.</summary>
    Task<IOResponse> _Ask()
    {
        var answer = new TaskCompletionSource<IOResponse>();
        var parameters = new Dictionary<string, string?> { ["mid"] = $"{Machine!.Item.itemId}" };
        if (_IsRaised) parameters["multi"] = "1";
        IO.Api(DrawPath, parameters, answer.SetResult,
            new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, waitTillSuccess = true });
        return answer.Task.WaitAsync(Life);
    }

    async Task<bool> _Refill()
    {
        if (_Deal is not { IsSold: true } deal) return false;
        var tokens = User.instance.stats.specialCash;
        var refills = Math.Min(tokens / deal.Price, MostRefills);
        if (refills < 1)
        {
            await UIController.OfferTokens(Term(Kind.NoTokensTerm), Life).WaitAsync(Life);
            return false;
        }
        var question = Term(Kind.RefillTerm,
            ("0", $"{refills:N0}"), ("1", $"{refills * deal.Price:N0}"), ("chips", $"{refills * deal.Amount:N0}"));
        if (!await this.Confirm(Term("confirm/need_refill"), question, Term("confirm/do_refill"))) return false;
        var bought = new TaskCompletionSource<bool>();
        MarketDealItemCtrl.BuyInventoryItem(deal.Item, refills, bought.SetResult, showStatsCollectWindow: true);
        return await bought.Task.WaitAsync(Life) && _ChipsLeft >= _Stake;
    }

    void _ResetToDefault()
    {
        IsAutoSpinOn = false;
        var raised = LocalStore.instance.GetUserData(Kind.RaisedKey, "0");
        _x5Button.IsChecked = false;
        LocalStore.instance.SetUserData(Kind.RaisedKey, raised, true); // the next time it is as the player left it
        _OnReady();
    }
}

/// <summary>In what the machines differ.</summary>
public sealed record MachineKind(string Name, string Deal, int Stops, int Places)
{
    public required string RaisedKey { get; init; }
    public required string Icon { get; init; }
    public required string ShowSound { get; init; }
    public required string StakeSound { get; init; }
    public required string NoTokensTerm { get; init; }
    public required string RefillTerm { get; init; }
    public required Func<int, string> LockedText { get; init; }
}
