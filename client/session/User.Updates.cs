namespace Quillmoor.Session;

// Any message may carry changes of the player's records. They are all in place before anybody hears of them.
public sealed partial class User
{
    long _lastTold;

    public void UpdateAtomicNotificationCount(int count)
    {
        atomic.notificationCount = count == -1 ? atomic.notificationCount + 1 : count;
        AtomicChanged.Tell();
    }

    /// <summary>The player looks at his notifications, and the server counts them as read.</summary>
    public void ReadNotifications() => UpdateAtomicNotificationCount(0);

    /// <summary>Takes over all that a message says about the signed-in player.</summary>
    /// <param name="response">The message.</param>
    /// <param name="ioResponse">The reply that it is, or null for news that nobody asked for.</param>
    public void ProcessServerResponse(JsonObject response, IOResponse? ioResponse) => SharedState.Take(response, ioResponse);

    void _ReadNews()
    {
        SharedState.OnOwn("_ltrnmdvrw", reward => _KeepTournamentReward("trnmdvrw", reward));
        SharedState.OnOwn("_ltrnmwlrw", reward => _KeepTournamentReward("trnmwlrw", reward));
        SharedState.OnOwn("_mntc", _OnMaintenance);
        SharedState.OnOwn("_lno", _CheckOrder);
        SharedState.OnOwn("_ls", update => stats.UpdateData(update as JsonObject, userId));
        SharedState.OnOwn("_lus", update => settings.UpdateData(update as JsonObject));
        SharedState.OnOwn("_lat", update => atomic.UpdateData(update as JsonObject));
        SharedState.OnOwn("_lacct", update => accounts.UpdateData(update as JsonObject));
        SharedState.OnOwn("_lui", update => info.UpdateData(update as JsonObject));
        SharedState.OnOwn("_li", update => inventory.AddInventory(update as JsonObject));
        SharedState.OnOwn("_lof", update => offers.UpdateData(update as JsonObject));
        SharedState.OnOwn("_lna", earned => achievements.UpdateData(earned as JsonArray));
        SharedState.OnOwn("_reload", order =>
        {
            if (JsonFields.ToText(order) == "1") Util.ReloadApplication();
        });
        SharedState.OnOwn("_inv_lass", _OnOpenElsewhere);
        SharedState.OnOwn("_ls_delta", gains => SharedState.WhenSeen(() => _CheckLevelUp(gains as JsonObject)));
        SharedState.OnOwn("dailytasks", tasks => dailyTask.UpdateData(tasks, resetData: true));
        SharedState.OnOwn("_ldtask", progress => dailyTask.UpdateData(progress, resetData: false));
        SharedState.On("_srvt", time =>
        {
            if (JsonFields.ToDouble(time) is { } serverTime) config.UpdateServerTimeOffset(serverTime);
        });
        SharedState.Applied.Listen(_TellNews);
    }

    void _KeepTournamentReward(string kind, JsonNode? reward)
    {
        if (reward is not null) tournamentRewards[kind] = reward.DeepClone();
    }

    /// <summary>What a later message has overtaken brings back what the player had before that: he needs to hear it anew.</summary>
    void _CheckOrder(JsonNode order)
    {
        var told = JsonFields.ToLong(order) ?? 0;
        if (told < _lastTold) SocketController.instance?.AskForPlayer();
        _lastTold = told;
    }

    static void _OnMaintenance(JsonNode notice, News news)
    {
        if (news.Path == "items/get") return;
        news.Refuse();
        if (OpenTable.instance?.IsSeated != true) UIController.ShowSideInPanelMaintenance();
    }

    static void _OnOpenElsewhere(JsonNode isElsewhere, News news)
    {
        if (JsonFields.ToLong(isElsewhere) != 1) return;
        news.Refuse();
        UIController.ShowMultiLoginAlert();
    }

    // static, so that a player of former times hears no more
    static void _TellNews(News news)
    {
        var player = instance;
        if (news["_ls_delta"] is JsonObject && news["_ls"] is JsonObject stats && news["_lui"] is JsonObject records)
        {
            if (records.ContainsKey("bw") && stats.Long("bw") is { } won) ShowSideInPanelBiggestWin(won);
            if (records["bh"] is JsonObject hand) ShowSideInPanelBestHand(hand);
        }
        if (news["_lus"] is JsonObject) player.SettingsChanged.Tell();
        if (news["dailytasks"] is not null) player.DailyTaskChanged.Tell(true);
        if (news["_ldtask"] is JsonObject)
        {
            player.DailyTaskChanged.Tell(false);
            if (news.Path is "casinogames/get_random" or "mobgifts/send_to_all") player.DailyTaskFinished.Tell();
        }
        if (news["_ls"] is JsonObject) player.StatsChanged.Tell();
        if (news["_lof"] is JsonObject) player.OffersChanged.Tell();
        if (news["_lui"] is JsonObject) player.InfoChanged.Tell();
        if (news["_lat"] is JsonObject) player.AtomicChanged.Tell();
        if (news["_ls"] is JsonObject || news["_lui"] is JsonObject || news["_li"] is JsonObject) player.Changed.Tell();
    }
}
