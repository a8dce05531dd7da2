namespace Quillmoor.Rewards.Badges;

public sealed record AchievementActiveListWidgetOptions : WidgetItemOptions;

/// <summary>The badges that the player can earn next, and how far he is with them.</summary>
public sealed class AchievementActiveListWidgetCtrl : WidgetItemCtrl<AchievementActiveListWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;

    protected override void _SetOptions(AchievementActiveListWidgetOptions options)
    {
        BadgeFamily[] families = [.. BadgeFamily.Of(User.instance).Where(family => family.Next is not null)];
        IsVisible = families.Length > 0;
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.achievement.AchievementWindowGroupItem, itemsList = families });
    }
}
