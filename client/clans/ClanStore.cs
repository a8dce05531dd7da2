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
}
