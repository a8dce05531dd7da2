/*
 * Handles the socket messages meant for the signed-in player. _OnUserUpdateSocket, which is
 * attached once the server's full reply has been taken in, chooses by the action in "a". An
 * "ingamepush" goes on to _ProcessInGamePush, which updates the notification count and then shows
 * either a structured notification or plain text. _ShowNotification offers it to InGamePushes
 * first, then picks a side panel by type, and falls back to the sliding message.
 */
namespace Quillmoor.Session;

// What the server sends to this player unasked.
public sealed partial class User
{
    void _OnUserUpdateSocket(SocketResponse response)
    {
        if (response.json is not { } json) return;
        // An unknown action, or "pl_rel" without an object in "data", matches no case and is
        // ignored.
        switch (json.Text("a"))
        {
            case "auto_re_buy_c": _ShowAutomaticBuyIn("flier/auto_rebuy_chips", json); break;
            case "auto_top_off_c": _ShowAutomaticBuyIn("flier/auto_topoff_chips", json); break;
            case "rminv":
                // Builds a new object in the shape of a notification, with its type in "t", so
                // that InGamePushes can take the invitation like any other push.
                var invitation = new JsonObject { ["t"] = "rminv", ["rmid"] = json.Text("rmid") };
                InGamePushes.Show(new InGamePush(invitation, json.Text("f"), null));
                break;
            case "pl_rel" when json["data"] is JsonObject relations:
                playerRelation.UpdateData(relations);
                OpenTable.instance?.RefreshPlayerRelation();
                break;
            case "ingamepush": SharedState.WhenSeen(() => _ProcessInGamePush(json)); break;
        }
    }

    void _ProcessInGamePush(JsonObject json)
    {
        var isCounted = (json["_lat"] as JsonObject)?.ContainsKey("n") == true;
        // "pc" counts only when "_lat" carries no "n". The check of the kind keeps out a number
        // sent as text.
        if (!isCounted && json["pc"] is JsonValue number && number.GetValueKind() == System.Text.Json.JsonValueKind.Number)
            UpdateAtomicNotificationCount((int)JsonFields.ToLong(number)!);

        var message = json.Text("m");
        // A notification must lie at "d" and then "n"; if either isn't an object, only the text in
        // "m" is shown.
        if (json["d"] is JsonObject data && data["n"] is JsonObject notification)
            _ShowNotification(notification, data.Text("f"), message);
        else
            _ShowMessage(message);
    }

    void _ShowNotification(JsonObject notification, string? sender, string? message)
    {
        // When InGamePushes takes the push, handling ends here, so one push isn't shown twice.
        if (InGamePushes.Show(new InGamePush(notification, sender, message))) return;
        var rewards = notification["dbup"] is JsonObject prizes ? Util.SerializeRewards(prizes) : "";
        switch (notification.Text("t"))
        {
            case "trnmwlrw":
                _KeepTournamentReward("trnmwlrw", notification["feedObj"]);
                UIController.ShowSideInPanelTournament(_Prize("tournament/trnmwlrw", rewards, notification, "rnk"), 0, null);
                break;
            case "trnmdvrw":
                _KeepTournamentReward("trnmdvrw", notification["feedObj"]);
                // The bonus text is empty unless the tournament's factor is above 1, so it can be
                // appended unconditionally below.
                var bonus = TournamentBonus.TextOf(Items.instance.GetItem(notification.Int("trnm_iid", -1)));
                UIController.ShowSideInPanelTournament(_Prize("tournament/trnmdvrw", rewards, notification, "rnk") + bonus, 0, null);
                break;
            case "trnmclrw":
                UIController.ShowSideInPanelClanReward(_Prize("tournament/trnmclrw", rewards, notification, "clrnk"), delay: 0);
                break;
            case "shdw_rw":
                var points = notification.Long("trnmp", 0);
                var prize = _Prize("show_down/shdwrw_n", rewards, notification, "rnk");
                // Points get a line of their own under the prize; line breaks within the term
                // become spaces to keep it to one line. Zero points add nothing.
                if (points > 0) prize += $"\n{Term("tournament/toast_points", ("points", $"{points:N0}")).Replace('\n', ' ')}";
                UIController.ShowSideInPanelShowdownReward(prize, 0, notification.Long("rnk", 0));
                break;
            case "cllvr": UIController.ShowSideInPanelClanLevelUp(notification.Long("cllv", 0), rewards, delay: 0); break;
            default:
                // Needs a text, a "vid" key and a sender; the sender's name then replaces the
                // text. Otherwise the text itself is shown.
                if (message is not null && notification.ContainsKey("vid") && sender is not null) _TellWhoHasSpoken(sender);
                else _ShowMessage(message);
                break;
        }
    }

    /// <summary>"You got 5,000 chips for rank 2", with markup.</summary>
    static string _Prize(string term, string rewards, JsonObject notification, string rank) =>
        Term(term, ("0", rewards), ("1", $"<b>{notification.Long(rank, 0):N0}</b>"));

    /// <summary>
    /// The name may have to be fetched, so the message appears from the callback, which also allows
    /// for a null user.
    /// </summary>
    static void _TellWhoHasSpoken(string sender) => UserStore.instance.GetOrFetchUser(sender, user =>
        _ShowMessage(Term("clubs/voice_in_chat", ("name", user?.info.GetName()))));

    static void _ShowMessage(string? message)
    {
        // Null or blank text shows nothing, so callers needn't check it.
        if (!string.IsNullOrWhiteSpace(message)) UIController.ShowSlideInPushMessage(message.Trim());
    }

    static void _ShowAutomaticBuyIn(string term, JsonObject json)
    {
        // Without an amount in "c" the player is told nothing.
        if (json.Long("c") is { } chips)
            UIController.Flier(Term(term, ("0", $"{chips:N0}")));
    }
}
