using Avalonia.Controls;
using Quillmoor.Economy;
using Quillmoor.Lobby;
using Quillmoor.Rewards.Tasks;

namespace Quillmoor.Rewards.Machines;

public sealed record CasinoMachineOptions : WidgetItemOptions;

/// <summary>
/// What the slot machine and the wheel have in common: stake, raised stake, auto-play and refill. The server draws; the
/// machine shows it. Whoever leaves before that is told what he has won.
/// </summary>
public abstract class CasinoMachineCtrl : WidgetItemCtrl
{
    const string DrawPath = "casinogames/get_random";
    const double MusicFadeSeconds = 2, SecondsOfSilence = 3, SecondsToRead = 2;
    const int MostRefills = 10;

    [Part] protected readonly Button SpinButton = null!;
    [Part] protected readonly NumberTweenCtrl? Purse = null;
    [Part] protected readonly ParticleEffect ChipsSplash = null!;
    [Part] readonly ToggleSwitch _autoSpinButton = null!;
    [Part] readonly ToggleSwitch _x5Button = null!;
    [Part] readonly TextBlock _x5Label = null!;
    [Part] readonly TextBlock _chipsLabel = null!;
    [Part] readonly TextBlock _chipsRemaining = null!;
    [Part] readonly Control _lockedPanel = null!;
    [Part] readonly TextBlock _lockedText = null!;
    [Part] readonly Button? _closeButton = null;
    [Part] readonly CasinoMachineWinnerCtrl? _lastWinner = null;

    static readonly HashSet<CasinoMachineCtrl> _playing = [];

    /// <summary>Who plays: a prize is told to nobody else.</summary>
    readonly string _player = User.instance.userId;

    /// <summary>Chips that he has won, while the machine still hides it.</summary>
    long _unseen;

    public bool IsSpinning { get; private set; }

    /// <summary>A machine plays somewhere, maybe by itself.</summary>
    public static bool IsAnySpinning => _playing.Count > 0;

    public bool IsAutoSpinOn
    {
        get => _autoSpinButton.IsChecked == true;
        set => _autoSpinButton.IsChecked = value;
    }

    protected CasinoMachine? Machine { get; private set; }

    /// <summary>The best that the player has won here.</summary>
    protected long BestWin => Machine is { } machine && User.instance.info.casinoGames?[$"{machine.Item.itemId}"] is JsonObject win ? win.Long("c", 0) : 0;

    protected bool IsLocked => Machine?.IsLocked == true;

    protected abstract MachineKind Kind { get; }

    bool _IsMinimised => TopLevel.GetTopLevel(this) is Window { WindowState: WindowState.Minimized };

    /// <summary>Spins, and with auto-play again and again: until it is switched off, the chips are used up or nobody looks.</summary>
    public async Task Spin()
    {
        if (IsSpinning || Machine is null || IsLocked) return;
        IsSpinning = true;
        _playing.Add(this);
        SpinButton.IsEnabled = false;
        using var screen = PlatformServices.Screen.KeepOn(); // nobody touches anything while it plays by itself
        var panel = Up<MetroWindowCtrl>();
        try
        {
            var isPressed = true;
            do
            {
                if (IsAutoSpinOn) await _Prepare();
                using var held = this.HoldNews(DrawPath);
                if (await _Draw(mayAsk: isPressed || !UIController.IsTableOpen) is not { } result)
                {
                    _ResetToDefault(); // what the last spin has won stays there to be read
                    return;
                }
                isPressed = false;
                await _Show(result, held);
            }
            while (IsAutoSpinOn && panel?.IsWindowCloseCalled() != true);
        }
        finally
        {
            IsSpinning = false;
            _playing.Remove(this);
            SpinButton.IsEnabled = true;
        }
        _OnReady();
        if (!UIController.IsTableOpen) UIController.ShowDailyTaskProgression(0); // spins count for tasks
        DailyTaskListWidgetCtrl.CollectAll([]);
    }

    public override void SetOptions(BaseComponentOptions? options)
    {
        base.SetOptions(options);
        if (CasinoMachine.Find(Kind.Name) is not { } machine) return;
        Machine = machine;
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
        SpinButton.Click += (_, _) => _OnClickSpin();
        _x5Button.IsCheckedChanged += (_, _) =>
        {
            LocalStore.instance.SetUserData(Kind.RaisedKey, _x5Button.IsChecked == true ? "1" : "0", true);
            if (!IsSpinning && !IsLocked) _OnReady();
        };
        _autoSpinButton.IsCheckedChanged += (_, _) =>
        {
            if (IsAutoSpinOn && !IsSpinning) Run(Spin);
        };
        if (_closeButton is not null) _closeButton.Click += (_, _) => Close();
        Follow(User.instance.StatsChanged, () =>
        {
            _ShowChipsLeft();
            Purse?.AnimateValue(User.instance.stats.cash - _unseen);
            if (!_lockedPanel.IsVisible || Machine is not { IsLocked: false }) return;
            (_lockedPanel.IsVisible, SpinButton.IsEnabled) = (false, true); // he has just reached its level
            _OnReady();
        });
    }

    protected override void OnDestroyed() => _playing.Remove(this);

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
        Util.PlayParticleEffect(ChipsSplash, result.IsJackpot ? jackpot : (int)Math.Min(result.Won * most / chipsForAll + least, most), Purse);
        SoundController.instance.Play("chips_collect");
    }

    protected Task _ShowBestWin(SpinResult result) => _ShowGain(Term("profile_panel/biggest_win"), (JsonObject)result.Gain.DeepClone(), isCounted: true);

    TokenDeal? _Deal => Items.instance.GetGroupItem("DEALS", Kind.Deal)?.As(TokenDeal.Read);

    long _ChipsLeft => Machine is { } machine ? User.instance.stats.GetStatsByName(machine.Currency) : 0;

    /// <summary>How many times the player stakes, and wins.</summary>
    protected int Times => _x5Button.IsChecked == true ? CasinoMachine.RaisedStake : 1;

    long _Stake => (Machine?.Stake ?? 1) * Times;

    /// <summary>Ends when the player has seen it. At a table it would lie over the cards.</summary>
    Task _ShowGain(string title, JsonObject gain, bool isCounted = false)
    {
        if (UIController.IsTableOpen) return Task.CompletedTask;
        var seen = new TaskCompletionSource();
        UIController.ShowStatsCollectWindowWithSprite([new StatsCollectReward(title, null, gain)], R.data.spriteCollection_Icons.GetSprite(Kind.Icon), seen.SetResult, isCounted);
        return seen.Task.WaitAsync(Life);
    }

    void _ShowChipsLeft()
    {
        if ($"{_ChipsLeft:N0}" is not { } left || left == _chipsRemaining.Text) return;
        _chipsRemaining.Text = left;
        Run(async () =>
        {
            await Scale(_chipsRemaining, 1.35, 0.1);
            await Scale(_chipsRemaining, 1, 0.3);
        });
    }

    /// <summary>Asks the server for a result. None comes when the player can't or doesn't want to pay, or was told why not.</summary>
    /// <param name="mayAsk">Whether more chips are offered to him. A machine that plays by itself doesn't break into a hand.</param>
    async Task<SpinResult?> _Draw(bool mayAsk)
    {
        while (true)
        {
            if (_ChipsLeft < _Stake && !(mayAsk && await _Refill())) return null;
            SoundController.instance.Play(Kind.StakeSound);
            var (reply, result) = await _WaitFor(_Ask());
            _ShowChipsLeft(); // the stake is gone at once, whatever it brings
            if (reply.IsDone)
            {
                if (result is null) UIController.Flier(Term("common/unknown_error_text"));
                return result;
            }
            if (JsonFields.ToText(reply.json?["err"]) == "dbue")
            {
                if (!mayAsk || !await _Refill()) return null;
                continue;
            }
            IOErrors.ShowError(reply);
            return null;
        }
    }

    /// <summary>A server that doesn't answer at once is spoken of until it does.</summary>
    async Task<Answer> _WaitFor(Task<Answer> answer)
    {
        if (await Task.WhenAny(answer, Wait(SecondsOfSilence)) == answer) return await answer;
        _Say("common/reconnecting");
        var late = await answer;
        _OnReady();
        return late;
    }

    /// <summary>The question is repeated until an answer comes: it is the same one, so that the stake is taken once.</summary>
    Task<Answer> _Ask()
    {
        var answer = new TaskCompletionSource<Answer>();
        var (machine, kind) = (Machine!, Kind);
        var parameters = new Dictionary<string, string?> { ["mid"] = $"{machine.Item.itemId}" };
        if (_x5Button.IsChecked == true) parameters["multi"] = "1";
        IO.Api(DrawPath, parameters, reply =>
        {
            var result = reply.IsDone ? SpinResult.Read(reply.json!, machine.Item, kind.Stops, kind.Places) : null;
            if (IsDestroyed && result is not null) _TellLater(result);
            _unseen = result?.Won ?? 0;
            answer.TrySetResult(new(reply, result));
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, waitTillSuccess = true, outlivesReload = true });
        return answer.Task.WaitAsync(Life);
    }

    /// <param name="result">What has been drawn.</param>
    /// <param name="held">The news that would tell it before the machine does.</param>
    async Task _Show(SpinResult result, IDisposable held)
    {
        var isSeen = false;
        try
        {
            await _ShowDraw(result);
            (_unseen, isSeen) = (0, true);
            held.Dispose();
            await Task.WhenAll(_Celebrate(result), Wait(SecondsToRead));
            _lastWinner?.Refresh();
            if (_IsMinimised) IsAutoSpinOn = false;
        }
        catch (OperationCanceledException) when (!isSeen)
        {
            _TellLater(result);
            throw;
        }
    }

    /// <summary>Tells who has left what he has won; if the game begins anew, when the lobby is open.</summary>
    void _TellLater(SpinResult result)
    {
        var isLoading = SplashScreenCtrl.instance is not null && UIController.GetScene(SceneKind.Lobby) is null; // the lobby opens behind the start screen
        if (Util.IsMainSceneLoaded() && !isLoading && User.instance.userId == _player) Tell();
        else PokerLobbyControlsCtrl.Opened.Listen(OnLobby);

        void OnLobby()
        {
            PokerLobbyControlsCtrl.Opened.Leave(OnLobby);
            if (User.instance.userId == _player) Tell();
        }

        void Tell()
        {
            if (result.IsJackpot) UIController.ShowJackptWinWindow(result.Won, R.data.metaGame.JackpotWinWindow);
            else UIController.TellAfterHand($"{LocalizationHandler.GetLocaleDynaConf(Machine!.Item, "n")}{Colon}{Term("slot/interrupted_spin", ("chips", $"{result.Won:N0}"))}");
        }
    }

    async Task<bool> _Refill()
    {
        if (_Deal is not { IsSold: true } deal) return false;
        var tokens = User.instance.stats.specialCash;
        var refills = Math.Min(tokens / deal.Price, MostRefills);
        if (refills < 1)
        {
            await UIController.OfferTokens(_WithWayOn(Term(Kind.NoTokensTerm)), Life).WaitAsync(Life);
            return false;
        }
        var question = _WithWayOn(Term(Kind.RefillTerm, ("0", $"{refills:N0}"), ("1", $"{refills * deal.Price:N0}"), ("chips", $"{refills * deal.Amount:N0}")));
        if (!await UIController.Confirm(Term("confirm/need_refill"), question, Term("confirm/do_refill"), life: Life, isPlain: IsAutoSpinOn).WaitAsync(Life)) return false; // a machine that plays by itself urges nobody
        var bought = new TaskCompletionSource<bool>();
        MarketDealItemCtrl.BuyInventoryItem(deal.Item, refills, bought.SetResult);
        if (!await bought.Task.WaitAsync(Life)) return false;
        await _ShowGain(Term("market/buy_deal"), new() { [deal.Currency] = deal.Amount * refills });
        return _ChipsLeft >= _Stake;
    }

    /// <summary>Who has too few only for the raised stake reads that he can play on without it.</summary>
    string _WithWayOn(string question) =>
        _x5Button.IsChecked == true && _ChipsLeft >= Machine!.Stake ? $"{question}\n{Term("slot/enough_without", ("option", _x5Label.Text))}" : question;

    void _ResetToDefault()
    {
        IsAutoSpinOn = false;
        var raised = LocalStore.instance.GetUserData(Kind.RaisedKey, "0");
        _x5Button.IsChecked = false;
        LocalStore.instance.SetUserData(Kind.RaisedKey, raised, true); // the next time it is as the player left it
        _OnReady();
    }

    /// <param name="Reply">What the server says.</param>
    /// <param name="Result">What it has drawn; none if it refuses, or can't be understood.</param>
    sealed record Answer(IOResponse Reply, SpinResult? Result);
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
