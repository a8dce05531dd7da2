/*
 * Keeps a list of open promotions beside the details of the picked one. _Render reads the
 * catalogue list through Promotion.FindIn, at the start and after each change of stats, offers or
 * info, and _Pick fills the details. A press on a tile comes back through Open, which either runs
 * the action from FindWindow or picks the promotion. Picked is the shared state: the tiles read it
 * to know whether they are checked.
 */
namespace Quillmoor.Economy.Promotions;

public sealed record MarketPromosWidgetOptions : WidgetItemOptions;

/// <summary>Rewards for other things than money. Beside them stands how to get the one that is picked.</summary>
public sealed class MarketPromosWidgetCtrl : WidgetItemCtrl<MarketPromosWidgetOptions>
{
    [Part] readonly DataListCtrl _list = null!;
    [Part] readonly MetroWidgetContainerCtrl _details = null!;

    IReadOnlyList<Promotion> _promotions = [];

    /// <summary>What is explained beside the list.</summary>
    public Promotion? Picked { get; private set; }

    /// <summary>Leads to a promotion: to its window, or to its explanation here.</summary>
    public void Open(Promotion promotion)
    {
        if (FindWindow(promotion) is { } open) open();
        else _Pick(promotion);
        // Tiles are refreshed on both paths: a pressed toggle has flipped itself, and opening a
        // window leaves Picked as it was.
        foreach (var tile in _list.GetInstances()) tile.Refresh();
    }

    protected override void _SetOptions(MarketPromosWidgetOptions options)
    {
        _Render();
        Follow(User.instance.StatsChanged, _Render);
        Follow(User.instance.OffersChanged, _Render);
        Follow(User.instance.InfoChanged, _Render);
    }

    /// <summary>Opens the window in which the player finds a promotion; null for one that is explained beside the list.</summary>
    internal static Action? FindWindow(Promotion promotion) => promotion.Offer.name switch
    {
        _ when promotion.IsForLogin => () => UIController.ShowAddLoginPupupWindow(noQueue: true),
        "RATE_GAME_WEB" or "RATE_GAME_ANDROID" or "RATE_GAME_IOS" or "RATE_FEEDBACK" => () =>
        {
            Analytics.TrackFeedbackAnalytics("market_window_button_click");
            UIController.ShowRatingFeedbackWindow(noQueue: true);
        },
        "REFER_FRIEND" => () => UIController.ShowFriendInviteOfferWindow(noQueue: true),
        "VIDEO_REWARD" or "VIDEO_REWARD_REGAIN" => () => // its button says "Open"
            UIController.ShowVideoRewardWindow(noQueue: true, closeAfterOne: false, showFirstVideoAutomatically: false),
        _ when promotion.HasWindow => () =>
        {
            // Tried after the named cases, so REFER_FRIEND would keep its own window even if its
            // group were APP_PROMO.
            Analytics.TrackAppPromoAnalytics("open_window", promotion.Offer.name);
            UIController.ShowAppPromoPupupWindow(promotion.Offer, noQueue: true);
        },
        _ => null,
    };

    void _Render()
    {
        var promotions = Promotion.FindIn("PROMO_OFFERS_NEW_V1");
        // Promotions are records and compare by their Offer, so an event that changes nothing here
        // doesn't rebuild the list.
        if (promotions.SequenceEqual(_promotions)) return;
        _promotions = promotions;
        // The pick survives as long as its promotion is still listed; otherwise the first takes
        // its place, or null for an empty list. It is settled before RenderItems because the tiles
        // compare themselves with Picked.
        if (Picked is null || !promotions.Contains(Picked)) _Pick(promotions.FirstOrDefault());
        _list.RenderItems(new DataListOptions { itemsList = [.. promotions], componentTemplate = R.data.marketV1.MarketPromoItem });
    }

    void _Pick(Promotion? promotion)
    {
        Picked = promotion;
        _details.SetOptions(promotion switch
        {
            null => new MetroWidgetContainerOptions(),
            { Offer.name: Promotion.Code } => new MetroWidgetContainerOptions
            {
                widget = R.data.marketV1.PromoCodeWidget, options = new PromoCodeWidgetOptions(),
            },
            _ => new MetroWidgetContainerOptions
            {
                widget = R.data.marketV1.MarketPromoItemWidget, options = new MarketPromoItemWidgetOptions(promotion),
            },
        });
    }
}
