using Quillmoor.Economy.Market;
using Quillmoor.Guidance.Ratings;

namespace Quillmoor.Economy.Payments;

/// <summary>
/// Buys packs for real money by the way that this platform has, and shows what they brought. The server credits them
/// when it has checked the receipt; nothing is credited here.
/// </summary>
public sealed class PurchaseHandler
{
    const int ShownOfReceipt = 100;

    public PurchaseHandler()
    {
        instance = this;
        Analytics.GetActiveSaleName = () => Offers.GetActiveSale() is { } sale ? LocalizationHandler.GetLocaleDynaConf(sale, "n") : null;
    }

    public static PurchaseHandler? instance { get; private set; }

    /// <summary>None where nothing is sold for real money, and before the player is known.</summary>
    public IPurchaseHandler? purchaseHandler { get; private set; }

    /// <summary>The player is known: from now on he can buy.</summary>
    public void Init()
    {
        if (__Config.platform == "web" && __Config.IS_FB_INSTANT && PlatformServices.Page is not null)
        {
            PlatformServices.Payments ??= new InstantPayments();
            PlatformServices.Videos ??= new Videos.InstantVideos();
        }
        purchaseHandler = (PlatformServices.Store, PlatformServices.Payments) switch
        {
            (_, { } payments) when __Config.platform == "web" => __Config.IS_FB_INSTANT
                ? new PurchaseHandlerFacebookInstant(payments)
                : new PurchaseHandlerFacebook(payments),
            ({ } store, _) => new PurchaseHandlerMobileStore(store),
            _ => null,
        };
        purchaseHandler?.Init();
    }

    /// <param name="item">The pack.</param>
    /// <param name="callback">Called once; true when the purchase has been credited, and its gain is being shown.</param>
    public void PurchaseItem(Items.ItemConf item, Action<bool>? callback)
    {
        if (purchaseHandler is not { } handler)
        {
            UIController.Alert(Term("common/sorry"), Term("alert/purchases_not_available_platform"));
            callback?.Invoke(false);
            return;
        }
        handler.PurchaseItem(item, isBought => callback?.Invoke(isBought));
    }

    public void SetUpdateStatusCallback(Action<string?>? callback) => purchaseHandler?.SetUpdateStatusCallback(callback);

    public string GetLocalizedPrice(Items.ItemConf itemConf) => purchaseHandler?.GetLocalizedPrice(itemConf) ?? _Dollars(itemConf, 1);

    public string GetLocalizedPrice(Items.ItemConf itemConf, long multiplier) =>
        purchaseHandler?.GetLocalizedPrice(itemConf, multiplier) ?? _Dollars(itemConf, multiplier);

    public string GetLastPurchaseError() => purchaseHandler?.GetLastPurchaseError() ?? "";

    /// <summary>What the player has of all that a pack can bring.</summary>
    internal static long[] Balances => [.. Currency.All.Select(User.instance.stats.GetStatsByName)];

    public static Items.ItemConf? getPurchaseItemFromProductId(string productId) => Items.instance.GetInAppPurchaseItem(productId);

    /// <summary>Developers may hold a receipt back, to see it brought to the server by the next start.</summary>
    internal static async Task<bool> MayVerify(JsonObject receipt)
    {
        if (!__Config.IS_DEV_BUILD) return true;
        var text = receipt.ToJsonString();
        var shown = RichText.Escape(text[..Math.Min(text.Length, ShownOfReceipt)]);
        return await UIController.Confirm(Term("confirm/verify_purchase_receipt"), shown, Term("confirm/yes_continue_text"));
    }

    /// <summary>Shows what a purchase has brought.</summary>
    /// <param name="itemConf">The pack; none when the catalogue has it no more.</param>
    /// <param name="reply">
    /// May say in "_ofcl" what that is: "dbup", and "bonus" for what the day has added to a piggy bank. Else it is what he has more now.
    /// </param>
    /// <param name="before">His <see cref="Balances"/> before the server was asked.</param>
    public void OnPurchaseSuccess(Items.ItemConf? itemConf, JsonObject? reply, long[] before)
    {
        var gain = reply?["_ofcl"];
        var told = gain?["dbup"] as JsonObject;
        var reward = told ?? _GainSince(before);
        var rest = (JsonObject)reward.DeepClone(); // a first purchase brings tokens, too
        if (itemConf?.name == "PACK_1_PIGGY_BANK")
        {
            var (saved, bonus) = (reward.Long("c", 0), gain?["bonus"].Long("c", 0) ?? 0);
            if (told is null) // his balance has both in one
            {
                var both = saved;
                saved = (long)(both / PiggyBankStatsWindowCtrl.GetRewardMultiplierAsNumber());
                bonus = both - saved;
            }
            rest.Remove("c"); // the chips of a piggy bank have a window of their own
            UIController.ShowPiggyBankRewardPopUpWindow(noQueue: false, saved, bonus, ShowRest);
        }
        else ShowRest();
        Analytics.TrackPurchaseSteps("apiSuccess");
        RatingOffer.OfferAfterPurchase();
        if (itemConf is null) return;
        var (currency, amount) = reward.LastOrDefault();
        var balance = currency is null ? 0 : User.instance.stats.GetStatsByName(currency) - (JsonFields.ToLong(amount) ?? 0);
        Analytics.TrackInAppPurchase(itemConf, currency ?? "", balance);

        void ShowRest()
        {
            var shown = new StatsCollectReward(_TitleOf(itemConf), null, rest);
            if (rest.Count > 0) UIController.ShowStatsCollectWindow(shown, TellOfVideos);
            else TellOfVideos();
        }

        void TellOfVideos()
        {
            if (itemConf?.As(TokenPack.Read).IsFreeOfVideos != true) return;
            var time = Util.TimeLeft(User.instance.info.noAdSubscriptionValidTillTime);
            UIController.Alert(Term("market/no_ads_title"), Term("market/no_ads_bought", ("time", time)));
        }
    }

    static JsonObject _GainSince(long[] before)
    {
        var gain = new JsonObject();
        foreach (var (currency, had, has) in Currency.All.Zip(before, Balances))
            if (has > had) gain[currency] = has - had;
        return gain;
    }

    static string _TitleOf(Items.ItemConf? item) =>
        item?.name == "PACK_0_POINTS_REW" ? LocalizationHandler.GetLocaleDynaConf(item, "n") : Term("market/stats_rewrad_inapp_title");

    static string _Dollars(Items.ItemConf item, long multiplier) =>
        $"${item.As(TokenPack.Read).Dollars * multiplier:N0}";
}
