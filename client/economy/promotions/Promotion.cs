using Avalonia.Media;
using Material.Icons;
using Quillmoor.Profile.Logins;

namespace Quillmoor.Economy.Promotions;

/// <summary>A page outside the game that a promotion leads to.</summary>
/// <param name="Name">What the player reads on its button; none for a promotion's only page.</param>
/// <param name="Icon">What stands beside it.</param>
/// <param name="Url">Its address.</param>
public sealed record PromotionPage(string Name, MaterialIconKind Icon, string Url);

/// <summary>What a promotion asks of the player, and where he finds it.</summary>
/// <param name="Offer">Its entry in the catalogue.</param>
public sealed record Promotion(Items.ItemConf Offer)
{
    public const string Code = "PROMO_CODE";

    const string OtherApps = "APP_PROMO", SteamMark = "@steam";

    /// <summary>It has a window of its own, with one page to look at.</summary>
    public bool HasWindow => Offer.group.groupName == OtherApps || _IsChannel;

    /// <summary>It rewards a sign-in that the player adds.</summary>
    internal bool IsForLogin => Offer.name
        is "LOGIN_REWARD_FB" or "LOGIN_REWARD_GC" or "LOGIN_REWARD_GG" or "LOGIN_REWARD_GPG" or "LOGIN_REWARD_AP";

    /// <summary>The page that its window opens; empty when there is none.</summary>
    public string Link
    {
        get
        {
            var link = Offer.Settings.Text("dynl") is { Length: > 0 } own ? own : Offer.name switch
            {
                "PROMO_INSTAGRAM" => __Config.instaPageUrl,
                "PROMO_DISCORD" => __Config.discordServerUrl,
                _ => "",
            };
            return link.Length > 0 && __Config.platform == "steam" && !_IsChannel ? link + SteamMark : link;
        }
    }

    /// <summary>Pages to choose from. Those that this installation doesn't know are left out.</summary>
    public IReadOnlyList<PromotionPage> Pages => [.. (Offer.name switch
    {
        "INSTALL_MOBILE" => _Stores(__Config.androidPageUrl, __Config.iOSPageUrl),
        "INSTALL_STEAM" => [new("Steam", MaterialIconKind.Steam, __Config.steamPageUrl)],
        "PLAY_IVL" => _Stores(__Config.ivlAndroidPageUrl, __Config.ivlIOSPageUrl, __Config.ivlFacebookAppUrl),
        "PLAY_GRH" => _Stores(__Config.grhAndroidPageUrl, __Config.grhIOSPageUrl, __Config.grhFacebookAppUrl),
        "RATE_GAME_MARKET" => [new(Term("common/open"), MaterialIconKind.Star, Util.AppStoreUrl)],
        _ => [],
    }).Where(page => page.Url.Length > 0)];

    /// <summary>Whether the player has done his part, as far as the game knows.</summary>
    public bool IsDone => Offer.name switch
    {
        "INSTALL_MOBILE" => User.instance.info.isMobilePlayer == 1,
        "INSTALL_STEAM" => User.instance.info.isSteamPlayer == 1,
        _ => true,
    };

    /// <summary>Open to the player, and leading somewhere: a press on it is never in vain.</summary>
    public bool IsOpen => Offers.IsOfferActive(Offer) && (HasWindow ? Link.Length > 0 : Offer.name switch
    {
        "INSTALL_MOBILE" or "INSTALL_STEAM" => IsDone || Pages.Count > 0,
        "PLAY_IVL" or "PLAY_GRH" or "RATE_GAME_MARKET" => Pages.Count > 0,
        "VIDEO_REWARD" or "VIDEO_REWARD_REGAIN" => PlatformServices.Videos is not null,
        _ when IsForLogin => AddLoginPopupWindowCtrl.IsOffered,
        _ => true,
    });

    public Geometry Icon => Ui.Pictures.Icon.Draw(Offer.name switch
    {
        Code => MaterialIconKind.TicketPercent,
        "PROMO_INSTAGRAM" or "PROMO_DISCORD" => MaterialIconKind.Forum,
        "INSTALL_MOBILE" or "INSTALL_STEAM" => MaterialIconKind.Cellphone,
        "PLAY_IVL" => MaterialIconKind.Sword,
        "PLAY_GRH" => MaterialIconKind.Ghost,
        "VIDEO_REWARD" or "VIDEO_REWARD_REGAIN" => MaterialIconKind.PlayCircle,
        "REFER_FRIEND" => MaterialIconKind.AccountMultiplePlus,
        _ when IsForLogin => MaterialIconKind.ShieldAccount,
        _ => Offer.group.groupName == OtherApps ? MaterialIconKind.Gift : MaterialIconKind.Star,
    });

    /// <summary>The tokens that it brings; empty for none.</summary>
    public string Tokens => Offer.Reward.Text("sc", "");

    bool _IsChannel => Offer.name is "PROMO_INSTAGRAM" or "PROMO_DISCORD";

    /// <summary>The promotions of a list in the catalogue that are open now, the foremost first.</summary>
    public static IReadOnlyList<Promotion> FindIn(string list)
    {
        if (Items.instance.GetGroupItem("OFFERS_LIST", list) is not { } shelf) return [];
        var entries = Items.instance.GetItemsListSortByOrder(shelf.Settings["ol"] as JsonObject, shelf.itemId);
        return
        [
            .. entries
                .Select(entry => Items.instance.GetItem(entry.ItemId))
                .OfType<Items.ItemConf>()
                .Select(offer => offer.As(Read))
                .Where(promotion => promotion.IsOpen),
        ];
    }

    public static Promotion Read(Items.ItemConf offer) => new(offer);

    static PromotionPage[] _Stores(string android, string iOS, string facebook = "") =>
    [
        new("Android", MaterialIconKind.Android, android),
        new("iOS", MaterialIconKind.Apple, iOS),
        new("Facebook", MaterialIconKind.Facebook, facebook),
    ];
}
