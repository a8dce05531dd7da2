using Quillmoor.Session.SigningIn;

namespace Quillmoor.Session;

// The player's data comes twice at a start: the stored reply puts the lobby up at once, the fresh one makes it true.
public sealed partial class User
{
    const string StoredReplyKey = "user_get_cache_";
    const string StoreReplyStep = "update_user_get_cache";
    const double StoreReplyPause = 0.5;

    // which part of the stored reply a later reply brings up to date
    static readonly (string Update, string Section)[] _storedSections =
        [("_ls", "stats"), ("_lui", "info"), ("_lna", "achievements"), ("_lof", "offers")];

    JsonObject? _cachedUserGetResponse;
    string? _cachedUserUIDKey;
    bool _usingCachedDataInit;
    bool _isSignedOut;
    Action? _pendingFullInitCallbacks;

    public bool IsUsingCachedDataInit() => _usingCachedDataInit;

    /// <summary>Calls back once the server's own data has arrived, at once when it is not awaited.</summary>
    public void WaitForFullUserDataInit(Action callback)
    {
        if (_usingCachedDataInit) _pendingFullInitCallbacks += callback;
        else callback();
    }

    /// <summary>
    /// Starts from the reply of the last time. Doesn't call back when there is none, or when the player's state needs a fresh one.
    /// </summary>
    /// <param name="UIDKey">The session string of the login.</param>
    /// <param name="callback">Called at once.</param>
    public void InitWithCache(string UIDKey, Action? callback = null)
    {
        _cachedUserUIDKey = UIDKey;
        _usingCachedDataInit = false;
        if (LocalStore.instance.GetValue(StoredReplyKey + UIDKey) is not { } stored || !_IsUsable(stored)) return;

        _ApplyReply(stored, isFresh: false);
        _usingCachedDataInit = true;
        callback?.Invoke();
    }

    /// <summary>Gets the player from the server. Calls back when his data is in place.</summary>
    public void Init(string UIDKey, Action? callback = null) =>
        IO.Api("user/get", new() { ["UIDKey"] = UIDKey, ["__s"] = session_id, ["_p"] = __Config.platform }, reply =>
        {
            if (_isSignedOut) return;
            if (reply.json is { } json && _IsSuccess(reply) && _HasPlayer(json)) _OnReceiveUserGetResponse(UIDKey, reply, json, callback);
            else _ShowLoginError(reply.Error, reply.json.Text("err_reason"));
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, retryTillSuccess = true });

    public override void InitData(JsonObject response) => _InitData(response, isFresh: true);

    /// <summary>Forgets the stored reply of this player. Nothing that still waits brings it back.</summary>
    public void RemoveCurrentCachedData()
    {
        _isSignedOut = true;
        _cachedUserGetResponse = null;
        Util.LazyExecCancel(StoreReplyStep);
        if (_cachedUserUIDKey is not null) LocalStore.instance.SetValue(StoredReplyKey + _cachedUserUIDKey, null);
    }

    static bool _HasPlayer(JsonObject reply) => reply["_auth"].Text("u") is { Length: > 0 }
        && reply["info"] is JsonObject
        && reply["stats"] is JsonObject;

    bool _IsUsable(JsonObject stored)
    {
        if (!_HasPlayer(stored)) return false;
        var (stats, info) = ((JsonObject)stored["stats"]!, (JsonObject)stored["info"]!);
        if (stats.Long("xp", 0) <= 0 && stored["settings"].Text("tuts") is not { Length: > 0 })
        {
            Util.Log("tutorial is active, skipping loading from cache");
            return false;
        }
        if (info.Text("rmid", "") is not "")
        {
            LocalStore.instance.SetValue(StoredReplyKey + _cachedUserUIDKey, null);
            Util.Log("rmid is not null, skipping loading from cache");
            return false;
        }
        return info.Long("blk", 0) != 1 && info.Long("eats", 0) <= 0;
    }

    void _OnReceiveUserGetResponse(string UIDKey, IOResponse reply, JsonObject json, Action? callback)
    {
        _StoreReply(UIDKey, json);
        _ApplyReply(json, isFresh: true);
        SharedState.Take(json, reply); // once more: a repeated reply has old records and fresh news
        CheckAndUpdateUserAvatar(Login.instance.loginHandler);
        UpdateAccountUserInfo(json["_auth"].Text("UIDKey", ""), Login.instance.loginHandler?.GetUserInfo(), null);
        GoogleLoginHandlerGPGLegacyAlert();
        LocalizationHandler.CheckAndShowLanguageSelectionWindow();
        SocketController.OnUserUpdate.Listen(_OnUserUpdateSocket);
        callback?.Invoke();
    }

    void _StoreReply(string UIDKey, JsonObject json)
    {
        _usingCachedDataInit = false;
        _cachedUserGetResponse = (JsonObject)json.DeepClone(); // the records keep parts of the reply itself
        _cachedUserUIDKey = UIDKey;
        LocalStore.instance.SetValue(StoredReplyKey + UIDKey, _cachedUserGetResponse);
        IO.OnIOResponse.Listen(_UpdateUserGetResponse);
        IO.OnIOResponse.Listen(_CheckSession);
        var waiting = _pendingFullInitCallbacks;
        _pendingFullInitCallbacks = null;
        waiting?.Invoke();
    }

    void _ApplyReply(JsonObject json, bool isFresh)
    {
        _InitData(json, isFresh);
        userId = json["_auth"].Text("u")!;
        blocked.SetOptions(FeedTypes.ProfileComments, userId);
        UserStore.instance.AddUser(this);
        LocalStore.instance.LoadUserLocalData(userId);
        StatsChanged.Tell();
        InfoChanged.Tell();
    }

    void _InitData(JsonObject response, bool isFresh)
    {
        base.InitData(response);
        config.UpdateData(response, isFresh);
        info.onlineState = (long)Now;
        settings.UpdateData(response);
        settings.UpdateData(response["settings"] as JsonObject);
        offers.UpdateData(response["offers"] as JsonObject);
        accounts.UpdateData(response["accounts"] as JsonObject);

        // a full reply names them all, and a stored one may have come before it
        if (response["mobs"] is JsonArray buddies)
        {
            mobs.list.Clear();
            mobs.UpdateData(buddies);
        }
        if (response["blocked"] is JsonArray blockedUsers)
        {
            blocked.list.Clear();
            blocked.UpdateData(blockedUsers);
        }
        if (response["likes"] is JsonObject likes)
        {
            profileLikes.list.Clear();
            profileLikes.UpdateData(likes);
        }
    }

    /// <summary>Keeps the stored reply up to date, with one write for a burst of replies.</summary>
    void _UpdateUserGetResponse(IOResponse reply)
    {
        if (reply.json is not { } json) return;
        foreach (var (key, section) in _storedSections) _UpdateStoredReply(section, json[key]);
    }

    void _UpdateStoredReply(string section, JsonNode? update)
    {
        if (_cachedUserGetResponse is not { } stored || update is null) return;
        if (stored[section] is null) stored[section] = update.DeepClone();
        else if (stored[section] is JsonObject known && update is JsonObject changes) Util.DeepMergeJsonTree(changes, known);
        Util.LazyExec(StoreReplyStep, StoreReplyPause, () => LocalStore.instance.SetValue(StoredReplyKey + _cachedUserUIDKey, stored));
    }
}
