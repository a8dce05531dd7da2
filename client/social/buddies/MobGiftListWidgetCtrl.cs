/*
 * Shows the gifts from buddies together with the bonus that the player's league adds to them. The
 * list is left to FeedListWidgetCtrl, set up here for the gift feed of the signed-in user, while
 * _ShowBoost fills or hides the bonus panel. The league is read when options are set; nothing here
 * follows its later changes.
 */
using Avalonia.Controls;

namespace Quillmoor.Social.Buddies;

public sealed record MobGiftListWidgetOptions : WidgetItemOptions;

/// <summary>What buddies have sent; what the player has collected stays and is marked.</summary>
public sealed class MobGiftListWidgetCtrl : WidgetItemCtrl<MobGiftListWidgetOptions>
{
    [Part] readonly FeedListWidgetCtrl _gifts = null!;
    [Part] readonly Control _boostPanel = null!;
    [Part] readonly ImageItemCtrl _boostThumb = null!;
    [Part] readonly TextBlock _boostTitle = null!;

    protected override void _SetOptions(MobGiftListWidgetOptions options)
    {
        _ShowBoost(User.instance.info.tournamentLeagueItemConf);
        _gifts.SetOptions(new FeedListWidgetOptions
        {
            feedType = FeedTypes.MobGifts,
            feedID = User.instance.userId,
            feedItemTemplate = R.data.feed.FeedCollectItemProfile,
            socketListen = true,
            showCollectAll = true,
            collectAllRewardName = Term("buddy/gifts_title"),
            emptyText = Term("buddy/no_gifts"),
        });
    }

    /// <summary>A good league makes gifts larger.</summary>
    void _ShowBoost(Items.ItemConf? league)
    {
        // No league, or a league without this setting, gives 0 and hides the panel; a 5 shows it
        // with 5 in the text.
        var percent = league?.Settings.Long("bp_mg", 0) ?? 0;
        _boostPanel.IsVisible = percent > 0;
        // Past this line league can't be null, as a null league gives 0. The league! below rests
        // on that.
        if (percent == 0) return;
        _boostThumb.SetUrl(Util.GetThumbUrl(league!, "th_l"));
        _boostTitle.Text = Term("buddy/you_get_bonus", ("0", percent), ("1", LocalizationHandler.GetLocaleDynaConf(league!, "n")));
    }
}
