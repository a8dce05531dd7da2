namespace Quillmoor.Clans;

/// <summary>The clubs that this client has heard of.</summary>
public sealed partial class ClanStore
{
    readonly Dictionary<string, ClanBase> _clans = [];

    static ClanStore? _instance;

    public ClanStore() => _instance = this;

    public static ClanStore instance => _instance ?? new ClanStore();

    /// <summary>The club, when it is known here; nobody is asked.</summary>
    public ClanBase? GetClan(string clanId) => _clans.GetValueOrDefault(clanId);

    public void AddClan(ClanBase clan) => _clans[clan.clanId] = clan;

    /// <summary>The club of that id; one that nobody has told of yet is empty.</summary>
    public ClanBase GetOrAddClan(string clanId)
    {
        if (GetClan(clanId) is not { } clan) AddClan(clan = new ClanBase { clanId = clanId });
        return clan;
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
