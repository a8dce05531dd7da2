namespace Quillmoor.Server.Poker;

/// <summary>Shares the prizes that are still to be won among those who are left in a contest that can't go on.</summary>
static class PrizeShares
{
    /// <summary>
    /// What each could expect: the first prize as likely as his part of all chips, the next one likewise among the others.
    /// Nobody gains by ending a contest, and together the shares are what was to be won.
    /// </summary>
    public static long[] Of(IReadOnlyList<long> chips, IReadOnlyList<long> prizes)
    {
        var expected = new double[chips.Count];
        Expect([.. Enumerable.Range(0, chips.Count)], place: 0, chance: 1);

        var shares = new long[chips.Count];
        var sum = 0.0;
        for (var i = 0; i < shares.Length; i++)
        {
            var given = (long)Math.Round(sum);
            sum += expected[i];
            shares[i] = (long)Math.Round(sum) - given;
        }
        return shares;

        void Expect(int[] left, int place, double chance)
        {
            if (place == prizes.Count) return;
            var all = left.Sum(player => (double)chips[player]);
            foreach (var player in left)
            {
                var wins = chance * (all > 0 ? chips[player] / all : 1.0 / left.Length); // who are out at once are equals
                if (wins > 0)
                {
                    expected[player] += wins * prizes[place];
                    Expect([.. left.Where(other => other != player)], place + 1, wins);
                }
            }
        }
    }
}
