using System.Security.Cryptography;

namespace Quillmoor.Server.Poker;

/// <summary>Cards are the numbers 1 to 52: thirteen of each suit, from the deuce to the ace.</summary>
public static class Cards
{
    public const int Count = 52;

    /// <summary>0 to 3.</summary>
    public static int Suit(int card) => (card - 1) / 13;

    /// <summary>0 is the deuce, 12 the ace.</summary>
    public static int Height(int card) => (card - 1) % 13;

    /// <summary>A card as one bit; sets of cards are such bits together, sixteen for each suit.</summary>
    public static ulong Bit(int card) => 1UL << (Suit(card) * 16 + Height(card));

    public static ulong Bits(ReadOnlySpan<int> cards)
    {
        ulong bits = 0;
        foreach (var card in cards) bits |= Bit(card);
        return bits;
    }

    /// <summary>A deck in an order that nobody can foresee.</summary>
    public static int[] ShuffledDeck()
    {
        int[] deck = [.. Enumerable.Range(1, Count)];
        RandomNumberGenerator.Shuffle(deck.AsSpan());
        return deck;
    }
}
