using System.Globalization;

namespace Quillmoor.Server.Competitions;

/// <summary>What somebody has earned in a tournament so far.</summary>
readonly record struct Score(long Points, long Wins, long SitNGoWins, long ShowdownWins)
{
    public const int FewestPoints = 10, MostExtra = 40;

    public long ClassicWins => Wins - SitNGoWins - ShowdownWins;

    public Score With(Win win) => new(Points + win.Points, Wins + 1,
        SitNGoWins + (win.Mode == GameMode.SitNGo ? 1 : 0), ShowdownWins + (win.Mode == GameMode.Showdown ? 1 : 0));

    public static Score operator +(Score one, Score other) =>
        new(one.Points + other.Points, one.Wins + other.Wins, one.SitNGoWins + other.SitNGoWins, one.ShowdownWins + other.ShowdownWins);

    public JsonObject ToJson() => new()
    {
        ["p"] = Points, ["wc"] = Wins, ["wc_sng"] = SitNGoWins, ["wc_clc"] = ClassicWins, ["wc_shdw"] = ShowdownWins,
    };

    /// <summary>A hand won earns ten points, and one more for each big blind that came with it, up to forty.</summary>
    public static int PointsFor(long won, long bigBlind) => FewestPoints + (int)Math.Clamp(won / Math.Max(1, bigBlind), 0, MostExtra);
}

/// <summary>A won hand.</summary>
readonly record struct Win(double Time, int Points, GameMode Mode);

/// <summary>A place in the ranking of a division, with its prize.</summary>
sealed record Standing(string User, Score Score, int Rank, long Prize)
{
    public const long LeastPrize = 1000;

    /// <summary>The most points come first. Who has as many as another shares his rank and prize, and no rank is left out.</summary>
    public static List<Standing> Of(IEnumerable<(string User, Score Score)> players, long chips, long percent)
    {
        var ranking = new List<Standing>();
        var pool = new RunningPool(chips, LeastPrize);
        var inOrder = players
            .OrderByDescending(p => p.Score.Points)
            .ThenBy(p => long.Parse(p.User, CultureInfo.InvariantCulture));
        foreach (var (user, score) in inOrder)
        {
            var before = ranking.LastOrDefault();
            var rank = (before?.Rank ?? 0) + (before?.Score.Points == score.Points ? 0 : 1);
            ranking.Add(new Standing(user, score, rank, pool.Take(rank, percent)));
        }
        return ranking;
    }
}
