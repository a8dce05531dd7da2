using Avalonia.Media;

namespace Quillmoor.Scene;

// All that comes unasked stands in one queue: one follows the other, and all wait while the player has to move or is being shown
// around. What would disturb a table waits until he is back in the lobby.
partial class UIController
{
    const string SlideInPanel = "SlideInPanel";

    /// <summary>Who plays has something else to look at: so long a table is quiet after a notice.</summary>
    const double SecondsOfQuiet = 15;

    /// <summary>One notice of a hand may follow another. Later, what he has done himself is no news.</summary>
    const double SecondsOfNews = SecondsOfQuiet + 1;

    static readonly List<SlideInPanelOptions> _pendingslideInPanel = [];

    static TimeSpan _quietUntil;

    /// <summary>Ends when the last notice with a window of its own has gone.</summary>
    static Task _ownNotice = Task.CompletedTask;

    static IEnumerable<ClosableWindowCtrl> _OpenWindows => EffectsOverlayManager.instance.Parent is WindowLayers layers ? layers.OpenWindows : [];

    /// <summary>The player has a window before him that takes the middle of the screen, or plays at a machine.</summary>
    internal static bool IsInWindow => _OpenWindows.Any() || MetroOverlayManager.instance.GetActiveWindow() is { IsInMiddle: true } || SceneTopOverlayManager.instance.KeyboardWindow is not null;

    /// <summary>A notice has come a moment ago: what can be looked up at any time needn't follow it.</summary>
    internal static bool HasJustTold => GameClock.Main.Real.Now < _quietUntil;

    static bool _HasToMove => OpenTable.instance?.HasToMove == true;

    /// <summary>The player has nothing before him that a window would hide.</summary>
    internal static bool IsFree => _MayTell() && !IsChangingScene && SplashScreenCtrl.instance is null && GetScene(SceneKind.Placeholder) is null && OpenTable.instance?.IsBusy != true
        && EffectsOverlayManager.instance.Parent is WindowLayers { IsFree: true } && !SystemOverlayManager.instance.Messages.IsRunning
        && SceneTopOverlayManager.instance.KeyboardWindow is null; // a machine may be playing there

    /// <summary>How many windows have opened that nobody had asked for: one is enough at a time, wherever the next one comes from.</summary>
    internal static int UnaskedWindows { get; private set; }

    /// <summary>Opens a window that nobody has asked for, as soon as the player has nothing else before him and his hand rests.</summary>
    /// <param name="open">Opens it at that moment, and tells whether there was still a reason.</param>
    /// <param name="isAnswer">It comes of what he has just done: he waits for it.</param>
    /// <param name="isFirst">It comes before the notices, and the one that is there doesn't hold it up.</param>
    public static void OpenWhenFree(Func<bool> open, bool isAnswer = false, bool isFirst = false) => _OpenWhenFree(open, isUrgent: isFirst, isAnswer);

    /// <summary>Hands out what the player has earned, as soon as he has nothing else before him. No notice holds it up: the one that is there steps aside.</summary>
    public static void PayWhenFree(Func<Task> pay) => EffectsOverlayManager.instance.Notices.Add(() => IsFree, pay, isUrgent: true);

    /// <summary>Tells the player what he hasn't asked for.</summary>
    /// <param name="message">It may hold markup.</param>
    /// <param name="isTrue">Whether it still is when its turn comes; nothing for what stays true.</param>
    public static void Tell(string message, Func<bool>? isTrue = null) => Tell(() => isTrue?.Invoke() == false ? null : message);

    /// <summary>Tells the player what he hasn't asked for.</summary>
    /// <param name="find">Finds the words when their turn has come, so that they can tell all that has happened until then; none for nothing.</param>
    public static void Tell(Func<string?> find) => _Tell(find, _MayTell);

    /// <summary>Tells the player at a table what he has gained elsewhere, once he may look up from his hand.</summary>
    public static void TellAfterHand(string message) => _Tell(() => message, () => _MayTell() && OpenTable.instance?.IsInHand != true);

    static void _Tell(Func<string?> find, Func<bool> mayCome) => EffectsOverlayManager.instance.Notices.Add(mayCome, () =>
    {
        if (find() is not { } message) return Task.CompletedTask;
        var isGone = new TaskCompletionSource();
        SystemOverlayManager.instance.Messages.Add(() => true, async () =>
        {
            await _ShowFlier(message);
            isGone.SetResult();
        });
        return isGone.Task;
    });

    /// <summary>Shows a notice with a window of its own when its turn has come. One with the id of another that is there is left out.</summary>
    /// <param name="layer">Where it opens.</param>
    /// <param name="template">Its look.</param>
    /// <param name="options">What it shows.</param>
    /// <param name="isTrue">Whether it still is when its turn comes; nothing for what stays true.</param>
    public static void ShowNotice(BaseWindowManager layer, IViewTemplate<ClosableWindowCtrl> template, ClosableWindowOptions options, Func<bool>? isTrue = null) =>
        EffectsOverlayManager.instance.Notices.Add(_MayTell, () => isTrue?.Invoke() == false ? Task.CompletedTask : _ownNotice = layer.Open(template, options), options.windowId, letsPass: true);

    public static void ShowSlideInPanel(SlideInPanelOptions options)
    {
        if (IsTableOpen && !options.showWhileInPokerRoom) _pendingslideInPanel.Add(options);
        else MainSteps.Run(life => _ShowSlideInPanel(options, life));
    }

    /// <summary>Shows the notices that were held back, once the lobby is open.</summary>
    public static void ShowPendingSlideInPanel()
    {
        if (GetScene(SceneKind.Lobby) == null) return;
        SlideInPanelOptions[] waiting = [.. _pendingslideInPanel];
        _pendingslideInPanel.Clear();
        foreach (var options in waiting) MainSteps.Run(life => _ShowSlideInPanel(options, life));
    }

    /// <summary>For what is told of a hand: it comes before the next one begins, or not at all.</summary>
    public static Func<bool> IsBeforeNextHand()
    {
        var hand = OpenTable.instance?.HandsPlayed;
        return () => OpenTable.instance is not { HandsPlayed: var now } || now == hand;
    }

    /// <summary>For what confirms the player's own deed: at a table it comes soon, or not at all.</summary>
    public static Func<bool> IsNews()
    {
        var end = GameClock.Main.Real.Now + TimeSpan.FromSeconds(SecondsOfNews);
        return () => OpenTable.instance is null || GameClock.Main.Real.Now < end;
    }

    public static void ShowStatsCollectWindow(StatsCollectReward reward, Action? callback = null, bool showWhileInPokerRoom = false) =>
        ShowStatsCollectWindow([reward], callback, showWhileInPokerRoom);

    public static void ShowStatsCollectWindow(IReadOnlyList<StatsCollectReward> rewards, Action? callback = null, bool showWhileInPokerRoom = false) =>
        ShowStatsCollectWindow(new StatsCollectWindowOptions { rewards = rewards, callback = callback, showWhileInPokerRoom = showWhileInPokerRoom });

    /// <summary>Shows what the player has collected. A line tells a few chips, and at a table all that would look like something new later.</summary>
    public static void ShowStatsCollectWindow(StatsCollectWindowOptions options)
    {
        if (options.IsHandful || IsTableOpen && !options.showWhileInPokerRoom)
        {
            FlierGain(StatsCollectReward.SumOf("", options.rewards).rewards);
            options.callback?.Invoke();
            return;
        }
        if (options.balances.Count == 0)
            options = options with { balances = options.rewards.SelectMany(reward => reward.rewards.Select(amount => amount.Key)).Distinct().ToDictionary(currency => currency, User.instance.stats.GetStatsByName) };
        EffectsOverlayManager.instance.Notices.Add(() => options.isPartOfTour || _MayTell(), () => _ShowReward(options), isUrgent: true);
    }

    public static void ShowStatsCollectWindowWithItemThumb(IReadOnlyList<StatsCollectReward> rewards, Items.ItemConf item, bool useRoundTexture, Action? callback = null) =>
        ShowStatsCollectWindowWithIconUrl(rewards, Util.GetThumbUrl(item) ?? "", useRoundTexture, callback);

    public static void ShowStatsCollectWindowWithIconUrl(IReadOnlyList<StatsCollectReward> rewards, string iconUrl, bool useRoundTexture,
        Action? callback = null, bool showWhileInPokerRoom = false) => ShowStatsCollectWindow(new StatsCollectWindowOptions
        {
            rewards = rewards,
            callback = callback,
            showWhileInPokerRoom = showWhileInPokerRoom,
            effectTemplate = R.data.popups.StatsCollectWindowEffectWithIcon,
            effectTemplateOptions = new() { iconUrl = iconUrl, useRoundTexture = useRoundTexture },
        });

    public static void ShowStatsCollectWindowWithTemplate(IReadOnlyList<StatsCollectReward> rewards, IViewTemplate<BaseComponent> iconTemplate, Action? callback = null) =>
        ShowStatsCollectWindow(new StatsCollectWindowOptions
        {
            rewards = rewards,
            callback = callback,
            effectTemplate = R.data.popups.StatsCollectWindowEffectWithIcon,
            effectTemplateOptions = new() { iconTemplate = iconTemplate },
        });

    public static void ShowStatsCollectWindowWithSprite(IReadOnlyList<StatsCollectReward> rewards, IImage? sprite, Action? callback = null, bool isCounted = false) =>
        ShowStatsCollectWindow(new StatsCollectWindowOptions
        {
            rewards = rewards,
            callback = callback,
            isCounted = isCounted,
            effectTemplate = R.data.popups.StatsCollectWindowEffectWithIcon,
            effectTemplateOptions = new() { iconSprite = sprite },
        });

    static bool _MayTell() => !Tour.IsOn && !_HasToMove && !TransitionWindowCtrl.IsDown && !_OpenWindows.OfType<DealerMessageWindowCtrl>().Any(); // two who speak at once aren't heard

    static async Task _ShowSlideInPanel(SlideInPanelOptions options, CancellationToken life)
    {
        await GameClock.Main.Real.Wait(options.showDelay, life);
        var layer = EffectsOverlayManager.instance;
        layer.Notices.Add(() => _MayTell() && _ownNotice.IsCompleted && (options.isUrgent || !IsInWindow && !(IsTableOpen && HasJustTold && !options.isQuestion)) && (options.showWhileInPokerRoom || !IsTableOpen) && layer.GetSingletonWindowInstance(SlideInPanel) is not { IsVisible: true } && !SystemOverlayManager.instance.Messages.IsRunning, () =>
        {
            if (options.isStillTrue?.Invoke() == false) return Task.CompletedTask;
            _quietUntil = GameClock.Main.Real.Now + TimeSpan.FromSeconds(SecondsOfQuiet);
            var isGone = layer.Open(R.data.coreUtil.SlideInPanel, options with { hasMask = false, noQueue = true, singleton = SlideInPanel, soundEffect = true });
            return options.staysUntilClosed ? Task.CompletedTask : isGone;
        }, options.windowId, options.isUrgent, letsPass: true); // a reward comes at once, and this steps aside
    }

    static Task _ShowReward(StatsCollectWindowOptions options) => EffectsOverlayManager.instance.Open(R.data.popups.StatsCollectWindow, options with
    {
        hasMask = false,
        noQueue = true,
        soundEffect = false,
    });

    static Task _ShowFlier(string message) => SystemOverlayManager.instance.Open(R.data.coreComponents.Flier, new FlierOptions
    {
        message = message,
        hasMask = false,
        soundEffect = false,
        noQueue = true,
        singleton = "Flier",
    });

    static void _OpenWhenFree(Func<bool> open, bool isUrgent, bool isAnswer = false, bool isForLobby = false) => EffectsOverlayManager.instance.Notices.Add(() => IsFree && !(isForLobby && IsTableOpen), () =>
    {
        if (open() && !isAnswer) UnaskedWindows++;
        return Task.CompletedTask;
    }, isUrgent: isUrgent);
}
