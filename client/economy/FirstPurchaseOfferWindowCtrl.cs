using Avalonia.Controls;

namespace Quillmoor.Economy;

public sealed record FirstPurchaseOfferWindowOptions : ClosableWindowOptions;

/// <summary>Tells what comes on top of the first purchase, and leads to the market.</summary>
public sealed class FirstPurchaseOfferWindowCtrl : ClosableWindowCtrl<FirstPurchaseOfferWindowOptions>
{
    const string LastShownKey = "_fpo_lst";
    const long SecondsBetween = 3 * 86_400, LeastLevel = 3;

    [Part] readonly TextBlock _extra = null!;
    [Part] readonly Amount _tokens = null!;
    [Part] readonly Button _buyNowButton = null!;

    /// <summary>The extra tokens that the player gets with whatever he buys first; 0 when there are none for him.</summary>
    public static long Tokens => Util.IsPlatformStorePurchasable() && User.instance.stats.purchaseCount == 0
        ? Items.instance.GetGameConfig("FPOFR", 0)
        : 0;

    /// <summary>Opens by itself every few days, for players who know the game a little.</summary>
    public static void OfferNowAndThen()
    {
        if (User.instance.stats.level < LeastLevel || Tokens <= 0) return;
        if (User.Now < LocalStore.instance.GetUserData(LastShownKey, 0) + SecondsBetween) return;
        LocalStore.instance.SetUserData(LastShownKey, (long)User.Now, deferredCommit: true);
        UIController.ShowFirstPurchaseOfferWindow();
    }

    protected override Control? FirstFocus => _buyNowButton;

    public void OnClickBuyNowButton() => UIController.ShowMarketWindow("purchase", noQueue: true, Close);

    protected override void OnCreated()
    {
        base.OnCreated();
        _buyNowButton.Click += (_, _) => OnClickBuyNowButton();
    }

    protected override void _SetOptions(FirstPurchaseOfferWindowOptions options) =>
        (_extra.Text, _tokens.Text) = ($"+{Tokens:N0}", $"{Tokens:N0}");
}
