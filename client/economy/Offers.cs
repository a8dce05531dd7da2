using Quillmoor.Session.SigningIn;
using Quillmoor.Table;

namespace Quillmoor.Economy;

/// <summary>Gains that the player may take: which are open to him now, and how he takes them.</summary>
public static partial class Offers
{
    const long FewChips = 100;

    static OfferTaker _Taker => new(
        (long)User.Now, _Platform, User.instance.info.countryCodeReal,
        IsBack: User.instance.info.welcomeBackBonusStatus == 1, __Config.IS_GPG_DESKTOP);

    public static bool IsOfferActive(string offerName) => IsOfferActive(Items.instance.GetItemByName(offerName));

    /// <summary>Whether the player may take an offer now. The time that belongs to it is in <see cref="User.offers"/>.</summary>
    public static bool IsOfferActive(Items.ItemConf? offer) => offer?.As(OfferTerms.Read).IsOpen(Stored(offer), _Taker) == true;

    /// <summary>Whether enough time has passed since the player has answered an offer that only this device remembers.</summary>
    public static bool IsOfferLocalActive(Items.ItemConf offer)
    {
        var settings = offer.Settings;
        if (settings.Text("rgi") is null) return true;
        var lastAnswer = CatalogueFields.ToNumber(LocalStore.instance.GetUserData(_AnswerKey(offer), "0"), 0);
        return (long)User.Now >= lastAnswer + settings.Long("rgi", 0);
    }

    /// <summary>Remembers that the player has answered such an offer now.</summary>
    public static void NoteAnswer(Items.ItemConf offer) =>
        LocalStore.instance.SetUserData(_AnswerKey(offer), $"{(long)User.Now}", deferredCommit: true);

    /// <summary>True when the offer names the player's country. One that names none is for nobody here.</summary>
    public static bool IsCountryCodeAvailable(Items.ItemConf? offer) =>
        offer?.As(OfferTerms.Read).Countries.Contains(User.instance.info.countryCodeReal) == true;

    /// <summary>The sale that runs now, or null.</summary>
    public static Items.ItemConf? GetActiveSale() =>
        IfSold(Items.instance.GetGroupItem("SALES", Items.instance.GetGameConfig("CSN", "") ?? ""));

    /// <summary>
    /// What the server keeps of an offer for this player. Each time the limited one comes with another end, and counts as not
    /// taken then.
    /// </summary>
    internal static long? Stored(Items.ItemConf offer)
    {
        if (!User.instance.offers.list.TryGetValue(offer.itemId, out var value)) return null;
        return offer.name == RunningOffer.Limited && value != offer.As(OfferTerms.Read).End ? 0 : value;
    }

    /// <summary>The offer, if the player can buy it now.</summary>
    internal static Items.ItemConf? IfSold(Items.ItemConf? offer) =>
        Util.IsPlatformStorePurchasable() && IsOfferActive(offer) ? offer : null;

    /// <summary>
    /// Asks the server for an offer. The callback gets the reply, whatever it says; null when the player gave up after an error.
    /// </summary>
    /// <param name="offerId">The offer's item.</param>
    /// <param name="callback">Called once.</param>
    /// <param name="proof">What the offer asks for besides, such as "ad_token" for a video.</param>
    public static void Claim(int offerId, Action<JsonObject?>? callback, Dictionary<string, string?>? proof = null)
    {
        var parameters = new Dictionary<string, string?>(proof ?? []) { ["ofid"] = $"{offerId}" };
        if (LocalStore.instance.GetValue(Login.StoredLoginKey) is { Count: > 0 } login) // some rewards are for a sign-in
            parameters["_lss"] = Uri.EscapeDataString(login.ToJsonString());
        _Ask("offers/claim", parameters, callback);
    }

    /// <summary>Asks the server. The callback is called also when the player gives up after an error.</summary>
    static void _Ask(string path, Dictionary<string, string?> parameters, Action<JsonObject?>? callback) =>
        IO.Api(path, parameters, reply => callback?.Invoke(reply.json), User.Signed);

    /// <summary>The dealer welcomes a newcomer with a gift. Calls back when it has been taken, or at once when there is none.</summary>
    /// <param name="callback">Gets what the player has been given, to show it to him; null when that is nothing.</param>
    public static void ShowWelcomeBonus(Action<StatsCollectReward?> callback)
    {
        if (Items.instance.GetItemByName("WELCOME_BONUS") is not { } offer || !IsOfferActive(offer))
        {
            callback(null);
            return;
        }
        var gift = Util.SerializeRewards(offer.Reward);
        var welcome = Term("tutorial/intro/welcome_offer",
            ("user.name", RichText.Escape(User.instance.info.name)), ("welcomeOfferValue", gift));
        UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions
        {
            buttonClickCallback = _Once(offer, (window, reply) =>
            {
                window.Close();
                var gain = _GainOf(offer, reply);
                if (gain is null) _TellOutcome(reply);
                callback(gain);
            }),
        }, new DealerMessagePanelOptions { message = welcome, buttonText = Term("common/collect") }, "tutorial");
    }

    /// <summary>Helps a player who has no chips left.</summary>
    public static void CheckForOutOfCoins()
    {
        if (User.instance.stats.cash < FewChips) ShowIfActive("OUT_OF_COINS");
    }

    /// <summary>Comforts a new player after his first lost hand.</summary>
    public static void CheckForLoseFirstHand() => ShowIfActive("LOSE_FIRST_HAND");

    /// <summary>The dealer hands over a gift, if it is open to the player.</summary>
    public static void ShowIfActive(string offerName)
    {
        if (Items.instance.GetItemByName(offerName) is not { } offer || !IsOfferActive(offer)) return;
        var name = LocalizationHandler.GetLocaleDynaConf(offer, "n");
        UIController.ShowDealerMessageWindow(new DealerMessageWindowOptions
        {
            characterPosition = "full_height_cards",
            initCallback = window => PokerRoomCtrl.instance?.WhenDestroyed(window.Close), // the lobby offers what is still open by itself
            buttonClickCallback = _Once(offer, (window, reply) =>
            {
                window.Close();
                if (!ShowGain(offer, reply)) _TellOutcome(reply);
            }),
        }, new DealerMessagePanelOptions
        {
            message = $"<size=30><b>{name}</b></size>\n{LocalizationHandler.GetLocaleDynaConf(offer, "d")}",
            buttonText = Term("common/collect"),
        }, "window");
    }

    /// <summary>Shows what a claim has brought; false when it has brought nothing.</summary>
    internal static bool ShowGain(Items.ItemConf offer, JsonObject? reply)
    {
        if (_GainOf(offer, reply) is not { } gain) return false;
        UIController.ShowStatsCollectWindow(gain);
        return true;
    }

    static StatsCollectReward? _GainOf(Items.ItemConf offer, JsonObject? reply) => reply?["_ofcl"]?["dbup"] is JsonObject gain
        ? new(LocalizationHandler.GetLocaleDynaConf(offer, "n"), null, gain)
        : null;

    /// <summary>The sound of chips for a claim that worked, a word for one that was refused. Who gave up after an error knows it.</summary>
    static void _TellOutcome(JsonObject? reply)
    {
        if (reply.Text("status") == IOResponse.ApiStatus.Success) SoundController.instance.Play("chips_collect");
        else if (reply is not null) UIController.Flier(Term("common/unknown_error_text"));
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

    static string _AnswerKey(Items.ItemConf offer) => $"rgi_{offer.itemId}";

    static string _Platform => __Config.platform == "web" && __Config.IS_FB_INSTANT ? "fbinstant" : __Config.platform;
}
