using Quillmoor.Table;
using Quillmoor.Table.Model;
using Quillmoor.Table.Replays;

namespace Quillmoor.Tests;

/// <summary>Remembers what a live table was told, and holds the records of its hands against it.</summary>
sealed class PlayedHands : IDisposable
{
    readonly Dictionary<string, string> _hands = [];
    List<string>? _rounds;

    public PlayedHands()
    {
        PokerRoomCtrl.OnRoomUpdate.Listen(_Note);
        PokerRoomCtrl.OnDataResync.Listen(_Forget);
    }

    public IEnumerable<string> Ids => _hands.Keys;

    /// <summary>The pots of a hand after each round, and what its players had in the end.</summary>
    public string this[string replayId] => _hands[replayId];

    /// <summary>How the hand at a table has ended.</summary>
    public static string EndOf(PokerRoom room) => $"{_Pots(room)}, then {_Stacks(room)}";

    /// <summary>Replays each hand through the client's own model.</summary>
    public async Task AssertReplayedAlikeAsync(GamePlayer player)
    {
        foreach (var (id, played) in _hands)
        {
            var record = await ReplayRecords.Find(player.Table, id, "");
            var replay = HandReplay.Read(id, record, User.instance.userId)!;
            var (room, rounds) = (replay.CreateRoom(), new List<string>());
            foreach (var moment in replay.Moments)
            {
                if (TableEvents.Apply(room, (JsonObject)moment.Event.DeepClone()) is RoundBegan or HandEnded) rounds.Add(_Pots(room));
            }
            Assert.True(played == _Write(rounds, room), $"{played}\n{_Write(rounds, room)}\n{record}");
        }
    }

    public void Dispose()
    {
        PokerRoomCtrl.OnRoomUpdate.Leave(_Note);
        PokerRoomCtrl.OnDataResync.Leave(_Forget);
    }

    void _Note(TableEvent happened)
    {
        var room = PokerRoomCtrl.instance!.room!;
        if (happened is HandBegan) _rounds = [];
        if (_rounds is null || happened is not (RoundBegan or HandEnded)) return;
        _rounds.Add(_Pots(room));
        if (happened is HandEnded ended) _hands[JsonFields.ToText(ended.Told["rpid"])!] = _Write(_rounds, room);
    }

    /// <summary>Some of this hand was missed.</summary>
    void _Forget(bool isLoading) => _rounds = null;

    static string _Write(IEnumerable<string> rounds, PokerRoom room) => $"{string.Join(" | ", rounds)}, then {_Stacks(room)}";

    static string _Pots(PokerRoom room) =>
        string.Join(" + ", room.data.game.pots.list.Select(pot => $"{pot.cashSelf} for {string.Join(' ', pot.players.Order())}"));

    /// <summary>Who has come during the hand isn't in its record.</summary>
    static string _Stacks(PokerRoom room) => string.Join(' ', room.data.seats.list
        .Where(seat => room.data.game.players.list.ContainsKey(seat.Key))
        .OrderBy(seat => seat.Key)
        .Select(seat => $"{seat.Key}:{seat.Value.cash}"));
}
