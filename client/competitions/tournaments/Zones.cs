namespace Quillmoor.Competitions.Tournaments;

/// <summary>What a rank means at the end of the week.</summary>
public enum Zone
{
    Down,
    Stay,
    Up,
}

/// <summary>Where in a division the lines are between those who go up, stay and go down.</summary>
/// <param name="Up">So many ranks go up.</param>
/// <param name="Down">So many of a full division go down.</param>
/// <param name="Size">The ranks of a full division.</param>
public readonly record struct Zones(int Up, int Down, int Size)
{
    static readonly TournamentMemberHeader _up = new(isUp: true), _down = new(isUp: false);

    public static Zones Current => new(_Config("TRNMPRZ", 10), _Config("TRNMDMZ", 10), _Config("TRNMDVS", 30));

    public Zone Of(int rank) => rank <= Up ? Zone.Up : rank > Size - Down ? Zone.Down : Zone.Stay;

    /// <summary>A division with a line below those who go up, and one above those who go down.</summary>
    public List<TournamentMember> WithLines(IReadOnlyList<TournamentMemberBase> ranking)
    {
        var zones = this;
        var members = ranking.ToLookup(member => zones.Of(member.rank));
        return [.. members[Zone.Up], _up, .. members[Zone.Stay], _down, .. members[Zone.Down]];
    }

    static int _Config(string name, int usual) => Items.instance.GetGameConfig(name, usual);
}
