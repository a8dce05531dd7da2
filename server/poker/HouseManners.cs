namespace Quillmoor.Server.Poker;

/// <summary>
/// How the house's players behave at one table: a sigh after a lost hand, thanks for a gift, a word for who speaks to them.
/// They take a moment for it, as people do, and mostly leave the talking to others.
/// </summary>
sealed class HouseManners(GameServer server, Room room)
{
    const double QuietSeconds = 12;
    static readonly Random _random = Random.Shared;
    static readonly string[] _thanks = ["HEART", "CHEERS", "IN_LOVE", "THUMBS_UP", "SHY"], _sighs = ["SURPRISED", "SAD", "PHEW", "ANGRY", "THINKING"],
        _cheers = ["COOL", "PARTY", "LAUGH", "ON_FIRE"], _greetings = ["WAVE", "SMILE", "WINK"];

    double _quietUntil;

    /// <summary>Somebody has sat down.</summary>
    public void Greet(string user) => Answer(0.5, AnyBut(user), _greetings, "PLAYER_WAIT_OTHER", user);

    /// <summary>Some have got a gift or an emoji.</summary>
    public void Thank(string user, IEnumerable<string> receivers)
    {
        foreach (string receiver in receivers.Where(receiver => receiver != user))
        {
            Answer(0.7, room.SeatOf(receiver), _thanks, "THANKS", user);
        }
    }

    /// <summary>Somebody has said something: "@Mina: nice hand" is meant for Mina.</summary>
    public void Hear(string user, string line)
    {
        Seat? named = room.Seats.FirstOrDefault(seat => line.StartsWith($"@{server.Players.Info(seat.User, "n")}:", StringComparison.Ordinal));
        Answer(named == null ? 0.3 : 0.8, named ?? AnyBut(user), named == null ? _greetings : _thanks, named == null ? "PLAYING_SELF" : "THANKS", user);
    }

    /// <summary>Who loses with a good hand says so more often than who wins.</summary>
    public void TalkAbout(HandResult result)
    {
        if (result.Shown.Count < 2)
        {
            return;
        }

        HashSet<int> winners = [.. result.Pots.SelectMany(pot => pot.Wins).Select(win => win.Seat)];
        foreach (var (seat, _) in result.Shown.Where(hand => !winners.Contains(hand.Key) && hand.Value.Value.Kind >= HandKind.TwoPair))
        {
            Answer(0.6, SeatAt(seat), _sighs, "CHAT_SUGGEST_EOH", null);
        }

        Answer(0.15, SeatAt(winners.First()), _cheers, "CHAT_SUGGEST_EOH_WIN", null);
    }

    /// <param name="chance">How often he does.</param>
    /// <param name="by">Who may answer; people do it themselves.</param>
    /// <param name="emojis">What he may send.</param>
    /// <param name="lines">The lines that he may say.</param>
    /// <param name="to">Whom he throws the emoji to; none shows it at his own seat.</param>
    void Answer(double chance, Seat? by, string[] emojis, string lines, string? to)
    {
        if (by?.House == null || server.Now < _quietUntil || _random.NextDouble() > chance)
        {
            return;
        }

        double thinking = 1.5 + (_random.NextDouble() * 3);
        _quietUntil = server.Now + thinking + (_random.NextDouble() * QuietSeconds);
        server.After(TimeSpan.FromSeconds(thinking), () =>
        {
            if (room.SeatOf(by.User) != by)
            {
                return;
            }

            if (_random.Next(2) == 0)
            {
                string[] all = server.Catalogue.Get("QUICK_CHAT", lines).Text("LEN", "v").Split("<br/>");
                room.Say(by.User, Uri.EscapeDataString(all[_random.Next(all.Length)]));
            }
            else
            {
                string receiver = to != null && room.SeatOf(to) != null ? to : by.User;
                room.Send(by, server.Catalogue.Get("EMOTICONS", emojis[_random.Next(emojis.Length)]), isGift: false, [receiver], toDealer: false);
            }
        });
    }

    Seat? SeatAt(int seat) => room.Seats.FirstOrDefault(s => s.Id == seat);

    Seat? AnyBut(string user)
    {
        Seat[] others = [.. room.Seats.Where(seat => seat.House != null && seat.User != user)];
        return others.Length == 0 ? null : others[_random.Next(others.Length)];
    }
}
