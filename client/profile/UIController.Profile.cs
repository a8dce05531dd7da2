using Quillmoor.Profile;
using Quillmoor.Profile.Edit;
using Quillmoor.Profile.Logins;
using Quillmoor.Profile.Settings;
using Quillmoor.Profile.Stats;

namespace Quillmoor.Scene;

// Players: who they are, and what each can change about himself.
partial class UIController
{
    static readonly (string Id, string Term, string Report)[] _profileTabs =
    [
        ("events", "profile_panel/carrier_title", "tap_events"),
        ("reps", "profile_panel/badges_title", "tap_reps"),
        ("inventory", "inventory/inventory_text", "tap_reps"),
        ("stats", "profile_panel/stats_title", "tap_stats"),
        ("wall", "profile_panel/wall_title", "tap_wall"),
    ];

    static readonly Dictionary<string, Func<UserBase, IReadOnlyList<ClosableWindowOptionsWidget>>> _profileTabContent = new()
    {
        ["stats"] = user => [new(R.data.profile.ProfileStatsTab, new ProfileStatsTabOptions { user = user })],
    };

    /// <summary>A feature says once what it shows in its tab of the profile: "events", "reps", "inventory" or "wall".</summary>
    public static void FillProfileTab(string tab, Func<UserBase, IReadOnlyList<ClosableWindowOptionsWidget>> widgets) =>
        _profileTabContent[tab] = widgets;

    /// <summary>Opens a player's profile.</summary>
    /// <param name="user">The player.</param>
    /// <param name="defaultTab">The tab to begin with; while nobody fills it, his statistics.</param>
    public static void ShowProfile(UserBase user, string defaultTab)
    {
        if (!_profileTabContent.ContainsKey(defaultTab)) defaultTab = "stats";
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowPlace_Side, new MetroWindowOptions
        {
            windowId = "profile_" + user.userId,
            title = Term("profile_panel/profile_title"),
            widgetsStatic = [new(R.data.profile.ProfilePanel, new ProfilePanelOptions { user = user })],
            widgets = user.info.deleted ? [] : [new(R.data.profile.ProfileTabs, _ProfileTabs(user, defaultTab))],
        });
    }

    /// <summary>What the player can change about himself ("profile"), his club ("clan") or a member of it ("clanmember").</summary>
    /// <param name="editType">What is changed.</param>
    /// <param name="member">The member, for "clanmember".</param>
    public static void ShowProfileEditWindow(string editType, ClanBase.MemberItem? member = null)
    {
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Whole, new MetroWindowOptions
        {
            windowId = "edit_" + editType,
            title = Term(editType switch
            {
                "clan" => "clubs/edit_club_prof_title",
                "clanmember" => "clubs/club_memeber_options_title",
                _ => "profile_panel/edit_profile_upper",
            }),
            widgets = [new(R.data.profile.ProfileEditPanel, new EditProfilePanelOptions { editType = editType, clanMemberItem = member })],
        });
    }

    /// <summary>Opens one change, which the catalogue describes.</summary>
    /// <param name="item">The change.</param>
    /// <param name="member">The member of the club whom it is about, if any.</param>
    public static void ShowProfileEditItem(Items.ItemConf item, ClanBase.MemberItem? member = null)
    {
        var edit = ProfileEdit.Of(item);
        if (edit?.Open is { } open)
        {
            open(item, member);
            return;
        }
        if (edit?.View is not { } view) return;
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Whole, new MetroWindowOptions
        {
            windowId = item.name,
            title = LocalizationHandler.GetLocaleDynaConf(item, "n"),
            widgets = [new(view, new EditProfileItemOptions { itemConf = item, clanMemberItem = member })],
        });
    }

    /// <summary>The same by its name; nothing where the catalogue doesn't offer it.</summary>
    public static void ShowProfileEditItem(string name)
    {
        if (Items.instance.GetItemByName(name) is { } item) ShowProfileEditItem(item);
    }

    /// <summary>Chooses the language of the game.</summary>
    public static void ShowEditProfileWindow_Language(Items.ItemConf item) =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Whole, new MetroWindowOptions
        {
            windowId = item.name,
            title = LocalizationHandler.GetLocaleDynaConf(item, "n"),
            widgets = [new(R.data.profile.EditProfileItem_Language, new EditProfileLanguageItemOptions { itemConf = item })],
        });

    /// <summary>Offers the other languages of the game.</summary>
    public static void ShowSwitchLanguageWindow() =>
        TutorialOverlayManager.instance.ShowWindow(R.data.popups.SwitchLanguageWindow, new SwitchLanguageWindowOptions
        {
            title = Term("settings/choose_language"), closableOnExitButton = true,
        });

    /// <summary>Switches, language, and who is signed in.</summary>
    public static void ShowSettingsWindow() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial, new MetroWindowOptions
        {
            windowId = "settings",
            title = Term("settings/settings_title"),
            widgets =
            [
                new(R.data.settings.SettingsPanel, new SettingsPanelOptions()),
                .. AddLoginWidgetCtrl.IsOffered
                    ? [new(R.data.settings.AddLoginWidget, new AddLoginWidgetOptions())]
                    : Array.Empty<ClosableWindowOptionsWidget>(),
                new(R.data.settings.PrivacyPolicyWidget, new PrivacyPolicyWidgetOptions()),
            ],
        });

    /// <summary>Offers a reward for another way to sign in.</summary>
    public static void ShowAddLoginPupupWindow(bool noQueue = false) =>
        WindowOverlayManager.instance.ShowWindow(R.data.popups.AddLoginPopupWindow, new AddLoginPopupWindowOptions
        {
            windowId = "AddLoginPopup", noQueue = noQueue, closableOnExitButton = true,
        });

    /// <summary>Who likes the player.</summary>
    public static void ShowLikesWindow() =>
        MetroOverlayManager.instance.ShowWindow(R.data.metro.MetroWindowSlideMaterial_Whole, new MetroWindowOptions
        {
            windowId = "likes",
            title = Term("profile_panel/my_likes_title"),
            widgets = [new(R.data.profile.LikedUserList, new LikeListWidgetOptions())],
        });

    /// <summary>Comes at every start while the account waits to be deleted. Nothing closes it but a decision.</summary>
    public static void ShowEraseAccountWindow() => SystemOverlayManager.instance.ShowWindow(R.data.profile.EraseAccountWindow,
        new EraseAccountWindowOptions { closableOnExitButton = false, hasMask = false, noQueue = true });

    static TabsWidgetOptions _ProfileTabs(UserBase user, string defaultTab) => new()
    {
        buttonTemplate = R.data.coreComponents.SubTabsWidgetTab,
        buttons =
        [
            .. _profileTabs.Select(tab => new TabsWidgetTabOptions
            {
                buttonId = tab.Id,
                text = Term(tab.Term),
                selected = tab.Id == defaultTab,
                analyticsEvent = "tap_profile",
                analyticsId = tab.Report,
                widgets = _profileTabContent.GetValueOrDefault(tab.Id)?.Invoke(user) ?? [],
            }),
        ],
    };
}
