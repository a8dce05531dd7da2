using Quillmoor.Table;
using Quillmoor.Table.Model;

namespace Quillmoor.Social.Buddies;

/// <summary>The player's buddies: gets them, adds one, removes one.</summary>
public static class BuddyList
{
    const string List = "mob/get_mobs";

    /// <summary>There is a buddy more or less.</summary>
    public static Change Changed { get; } = new();

    /// <summary>How many players wait for an answer whether they may be buddies.</summary>
    public static int RequestCount { get; private set; }

    /// <summary>It is another number.</summary>
    public static Change RequestsChanged { get; } = new();

    /// <summary>Called at each start of the game.</summary>
    public static void Init()
    {
        SharedState.OnOwn("_mrq", count =>
        {
            RequestCount = (int)(JsonFields.ToLong(count) ?? 0);
            SharedState.Tell(RequestsChanged);
        });
        SharedState.OnOwn("mbl", buddies => _Take(buddies as JsonArray ?? []));
        SharedState.Applied.Listen(_CheckCount);
        InGamePushes.On("mra", push =>
        {
            if (push.SenderId is null) return;
            _Add(push.SenderId);
            if (UserStore.instance.GetUser(push.SenderId) is not { } buddy) return;
            UIController.ShowSlideInPushMessage(RichText.Strip(_Congratulate(buddy)));
        });
        InGamePushes.On("mrq", push =>
        {
            if (UserStore.instance.GetUser(push.SenderId) is not { } asker) return;
            UIController.ShowSlideInPushMessage(RichText.Strip(Term("buddy/wants_to_join", ("name", RichText.Escape(asker.info.name)))));
            Changed.Tell();
        });
        InGamePushes.On("rminv", push =>
        {
            if (UserStore.instance.GetUser(push.SenderId) is not { } buddy) return;
            var room = push.Notification.Text("rmid", "");
            var table = Items.instance.GetItem(PokerRoom.TableIdOf(room));
            if (table?.pokerTableInfo is not null) UIController.ShowSideInWindowRoomInvite(buddy, room);
        });
    }

    /// <summary>All buddies that the game knows; null when the server didn't answer.</summary>
    public static async Task<IReadOnlyList<UserBase>?> LoadAsync(BaseComponent view) => (await LoadAllAsync(view))?.Buddies;

    /// <summary>The buddies, and those who would like to be one; null when the server didn't answer.</summary>
    public static async Task<(IReadOnlyList<UserBase> Buddies, IReadOnlyList<BuddyRequest> Requests)?> LoadAllAsync(BaseComponent view)
    {
        if (await view.Ask(List) is not { } reply) return null;
        return ([.. User.instance.mobs.list.Select(UserStore.instance.GetUser).OfType<UserBase>().Distinct()],
            [.. (reply["mrql"] as JsonArray ?? []).OfType<JsonObject>().Select(BuddyRequest.Read).OfType<BuddyRequest>()]);
    }

    /// <summary>Answers somebody who would like to be a buddy. It counts also when nobody looks at the list any more.</summary>
    /// <returns>False after a refusal, of which the player has been told.</returns>
    public static async Task<bool> AnswerAsync(UserBase asker, bool isWelcome)
    {
        var reply = await IO.Call(isWelcome ? "friend/accept_invite" : "friend/delete_invite", new() { ["oid"] = asker.userId });
        if (reply.IsDone && isWelcome) _Add(asker.userId);
        if (!reply.IsDone) _TellRefusal(reply, asker);
        return reply.IsDone;
    }

    /// <summary>Calls a player to the table where the viewer sits.</summary>
    /// <returns>False when he isn't called; the player knows why.</returns>
    public static async Task<bool> CallToTableAsync(BaseComponent view, UserBase player)
    {
        var name = $"<b>{RichText.Escape(player.info.name)}</b>";
        if (PokerRoomCtrl.instance is not { room: { } room } table) return false;
        if (table.IsPlayerOnTable(player.userId))
        {
            UIController.Flier($"{name} {Term("flier/already_playing_current_table")}");
            return false;
        }
        var reply = room.info.inviteCode != ""
            ? await view.Ask("private_room/invite_user", new() { ["uid"] = player.userId })
            : await view.Ask("friend/send_room_invite", new() { ["oid"] = player.userId, ["rmid"] = room.roomId });
        if (reply is null) return false;
        UIController.Flier(Term("flier/invited_join_current_table", ("0", name)));
        return true;
    }

    /// <summary>Makes the player with this code a buddy. The dealer names him; a refusal is for the caller to tell.</summary>
    /// <param name="code">The other one's code.</param>
    /// <param name="callback">Gets the server's answer.</param>
    public static void RecruitMobCode(string code, Action<IOResponse>? callback = null) =>
        IO.Api("mob/recruit_mobcode", new() { ["mcd"] = code }, reply =>
        {
            if (reply.IsDone && reply.json.Text("ouid") is { } id)
            {
                _Add(id);
                if (UserStore.instance.GetUser(id) is { } buddy)
                    UIController.ShowDealerMessageWindow(_Congratulate(buddy), closableOnExitButton: true);
            }
            callback?.Invoke(reply);
        }, User.Signed);

    /// <summary>Sends the player's code to others.</summary>
    /// <returns>The ids of those who have got it; null after a refusal.</returns>
    public static async Task<IReadOnlyList<string>?> AskAsync(BaseComponent view, IEnumerable<string> users)
    {
        var reply = await view.Ask("mob/multi_post_mobcode", new()
        {
            ["type"] = FeedTypes.ProfileComments,
            ["uids"] = string.Join(',', users),
            ["m"] = Uri.EscapeDataString(BuddyCode.Invitation),
            ["custom"] = "1",
        });
        return reply is null ? null : [.. (reply["suids"] as JsonArray ?? []).Select(JsonFields.ToText).OfType<string>()];
    }

    /// <summary>Asks a player to become a buddy. He answers when he likes to; who has asked first himself is one at once.</summary>
    /// <returns>True when he has been asked.</returns>
    public static async Task<bool> AskAsync(UserBase other)
    {
        var reply = await IO.Call("friend/send_invite", new() { ["oid"] = other.userId });
        if (!reply.IsDone)
        {
            _TellRefusal(reply, other);
            return false;
        }
        var isBuddy = reply.json.Text("ouid") == other.userId;
        if (isBuddy) _Add(other.userId);
        UIController.Flier(isBuddy ? _Congratulate(other) : Term("buddy/request_sent", ("name", RichText.Escape(other.info.name))));
        return true;
    }

    /// <summary>Why somebody didn't become a buddy.</summary>
    public static string DescribeRefusal(IOResponse reply) =>
        _DescribeRefusal(reply, UserStore.instance.GetUser(reply.json.Text("ouid")));

    static string _DescribeRefusal(IOResponse reply, UserBase? player)
    {
        var other = player is not null ? RichText.Escape(player.info.name) : Term("common/this_player");
        return reply.Error switch
        {
            "own" => Term("alert/own"),
            "exists" => $"{other} {Term("alert/exists")}",
            "maxmc" => Term("alert/maxmc"),
            "maxmco" => $"{other} {Term("alert/maxmco")}",
            "notfound" => Term("alert/notfound"),
            "mrexists" => Term("alert/buddy_asked"),
            "blkself" => Term("alert/blkself"),
            "blku" => Term("alert/buddy_refuses"),
            "blk" => Term("alert/buddy_blocked"),
            _ => Term("common/unknown_error_text"),
        };
    }

    /// <summary>Removes a buddy, on both sides. It counts also when nobody looks at the list any more.</summary>
    public static async Task RemoveAsync(UserBase buddy)
    {
        if (await IO.Ask("mob/remove_mob", new() { ["ouid"] = buddy.userId }) is null) return;
        User.instance.mobs.RemoveMob(buddy.userId);
        Changed.Tell();
    }

    static void _TellRefusal(IOResponse reply, UserBase other)
    {
        var isAboutThem = reply.Error is "own" or "exists" or "maxmc" or "maxmco" or "blku";
        if (isAboutThem) UIController.Alert("", _DescribeRefusal(reply, other));
        else IOErrors.ShowError(reply);
    }

    /// <summary>All buddies, as the server has them.</summary>
    static void _Take(JsonArray buddies)
    {
        var mobs = User.instance.mobs;
        string[] before = [.. mobs.list];
        mobs.list.Clear();
        mobs.UpdateData(buddies);
        if (!before.ToHashSet().SetEquals(mobs.list)) SharedState.Tell(Changed);
    }

    /// <summary>Another one has ended it, or the player himself at another computer: nobody tells more than the number.</summary>
    static void _CheckCount(News news)
    {
        if (news.Path == List || news["_ls"] is not JsonObject stats || !stats.ContainsKey("mc")) return;
        if (User.instance.stats.mobCount == User.instance.mobs.list.Count) return;
        IO.Api(List, null, _ => { }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, skipRetryOnError = true });
    }

    static void _Add(string id)
    {
        if (!User.instance.mobs.IsMobMember(id)) User.instance.mobs.AddToMobs(id);
        Changed.Tell();
    }

    static string _Congratulate(UserBase buddy) =>
        Term("buddy/congrats_successfully_added_buddies", ("0", $"<b>{RichText.Escape(buddy.info.name)}</b>"));
}
