using System.Globalization;
using System.Text;
using Quillmoor.Economy;
using Quillmoor.Session.SigningIn;
using Quillmoor.Social.Buddies;

namespace Quillmoor.Social.Invites;

/// <summary>Brings the player's friends at a social network into the game, and tells the game who has brought the player.</summary>
public static class FBInviteHandler
{
    const string FriendsPermission = "user_friends", CodeKey = "buddyCode";
    const double SecondsBetweenBatches = 1;

    static int BATCH_SIZE_APP_INVITE => __Config.MODE == ConfigModes.Local ? 5 : 50;

    /// <summary>Comes along with an invitation: who follows it becomes the player's buddy.</summary>
    public static string InviteData => new JsonObject { [CodeKey] = _OwnCode }.ToJsonString();

    static string _OwnCode => User.instance.info.mobCode.ToString(CultureInfo.InvariantCulture);

    /// <summary>Whether the game may see the player's friends; it asks him once.</summary>
    public static async Task<bool> EnsurePermission()
    {
        if (await _SignIn() is not { } service) return false;
        if (await _MaySeeFriends(service.Network)) return true;
        await service.Network.AskFor(FriendsPermission);
        return await _MaySeeFriends(service.Network);
    }

    /// <summary>Hands over the friends who can be invited, page by page.</summary>
    /// <param name="onBatchComplete">Gets each page, and whether it is the last one.</param>
    /// <returns>False when it came to no end.</returns>
    public static async Task<bool> GetInvitableFriendsBatched(Action<IReadOnlyList<OutsideFriend>, bool> onBatchComplete)
    {
        if (await _SignIn() is not { } service) return false;
        for (var address = "/me/invitable_friends?limit=50"; address is not null;)
        {
            if (await service.Network.Get(address) is not { } page || page["data"] is not JsonArray friends) return false;
            address = page["paging"].Text("next")?.Replace("\\", "");
            onBatchComplete([.. friends.OfType<JsonObject>().Select(_ReadFriend)], address is null);
        }
        return true;
    }

    /// <summary>Invites friends, a few at a time. It goes on when the window that has begun it is closed.</summary>
    /// <param name="message">What they read.</param>
    /// <param name="inviteTokens">Their ids.</param>
    /// <param name="onProgress">Gets how many have been invited so far.</param>
    /// <returns>False when the player has stopped it, or it failed.</returns>
    public static async Task<bool> SubmitAppInvite(string message, IReadOnlyList<string> inviteTokens, Action<int> onProgress)
    {
        if (PlatformServices.SocialNetwork is not { } network) return false;
        var sent = 0;
        foreach (var batch in inviteTokens.Chunk(BATCH_SIZE_APP_INVITE))
        {
            if (sent > 0) await GameClock.Main.Real.Wait(SecondsBetweenBatches, MainSteps.Life);
            if (!await network.Invite("Quillmoor", message, batch, InviteData)) return false;
            onProgress(sent += batch.Length);
        }
        return true;
    }

    /// <summary>Who has followed a friend's invitation becomes his buddy, and a newcomer gets his reward.</summary>
    public static async Task CheckAppLinkAndSendFriendRequest()
    {
        if (PlatformServices.SocialNetwork is null || __Config.platform is not ("android" or "ios" or "web")) return;
        if (Login.instance.loginHandler?.GetAuthType() != "fb") return;
        var requests = ReadRequests(Util.GetUrlParam("request_ids", ""));
        if (requests.Length == 0 || await _SignIn() is not { } service) return;
        var token = $"?access_token={Uri.EscapeDataString(service.Account.Token)}";
        var player = Uri.EscapeDataString(service.Account.User.Text("id", ""));
        foreach (var request in requests)
        {
            var data = (await service.Network.Get($"/{request}{token}")).Text("data");
            var invitation = ReplyJson.Parse(Encoding.UTF8.GetBytes(data ?? ""));
            if (invitation.Text(CodeKey) is not { Length: > 0 } code || code == _OwnCode) continue;
            if (Offers.IsReferralOpen) Offers.TriggerRefererReward(code, Recruit);
            else Recruit();

            void Recruit()
            {
                BuddyList.RecruitMobCode(code);
                GameClock.Main.Run(() => service.Network.Delete($"/{request}_{player}{token}"));
            }
        }
    }

    /// <summary>
    /// The numbers of the invitations that a link is about. It comes from outside: anything else in it could lead anywhere.
    /// </summary>
    public static string[] ReadRequests(string? ids) => [.. (ids ?? "").Split(',').Where(id => id.Length > 0 && id.All(char.IsAsciiDigit))];

    static async Task<bool> _MaySeeFriends(ISocialNetwork network) =>
        (await network.Get("/me/permissions"))?["data"] is JsonArray permissions
        && permissions.OfType<JsonObject>().Any(permission =>
            permission.Text("permission", "") == FriendsPermission && permission.Text("status", "") == "granted");

    static OutsideFriend _ReadFriend(JsonObject friend) =>
        new(friend.Text("id", ""), friend.Text("name", ""), friend["picture"]?["data"].Text("url")?.Replace("\\", "") ?? "");

    static async Task<(ISocialNetwork Network, SignInAccount Account)?> _SignIn()
    {
        if (PlatformServices.SocialNetwork is not { } network) return null;
        var answer = new TaskCompletionSource<SignInAccount?>();
        network.SignIn(answer.SetResult);
        return await answer.Task is { } account ? (network, account) : null;
    }
}
