namespace Quillmoor.Server.Poker;

/// <summary>
/// What the house's players do at a table besides playing: a sigh after a lost hand, thanks for a gift, a word for who sits down.
/// They take a moment for it, as people do, and mostly leave the talking to others.
/// </summary>
sealed class HouseManners(GameServer server, Room room)
{
    const double LeastPause = 1.5, MostPause = 4.5, LongestQuiet = 12;

    static readonly Random _random = Random.Shared;
    static readonly string[] _thanks = ["HEART", "CHEERS", "IN_LOVE", "THUMBS_UP", "SHY"];
    static readonly string[] _sighs = ["SURPRISED", "SAD", "PHEW", "ANGRY", "THINKING"];
    static readonly string[] _cheers = ["COOL", "PARTY", "LAUGH", "ON_FIRE"], _greetings = ["WAVE", "SMILE", "WINK"];

    /// <summary>Of the words for who still stands: those for who has sat down, also when his first hand begins at once.</summary>
    static readonly int[] _welcomes = [0, 3, 5];

    double _quietUntil;

    /// <summary>Somebody has sat down.</summary>
    public void Greet(string user) => _Answer(0.5, null, _greetings, "PLAYER_WAIT_OTHER", user, numbers: _welcomes);

    /// <summary>Some have got a gift or an emoji.</summary>
    public void Thank(string user, IEnumerable<string> receivers)
    {
        foreach (var receiver in receivers.Where(receiver => receiver != user))
            _Answer(0.7, receiver, _thanks, "THANKS", user, isThrown: true);
    }

    /// <summary>Who loses with a good hand says so more often than who wins, and who wins unseen says least.</summary>
    public void TalkAbout(HandResult result)
    {
        HashSet<int> winners = [.. result.Pots.SelectMany(pot => pot.Wins).Select(win => win.Seat)];
        foreach (var (seat, hand) in result.Shown.Where(hand => !winners.Contains(hand.Key) && hand.Value.Value.Kind >= HandKind.Pair))
            _AnswerFrom(hand.Value.Kind == HandKind.Pair ? 0.3 : 0.6, seat, _sighs, "CHAT_SUGGEST_EOH");
        _AnswerFrom(result.Shown.Count > 1 ? 0.3 : 0.1, winners.First(), _cheers, "CHAT_SUGGEST_EOH_WIN");
    }

    void _AnswerFrom(double chance, int seat, string[] emojis, string lines)
    {
        if (room.Seats.FirstOrDefault(s => s.Id == seat) is { } speaker) _Answer(chance, speaker.User, emojis, lines, null);
    }

    /// <param name="chance">How often somebody does.</param>
    /// <param name="by">Who is meant; anybody when nothing is said.</param>
    /// <param name="emojis">What he may send.</param>
    /// <param name="lines">The lines that he may say.</param>
    /// <param name="to">Whom he answers.</param>
    /// <param name="isThrown">
    /// Whether the emoji flies to the one whom he answers. Who has thrown nothing himself would take it for his own: he sees it
    /// at the other's seat.
    /// </param>
    /// <param name="numbers">Which of the lines suit; none for all.</param>
    void _Answer(double chance, string? by, string[] emojis, string lines, string? to, bool isThrown = false, int[]? numbers = null)
    {
        Seat[] able = [.. room.Seats.Where(seat => seat.House is not null && seat.User != to && (by is null || seat.User == by))];
        if (able.Length == 0 || server.Now < _quietUntil || _random.NextDouble() > chance) return;
        var speaker = able[_random.Next(able.Length)];
        var thinking = LeastPause + _random.NextDouble() * (MostPause - LeastPause);
        _quietUntil = server.Now + thinking + _random.NextDouble() * LongestQuiet;
        server.After(TimeSpan.FromSeconds(thinking), () =>
        {
            if (!room.Seats.Contains(speaker)) return; // he has gone meanwhile
            if (_random.Next(2) == 0)
            {
                var all = server.Catalogue.ReadyLines(lines);
                var number = numbers?[_random.Next(numbers.Length)] ?? _random.Next(all.Length);
                room.Say(speaker.User, Uri.EscapeDataString(all[number]), $"{lines}:{number}");
            }
            else
            {
                var receiver = isThrown && to is not null && room.SeatOf(to) is not null ? to : speaker.User;
                var emoji = server.Catalogue.Get("EMOTICONS", emojis[_random.Next(emojis.Length)]);
                room.Send(speaker, emoji, isGift: false, [receiver], toDealer: false);
            }
        });
    }
}
