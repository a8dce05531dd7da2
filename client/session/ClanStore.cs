namespace Quillmoor.Session;

/// <summary>The clubs that this client has heard of, each once.</summary>
public sealed class ClanStore
{
    static ClanStore? _instance;

    readonly Store<ClanBase> _clans = new(id => new ClanBase { clanId = id });
    readonly Change _positionChanged = new();

    public ClanStore()
    {
        _instance = this;
        SharedState.On("_cldata", clans => ProcessSharedClanData(clans as JsonArray, isFullData: false));
        SharedState.On("_lsci", clans => ProcessSharedClanData(clans as JsonArray, isFullData: false));
        SharedState.On("_cldata_full", clans => ProcessSharedClanData(clans as JsonArray, isFullData: true));
        SharedState.On("clanPosition", _UpdatePosition);
        SharedState.OnOwn("_cli", update => _UpdateOwn(clan => clan.info.UpdateData(update as JsonObject)));
        SharedState.OnOwn("_cls", update => _UpdateOwn(clan => clan.stats.UpdateData(update as JsonObject)));
    }

    /// <summary>The place of a club in its tournament is another one.</summary>
    public event Action? OnClanPositionUpdate { add => _positionChanged.Listen(value!); remove => _positionChanged.Leave(value!); }

    public static ClanStore instance => _instance ?? new ClanStore();

    /// <summary>The club, when it is known here; nobody is asked.</summary>
    public ClanBase? GetClan(string clanId) => _clans.Get(clanId);

    public void AddClan(ClanBase clan) => _clans.Add(clan.clanId, clan);

    /// <summary>The club of that id; one that nobody has told of yet is empty.</summary>
    public ClanBase GetOrAddClan(string clanId) => _clans.GetOrAdd(clanId);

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
        }, User.Signed);
    }

    /// <summary>Fills clubs anew, in place. Of his own the player knows more than what is told in passing.</summary>
    public void ProcessSharedClanData(JsonArray? clans, bool isFullData)
    {
        var own = GetClan(User.instance.info.clanId ?? "");
        _clans.Fill(clans, "clid", (clan, data) =>
        {
            clan.InitData(data);
            if (clan == own) SharedState.Tell(User.instance.ClanDataChanged);
        }, isOpen: clan => clan != own || isFullData);
    }

    void _UpdateOwn(Action<ClanBase> update)
    {
        if (User.instance.info.clan is not { } clan) return;
        update(clan);
        _clans.Note(clan);
        SharedState.Tell(User.instance.ClanDataChanged);
    }

    void _UpdatePosition(JsonNode position)
    {
        if (position is not JsonObject data || data.Text("clid") is not { } id || GetClan(id) is not { } clan) return;
        if (data.Long("pos") is not { } rank) return;
        clan.info.latestTournamentStats.UpdatePosition((int)rank);
        _clans.Note(clan);
        SharedState.Tell(_positionChanged);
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
