namespace Quillmoor.Clans;

/// <summary>A club of players.</summary>
public sealed partial class ClanBase
{
    public string clanId = "";
}
