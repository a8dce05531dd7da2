using System.Globalization;

namespace Quillmoor.Session;

// What the server sends to this player unasked.
public sealed partial class User
{
    void _OnUserUpdateSocket(SocketResponse response)
    {
        if (response.json is not { } json) return;
        switch (JsonFields.ToText(json["a"]))
        {
            case "auto_re_buy_c": _ShowAutomaticBuyIn("flier/auto_rebuy_chips", json); break;
            case "auto_top_off_c": _ShowAutomaticBuyIn("flier/auto_topoff_chips", json); break;
            case "rminv": InGamePushes.Show(new InGamePush(new JsonObject { ["t"] = "rminv", ["rmid"] = JsonFields.ToText(json["rmid"]) }, JsonFields.ToText(json["f"]), null)); break;
            case "pl_rel" when json["data"] is JsonObject relations: playerRelation.UpdateData(relations); break;
            case "ingamepush": SharedState.WhenSeen(() => _ProcessInGamePush(json)); break;
        }
    }

    void _ProcessInGamePush(JsonObject json)
    {
        var isCounted = (json["_lat"] as JsonObject)?.ContainsKey("n") == true;
        if (!isCounted && json["pc"] is JsonValue number && number.GetValueKind() == System.Text.Json.JsonValueKind.Number)
            UpdateAtomicNotificationCount((int)JsonFields.ToLong(number)!);

        var message = JsonFields.ToText(json["m"]);
        if (json["d"] is JsonObject data && data["n"] is JsonObject notification) _ShowNotification(notification, JsonFields.ToText(data["f"]), message);
        else _ShowMessage(RichText.Escape(message));
    }

    void _ShowNotification(JsonObject notification, string? sender, string? message)
    {
        if (InGamePushes.Show(new InGamePush(notification, sender, message))) return;
        var rewards = notification["dbup"] is JsonObject prizes ? Util.SerializeRewards(prizes) : "";
        switch (JsonFields.ToText(notification["t"]))
        {
            case "trnmwlrw":
                _KeepTournamentReward("trnmwlrw", notification["feedObj"]);
                _ShowMessage($"World Reward Received for <b>Rank {_Rank(notification, "rnk")}</b>\n{rewards}");
                break;
            case "trnmdvrw":
                _KeepTournamentReward("trnmdvrw", notification["feedObj"]);
                _ShowMessage($"Division Reward Received for <b>Rank {_Rank(notification, "rnk")}</b>\n{rewards}");
                break;
            case "trnmclrw":
                var result = new Dictionary<string, string?> { ["0"] = rewards, ["1"] = _Rank(notification, "clrnk") };
                UIController.ShowSideInPanelClanReward(LocalizationHandler.GetLocaleWithParams("tournament/trnmclrw", result), delay: 0);
                break;
            case "shdw_rw":
                var points = notification.Long("trnmp", 0);
                _ShowMessage($"Showdown Reward Received for <b>Rank {_Rank(notification, "rnk")}</b> {rewards}{(points > 0 ? $" with <b>{points}</b> tournament points." : "")}");
                break;
            case "cllvr": UIController.ShowSideInPanelClanLevelUp(notification.Long("cllv", 0), rewards, delay: 0); break;
            default:
                if (message is not null && notification.ContainsKey("vid") && sender is not null)
                    UserStore.instance.GetOrFetchUser(sender, user => _ShowMessage($"[Club Chat] {RichText.Escape(user?.info.GetName())} Posted a voice note"));
                else _ShowMessage(RichText.Escape(message));
                break;
        }
    }

    static string _Rank(JsonObject notification, string key) => notification.Long(key, 0).ToString("n0", CultureInfo.InvariantCulture);

    /// <param name="markup">What others wrote in it must have been made harmless.</param>
    static void _ShowMessage(string markup)
    {
        if (!string.IsNullOrWhiteSpace(markup)) UIController.Flier(markup.Trim());
    }

    static void _ShowAutomaticBuyIn(string term, JsonObject json)
    {
        if (JsonFields.ToLong(json["c"]) is { } chips)
            UIController.Flier(Term(term, ("0", chips)));
    }
}
