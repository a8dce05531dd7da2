using static Quillmoor.Competitions.Showdowns.ShowdownMember;

namespace Quillmoor.Competitions.Showdowns;

/// <summary>Who stands before whom in a showdown.</summary>
static class ShowdownRanks
{
    /// <summary>Those who play by their chips, then those who are out, the last one first, then those who never joined.</summary>
    public static int ByPlay(ShowdownMember a, ShowdownMember b)
    {
        if (!a.HasJoined || !b.HasJoined) return a.HasJoined != b.HasJoined ? (a.HasJoined ? -1 : 1) : _BySignUp(a, b);

        var order = b.showdownChips.CompareTo(a.showdownChips);
        if (order == 0) order = a.IsOut.CompareTo(b.IsOut);
        if (order == 0) order = b.timeKickedOut.CompareTo(a.timeKickedOut);
        if (order != 0) return order;
        if (a.status == b.status && a.status is KnockedOut or OutOfChips) return 0;
        if (a.status == KnockedOut && b.status == OutOfChips) return -1;
        if (a.status == OutOfChips && b.status == KnockedOut) return 1;
        order = a.timeJoined.CompareTo(b.timeJoined);
        return order != 0 ? order : _BySignUp(a, b);
    }

    /// <summary>
    /// The ranks of the joined members of a sorted list. Equal ones share a rank, and the next gets the next number; who is out
    /// comes after all who play.
    /// </summary>
    public static IEnumerable<(ShowdownMember Member, int Rank)> RanksOf(IEnumerable<ShowdownMember> sorted)
    {
        ShowdownMember? reference = null;
        var rank = 0;
        foreach (var (before, member) in sorted.Where(member => member.HasJoined).Index())
        {
            if (member.IsOut && reference is { IsOut: false }) rank = before;
            if (reference is null || !_AreEqual(member, reference)) (reference, rank) = (member, rank + 1);
            yield return (member, rank);
        }
    }

    static bool _AreEqual(ShowdownMember member, ShowdownMember reference) => member.IsOut
        ? member.timeKickedOut == reference.timeKickedOut && member.status == reference.status
        : member.showdownChips == reference.showdownChips;

    static int _BySignUp(ShowdownMember a, ShowdownMember b) =>
        a.HasSignedUp != b.HasSignedUp ? (a.HasSignedUp ? -1 : 1) : a.timeSignedUp.CompareTo(b.timeSignedUp);
}
