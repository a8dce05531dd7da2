/*
 * Decides whether a slide-in notice or a reward window opens now or is held back in one of two
 * static lists. The variants of ShowStatsCollectWindow build a StatsCollectWindowOptions and meet
 * in the overload that takes it, where the choice is made. The ShowPending methods empty the lists
 * again, the notices one by one and the reward windows in one go. Init clears both lists, so what
 * still waits then is dropped.
 */
using Avalonia.Media;

namespace Quillmoor.Shell;

// Notices and rewards that would disturb a table, or somebody who is being shown around, wait until the player is back in the lobby.
partial class UIController
{
    static readonly List<SlideInPanelOptions> _pendingslideInPanel = [];
    static readonly List<StatsCollectWindowOptions> _pendingStatsCollectWindows = [];

    public static void ShowSlideInPanel(SlideInPanelOptions options)
    {
        // && binds before ||: a tour holds back every notice, while an open table holds back those
        // without showWhileInPokerRoom.
        if (Tour.IsOn || IsTableOpen && !options.showWhileInPokerRoom) _pendingslideInPanel.Add(options);
        else MainSteps.Run(life => _ShowSlideInPanel(options, life));
    }

    /// <summary>Shows the oldest notice that was held back, once the lobby is open.</summary>
    public static void ShowPendingSlideInPanel()
    {
        // With no lobby scene the list stays untouched, so a later call can still show the notice.
        if (GetScene(SceneKind.Lobby) == null || _pendingslideInPanel.Count == 0) return;
        var options = _pendingslideInPanel[0];
        // Taken out before it runs, so that another call during the delay gets the next notice and
        // not this one again.
        _pendingslideInPanel.RemoveAt(0);
        MainSteps.Run(life => _ShowSlideInPanel(options, life));
    }

    public static void ShowStatsCollectWindow(StatsCollectReward reward, Action? callback = null, bool showWhileInPokerRoom = false) =>
        ShowStatsCollectWindow([reward], callback, showWhileInPokerRoom);

    public static void ShowStatsCollectWindow(IReadOnlyList<StatsCollectReward> rewards, Action? callback = null, bool showWhileInPokerRoom = false) =>
        ShowStatsCollectWindow(new StatsCollectWindowOptions { rewards = rewards, callback = callback, showWhileInPokerRoom = showWhileInPokerRoom });

    public static void ShowStatsCollectWindow(StatsCollectWindowOptions options)
    {
        // The copy made by "with" leaves the caller's options as they were. A window that is held
        // back is stored as given and gets these settings when it opens.
        if (Tour.IsOn || IsTableOpen && !options.showWhileInPokerRoom) _pendingStatsCollectWindows.Add(options);
        else EffectsOverlayManager.instance.ShowWindow(R.data.popups.StatsCollectWindow, options with { hasMask = false, soundEffect = false });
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

    public static void ShowStatsCollectWindowWithSprite(IReadOnlyList<StatsCollectReward> rewards, IImage? sprite, Action? callback = null) =>
        ShowStatsCollectWindow(new StatsCollectWindowOptions
        {
            rewards = rewards,
            callback = callback,
            effectTemplate = R.data.popups.StatsCollectWindowEffectWithIcon,
            effectTemplateOptions = new() { iconSprite = sprite },
        });

    /// <summary>Shows all rewards that were held back, oldest first.</summary>
    public static void ShowPendingStatsCollectWindows()
    {
        // Copied and cleared first, since ShowStatsCollectWindow may hold a window back again and
        // add it to this same list. Looping over the list itself would then throw, and clearing it
        // afterwards would lose the window. With a tour still on, three waiting windows go back in
        // their old order.
        StatsCollectWindowOptions[] waiting = [.. _pendingStatsCollectWindows];
        _pendingStatsCollectWindows.Clear();
        foreach (var options in waiting) ShowStatsCollectWindow(options);
    }

    static async Task _ShowSlideInPanel(SlideInPanelOptions options, CancellationToken life)
    {
        // The delay counts from when the notice is let through, not from when it was held back.
        await GameClock.Main.Real.Wait(options.showDelay, life);
        EffectsOverlayManager.instance.ShowWindow(R.data.coreUtil.SlideInPanel, options with { hasMask = false, singleton = "SlideInPanel", soundEffect = true });
    }
}
