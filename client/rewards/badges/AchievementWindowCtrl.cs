/*
 * Lists the player's badge families with the progress of each, next to a feed of uncollected badge
 * rewards. The window draws the families once and again on every change of the player's stats,
 * while the feed is set up once and listens for its own news. Each row gets its family as a list
 * item and works out count, target and reward through BadgeFamily.
 */
using Avalonia.Controls;
using Quillmoor.Art;
using Quillmoor.Social;

namespace Quillmoor.Rewards.Badges;

public sealed record AchievementWindowOptions : ClosableWindowOptions;

/// <summary>All badges of the player with the next step of each, and above them the reward that waits.</summary>
public sealed class AchievementWindowCtrl : ClosableWindowCtrl<AchievementWindowOptions>
{
    [Part] readonly TextBlock _earned = null!;
    [Part] readonly Panel _list = null!;
    [Part] readonly FeedListWidgetCtrl _rewards = null!;

    public static AchievementWindowCtrl? instance => Shown<AchievementWindowCtrl>();

    protected override void _SetOptions(AchievementWindowOptions options)
    {
        _ShowFamilies();
        // Ties the rows to the stats, so progress made while the window is open shows up.
        Follow(User.instance.StatsChanged, _ShowFamilies);
        _rewards.SetOptions(new FeedListWidgetOptions
        {
            feedType = FeedTypes.AchievementRewards,
            feedID = User.instance.userId,
            feedItemTemplate = R.data.feed.FeedCollectItemBadge,
            socketListen = true,
            hideCollected = true,
            showNewestOnly = true,
            emptyText = "",
        });
    }

    void _ShowFamilies()
    {
        var families = BadgeFamily.Of(User.instance);
        // Adds up the steps earned in all families: 2, 0 and 3 give 5.
        _earned.Text = Term("profile_panel/badges_earned", ("count", families.Sum(family => family.Earned.Count)));
        // The rows are rebuilt from nothing; without this, each change of stats would add a second
        // set below the first.
        Util.DestroyChildren(_list);
        foreach (var family in families)
            Util.CreateInstance(R.data.achievement.AchievementWindowGroupItem, _list).SetOptions(new DataListItemOptions { item = family });
    }
}

/// <summary>A family of badges: the medal so far, and the way to the next one.</summary>
public sealed class AchievementWindowGroupItemCtrl : DataListItemCtrl<BadgeFamily>
{
    [Part] readonly MedalArt _medal = null!;
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _next = null!;
    [Part] readonly Gain _reward = null!;
    [Part] readonly TextBlock _progression = null!;
    [Part] readonly ProgressBar _progress = null!;

    protected override void _SetOptions(BadgeFamily family)
    {
        (_medal.Symbol, _medal.Step) = (family.Symbol, family.Earned.Count);
        _title.Text = LocalizationHandler.GetLocaleDynaConf(family.Item, "n");
        // A family with no next step has nothing to count towards, so the reward and both progress
        // displays are hidden.
        _reward.IsVisible = _progression.IsVisible = _progress.IsVisible = family.Next is not null;
        // Stands for a completed family; the text is replaced below when there is a next badge.
        _next.Text = Term("profile_panel/all_steps_earned");
        if (family.Next is not { } next) return;
        var (count, target) = (BadgeFamily.CountOf(next), BadgeFamily.TargetOf(next));
        _next.Text = $"{Term("profile_panel/next_profile_achieve")} {LocalizationHandler.GetLocaleDynaConf(next, "n")}";
        _reward.Show(BadgeFamily.RewardOf(next));
        // The factor 100.0 makes the division a floating-point one, so N0 can round: 2 of 3 gives
        // 66.67, shown as 67%.
        _progression.Text = $"{BadgeFamily.Write(next, count)} / {BadgeFamily.Write(next, target)} ({100.0 * count / target:N0}%)";
        (_progress.Maximum, _progress.Value) = (target, count);
    }
}
