namespace Quillmoor.Server;

/// <summary>
/// The house's players at one place, such as a table: decides which of them answers there, how often and after which pause.
/// They take a moment for it, as people do, and mostly leave the talking to others.
/// </summary>
/// <param name="server">The server.</param>
/// <param name="there">Which of them are there now.</param>
/// <param name="pause">The least and the most seconds before an answer.</param>
/// <param name="quiet">The most seconds after it in which nobody else answers.</param>
sealed class HouseCircle(GameServer server, Func<IEnumerable<string>> there, (double Least, double Most) pause, double quiet)
{
    double _quietUntil;

    /// <summary>Lets one of them answer, or nobody.</summary>
    /// <param name="chance">How often somebody does.</param>
    /// <param name="to">Whom they answer; he never does it himself.</param>
    /// <param name="answer">What the one who answers does.</param>
    /// <param name="by">Who is meant; anybody when nothing is said. People answer by themselves.</param>
    public void Answer(double chance, string? to, Action<string> answer, string? by = null)
    {
        if (server.Now < _quietUntil || Random.Shared.NextDouble() > chance || Pick(user => user != to && (by == null || user == by)) is not { } speaker)
        {
            return;
        }

        double thinking = pause.Least + (Random.Shared.NextDouble() * (pause.Most - pause.Least));
        _quietUntil = server.Now + thinking + (Random.Shared.NextDouble() * quiet);
        server.After(TimeSpan.FromSeconds(thinking), () =>
        {
            if ((there().Contains(speaker) ? speaker : by == null ? Pick(user => user != to) : null) is { } present) // he may have gone meanwhile
            {
                server.Players.NoteSeen(present);
                answer(present);
            }
        });
    }

    /// <summary>One of those who are there, by chance; null if none suits.</summary>
    string? Pick(Func<string, bool> suits)
    {
        string[] able = [.. there().Where(suits)];
        return able.Length == 0 ? null : able[Random.Shared.Next(able.Length)];
    }
}
