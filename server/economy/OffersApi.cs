using Quillmoor.Server.Social;

namespace Quillmoor.Server;

/// <summary>Gains that a player may take when they are open to him.</summary>
sealed class OffersApi
{
    const long TooFewChips = 100;
    const int LatestOpinions = 100;

    const string LoginReward = "LOGIN_REWARD_";

    // groups whose offers anybody may take who has done what they ask for
    static readonly HashSet<string> _promotions = ["APP_PROMO", "FEEDBACK_REWARDS", "SPECIAL_OFFERS", "MILESTONES"];

    readonly GameServer _server;
    readonly VideoRewards _videos;

    public OffersApi(GameServer server, VideoRewards videos)
    {
        (_server, _videos) = (server, videos);
        server.Api.Add("offers/claim", _Claim);
    }

    Reply _Claim(Call call)
    {
        var offer = _server.Catalogue.Get(call.Number("ofid") ?? 0);
        if (offer is { Group: "OFFERS", Name: "VIDEO_REWARD" }) return _videos.Claim(call);
        if (offer is not null && (_promotions.Contains(offer.Group) || _LoginsFor(offer.Name).Length > 0))
            return _ClaimPromotion(call.User, offer);
        if (offer is not { Group: "OFFERS" } || _MayClaim(call.User, offer.Name) is not { } mayClaim) return Reply.Error("nf");
        var players = _server.Players;
        var id = offer.IdText;
        var (last, pause) = (players.Number(call.User, Part.Offers, id), offer.Number("C", "rgi"));
        var isFilling = offer.Name == "ANYTIME_BONUS";
        var gain = isFilling ? _Filled(call.User, offer, (long)_server.Now - last) : offer.Amounts("OC", "dbup");
        var isOpen = isFilling ? gain.Values.Any(amount => amount > 0)
            : pause > 0 ? _server.Now >= last + pause
            : last == 0;
        if (!isOpen) return Reply.Error("inv").With("errin", "claimed");
        if (!mayClaim) return Reply.Error("inv").With("errin", "dbue");
        players.Set(call.User, Part.Offers, id, (long)_server.Now);
        if (offer.Name == "WELCOME_BACK_BONUS")
        {
            players.Set(call.User, Part.Info, "wbbs", 0);
            var factor = Math.Min(players.LevelOf(call.User), _server.Catalogue.Number("WBBMC"));
            gain = gain.ToDictionary(entry => entry.Key, entry => entry.Value * factor);
        }
        if (offer.Name == "RATE_FEEDBACK_STORE")
        {
            var same = _server.Catalogue.Get("FEEDBACK_REWARDS", "RATE_FEEDBACK").IdText; // which the market offers
            players.Set(call.User, Part.Offers, same, (long)_server.Now);
        }
        return Reply.Ok().With("_ofcl", _server.Rewards.Give(call.User, gain, isFilling ? "bp_ab" : null));
    }

    /// <summary>Whether a player may take an offer, besides the rules that stand with it.</summary>
    /// <returns>Null for an offer that waits for the feature it belongs to.</returns>
    bool? _MayClaim(string user, string offer) => offer switch
    {
        "WELCOME_BONUS" or "ANYTIME_BONUS" or "RATE_MILESTONE" => true,
        "WELCOME_BACK_BONUS" => _server.Players.Number(user, Part.Info, "wbbs") == 1,
        "OUT_OF_COINS" => _server.Players.Stat(user, "c") < TooFewChips && !_HasChipsAtTable(user),
        "LOSE_FIRST_HAND" => _HandsLost(user) is >= 1 and <= 5, // he may lose others before he takes it
        "RATE_FEEDBACK_STORE" => _HasRated(user),
        _ => null,
    };

    /// <summary>Also when they are all in a pot.</summary>
    bool _HasChipsAtTable(string user) => _server.Rooms.OfPlayer(user) is { } room
        && (room.WorthOf(user) != 0 || room.IsPlaying(room.SeatOf(user)!));

    long _HandsLost(string user) => _server.Players.Stat(user, "hpc") - _server.Players.Stat(user, "wc");

    bool _HasRated(string user) => _server.Feeds
        .Latest(FeedRules.Walls, FeedRules.Feedback, LatestOpinions)
        .Any(entry => entry["f"]?.ToString() == user);

    /// <summary>The types of logins that an offer rewards: the login window promises the first four, the settings the others.</summary>
    static string[] _LoginsFor(string offer) => offer switch
    {
        "FB_LOGIN" => ["fb"],
        "GOOGLE_LOGIN" => ["gg", "gpg", "gg-gpgl"],
        "APPLE_LOGIN" => ["ap"],
        "GC_LOGIN" => ["gc"],
        _ => offer.StartsWith(LoginReward, StringComparison.Ordinal) ? [offer[LoginReward.Length..].ToLowerInvariant()] : [],
    };

    /// <summary>Each counts once for a player, or as often as it says.</summary>
    Reply _ClaimPromotion(string user, CatalogueItem offer)
    {
        var id = offer.IdText;
        var taken = _server.Players.Number(user, Part.Offers, id);
        if (!_IsHandedOut(offer) || offer.Number("C", "vt") is > 0 and var end && end < _server.Now) return Reply.Error("nf");
        if (taken >= Math.Max(1, offer.Number("C", "mxcc"))) return Reply.Error("inv").With("errin", "claimed");

        // the reward for a sign-in needs one of its kind
        if (_LoginsFor(offer.Name) is { Length: > 0 } types
            && !_server.Logins.Of(user).Any(login => types.Contains(login.Key.Split(':')[0])))
        {
            return Reply.Error("lmar");
        }
        if (_MissingFor(user, offer.Name) is { } missing) return Reply.Error("inv").With("errin", missing);
        _server.Players.Set(user, Part.Offers, id, taken + 1);
        return Reply.Ok().With("_ofcl", _server.Rewards.Give(user, offer.Amounts("OC", "dbup")));
    }

    /// <summary>A gift for all players is there while the settings name it.</summary>
    bool _IsHandedOut(CatalogueItem offer) => offer.Group switch
    {
        "SPECIAL_OFFERS" => offer.Name == _server.Catalogue.Setting("CSO"),
        "MILESTONES" => offer.Name == _server.Catalogue.Setting("CMN"),
        _ => true,
    };

    /// <summary>What a player hasn't done that a promotion asks for, as its refusal calls it; null when nothing is missing.</summary>
    string? _MissingFor(string user, string promotion) => promotion switch
    {
        "INSTALL_MOBILE" => _server.Players.Number(user, Part.Info, "ismp") == 1 ? null : "ismp",
        "INSTALL_STEAM" => _server.Players.Number(user, Part.Info, "isst") == 1 ? null : "isst",
        "PLAY_IVL" => "ivl", // nobody tells this server who plays the other games
        "PLAY_GRH" => "grh",
        "PROMO_CODE" => "dbue", // it has a call of its own
        _ => null,
    };

    /// <summary>The anytime bonus fills up from one time to the next and grows with the player's level. It is paid in whole tens.</summary>
    Dictionary<string, long> _Filled(string user, CatalogueItem offer, long elapsed)
    {
        var (interval, level) = (offer.Number("C", "rgi"), Math.Max(1, _server.Players.LevelOf(user)));
        return offer.Amounts("OC", "dbup").ToDictionary(entry => entry.Key,
            entry => (long)((decimal)entry.Value * level * Math.Min(elapsed, interval) / interval / 10) * 10);
    }
}
