using Quillmoor.Server.Poker;

namespace Quillmoor.Tests.Poker;

/// <summary>Hands for tests, in the short notation of poker books.</summary>
static class Deal
{
    public static int[] Cards(string cards) => [.. cards.Split(' ', StringSplitOptions.RemoveEmptyEntries)
        .Select(c => "cdhs".IndexOf(c[1]) * 13 + "23456789TJQKA".IndexOf(c[0]) + 1)];

    /// <summary>A deck that begins with these cards: two for each player in the order of the seats, then the board.</summary>
    public static int[] Deck(string first)
    {
        var cards = Cards(first);
        return [.. cards, .. Enumerable.Range(1, 52).Except(cards)];
    }

    /// <summary>A hand with blinds of 50 and 100; seat 0 pays the small one, seat 1 the big one (in a duel: 1 and 0).</summary>
    public static Hand Hand(long[] stacks, string cards = "", int rake = 0)
    {
        var blinds = new BlindOrder().Next([.. Enumerable.Range(0, stacks.Length)], new HashSet<int>());
        return new Hand(new HandRules(50, 100, rake), [.. stacks.Index()], blinds, Deck(cards));
    }

    /// <summary>Plays moves such as "2 call", "0 raise 300", "next": each has to be allowed.</summary>
    public static Hand Play(this Hand hand, params string[] moves)
    {
        foreach (var move in moves)
            Assert.True(hand.Try(move), $"{move}: {hand.ToAct} is to act, with {(hand.ToAct < 0 ? "no choice" : hand.Options.ToString())}");
        return hand;
    }

    public static bool Try(this Hand hand, string move)
    {
        var words = move.Split(' ');
        if (words[0] == "next")
        {
            hand.OpenRound();
            return true;
        }
        var seat = int.Parse(words[0]);
        return words[1] == "leave"
            ? hand.Leave(seat) is not null
            : hand.Act(seat, Enum.Parse<MoveKind>(words[1], ignoreCase: true), words.Length > 2 ? long.Parse(words[2]) : 0) is not null;
    }

    public static long[] Stacks(this Hand hand) => [.. hand.Players.Select(p => p.Chips)];
}
