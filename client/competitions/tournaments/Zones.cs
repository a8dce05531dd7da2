namespace Quillmoor.Competitions.Tournaments;

/// <summary>What a rank means at the end of the week.</summary>
public enum Zone
{
    Down = -1,
    Stay = 0,
    Up = 1,
}

/// <summary>Where in a division the lines are between those who go up, stay and go down.</summary>
/// <param name="Up">So many ranks go up.</param>
/// <param name="Down">So many of a full division go down.</param>
/// <param name="Size">The ranks of a full division.</param>
public readonly record struct Zones(int Up, int Down, int Size)
{
    /// <summary>The headings of all zones, the upper one first.</summary>
    static readonly TournamentMemberHeader[] _headings = [new() { headerType = 1 }, new() { headerType = 2 }, new() { headerType = 3 }];

    public static Zones Current => new(_Config("TRNMPRZ", 10), _Config("TRNMDMZ", 10), _Config("TRNMDVS", 30));

    public Zone Of(int rank) => rank <= Up ? Zone.Up : rank > Size - Down ? Zone.Down : Zone.Stay;

    /// <summary>A division with a heading where each zone begins; all three are there, also when nobody stands in one.</summary>
    public List<TournamentMember> WithHeadings(IEnumerable<TournamentMemberBase> ranking)
    {
        var rows = new List<TournamentMember> { _headings[0] };
        var headings = 1;
        foreach (var member in ranking)
        {
            member.status = (int)Of(member.rank);
            while (headings < _HeadingOf(member.status)) rows.Add(_headings[headings++]);
            rows.Add(member);
        }
        while (headings < 3) rows.Add(_headings[headings++]);
        return rows;
    }

    static int _HeadingOf(int status) => 2 - status;

    static int _Config(string name, int usual) => (int)Items.instance.GetGameConfig(name, usual);
}
