namespace Quillmoor;

// Pictures of players, and whom the player has met.
public static partial class Util
{
    /// <summary>What a player is called among others: "You" for the viewer, nothing for one whom nobody knows here.</summary>
    public static string GetPlayerName(string? userId)
    {
        if (!string.IsNullOrEmpty(userId) && userId == User.instance.userId) return Term("common/you");
        return UserStore.instance.GetUser(userId)?.info.name ?? "";
    }

    const string RecentPlayersKey = "recent_players";
    const int MostRecentPlayers = 20;

    /// <summary>The address of the picture that an avatar hash such as "item:12" or "gr:…" names; null when there is none.</summary>
    public static string? GetThumbUrlFromAvatarHash(
        string? avatarHash, string avatarGroup = "USER_AVATAR", string defaultAvatar = "AVATAR_1")
    {
        if (avatarHash == null) return Items.instance.GetGroupItem(avatarGroup, defaultAvatar)?.info.thumbUrl;
        var rest = avatarHash[(avatarHash.IndexOf(':') + 1)..];
        var url = avatarHash[..^rest.Length] switch
        {
            "item:" => Items.instance.GetItem(avatarHash)?.info.thumbUrl,
            "fbi:" => _SocialPicture(rest, __Config.FACEBOOK_INSTANT_CLIENT_ID, __Config.FACEBOOK_INSTANT_CLIENT_TOKEN),
            "fb:" => _SocialPicture(rest, __Config.FACEBOOK_CLIENT_ID, __Config.FACEBOOK_CLIENT_TOKEN),
            "gpg:" => rest.Replace("=s96", "=s200").Replace("http:", "https:"),
            "gr:" => _Under(DeploymentSettings.Get("gravatarUrl"), $"/avatar/{rest}?s=200"),
            "st:" => _Under(DeploymentSettings.Get("steamAvatarUrl"), rest),
            "avx:" => _Under(DeploymentSettings.Get("uploadsServer", __Config.bootloaderPath), $"/uploads/avx/avatar/{rest}"),
            _ => null,
        };
        return __Config.platform == "web" && url?.StartsWith("http:", StringComparison.Ordinal) == true ? "https" + url[4..] : url;
    }

    /// <summary>The address of the frame around a player's picture.</summary>
    public static string? GetFrameUrlFromAvatarFrameHash(string? avatarFrameHash, bool roundFrame = false)
    {
        var info = (string.IsNullOrEmpty(avatarFrameHash)
            ? Items.instance.GetGroupItem("USER_AVATAR_FRAME", "AVATAR_FRAME_DEFAULT")
            : Items.instance.GetItem(avatarFrameHash))?.info;
        return roundFrame ? info?.thumbUrl : info?.thumbUrlLarge;
    }

    /// <summary>How much larger than the picture its frame is.</summary>
    public static float GetAvatarFrameScale(string? avatarFrameHash, bool roundFrame = false) =>
        CatalogueFields.ReferredItem(avatarFrameHash) == null ? 1.1f
        : (float)(Items.instance.GetItem(avatarFrameHash)?.Settings).Double(roundFrame ? "sf" : "sfl", 1);

    /// <summary>True when the player may watch a video for a reward now.</summary>
    public static bool IsVideoRewardAvailable()
    {
        if (Items.instance.GetGroupItem("OFFERS", "VIDEO_REWARD") is not { } offer) return false;
        var (info, now) = (User.instance.info, (long)User.Now);
        var most = Items.instance.GetGroupItem("GAME_CONFIGS", "VRMC")?.Settings.Long("v", 0) ?? 0;
        if (info.videoRewardCollectCount >= most)
            return now - info.videoRewardFirstCollectTime >= Items.instance.GetGameConfig("VRRINT", int.MaxValue);
        var interval = offer.Settings.Double("rgi", 0);
        return !User.instance.offers.list.TryGetValue(offer.itemId, out var last) || now - last >= interval;
    }

    /// <summary>Remembers somebody the player has met at a table.</summary>
    public static void AddToRecentPlayersList(string uid)
    {
        var players = GetRecentPlayersList().Split(',', StringSplitOptions.RemoveEmptyEntries).ToList();
        if (players.Contains(uid)) return;
        if (players.Count >= MostRecentPlayers) players.RemoveAt(0);
        if (!uid.Contains("npc:")) players.Add(uid);
        LocalStore.instance.SetUserData(RecentPlayersKey, string.Join(',', players), true);
    }

    /// <summary>The ids of those the player has met, oldest first, joined by commas.</summary>
    public static string GetRecentPlayersList() => LocalStore.instance.GetUserData(RecentPlayersKey, "") ?? "";

    static string? _SocialPicture(string userId, string clientId, string token) =>
        _Under(DeploymentSettings.Get("graphApiUrl"), $"/{userId}/picture?height=200&width=200&&access_token={clientId}|{token}");

    // a service without an address is off
    static string? _Under(string baseAddress, string path) => baseAddress.Length > 0 ? baseAddress + path : null;
}
