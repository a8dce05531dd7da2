namespace Quillmoor.Server.Poker;

/// <summary>
/// What is known of how the players bet. It goes along with them to the next table and is forgotten after a while.
/// Nobody believes who always raises.
/// </summary>
sealed class Reputations(Func<double> now)
{
    /// <summary>Half of what was seen is forgotten after so many seconds.</summary>
    const double HalfLife = 30 * 60;

    /// <summary>Each hand counts so much against those before it.</summary>
    const double Weight = 0.3;

    /// <summary>Huge raises are rare: they are remembered for longer, and one in three hands is as bad as always raising.</summary>
    const double WeightOfHuge = 0.1, HugeToBold = 3;

    readonly Dictionary<string, (double Boldness, double Huge, double At)> _players = [];

    /// <summary>How often he has raised of late, from 0 to 1.</summary>
    /// <param name="user">The player.</param>
    /// <param name="isHuge">Whether he has just made a huge raise: then it counts how often he does that, too.</param>
    public double BoldnessOf(string user, bool isHuge = false)
    {
        var (boldness, huge) = _Of(user);
        return isHuge ? Math.Max(boldness, Math.Min(1, huge * HugeToBold)) : boldness;
    }

    /// <summary>Keeps in mind whether he has raised in a hand.</summary>
    public void Note(string user, bool hasRaised, bool isHuge = false)
    {
        var (boldness, huge) = _Of(user);
        _players[user] = (boldness + ((hasRaised ? 1 : 0) - boldness) * Weight, huge + ((isHuge ? 1 : 0) - huge) * WeightOfHuge, now());
    }

    (double Boldness, double Huge) _Of(string user)
    {
        if (!_players.TryGetValue(user, out var known)) return default;
        var left = Math.Pow(0.5, (now() - known.At) / HalfLife);
        return (known.Boldness * left, known.Huge * left);
    }
}
