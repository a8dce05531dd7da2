using Quillmoor.Art;

namespace Quillmoor.Guidance.Notices;

/// <param name="handInfo">"h" names the hand, "crds" has its cards.</param>
public sealed record SlideInPanelItemBestHandOptions(JsonObject handInfo) : SlideInPanelItemOptions;

/// <summary>The player has never had a better hand.</summary>
public sealed class SlideInPanelItemBestHandCtrl : SlideInPanelItemCtrl<SlideInPanelItemBestHandOptions>
{
    [Part] readonly CardRowArt _cards = null!;

    protected override void _SetOptions(SlideInPanelItemBestHandOptions options)
    {
        var hand = options.handInfo;
        if (Items.instance.GetItem((int)hand.Long("h", -1)) is not { } kind) return;
        var cards = hand["crds"]?.DeepClone() as JsonArray ?? [];
        Util.SortCards(cards, kind.itemId);
        Number!.Text = LocalizationHandler.GetLocaleDynaConf(kind, "n");
        _cards.Cards = string.Join(' ', cards.Select(card => CardArt.NameOf((int)(JsonFields.ToLong(card) ?? 0))));
    }
}

public sealed record SlideInPanelItemBiggestWinOptions(long chipsGained) : SlideInPanelItemOptions;

/// <summary>The player has never won more at once.</summary>
public sealed class SlideInPanelItemBiggestWinCtrl : SlideInPanelItemCtrl<SlideInPanelItemBiggestWinOptions>
{
    protected override void _SetOptions(SlideInPanelItemBiggestWinOptions options) =>
        Number!.Text = Util.FormatChips(options.chipsGained);
}

/// <param name="newLevel">The level that the player has reached.</param>
public sealed record SlideInPanelItemLevelUpOptions(long newLevel) : SlideInPanelItemOptions;

/// <summary>A new level, with what it brings. In the lobby the reward flies to the purse.</summary>
public sealed class SlideInPanelItemLevelUpCtrl : SlideInPanelItemCtrl<SlideInPanelItemLevelUpOptions>
{
    const double SecondsBeforeReward = 1;

    [Part] readonly Avatar _player = null!;

    protected override void _SetOptions(SlideInPanelItemLevelUpOptions options)
    {
        _player.ShowPlayer(User.instance);
        (_player.Level, _player.Progress) = ($"{options.newLevel}", 1);
        Number!.Text = Term("lobby/user_level", ("userLevel", options.newLevel));
        var reward = User.RewardOfLevel(options.newLevel);
        Message!.IsVisible = reward.Count > 0;
        RichText.Show(Message, Term("notifications/level_up_message", ("0", Util.SerializeRewards(reward, formatNumber: true))));
        if (reward.Count > 0) Run(async () =>
        {
            await Wait(SecondsBeforeReward);
            var title = Term("notifications/level_up_bonus_title", ("0", options.newLevel));
            UIController.ShowStatsCollectWindow(new StatsCollectReward(title, null, reward), showWhileInPokerRoom: false);
        });
    }
}

/// <param name="unlockedTableName">As the player reads it.</param>
/// <param name="felt">The colour of its cloth; none for the usual one.</param>
public sealed record SlideInPanelItemTableUnLockOptions(string unlockedTableName, string? felt = null) : SlideInPanelItemOptions;

/// <summary>Another table is open to the player.</summary>
public sealed class SlideInPanelItemTableUnLockCtrl : SlideInPanelItemCtrl<SlideInPanelItemTableUnLockOptions>
{
    [Part] readonly TableArt _table = null!;

    protected override void _SetOptions(SlideInPanelItemTableUnLockOptions options)
    {
        Message!.Text = Term("notifications/table_unlocked_message", ("0", options.unlockedTableName));
        if (Avalonia.Media.Color.TryParse(options.felt, out var felt)) _table.Felt = felt;
    }
}

/// <param name="message">What the player has won; may hold markup.</param>
/// <param name="rank">His place.</param>
public sealed record SlideInPanelItemShowdownRewardOptions(string message, long rank = 0) : SlideInPanelItemOptions;

/// <summary>The player has won something in a showdown.</summary>
public sealed class SlideInPanelItemShowdownRewardCtrl : SlideInPanelItemCtrl<SlideInPanelItemShowdownRewardOptions>
{
    const int LastCup = 3;

    [Part] readonly TrophyArt _trophy = null!;

    protected override void _SetOptions(SlideInPanelItemShowdownRewardOptions options)
    {
        _trophy.Place = options.rank is > 0 and <= LastCup ? (int)options.rank : 0;
        RichText.Show(Message!, options.message);
    }
}
