namespace Quillmoor.Clans;

/// <summary>The clubs that this client has heard of, each once.</summary>
public sealed class ClanStore
{
    static ClanStore? _instance;

    readonly Dictionary<string, ClanBase> _clanIndex = [];
    readonly HashSet<ClanBase> _changed = [];
    Action? _onClanPositionUpdate;
    string? _ownClanId;
    bool _isOwnChanged, _isOwnNoted;

    public ClanStore()
    {
        _instance = this;
        SharedState.On("_cldata", clans => ProcessSharedClanData(clans as JsonArray, isFullData: false));
        SharedState.On("_lsci", clans => ProcessSharedClanData(clans as JsonArray, isFullData: false));
        SharedState.On("_cldata_full", clans => ProcessSharedClanData(clans as JsonArray, isFullData: true));
        SharedState.On("clanPosition", _UpdatePosition);
        SharedState.OnOwn("_cli", update => _UpdateOwn(clan => clan.info.UpdateData(update as JsonObject)));
        SharedState.OnOwn("_cls", update => _UpdateOwn(clan => clan.stats.UpdateData(update as JsonObject)));
        SharedState.Applied += _TellChanges;
    }

    /// <summary>The place of a club in its tournament is another one.</summary>
    public event Action? OnClanPositionUpdate { add => _onClanPositionUpdate = _onClanPositionUpdate - value + value; remove => _onClanPositionUpdate -= value; }

    public static ClanStore instance => _instance ?? new ClanStore();

    /// <summary>The club, when it is known here; nobody is asked.</summary>
    public ClanBase? GetClan(string clanId) => _clanIndex.GetValueOrDefault(clanId);

    public void AddClan(ClanBase clan) => _clanIndex[clan.clanId] = clan;

    /// <summary>The club of that id; one that nobody has told of yet is empty.</summary>
    public ClanBase GetOrAddClan(string clanId)
    {
        if (GetClan(clanId) is not { } clan) AddClan(clan = new ClanBase { clanId = clanId });
        return clan;
    }

    /// <summary>Hands over a club as soon as it is known here; null when the server doesn't tell of it.</summary>
    /// <param name="clanId">Its id.</param>
    /// <param name="callback">Gets it.</param>
    /// <param name="forceRefresh">Asks the server also for one that is known.</param>
    /// <param name="onFailure">Called when the server has refused, or nobody could ask it.</param>
    public void GetOrFetchclan(string clanId, Action<ClanBase?> callback, bool forceRefresh, Action<IOResponse>? onFailure = null)
    {
        if (!forceRefresh && GetClan(clanId) is { } known)
        {
            callback(known);
            return;
        }
        IO.Api("clans/get", new() { ["clid"] = clanId }, reply =>
        {
            if (reply.IsDone) callback(GetClan(clanId));
            else onFailure?.Invoke(reply);
        }, new IORequestOptions { signMode = IORequestOptions.SignMode.Signed, callbackOnCancel = true });
    }

    /// <summary>Fills clubs anew, in place. Of his own the player knows more than what is told in passing.</summary>
    public void ProcessSharedClanData(JsonArray? clans, bool isFullData)
    {
        foreach (var data in (clans ?? []).OfType<JsonObject>())
        {
            if (JsonFields.ToText(data["clid"]) is not { Length: > 0 } id) continue;
            var isOwn = id == User.instance.info.clanId;
            if (GetClan(id) is not { } clan) AddClan(clan = new ClanBase { clanId = id });
            else if (isOwn && !isFullData) continue;
            else _isOwnChanged |= isOwn;
            clan.InitData(data);
            _changed.Add(clan);
        }
    }

    // static, so that a store of former times hears no more
    static void _TellChanges(News news)
    {
        var store = instance;
        ClanBase[] changed = [.. store._changed];
        store._changed.Clear();
        foreach (var clan in changed) clan.Changed.Tell();
        if (store._isOwnChanged)
        {
            store._isOwnChanged = false;
            User.instance.TriggerOnClanDataUpdate();
        }
        store._TellOfOwnClub(news.Path);
    }

    /// <summary>Others can let the player into a club, or take him out of it. Where he was when he signed in is no news.</summary>
    void _TellOfOwnClub(string? path)
    {
        var (before, now, isNews) = (_ownClanId, User.instance.info.clanId, _isOwnNoted && path is null);
        (_ownClanId, _isOwnNoted) = (now, path != "user/get");
        if (!isNews || before == now) return;
        if (GetClan(now ?? before!) is not { info.name: { Length: > 0 } name }) return;
        UIController.Tell(Term(now is null ? "clubs/left_message" : "clubs/joined_message", ("club", RichText.Escape(name))));
    }

    void _UpdateOwn(Action<ClanBase> update)
    {
        if (User.instance.info.clan is not { } clan) return;
        update(clan);
        _changed.Add(clan);
        _isOwnChanged = true;
    }

    void _UpdatePosition(JsonNode position)
    {
        if (position is not JsonObject data || JsonFields.ToText(data["clid"]) is not { } id || JsonFields.ToLong(data["pos"]) is not { } rank || GetClan(id) is not { } clan) return;
        clan.info.latestTournamentStats.UpdatePosition((int)rank);
        _changed.Add(clan);
        _onClanPositionUpdate?.Invoke();
    }
}

public static class PlayersClan
{
    extension(User.Info info)
    {
        /// <summary>The player's club.</summary>
        public ClanBase? clan => info.clanId is { } id ? ClanStore.instance.GetOrAddClan(id) : null;
    }
}
