namespace Quillmoor.Session;

// Any reply may carry changes of the player's records. They are all in place before anybody hears of them.
public sealed partial class User
{
    const double DailyTaskPanelDelay = 7; // a mini-game has shown its result by then

    public void UpdateAtomicNotificationCount(int count)
    {
        atomic.notificationCount = count == -1 ? atomic.notificationCount + 1 : count;
        AtomicChanged.Tell();
    }

    /// <summary>Takes over all that a message says about the signed-in player.</summary>
    /// <param name="response">The message.</param>
    /// <param name="ioResponse">The reply that it is, or null for news that nobody asked for.</param>
    public void ProcessServerResponse(JsonObject response, IOResponse? ioResponse)
    {
        _KeepTournamentReward("trnmdvrw", response["_ltrnmdvrw"]);
        _KeepTournamentReward("trnmwlrw", response["_ltrnmwlrw"]);
        if (response.ContainsKey("_mntc") && ioResponse?.orgOptions.ApiPath != "items/get")
        {
            if (OpenTable.instance?.IsSeated != true) UIController.ShowSideInPanelMaintenance();
            return;
        }
        _UpdateRecords(response);
        if (JsonFields.ToText(response["_reload"]) == "1") Util.ReloadApplication();
        if (JsonFields.ToLong(response["_inv_lass"]) == 1)
        {
            UIController.ShowMultiLoginAlert();
            return;
        }
        _ShowProgress(response);
        _UpdateDailyTasks(response, ioResponse);
        _RaiseUpdates(response);
    }

    void _OnIOResponse(IOResponse reply)
    {
        if (reply.json is { } json) ProcessServerResponse(json, reply);
    }

    void _KeepTournamentReward(string kind, JsonNode? reward)
    {
        if (reward is not null) tournamentRewards[kind] = reward.DeepClone();
    }

    void _UpdateRecords(JsonObject response)
    {
        stats.UpdateData(response["_ls"] as JsonObject, userId);
        if (response["_lus"] is JsonObject newSettings)
        {
            settings.UpdateData(newSettings);
            SettingsChanged.Tell();
        }
        atomic.UpdateData(response["_lat"] as JsonObject);
        accounts.UpdateData(response["_lacct"] as JsonObject);
        info.UpdateData(response["_lui"] as JsonObject);
        inventory.AddInventory(response["_li"] as JsonObject);
        offers.UpdateData(response["_lof"] as JsonObject);
        if (response["_lna"] is not JsonArray earned) return;
        achievements.UpdateData(earned);
        _ShowNewAchievements(earned);
    }

    void _ShowProgress(JsonObject response)
    {
        if (response["_ls_delta"] is not JsonObject gains) return;
        if (response["_ls"] is JsonObject && response["_lui"] is JsonObject) _ShowNewBests(response);
        if (gains.ContainsKey("xp") && GetLevelProgress() >= 1) _CheckLevelUp();
    }

    void _UpdateDailyTasks(JsonObject response, IOResponse? ioResponse)
    {
        if (response["dailytasks"] is { } tasks)
        {
            dailyTask.UpdateData(tasks, true);
            _onDailyTaskUpdate?.Invoke(true);
            _ClearDailyTaskNotices();
        }
        if (response["_ldtask"] is not JsonObject progress) return;

        var path = ioResponse?.orgOptions.ApiPath;
        if (path == "dailytasks/collect") _RemoveCollectedDailyTaskNotice(ioResponse!);
        else _AddDailyTaskNotices(progress);
        dailyTask.UpdateData(progress, false);
        _onDailyTaskUpdate?.Invoke(false);
        if (path == "casinogames/get_random") _ShowDailyTaskPanel(DailyTaskPanelDelay);
        if (path is "casinogames/get_random" or "mobgifts/send_to_all") _onDailyTaskAutoCollect?.Invoke();
    }

    void _RaiseUpdates(JsonObject response)
    {
        if (response["_ls"] is JsonObject)
        {
            _CheckForAchievements();
            StatsChanged.Tell();
        }
        if (response["_lui"] is JsonObject) InfoChanged.Tell();
        if (response["_lat"] is JsonObject) AtomicChanged.Tell();
    }
}
