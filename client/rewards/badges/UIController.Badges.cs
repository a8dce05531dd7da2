/*
 * Opens the window with the player's badges and chooses the badge widgets for a profile.
 */
using Quillmoor.Rewards.Badges;

namespace Quillmoor.Scene;

partial class UIController
{
    /// <summary>The player's badges.</summary>
    public static void ShowAchievementWindowNew()
    {
        // The new window goes to the other overlay manager, so the active one is closed here by
        // hand.
        MetroOverlayManager.instance.CloseActiveWindow();
        SceneTopOverlayManager.instance.ShowWindow(R.data.achievement.AchievementWindow, new AchievementWindowOptions
        {
            windowId = "Achievements", title = Term("profile_panel/badges_title"), closableOnExitButton = true,
        });
    }

    /// <summary>The badges on a player's profile; on his own he sees what comes next, too.</summary>
    public static IReadOnlyList<ClosableWindowOptionsWidget> BadgesOf(UserBase user)
    {
        List<ClosableWindowOptionsWidget> badges =
            [new(R.data.profile.AchievementsListWidget, new AchievementProfleListWidgetOptions { user = user })];
        // Ids are compared, so that a second object for the same player counts as his own, too.
        if (user.userId == User.instance.userId)
            badges.Add(new(R.data.achievement.AchievementActiveListWidget, new AchievementActiveListWidgetOptions()));
        return badges;
    }
}
