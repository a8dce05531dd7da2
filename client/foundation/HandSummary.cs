namespace Quillmoor.Foundation;

/// <summary>
/// Describes a hand in words, like "Pair of Kings with an Ace kicker". The server has ranked it;
/// the words and the names of the cards stand in the catalogue.
/// </summary>
/// <param name="hand">The kind of the hand.</param>
/// <param name="cards">The cards that make it, sorted.</param>
/// <param name="kicker">The one of them that alone tells this hand from another one; 0 for none.</param>
sealed class HandSummary(Items.ItemConf hand, int[] cards, int kicker)
{
    readonly string[] _slots = ["", "", ""];
    bool _hasKicker;

    /// <summary>"Two pair, Jacks and Nines". What goes on with the name, as "Flush bis Ass" does in German, begins with a blank.</summary>
    public static string Join(string name, string summary) => summary is "" or [' ', ..] ? name + summary : $"{name}, {summary}";

    public string Write()
    {
        _FillSlots();
        var text = hand.locale.Get(_hasKicker ? "wf" : "wfs", "");
        for (var i = 0; i < _slots.Length; i++) text = text.Replace($"{{{i}}}", _slots[i]);
        return text;
    }

    void _FillSlots()
    {
        switch (hand.name)
        {
            case "HIGH_CARD":
                _slots[0] = _Name(cards.LastOrDefault());
                _AddKicker(1, cards.TakeLast(1));
                break;
            case "PAIR":
                _NameGroups(2, 1);
                _AddKicker(1, _Groups(2));
                break;
            case "TWO_PAIR":
                _NameGroups(2, 2);
                _AddKicker(2, _Groups(2));
                break;
            case "THREE_OF_A_KIND":
                _NameGroups(3, 1);
                _AddKicker(1, _Groups(3));
                break;
            case "FOUR_OF_A_KIND":
                _NameGroups(4, 1);
                _AddKicker(1, _Groups(4));
                break;
            case "FULL_HOUSE":
                // French has "Brelan d’As", but "Full aux As"
                var names = _Groups(3).Concat(_Groups(2)).Select(card => _NameOfMany(card).Split(' ', '’')[^1]).ToArray();
                _slots[0] = Term("common/full_house_cards", ("0", names.ElementAtOrDefault(0)), ("1", names.ElementAtOrDefault(1)));
                break;
            case "FLUSH" or "STRAIGHT" or "STRAIGHT_FLUSH":
                _slots[0] = _Name(cards.LastOrDefault());
                break;
        }
    }

    /// <summary>The first card of each rank of which there are so many.</summary>
    IEnumerable<int> _Groups(int size) => cards.GroupBy(_GroupKey).Where(group => group.Count() == size).Select(group => group.First());

    void _NameGroups(int size, int most)
    {
        foreach (var (i, card) in _Groups(size).Take(most).Index()) _slots[i] = _NameOfMany(card);
    }

    void _AddKicker(int slot, IEnumerable<int> mainCards)
    {
        if (kicker == 0 || mainCards.Select(_Name).Contains(_Name(kicker))) return;
        _hasKicker = true;
        _slots[slot] = _Name(kicker);
    }

    // 0 is the ace, 12 the king
    static int _GroupKey(int card) => card % 13;

    static string _Name(int card) => Util.GetCardName(card)?.name ?? "";

    static string _NameOfMany(int card) => Util.GetCardName(card)?.nameMulti ?? "";
}
