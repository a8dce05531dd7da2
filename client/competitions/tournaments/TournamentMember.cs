namespace Quillmoor.Competitions.Tournaments;

/// <summary>A row of a division: somebody who plays in it, or the line where players go up or down.</summary>
public abstract class TournamentMember;

public sealed class TournamentMemberHeader(bool isUp) : TournamentMember
{
    public bool IsUp => isUp;
}

public sealed class TournamentMemberBase : TournamentMember
{
    public string userId = "";
    public long points, winCount, divisonBonus, winCount_SitNGo, winCount_Classic, winCount_Showdown;

    /// <summary>0 until there is one.</summary>
    public int rank;

    /// <summary>1 when he moved up last, -1 when he moved down.</summary>
    public int rankDirectionStatus;

    public void UpdateData(string id, JsonObject member)
    {
        userId = id;
        points = member.Long("p", points);
        winCount = member.Long("wc", winCount);
        winCount_SitNGo = member.Long("wc_sng", winCount_SitNGo);
        winCount_Classic = member.Long("wc_clc", winCount_Classic);
        winCount_Showdown = member.Long("wc_shdw", winCount_Showdown);
    }
}
