namespace Quillmoor.Server.Competitions;

/// <summary>
/// The thousands who take part in a tournament beside the guests. What each has won at any moment follows from his number
/// and the week alone: nothing is stored or counted on, and whoever comes back after days finds that all have played.
/// </summary>
static class Crowd
{
    public const int Size = 10_800;

    /// <summary>The house's players in a division that guests play in, too.</summary>
    public const int HouseInDivision = 29;

    const int DivisionSize = 30;
    const double SecondsPerWin = 210;

    /// <summary>In a week nobody wins more than a small part of what he has won in all his time.</summary>
    const int LeastWeeksOfPast = 20;

    // of 90 people, those below the first number play in the lowest league, and so on
    static readonly int[] _leagues = [0, 52, 76, 85, 89, 90];

    static readonly int[] _mostWins =
        [.. Enumerable.Range(0, Size).Select(person => (int)Math.Max(1, HousePast.Of(person).Won / LeastWeeksOfPast))];

    public static int Leagues => _leagues.Length - 1;

    public static int LeagueOf(int person) => Array.FindLastIndex(_leagues, first => first <= person % _leagues[^1]);

    public static int PlayersIn(int league) => Size / _leagues[^1] * _Share(league);

    public static int DivisionsIn(int league) => PlayersIn(league) / DivisionSize;

    /// <summary>Who plays in a division. The leagues are mixed anew each week.</summary>
    public static IEnumerable<int> PlayersIn(TournamentWeek week, int league, int division)
    {
        var count = PlayersIn(league);
        for (var i = 0; i < HouseInDivision; i++)
        {
            // a prime: nobody comes twice
            var place = (int)(((division * DivisionSize + i) * 7919L + week.Shift(count) * 17L) % count);
            yield return place / _Share(league) * _leagues[^1] + _leagues[league] + place % _Share(league);
        }
    }

    public static Score ScoreOf(int person, TournamentWeek week, double heat, double time) =>
        Play(person, week, heat).Where(win => win.Time <= time).Aggregate(default(Score), (score, win) => score.With(win));

    /// <summary>
    /// All that somebody wins in a week. His first win has brought him into his division, so it lies at the beginning; the
    /// others are in no order. In a real week he plays some evenings, each at his usual time: on one for hours, on the next
    /// hardly at all.
    /// </summary>
    public static IEnumerable<Win> Play(int person, TournamentWeek week, double heat)
    {
        var chance = new Chance(person, week.Number);
        var zeal = Math.Pow(chance.Next(), 3) * (1 + 0.3 * LeagueOf(person));
        var played = week.HasDays ? 3600 * (0.4 + 15 * zeal) : (week.End - week.Start) * (0.4 + zeal);
        var left = Math.Clamp((int)(played / SecondsPerWin), 1, _mostWins[person]);
        var evenings = week.HasDays ? Math.Clamp((int)(played / 5400) + 1, 1, 7) : 1;
        var first = (int)(chance.Next() * 7);
        var hour = chance.Next() * 23;
        var isIn = false;
        for (var evening = evenings; evening > 0; evening--)
        {
            var wins = evening == 1 ? left : (int)(2 * chance.Next() * left / evening);
            left -= wins;
            var start = week.Start + (week.HasDays ? (first + evening * 3) % 7 * 86_400 + hour * 3600 : 0);
            for (var i = 0; i < wins; i++)
            {
                var time = start + chance.Next() * (week.HasDays ? wins * SecondsPerWin : week.End - week.Start);
                time = time < week.End ? time : 2 * week.End - time; // the last evening ends early
                var points = Score.FewestPoints + (int)(chance.Next() * chance.Next() * Score.MostExtra);
                var kind = chance.Next();
                time = isIn ? time : week.Start;
                isIn = true;
                yield return new Win(time, time > week.End - heat ? 2 * points : points,
                    kind < 0.82 ? GameMode.TexasHoldem : kind < 0.95 ? GameMode.SitNGo : GameMode.Showdown);
            }
        }
    }

    static int _Share(int league) => _leagues[league + 1] - _leagues[league];

    /// <summary>Falls the same each time for the same two numbers, and costs next to nothing.</summary>
    struct Chance(long a, long b)
    {
        ulong _state = unchecked(((ulong)a * 0x9E3779B97F4A7C15) ^ ((ulong)b * 0xD1B54A32D192ED03));

        public double Next()
        {
            var mixed = unchecked(_state += 0x9E3779B97F4A7C15);
            mixed = unchecked((mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9);
            mixed = unchecked((mixed ^ (mixed >> 27)) * 0x94D049BB133111EB);
            return ((mixed ^ (mixed >> 31)) >> 11) / (double)(1L << 53);
        }
    }
}
