using Avalonia.Controls;
using Avalonia.VisualTree;
using Quillmoor.Economy;
using Quillmoor.Lobby;
using Quillmoor.Table;

namespace Quillmoor.Guidance.Tutorial;

/// <summary>
/// Takes a newcomer by the hand: through the lobby, then through one hand that was played before, then to a real table.
/// Every step waits for him and for nothing else: what can't be shown is left out.
/// </summary>
public sealed partial class TutorialManager
{
    const string LobbyTrigger = "PokerLobbyControlsCtrl.SetOptions";
    const int TutorialTable = 2903;
    const long BuyIn = 1000;

    /// <summary>Until the lobby has done what a press began, and its things lie still.</summary>
    const double SecondsToSettle = 0.7, LongestSearch = 1;

    static readonly TutorialStep[] _lobbySteps =
    [
        new("lobby/cash", () => _In(PokerLobbyControlsCtrl.instance, "ChipsButton"), "RightBottom",
            IsForReplay: true, Tracked: ("Will show the number of chips", 4), Presses: false),
        new("lobby/mode", () => _In(PokerLobbyCtrl.instance, "TexasHoldemButton"), "RightCenter", Tracked: ("Table selection", 5)),
        new("lobby/table", () => _InFirstTable("JoinButton"), "BottomCenter",
            Tracked: ("Show details about tables", 6), Presses: false),
        new("lobby/blinds", () => _InFirstTable("BlindsInfo"), IsForReplay: true, Room: 5),
        new("lobby/max_buy_in", () => _InFirstTable("BuyInInfo"), "TopCenter", IsForReplay: true, Room: 5),
        new("lobby/current_buy_in", () => _In(PokerLobbyCtrl.instance, "BuyIn"), "RightTop",
            IsForReplay: true, Tracked: ("Show details about Buy-Ins", 7), Room: 5),
        new("lobby/buy_in_slider", () => _In(PokerLobbyCtrl.instance, "BuyInSlider"), IsForReplay: true),
        new("lobby/join", () => _In(PokerLobbyCtrl.instance, "PlayButton"), "TopCenter",
            IsForReplay: true, Tracked: ("Play the first table", 8), Presses: false),
    ];

    bool _tutorialActive, _isTutorialRePlay, _isRunning;

    public TutorialManager()
    {
        instance = this;
        Tour.IsOn = false;
        PokerLobbyControlsCtrl.Opened.Listen(_OnLobbyOpened);
        BackKey.Answer(BackStep.Tutorial, () =>
        {
            if (TutorialWindowCtrl.instance is not { IsAsking: false } window) return false; // a question is closed like any other
            window.OnClickSkipButton();
            return true;
        });
    }

    public static TutorialManager instance { get; private set; } = null!;

    public bool IsTutorialActive() => _tutorialActive;

    /// <summary>Whether the player has asked for it himself; he sees more then.</summary>
    public bool IsTutorialRePlay() => _isTutorialRePlay;

    /// <summary>Decides whether the player is shown around: he has never played, and has never said no.</summary>
    public void Init()
    {
        if (User.instance.stats.xp != 0 || User.instance.settings.tutorialStatus is not null) return;
        _Begin(isReplay: false);
        Analytics.TrackCustom("tutorial_start", includeABTests: true, includeUserdata: true);
        Track("Tutorial_Start", 1);
    }

    /// <summary>Shows the player around once more, from the menu.</summary>
    public void PlayAgain()
    {
        _Begin(isReplay: true);
        ShowTutorialWindow(isReplay: true);
        SetTrigger(LobbyTrigger);
    }

    public void Track(string stepName, int step)
    {
        Analytics.TrackCustom("tutorial_steps_v1",
            new() { ["step_name"] = stepName }, new() { ["step"] = step, ["replay"] = _isTutorialRePlay ? 1 : 0 },
            includeABTests: true, includeUserdata: true, includeGamePlayTime: true);
        Util.Log($"tutorial_steps_v1: StepNo:  {step}  StepName:  {stepName}");
    }

    /// <summary>The lobby is open: the walk around it begins.</summary>
    public void SetTrigger(string action)
    {
        if (!_tutorialActive || _isRunning || action != LobbyTrigger) return;
        _isRunning = true;
        PokerLobbyCtrl.instance?.SetTutorialMode(true);
        MainSteps.Run(_isTutorialRePlay ? _ShowLobby : _OfferTutorial);
    }

    public void ShowTutorialWindow(bool isReplay) =>
        EffectsOverlayManager.instance.ShowWindow(R.data.tutorial.TutorialWindow, new TutorialWindowOptions
        {
            IsReplay = isReplay, hasMask = false, noQueue = true, soundEffect = false,
        });

    /// <summary>Shows a bubble and waits until it has closed, by whatever way.</summary>
    public static Task ShowMessage(TutorialWindowMessageItemOptions options) =>
        TutorialOverlayManager.instance.Open(R.data.tutorial.TutorialWindowMessageItem, options with
        {
            noQueue = true, hasMask = false, soundEffect = false,
        });

    /// <summary>Hands over the gift for newcomers, if it still waits.</summary>
    /// <param name="onComplete">Gets what was given, to show it; null for nothing.</param>
    public void ClaimWelcomeBonus(Action<StatsCollectReward?> onComplete) => Offers.ShowWelcomeBonus(gift =>
    {
        if (gift is not null) Track("Collecting 10 VIP coins and 10k chip", 3);
        onComplete(gift);
    });

    /// <summary>Ends the walk and keeps how: "cmp" to its end, "skp" left early, "tutna" not wanted.</summary>
    public void EndTutorial(string status)
    {
        _End(status);
        Tour.IsOn = false;
    }

    void _End(string status)
    {
        _tutorialActive = _isRunning = false;
        GameClock.Main.TimeScale = 1;
        User.instance.settings.UpdateViewerServerSettings("tuts", status);
        Track($"Tutorial_End_{status}", 18);
        TutorialWindowMessageItemCtrl.instance?.Close();
        TutorialWindowCtrl.instance?.Close();
        PokerLobbyCtrl.instance?.SetTutorialMode(false);
    }

    /// <summary>The player wants to look around by himself. His gift he gets nevertheless.</summary>
    public void Skip()
    {
        if (!_tutorialActive) return;
        EndTutorial("skp");
        Track("SKIP", 0);
        if (PokerRoomCtrl.instance is not null) UIController.ShowPokerLobby(PokerLobbyModes.Default, forceQuitRoom: false);
        if (!_isTutorialRePlay) _GiveWelcomeBonus(() => { });
    }

    void _Begin(bool isReplay)
    {
        (_tutorialActive, _isTutorialRePlay, _isRunning) = (true, isReplay, false);
        Tour.IsOn = true;
    }

    // static, so that a manager of former times hears no more
    static void _OnLobbyOpened() => instance.SetTrigger(LobbyTrigger);

    async Task _OfferTutorial(CancellationToken life)
    {
        // he sees where he is, and has pressed nothing there yet
        while (TransitionWindowCtrl.IsDown || SplashScreenCtrl.instance is not null) await GameClock.Main.Real.NextFrame(life);
        if (!_tutorialActive) return;
        Track("Show Tutorial Selection", 19);
        UIController.ShowTutorialSelectionWindow(choice =>
        {
            if (choice == 1)
            {
                ShowTutorialWindow(isReplay: false);
                MainSteps.Run(_ShowLobby);
                return;
            }
            _GiveWelcomeBonus(() =>
            {
                EndTutorial("tutna");
                UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions(), new DealerMessagePanelOptions
                {
                    message = Term("tutorial/intro/welcome"), buttonText = Term("common/continue_text"),
                }, "tutorial");
            });
        });
    }

    async Task _ShowLobby(CancellationToken life)
    {
        // what he has opened meanwhile would lie over all that is explained
        MetroOverlayManager.instance.CloseActiveWindow();
        UIController.CloseWindowsOverScene();
        foreach (var step in _lobbySteps.Where(step => _isTutorialRePlay || !step.IsForReplay))
        {
            await GameClock.Main.Real.Wait(SecondsToSettle, life);
            if (!_tutorialActive) return;
            if (step.Text == "lobby/table") PokerLobbyCtrl.instance?.ShowCheapestTable();
            if (step.Tracked is var (name, number)) Track(name, number);
            await _Show(step, life, hasFigure: true);
        }
        if (!_tutorialActive) return;
        if (!_isTutorialRePlay) await _WaitForWelcomeBonus();
        if (_tutorialActive) await _PlayHand(life);
    }

    /// <summary>Shows a step, as soon as its target is there. One that doesn't come is left out.</summary>
    static async Task _Show(TutorialStep step, CancellationToken life, bool hasFigure)
    {
        for (var waited = 0.0; step.Target() is null && waited < LongestSearch; waited += 0.1)
            await GameClock.Main.Real.Wait(0.1, life);
        if (step.Target() is not { } target)
        {
            Util.LogWarning($"The tutorial has nothing to point at for {step.Text}");
            return;
        }
        await ShowMessage(new TutorialWindowMessageItemOptions
        {
            target = target, companion = step.Companion?.Invoke(), room = step.Room,
            message = Term($"tutorial/{step.Text}"), alignment = step.Alignment,
            triggerButton = step.Presses, showFullCharacter = hasFigure,
        });
    }

    /// <summary>Who hasn't got his gift on the first screen gets it here, and sees what it is.</summary>
    void _GiveWelcomeBonus(Action onComplete) => ClaimWelcomeBonus(gift =>
    {
        if (gift is { } reward) UIController.ShowStatsCollectWindow(reward, onComplete, showWhileInPokerRoom: false);
        else onComplete();
    });

    async Task _WaitForWelcomeBonus()
    {
        var isOver = new TaskCompletionSource();
        TutorialWindowCtrl.instance?.LetThrough(true);
        _GiveWelcomeBonus(isOver.SetResult);
        await isOver.Task;
        TutorialWindowCtrl.instance?.LetThrough(false);
    }

    /// <summary>A part of a view that can be seen now.</summary>
    static Control? _In(Control? view, string name) => view?.GetVisualDescendants()
        .OfType<Control>()
        .FirstOrDefault(part => part.Name == name && part is { IsEffectivelyVisible: true, Bounds.Width: > 0 });

    static Control? _InFirstTable(string name) => _In((_In(PokerLobbyCtrl.instance, "TableList") as DataListCtrl)?.GetInstance(0), name);
}

/// <summary>One thing that is explained.</summary>
/// <param name="Text">The term, in the group "tutorial".</param>
/// <param name="Target">Finds what the bubble points at; null when it isn't there.</param>
/// <param name="Alignment">Where the bubble stands.</param>
/// <param name="IsForReplay">Only for those who have asked for the tutorial themselves.</param>
/// <param name="Tracked">The name and the number that the step is reported by.</param>
/// <param name="Companion">Finds what lies in the same light.</param>
/// <param name="Presses">Whether a press on the target does what it does otherwise.</param>
/// <param name="Room">How far the light reaches beyond it.</param>
sealed record TutorialStep(
    string Text, Func<Control?> Target, string Alignment = "Auto",
    bool IsForReplay = false, (string Name, int Number)? Tracked = null,
    Func<Control?>? Companion = null, bool Presses = true, double Room = 0);
