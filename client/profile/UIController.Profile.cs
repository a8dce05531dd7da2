using Quillmoor.Profile;

namespace Quillmoor.Shell;

// Players: who they are, and what each can change about himself.
partial class UIController
{
    static readonly (string Id, string Term, string Report)[] _profileTabs =
    [
        ("events", "profile_panel/carrier_title", "tap_events"), ("reps", "profile_panel/badges_title", "tap_reps"), ("inventory", "inventory/inventory_text", "tap_reps"),
        ("stats", "profile_panel/stats_title", "tap_stats"), ("wall", "profile_panel/wall_title", "tap_wall"),
    ];

    static readonly Dictionary<string, Func<UserBase, IReadOnlyList<ClosableWindowOptionsWidget>>> _profileTabContent = new()
    {
        ["stats"] = user => [new(R.data.profile.ProfileStatsTab, new ProfileStatsTabOptions { user = user })],
    };

    /// <summary>A feature says once what it shows in its tab of the profile: "events", "reps", "inventory" or "wall".</summary>
    public static void FillProfileTab(string tab, Func<UserBase, IReadOnlyList<ClosableWindowOptionsWidget>> widgets) => _profileTabContent[tab] = widgets;

    /// <summary>Opens a player's profile.</summary>
    /// <param name="user">The player.</param>
    /// <param name="defaultTab">The tab to begin with; while nobody fills it, his statistics.</param>
    public static void ShowProfile(UserBase user, string defaultTab)
    {
        if (!_profileTabContent.ContainsKey(defaultTab)) defaultTab = "stats";
        MetroOverlayManager.instance.ShowWindow(R.data.profile.ProfileWindow, new MetroWindowOptions
        {
            windowId = "profile_" + user.userId,
            title = LocalizationHandler.GetLocaleByKey("profile_panel/profile_title"),
            widgetsStatic = [new(R.data.profile.ProfilePanel, new ProfilePanelOptions { user = user })],
            widgets = user.info.deleted ? [] : [new(R.data.profile.ProfileTabs, _ProfileTabs(user, defaultTab))],
        });
    }

    /// <summary>What the player can change about himself ("profile"), his club ("clan") or a member of it ("clanmember").</summary>
    public static void ShowProfileEditWindow(string editType) => NotBuilt("ShowProfileEditWindow");

    /// <summary>Who likes the player.</summary>
    public static void ShowLikesWindow() => NotBuilt("ShowLikesWindow");

    static TabsWidgetOptions _ProfileTabs(UserBase user, string defaultTab) => new()
    {
        buttonTemplate = R.data.coreComponents.SubTabsWidgetTab,
        buttons =
        [
            .. _profileTabs.Select((tab, index) => new TabsWidgetTabOptions
            {
                index = index,
                buttonId = tab.Id,
                text = LocalizationHandler.GetLocaleByKey(tab.Term),
                selected = tab.Id == defaultTab,
                analyticsEvent = "tap_profile",
                analyticsId = tab.Report,
                widgets = _profileTabContent.GetValueOrDefault(tab.Id)?.Invoke(user) ?? [],
            }),
        ],
    };
}
