using Avalonia.Controls;
using Quillmoor.Art;

namespace Quillmoor.Rewards.Badges;

public sealed record AchievementWindowOptions : ClosableWindowOptions;

/// <summary>All badges of the player with the next step of each, and above them the reward that waits.</summary>
public sealed class AchievementWindowCtrl : ClosableWindowCtrl<AchievementWindowOptions>
{
    const string Feed = "quest_rewards";

    [Part] readonly TextBlock _earned = null!;
    [Part] readonly Panel _list = null!;
    [Part] readonly Control _collectFeedContainer = null!;
    [Part] readonly MedalArt _rewardMedal = null!;
    [Part] readonly TextBlock _rewardName = null!;
    [Part] readonly Amount _reward = null!;
    [Part] readonly Button _collectButton = null!;

    readonly Queue<JsonObject> _waiting = [];

    public static AchievementWindowCtrl? instance => Shown<AchievementWindowCtrl>();

    protected override void OnCreated()
    {
        base.OnCreated();
        _collectButton.Click += (_, _) => Run(_Collect);
    }

    protected override void _SetOptions(AchievementWindowOptions options)
    {
        var families = BadgeFamily.Of(User.instance);
        _earned.Text = Term("profile_panel/badges_earned", ("count", families.Sum(family => family.Earned.Count)));
        Util.DestroyChildren(_list);
        foreach (var family in families)
            Util.CreateInstance(R.data.achievement.AchievementWindowGroupItem, _list).SetOptions(new DataListItemOptions { item = family });
        Run(_FetchRewards);
    }

    async Task _FetchRewards()
    {
        var reply = await this.Ask("feed/get_feeds", new() { ["type"] = Feed, ["touid"] = User.instance.userId });
        _waiting.Clear();
        foreach (var entry in (reply?[Feed] as JsonArray ?? []).OfType<JsonObject>().Where(entry => !entry.ContainsKey("_c"))) _waiting.Enqueue(entry);
        _ShowNextReward();
    }

    void _ShowNextReward()
    {
        _collectFeedContainer.IsVisible = _waiting.TryPeek(out var entry);
        if (entry?["n"] is not JsonObject news || Items.instance.GetItem(news.Int("iid", 0)) is not { } badge) return;
        (_rewardMedal.Symbol, _rewardMedal.Step) = BadgeFamily.MedalOf(badge);
        _rewardName.Text = LocalizationHandler.GetLocaleDynaConf(badge, "n");
        _reward.Text = $"{(news["dbup"] as JsonObject)?.Long("c", 0):N0}";
        _collectButton.IsEnabled = true;
    }

    async Task _Collect()
    {
        if (!_waiting.TryPeek(out var entry)) return;
        _collectButton.IsEnabled = false;
        var reply = await this.Ask("feed/collect_reward", new() { ["type"] = Feed, ["k"] = JsonFields.ToText(entry["k"]) });
        if (reply?["_fdrw"]?["dbup"] is JsonObject gain)
        {
            _waiting.Dequeue();
            UIController.ShowStatsCollectWindow(new StatsCollectReward(_rewardName.Text ?? "", null, gain));
        }
        _ShowNextReward();
    }
}

/// <summary>A family of badges: the medal so far, and the way to the next one.</summary>
public sealed class AchievementWindowGroupItemCtrl : DataListItemCtrl<BadgeFamily>
{
    [Part] readonly MedalArt _medal = null!;
    [Part] readonly TextBlock _title = null!;
    [Part] readonly TextBlock _next = null!;
    [Part] readonly Amount _reward = null!;
    [Part] readonly ProgressBar _progress = null!;

    protected override void _SetOptions(BadgeFamily family)
    {
        (_medal.Symbol, _medal.Step) = (family.Symbol, family.Earned.Count);
        _title.Text = LocalizationHandler.GetLocaleDynaConf(family.Item, "n");
        _reward.IsVisible = _progress.IsVisible = family.Next is not null;
        _next.Text = Term("profile_panel/all_steps_earned");
        if (family.Next is not { } next) return;
        var (count, target) = (BadgeFamily.CountOf(next), BadgeFamily.TargetOf(next));
        _next.Text = $"{Util.FormatNumber(count)} / {Util.FormatNumber(target)}";
        _reward.Text = $"{BadgeFamily.RewardOf(next).Long("c", 0):N0}";
        (_progress.Maximum, _progress.Value) = (target, count);
    }
}
