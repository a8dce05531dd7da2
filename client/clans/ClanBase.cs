namespace Quillmoor.Clans;

/// <summary>A club of players.</summary>
public sealed partial class ClanBase
{
    public string clanId = "";

    /// <summary>Its picture; none until the server has told it.</summary>
    public string? thumbUrl;
}
