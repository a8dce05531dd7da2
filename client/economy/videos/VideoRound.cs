using System.Text;

namespace Quillmoor.Economy.Videos;

/// <summary>How far the player is with the videos of a round: each one brings more, and some time after the first it begins anew.</summary>
/// <param name="Most">Videos in a round.</param>
/// <param name="Length">Its seconds, from the first video on.</param>
/// <param name="Pause">Seconds between two videos.</param>
/// <param name="Seen">Videos he has been paid for.</param>
/// <param name="SinceStart">Seconds since the first one.</param>
/// <param name="SinceLast">Seconds since the last one.</param>
/// <param name="IsFree">He collects without videos, and without a pause.</param>
public readonly record struct VideoRound(int Most, long Length, long Pause, int Seen, long SinceStart, long SinceLast, bool IsFree)
{
    public const string Placement = "rewardedVideo";

    public static Items.ItemConf? Offer => Items.instance.GetGroupItem("OFFERS", "VIDEO_REWARD");

    /// <summary>The player's own round as it is now.</summary>
    public static VideoRound Now
    {
        get
        {
            var (info, now, length) = (User.instance.info, (long)User.Now, (long)Items.instance.GetGameConfig("VRRINT", 0));
            var sinceStart = info.videoRewardFirstCollectTime < 1 ? 0 : now - info.videoRewardFirstCollectTime;
            var isNew = sinceStart >= length;
            var last = Offer is { } offer ? User.instance.offers.GetValue(offer.itemId, 0) : 0;
            return new(
                Most: Items.instance.GetGameConfig("VRMC", 0), length, Pause: Offer?.Settings.Long("rgi", 0) ?? 0,
                Seen: isNew ? 0 : info.videoRewardCollectCount,
                SinceStart: isNew ? 0 : sinceStart,
                SinceLast: last > 0 ? now - last : long.MaxValue,
                info.IsNoAdSubscribed());
        }
    }

    /// <summary>He can have the next reward now.</summary>
    public bool IsOpen => Seen < Most && SecondsLeft == 0;

    /// <summary>Seconds until he can have it.</summary>
    public long SecondsLeft => Seen >= Most ? SecondsToRestart : IsFree ? 0 : Math.Max(0, Pause - SinceLast);

    public long SecondsToRestart => Math.Max(0, Length - SinceStart);

    /// <summary>The chips of a step, from 0.</summary>
    public static long ChipsOf(int step) => Offer is { } offer
        ? offer.Reward.Long("c", 0) + step * offer.Settings.Long("riv", 0)
        : 0;

    /// <summary>What tells the server that the player has asked for a video now.</summary>
    public static string MakeProof() => Convert.ToBase64String(Encoding.UTF8.GetBytes(new JsonObject
    {
        ["uid"] = User.instance.userId, ["t"] = User.Now, ["type"] = PlacementName, ["ofid"] = Offer?.itemId,
    }.ToJsonString()));

    /// <summary>An instant game has a name of its own for it, which its network has given.</summary>
    public static string PlacementName
    {
        get
        {
            if (__Config.platform == "web" && __Config.IS_FB_INSTANT) return DeploymentSettings.Get("instantVideoPlacement", Placement);
            return __Config.IS_DEV_BUILD ? Placement + "_staging" : Placement;
        }
    }
}
