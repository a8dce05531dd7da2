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
            if (UserStore.instance.GetUser(push.SenderId) is { } buddy) UIController.Flier(_Congratulate(buddy));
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
        if (reply.IsAccepted && Util.GetStr(reply.json, ["ouid"]) is { } id)
        {
            _Add(id);
            if (UserStore.instance.GetUser(id) is { } buddy) UIController.ShowDealerMessageWindow(_Congratulate(buddy), closableOnExitButton: true);
        }
        callback?.Invoke(reply);
    }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });

    /// <summary>Why somebody didn't become a buddy.</summary>
    public static string DescribeRefusal(IOResponse reply)
    {
        var other = UserStore.instance.GetUser(Util.GetStr(reply.json, ["ouid"])) is { } player ? RichText.Escape(player.info.name) : Util.Term("common/this_player");
        return Util.GetStr(reply.json, ["err"]) switch
        {
            "own" => Util.Term("alert/own"),
            "exists" => $"{other} {Util.Term("alert/exists")}",
            "maxmc" => Util.Term("alert/maxmc"),
            "maxmco" => $"{other} {Util.Term("alert/maxmco")}",
            "notfound" => Util.Term("alert/notfound"),
            _ => Util.Term("common/unknown_error_text"),
        };
    }

    /// <summary>Removes a buddy, on both sides. It counts also when nobody looks at the list any more.</summary>
    public static async Task RemoveAsync(UserBase buddy)
    {
        var reply = await ViewCalls.Call("mob/remove_mob", new() { ["ouid"] = buddy.userId });
        if (!reply.IsAccepted)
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

    static string _Congratulate(UserBase buddy) => Util.Term("buddy/congrats_successfully_added_buddies", ("0", $"<b>{RichText.Escape(buddy.info.name)}</b>"));
}
