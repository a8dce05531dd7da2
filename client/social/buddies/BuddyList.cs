namespace Quillmoor.Social.Buddies;

/// <summary>The player's buddies: gets them, adds one, removes one.</summary>
public static class BuddyList
{
    /// <summary>There is a buddy more or less.</summary>
    public static Change Changed { get; } = new();

    /// <summary>Called at each start of the game.</summary>
    public static void Init()
    {
        InGamePushes.On("mra", push =>
        {
            if (push.SenderId is null) return;
            _Add(push.SenderId);
            if (UserStore.instance.GetUser(push.SenderId) is { } buddy) UIController.Tell(_Congratulate(buddy));
        });
        InGamePushes.On("rminv", push =>
        {
            if (UserStore.instance.GetUser(push.SenderId) is { } buddy && push.Notification.Text("rmid", "") is { Length: > 0 } room) UIController.ShowSideInWindowRoomInvite(buddy, room);
        });
    }

    /// <summary>All buddies that the game knows; null when the server didn't answer.</summary>
    public static async Task<IReadOnlyList<UserBase>?> LoadAsync(BaseComponent view)
    {
        if (await view.Ask("mob/get_mobs") is not { } reply) return null;
        return [.. (reply["mbl"] as JsonArray ?? []).Select(id => UserStore.instance.GetUser(JsonFields.ToText(id))).OfType<UserBase>().Distinct()];
    }

    /// <summary>Makes the player with this code a buddy. The dealer names him; a refusal is for the caller to tell.</summary>
    public static void RecruitMobCode(string code, Action<IOResponse>? callback = null) => IO.Api("mob/recruit_mobcode", new() { ["mcd"] = code }, reply =>
    {
        if (reply.IsDone && Util.GetStr(reply.json, ["ouid"]) is { } id)
        {
            _Add(id);
            if (UserStore.instance.GetUser(id) is { } buddy) UIController.ShowDealerMessageWindow(_Congratulate(buddy), closableOnExitButton: true);
        }
        callback?.Invoke(reply);
    }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });

    /// <summary>Sends the player's code to others.</summary>
    /// <returns>The ids of those who have got it; null after a refusal.</returns>
    public static async Task<IReadOnlyList<string>?> AskAsync(BaseComponent view, IEnumerable<string> users)
    {
        var message = Term("buddy/add_me", ("emoji", "\U0001F465"), ("code", Util.FormatMobCode(User.instance.info.mobCode)));
        var reply = await view.Ask("mob/multi_post_mobcode", new()
        {
            ["type"] = "profile_comments", ["uids"] = string.Join(',', users), ["m"] = Uri.EscapeDataString(message), ["custom"] = "1",
        });
        return reply is null ? null : [.. (reply["suids"] as JsonArray ?? []).Select(JsonFields.ToText).OfType<string>()];
    }

    /// <summary>Asks one player. If he can't be reached, the player is told.</summary>
    /// <returns>True when he has got it.</returns>
    public static async Task<bool> AskAsync(BaseComponent view, UserBase other)
    {
        var reached = await AskAsync(view, [other.userId]);
        if (reached?.Count == 0) UIController.Flier(Term("buddy/not_there", ("name", RichText.Escape(other.info.name))));
        return reached?.Count > 0;
    }

    /// <summary>Why somebody didn't become a buddy.</summary>
    public static string DescribeRefusal(IOResponse reply)
    {
        var other = UserStore.instance.GetUser(Util.GetStr(reply.json, ["ouid"])) is { } player ? RichText.Escape(player.info.name) : Term("common/this_player");
        return Util.GetStr(reply.json, ["err"]) switch
        {
            "own" => Term("alert/own"),
            "exists" => $"{other} {Term("alert/exists")}",
            "maxmc" => Term("alert/maxmc"),
            "maxmco" => $"{other} {Term("alert/maxmco")}",
            "notfound" => Term("alert/notfound"),
            _ => Term("common/unknown_error_text"),
        };
    }

    /// <summary>Removes a buddy, on both sides. It counts also when nobody looks at the list any more.</summary>
    public static async Task RemoveAsync(UserBase buddy)
    {
        var reply = await IO.Call("mob/remove_mob", new() { ["ouid"] = buddy.userId });
        if (!reply.IsDone)
        {
            if (!reply.isCancelled) IOErrors.ShowError(reply);
            return;
        }
        User.instance.mobs.RemoveMob(buddy.userId);
        Changed.Tell();
    }

    static void _Add(string id)
    {
        if (!User.instance.mobs.IsMobMember(id)) User.instance.mobs.AddToMobs(id);
        Changed.Tell();
    }

    static string _Congratulate(UserBase buddy) => Term("buddy/congrats_successfully_added_buddies", ("0", $"<b>{RichText.Escape(buddy.info.name)}</b>"));
}
