using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Badges;

public sealed record AchievementProfleListWidgetOptions : WidgetItemOptions
{
    public UserBase user { get; init; } = User.instance;
}

/// <summary>The badges that a player has earned, a row for each family.</summary>
public sealed class AchievementProfleListWidgetCtrl : WidgetItemCtrl<AchievementProfleListWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly EmptyPlace _label = null!;

    protected override void _SetOptions(AchievementProfleListWidgetOptions options)
    {
        _label.IsVisible = false;
        Follow(options.user.Changed, _Render);
        if (options.user.userId == User.instance.userId) _Render();
        else UserStore.instance.GetOrFetchProfileData(options.user.userId, _Render);
    }

    void _Render()
    {
        if (IsDestroyed) return;
        BadgeFamily[] families = [.. BadgeFamily.Of(Options!.user).Where(family => family.Earned.Count > 0)];
        _label.IsVisible = families.Length == 0;
        _list.RenderItems(new DataListOptions { componentTemplate = R.data.profile.AchievementGroupItem, itemsList = families });
    }
}

/// <summary>The steps of a family that a player has reached, and what comes next for the viewer himself.</summary>
public sealed class AchievementProfileGroupCtrl : DataListItemCtrl<BadgeFamily>
{
    [Part] readonly TextBlock _name = null!;
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly TextBlock _next = null!;

    protected override void _SetOptions(BadgeFamily family)
    {
        _name.Text = LocalizationHandler.GetLocaleDynaConf(family.Item, "n");
        var nextName = family.Next is { } next ? LocalizationHandler.GetLocaleDynaConf(next, "n") : null;
        _next.Text = nextName is null ? "" : $"{Term("profile_panel/next_profile_achieve")} {nextName}";
        _list.RenderItems(new DataListOptions
        {
            componentTemplate = R.data.profile.AchievementItem,
            itemsList = [.. family.Earned.Select((badge, index) => new EarnedBadge(badge, family.Symbol, index + 1))],
        });
    }
}

/// <param name="Item">The badge in the catalogue.</param>
/// <param name="Symbol">What its medal shows.</param>
/// <param name="Step">Its place in the family, from 1.</param>
public sealed record EarnedBadge(Items.ItemConf Item, Symbol Symbol, int Step);

/// <summary>A badge that was earned.</summary>
public sealed class AchievementProfileGroupItemCtrl : DataListItemCtrl<EarnedBadge>
{
    [Part] readonly MedalArt _thumb = null!;
    [Part] readonly TextBlock _name = null!;

    protected override void _SetOptions(EarnedBadge badge)
    {
        (_thumb.Symbol, _thumb.Step) = (badge.Symbol, badge.Step);
        _name.Text = LocalizationHandler.GetLocaleDynaConf(badge.Item, "n");
    }
}
