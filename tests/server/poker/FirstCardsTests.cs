using Quillmoor.Server.Poker;

namespace Quillmoor.Tests.Poker;

public sealed class FirstCardsTests
{
    /// <summary>Of all boards one in so many is played. With 1 the figures are exact: so the table was made.</summary>
    const int Every = 16;

    const int Tolerated = 10;

    [Fact]
    public void Two_cards_beat_as_many_others_on_all_boards_as_the_table_says()
    {
        var found = _Compute();
        Assert.True(found.Zip(FirstCards.Beats).All(pair => Math.Abs(pair.First - pair.Second) <= Tolerated),
            string.Join($",{Environment.NewLine}", found.Chunk(13).Select(row => string.Join(", ", row))));
    }

    /// <summary>In thousandths, at their places in the table.</summary>
    static int[] _Compute()
    {
        var (beaten, played) = (new double[169], new double[169]);
        var hands = new long[1081];
        foreach (var (board, times) in _Boards().Where((_, i) => i % Every == 0)) _Play(board, times, beaten, played, hands);
        return [.. beaten.Zip(played, (won, all) => (int)Math.Round(1000 * won / all))];
    }

    /// <summary>All boards; of those that differ only in the names of their suits one, and how many there are.</summary>
    static IEnumerable<(ulong Cards, int Times)> _Boards()
    {
        int[] board = [1, 2, 3, 4, 5];
        while (true)
        {
            var bits = Cards.Bits(board);
            var (a, b, c, d) = ((ushort)bits, (ushort)(bits >> 16), (ushort)(bits >> 32), (ushort)(bits >> 48));
            if (a >= b && b >= c && c >= d)
                yield return (bits, 24 / ((a == b ? 2 : 1) * (b == c ? a == b ? 3 : 2 : 1) * (c == d ? b == c ? 3 : 2 : 1)));
            var last = 4;
            while (last >= 0 && board[last] == Cards.Count - 4 + last) last--;
            if (last < 0) yield break;
            for (var next = board[last] + 1; last < 5; last++, next++) board[last] = next;
        }
    }

    /// <summary>Goes through all hands from the worst to the best, and counts those before it that share none of its cards.</summary>
    static void _Play(ulong board, int times, double[] beaten, double[] played, long[] hands)
    {
        var count = 0;
        for (var a = 1; a <= Cards.Count; a++)
        {
            for (var b = a + 1; b <= Cards.Count; b++)
            {
                var own = Cards.Bit(a) | Cards.Bit(b);
                if ((board & own) == 0) hands[count++] = ((long)HandValue.Of(board | own).Score << 12) | (uint)(a << 6) | (uint)b;
            }
        }
        Array.Sort(hands);
        Span<int> worse = stackalloc int[Cards.Count + 1], equal = stackalloc int[Cards.Count + 1]; // those with each card; all at 0
        worse.Clear();
        for (int from = 0, to; from < count; from = to)
        {
            equal.Clear();
            for (to = from; to < count && hands[to] >> 12 == hands[from] >> 12; to++)
            {
                equal[0]++;
                equal[(int)(hands[to] >> 6) & 63]++;
                equal[(int)hands[to] & 63]++;
            }
            for (var i = from; i < to; i++)
            {
                var a = (int)(hands[i] >> 6) & 63;
                var b = (int)hands[i] & 63;
                var place = FirstCards.PlaceOf(a, b);
                beaten[place] += times * (worse[0] - worse[a] - worse[b] + (equal[0] - equal[a] - equal[b] + 1) / 2.0);
                played[place] += times * 990.0;
            }
            for (var card = 0; card <= Cards.Count; card++) worse[card] += equal[card];
        }
    }
}
