namespace Quillmoor.Economy;

/// <summary>Gains that the player may take: which are open to him now, and how he takes them.</summary>
public static class Offers
{
    static long Now => (long)User.Now;

    public static bool IsOfferActive(string offerName) => IsOfferActive(Items.instance.GetItemByName(offerName));

    /// <summary>Whether the player may take an offer now. The time that belongs to it is in <see cref="User.offers"/>.</summary>
    public static bool IsOfferActive(Items.ItemConf? offer)
    {
        if (offer is null) return false;
        var settings = offer.data["C"];
        return _IsInTime(offer, settings)
            && (settings.WholeNumber("mxcc", 0) <= 0 || GetOfferCountRemaining(offer) > 0)
            && (offer.name != "WELCOME_BACK_BONUS" || User.instance.info.welcomeBackBonusStatus == 1)
            && _Allows(settings.Text("plt"), _Platform)
            && (string.IsNullOrEmpty(settings.Text("nplt")) || !_Allows(settings.Text("nplt"), _Platform))
            && _Allows(settings.Text("cc"), User.instance.info.countryCodeReal);
    }

    /// <summary>How often the player may still take an offer.</summary>
    public static long GetOfferCountRemaining(Items.ItemConf offer) => offer.data["C"].WholeNumber("mxcc", 0) - _Stored(offer, 0);

    /// <summary>True when the offer names the player's country. One that names none is for nobody here.</summary>
    public static bool IsCountryCodeAvailable(Items.ItemConf? offer) =>
        offer?.data["C"].Text("cc") is { Length: > 0 } countries && _Allows(countries, User.instance.info.countryCodeReal);

    /// <summary>Asks the server for an offer. The callback gets the reply, whatever it says; null when the player gave up after an error.</summary>
    public static void Claim(int offerId, Action<JsonObject?>? callback) =>
        IO.Api("offers/claim", new() { ["ofid"] = $"{offerId}" }, reply => callback?.Invoke(reply.json), new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });

    /// <summary>The dealer welcomes a newcomer with a gift. Calls back when it has been taken, or at once when there is none.</summary>
    /// <param name="callback">Gets true when the player has been given something.</param>
    public static void ShowWelcomeBonus(Action<bool> callback)
    {
        if (Items.instance.GetItemByName("WELCOME_BONUS") is not { } offer || !IsOfferActive(offer))
        {
            callback(false);
            return;
        }
        var welcome = LocalizationHandler.GetLocaleWithParams("tutorial/intro/welcome_offer", new Dictionary<string, string?>
        {
            ["user.name"] = RichText.Escape(User.instance.info.name),
            ["welcomeOfferValue"] = Util.SerializeRewards(offer.data["OC"]?["dbup"] as JsonObject),
        });
        UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions
        {
            buttonClickCallback = _Once(offer, (window, reply) =>
            {
                SoundController.instance.Play("chips_collect");
                window.Close();
                callback(Util.GetStr(reply, ["status"]) == IOResponse.ApiStatus.Success);
            }),
        }, new DealerMessagePanelOptions { message = welcome, buttonText = LocalizationHandler.GetLocaleByKey("common/collect") }, "tutorial");
    }

    /// <summary>Helps a player who has no chips left, once in a while.</summary>
    public static void CheckForOutOfCoins() => _ShowIfActive("OUT_OF_COINS");

    /// <summary>Comforts a new player after his first lost hand.</summary>
    public static void CheckForLoseFirstHand() => _ShowIfActive("LOSE_FIRST_HAND");

    /// <summary>The dealer offers something.</summary>
    /// <param name="offerName">The offer's name in the catalogue.</param>
    /// <param name="callback">Called when the offer was taken and the reward has been seen.</param>
    /// <param name="showCloseButton">Whether the player may refuse.</param>
    /// <param name="showStatsCollectWhileInPokerRoom">False shows the reward only when the table has been left.</param>
    public static void ShowOfferWindow(string offerName, Action? callback, bool showCloseButton, bool showStatsCollectWhileInPokerRoom)
    {
        if (Items.instance.GetItemByName(offerName) is not { } offer) return;
        var name = LocalizationHandler.GetLocaleDynaConf(offer, "n");
        UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions
        {
            characterPosition = "full_height_cards",
            showCloseButton = showCloseButton,
            buttonClickCallback = _Once(offer, (window, reply) =>
            {
                window.Close();
                if (reply?["_ofcl"]?["dbup"] is JsonObject gain) UIController.ShowStatsCollectWindow(new StatsCollectReward(name, null, gain), callback, showStatsCollectWhileInPokerRoom);
                else callback?.Invoke();
            }),
        }, new DealerMessagePanelOptions
        {
            message = $"<size=30><b>{name}</b></size>\n{LocalizationHandler.GetLocaleDynaConf(offer, "d")}",
            buttonText = LocalizationHandler.GetLocaleByKey("common/collect"),
        }, "window");
    }

    /// <summary>Claims an offer at the first click; more of them change nothing.</summary>
    static Action<ClosableWindowCtrl> _Once(Items.ItemConf offer, Action<ClosableWindowCtrl, JsonObject?> callback)
    {
        var isClaimed = false;
        return window =>
        {
            if (isClaimed) return;
            isClaimed = true;
            Claim(offer.itemId, reply => callback(window, reply));
        };
    }

    static void _ShowIfActive(string offerName)
    {
        if (IsOfferActive(offerName)) ShowOfferWindow(offerName, null, showCloseButton: false, showStatsCollectWhileInPokerRoom: true);
    }

    static string _Platform => __Config.platform == "web" && __Config.IS_FB_INSTANT ? "fbinstant" : __Config.platform;

    static long _Stored(Items.ItemConf offer, long def) => User.instance.offers.GetValue(offer.itemId, def);

    static bool _IsInTime(Items.ItemConf offer, JsonNode? settings)
    {
        var (pause, duration, end) = (settings.Text("rgi"), settings.Text("td"), settings.Text("vt"));
        if (pause is not null && offer.name != "VIDEO_REWARD" && Now < _Stored(offer, 0) + CatalogueFields.ToNumber(pause, 0)) return false;
        if (duration is not null && (_Stored(offer, 1) == 1 || _Stored(offer, 1) + CatalogueFields.ToNumber(duration, 0) < Now)) return false;
        if (pause is null && duration is null && _Stored(offer, 0) != 0) return false;
        return end is null || CatalogueFields.ToNumber(end, 0) >= Now;
    }

    /// <summary>A list without entries allows everything.</summary>
    static bool _Allows(string? list, string entry) => string.IsNullOrEmpty(list) || list.Split(',').Contains(entry);
}
