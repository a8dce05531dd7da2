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

    readonly Dictionary<string, (double Boldness, double At)> _players = [];

    /// <summary>How often he has raised of late, from 0 to 1.</summary>
    public double BoldnessOf(string user) =>
        _players.TryGetValue(user, out var known) ? known.Boldness * Math.Pow(0.5, (now() - known.At) / HalfLife) : 0;

    /// <summary>Keeps in mind whether he has raised in a hand.</summary>
    public void Note(string user, bool hasRaised)
    {
        double known = BoldnessOf(user);
        _players[user] = (known + (((hasRaised ? 1 : 0) - known) * Weight), now());
    }
}
