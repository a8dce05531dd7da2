/*
 * Puts notices and reward windows on the effects overlay, or holds them back while a table is
 * open. Each kind has a static list for the options that must wait, and one method that chooses
 * between showing and holding. The other reward methods only build a StatsCollectWindowOptions and
 * pass it to that method. The two ShowPending methods empty a list by sending its entries through
 * the same choice again, so an entry released while a table is open goes back into its list. Init
 * clears both lists when the game starts anew.
 */
using Avalonia.Media;

namespace Quillmoor.Scene;

// Notices, and what the player has been given: one follows the other. What isn't for a table waits until he is back in the lobby.
partial class UIController
{
    static readonly List<SlideInPanelOptions> _pendingslideInPanel = [];
    static readonly List<StatsCollectWindowOptions> _pendingStatsCollectWindows = [];

    /// <summary>The player has a window before him that takes the middle of the screen, or plays at a machine.</summary>
    internal static bool IsInWindow =>
        EffectsOverlayManager.instance.Parent is WindowLayers layers && layers.OpenWindows.Any()
        || MetroOverlayManager.instance.GetActiveWindow() is { IsInMiddle: true }
        || SceneTopOverlayManager.instance.KeyboardWindow is not null;

    /// <summary>
    /// Whether to hold is decided at the call, before the delay. A held notice keeps its showDelay
    /// and serves it only once it is released.
    /// </summary>
    public static void ShowSlideInPanel(SlideInPanelOptions options)
    {
        if (IsTableOpen && !options.showWhileInPokerRoom) _pendingslideInPanel.Add(options);
        else MainSteps.Run(async life =>
        {
            await GameClock.Main.Real.Wait(options.showDelay, life);
            // The copy leaves the caller's options as they were; mask and singleton are set here
            // whatever he chose.
            var shown = options with { hasMask = false, singleton = "SlideInPanel" };
            EffectsOverlayManager.instance.ShowWindow(R.data.coreUtil.SlideInPanel, shown);
        });
    }

    /// <summary>Shows the notices that were held back, once the lobby is open.</summary>
    public static void ShowPendingSlideInPanel()
    {
        // Without a lobby among the open scenes nothing is released, and the list stays as it is
        // for a later call.
        if (GetScene(SceneKind.Lobby) is not null) _Release(_pendingslideInPanel, ShowSlideInPanel);
    }

    /// <summary>Shows the rewards that were held back.</summary>
    public static void ShowPendingStatsCollectWindows() => _Release(_pendingStatsCollectWindows, ShowStatsCollectWindow);

    public static void ShowStatsCollectWindow(StatsCollectReward reward, Action? callback = null, bool showWhileInPokerRoom = true) =>
        ShowStatsCollectWindow([reward], callback, showWhileInPokerRoom);

    public static void ShowStatsCollectWindow(
        IReadOnlyList<StatsCollectReward> rewards, Action? callback = null, bool showWhileInPokerRoom = true) =>
        ShowStatsCollectWindow(new StatsCollectWindowOptions
        {
            rewards = rewards,
            callback = callback,
            showWhileInPokerRoom = showWhileInPokerRoom,
        });

    /// <summary>Shows what the player has been given. What isn't for a table waits for the lobby.</summary>
    public static void ShowStatsCollectWindow(StatsCollectWindowOptions options)
    {
        // IsTableOpen also counts a replay. The callback is held along with the options, so
        // whoever waits for it waits as long as the window does.
        if (IsTableOpen && !options.showWhileInPokerRoom)
            _pendingStatsCollectWindows.Add(options);
        else
            EffectsOverlayManager.instance.ShowWindow(
                R.data.popups.StatsCollectWindow, options with { hasMask = false, soundEffect = false });
    }

    /// <summary>
    /// An item without a picture passes an empty address rather than null. These rewards never show
    /// over a table, whereas ShowStatsCollectWindowWithIconUrl lets them unless told otherwise.
    /// </summary>
    public static void ShowStatsCollectWindowWithItemThumb(
        IReadOnlyList<StatsCollectReward> rewards, Items.ItemConf item, bool useRoundTexture, Action? callback = null) =>
        ShowStatsCollectWindowWithIconUrl(rewards, Util.GetThumbUrl(item) ?? "", useRoundTexture, callback, showWhileInPokerRoom: false);

    public static void ShowStatsCollectWindowWithIconUrl(IReadOnlyList<StatsCollectReward> rewards, string iconUrl, bool useRoundTexture,
        Action? callback = null, bool showWhileInPokerRoom = true) => ShowStatsCollectWindow(new StatsCollectWindowOptions
        {
            rewards = rewards,
            callback = callback,
            showWhileInPokerRoom = showWhileInPokerRoom,
            effectTemplate = R.data.popups.StatsCollectWindowEffectWithIcon,
            effectTemplateOptions = new() { iconUrl = iconUrl, useRoundTexture = useRoundTexture },
        });

    public static void ShowStatsCollectWindowWithTemplate(
        IReadOnlyList<StatsCollectReward> rewards, IViewTemplate<BaseComponent> iconTemplate, Action? callback = null) =>
        ShowStatsCollectWindow(new StatsCollectWindowOptions
        {
            rewards = rewards,
            callback = callback,
            showWhileInPokerRoom = false,
            effectTemplate = R.data.popups.StatsCollectWindowEffectWithIcon,
            effectTemplateOptions = new() { iconTemplate = iconTemplate },
        });

    public static void ShowStatsCollectWindowWithSprite(
        IReadOnlyList<StatsCollectReward> rewards, IImage? sprite, Action? callback = null, bool isCounted = false) =>
        ShowStatsCollectWindow(new StatsCollectWindowOptions
        {
            rewards = rewards,
            callback = callback,
            isCounted = isCounted,
            showWhileInPokerRoom = false,
            effectTemplate = R.data.popups.StatsCollectWindowEffectWithIcon,
            effectTemplateOptions = new() { iconSprite = sprite },
        });

    static void _Release<T>(List<T> held, Action<T> show)
    {
        // Copy and clear come before the first show, because show may add to this very list: with
        // a table open, two held rewards leave the list empty and are then both added again, in
        // their old order. Looping over the list itself would throw at the first such addition,
        // and clearing it afterwards would lose them.
        T[] waiting = [.. held];
        held.Clear();
        foreach (var options in waiting) show(options);
    }
}
