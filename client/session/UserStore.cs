namespace Quillmoor.Session;

/// <summary>Every player that this client has heard of, the signed-in one included.</summary>
public sealed partial class UserStore
{
    const double ProfileFetchPause = 300;

    static UserStore? _instance;

    readonly Store<UserBase> _users = new(id => new UserBase { userId = id });
    readonly Dictionary<string, double> _lastProfileFetchTime = [];
    readonly Dictionary<string, string> _nameUserIdMap = [];
    int _filterRun;

    public UserStore()
    {
        _instance = this;
        SharedState.On("_lsui", users => ProcessSharedUserData(users as JsonArray));
        SharedState.On("_lupdates", updates => ProcessUserUpdates(updates as JsonObject));
        SharedState.On("_uonline", _NoteWhoIsOnline);
    }

    public static UserStore instance => _instance ?? new UserStore();

    public void AddUser(UserBase user) => _users.Add(user.userId, user);

    /// <summary>Adds a character of the game.</summary>
    public void AddNPCUser(Items.ItemConf item)
    {
        var avatar = item.npcInfo?.avatarId ?? 0;
        var user = new UserBase();
        user.InitData(new JsonObject
        {
            ["uid"] = $"npc:{item.itemId}",
            ["info"] = new JsonObject { ["n"] = Items.instance.GetItem(avatar)?.locale.name ?? "", ["avh"] = $"item:{avatar}" },
        });
        AddUser(user);
    }

    public UserBase? GetUser(string? userId) => _users.Get(userId);

    /// <summary>Hands over the player as soon as he is known here; null when the server doesn't know him.</summary>
    public void GetOrFetchUser(string userId, Action<UserBase?> callback)
    {
        if (GetUser(userId) is { } user) callback(user);
        else RequestUserData([userId], () => callback(GetUser(userId)));
    }

    /// <summary>Asks for players; they are here when the callback runs. A failure doesn't call back.</summary>
    public void RequestUserData(string[] userIds, Action? callback = null)
    {
        if (userIds.Length == 0)
        {
            callback?.Invoke();
            return;
        }
        IO.Api("user/get_shared", new() { ["uids"] = string.Join(',', userIds) }, reply =>
        {
            if (reply.IsDone) callback?.Invoke();
        }, User.Signed);
    }

    /// <summary>Asks for all that a profile shows, of other players once in five minutes.</summary>
    public void GetOrFetchProfileData(string userId, Action? callback = null)
    {
        var isOther = userId != User.instance.userId;
        if (isOther && User.Now - _lastProfileFetchTime.GetValueOrDefault(userId) < ProfileFetchPause)
        {
            callback?.Invoke();
            return;
        }
        IO.Api("user/get_profile_data", new() { ["uid"] = userId }, reply =>
        {
            if (reply.IsDone) _lastProfileFetchTime[userId] = User.Now;
            callback?.Invoke();
        }, User.Signed);
    }

    /// <summary>The player who shows that name, or "".</summary>
    public string GetUserIdByName(string name) => _nameUserIdMap.GetValueOrDefault(name, "");

    /// <summary>Shows every name again as the word filter wants it now, a player per frame.</summary>
    public void OnUpdateFoulLanguageSettings()
    {
        var run = ++_filterRun;
        MainSteps.Run(async life =>
        {
            foreach (var user in _users.All.ToArray())
            {
                if (run != _filterRun) return;
                user.info.RefreshFilteredTexts();
                await GameClock.Main.Real.NextFrame(life);
            }
        });
    }

    /// <summary>Takes in full player objects. The signed-in player's own is left out: he is kept up to date elsewhere.</summary>
    public void ProcessSharedUserData(JsonArray? users)
    {
        _users.Fill(users, "uid", (user, data) =>
        {
            user.InitData(data);
            if (data["info"] is JsonObject info && info.ContainsKey("n")) _nameUserIdMap[user.info.name] = user.userId;
        }, isOpen: user => user is not User);
    }

    /// <summary>Takes in what has changed about players who are known here.</summary>
    public void ProcessUserUpdates(JsonObject? updates)
    {
        foreach (var (id, node) in updates ?? [])
        {
            if (node is not JsonObject update || GetUser(id) is not { } user) continue;
            if (user is User)
            {
                SharedState.Take(update);
                continue;
            }
            user.info.UpdateData(update["_lui"] as JsonObject);
            user.stats.UpdateData(update["_ls"] as JsonObject, id);
            user.achievements.UpdateData(update["_lac"] as JsonArray);
            user.inventory.UpdateData(update["_li"] as JsonObject);
            _users.Note(user);
        }
    }

    /// <summary>The signed-in player is here, also when the server hasn't heard of it yet.</summary>
    void _NoteWhoIsOnline(JsonNode seenAt)
    {
        foreach (var (id, seen) in seenAt as JsonObject ?? [])
        {
            if (GetUser(id) is { } user and not User && JsonFields.ToLong(seen) is { } time) user.info.onlineState = time;
        }
    }
}
