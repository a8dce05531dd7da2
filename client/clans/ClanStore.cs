namespace Quillmoor.Clans;

/// <summary>The clubs that this client has heard of.</summary>
public sealed partial class ClanStore
{
    readonly Dictionary<string, ClanBase> _clans = [];

    public static ClanStore instance { get; set; } = new();

    /// <summary>The club, when it is known here; nobody is asked.</summary>
    public ClanBase? GetClan(string clanId) => _clans.GetValueOrDefault(clanId);

    public void AddClan(ClanBase clan) => _clans[clan.clanId] = clan;
}
