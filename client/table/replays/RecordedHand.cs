using System.Text.Json;
using Quillmoor.Table.Model;

namespace Quillmoor.Table.Replays;

/// <summary>A moment of a recorded hand.</summary>
/// <param name="Time">When it comes, in seconds of the clock by which the hand was played.</param>
/// <param name="Round">The betting round that it belongs to, or <see cref="RecordedHand.End"/>.</param>
/// <param name="Event">What the table is told.</param>
public sealed record ReplayMoment(double Time, int Round, JsonObject Event);

/// <summary>A hand as the server tells it, event after event. A table shows it as if it were played now.</summary>
public class RecordedHand
{
    /// <summary>The round of a hand's end.</summary>
    public const int End = 4;

    readonly JsonObject _room;
    readonly List<ReplayMoment> _moments = [];

    /// <param name="room">The table before the deal.</param>
    /// <param name="events">What happens, each with the seconds before it.</param>
    public RecordedHand(JsonObject room, IEnumerable<(double Pause, JsonObject Event)> events) : this(room, User.Now)
    {
        var (time, round) = (Start, 0);
        foreach (var (pause, told) in events)
        {
            round = told.Text("a") switch { "nr" => round + 1, "eoh" => End, _ => round };
            _Add(time += pause, round, told);
        }
    }

    /// <summary>A hand whose moments are still to be added.</summary>
    protected RecordedHand(JsonObject room, double start) => (_room, Start) = (room, start);

    /// <summary>When one sees the table, before the first moment.</summary>
    public double Start { get; }

    /// <summary>All that happens, in its order.</summary>
    public IReadOnlyList<ReplayMoment> Moments => _moments;

    /// <summary>Reads a hand that the game brings along.</summary>
    /// <param name="file">Its name in the folder of assets.</param>
    /// <param name="players">Who takes the places that the file names only by a word.</param>
    /// <returns>None when there is no such hand, or when it can't be read.</returns>
    public static RecordedHand? Load(string file, IReadOnlyDictionary<string, string> players)
    {
        try
        {
            var text = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "assets", file));
            foreach (var (place, userId) in players) text = text.Replace(place, JsonEncodedText.Encode(userId).ToString());
            if (JsonNode.Parse(text) is not JsonObject hand
                || hand["room"] is not JsonObject room
                || hand["events"] is not JsonArray events)
            {
                throw new JsonException("It holds no hand.");
            }
            return new(room, [.. events.Select(entry => ((double)entry![0]!, (JsonObject)entry[1]!))]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException
            or JsonException or InvalidCastException or InvalidOperationException)
        {
            Util.LogError($"The hand {file} can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>The table as it was before the deal.</summary>
    public PokerRoom CreateRoom()
    {
        var room = new PokerRoom();
        room.InitData((JsonObject)_room.DeepClone());
        return room;
    }

    /// <summary>
    /// Brings the players to a table, whose clock is that of the hand from now on: a pause and another speed count there, too.
    /// </summary>
    /// <param name="table">Where it is played.</param>
    /// <param name="round">The betting round with which it will begin. What came before it has happened already.</param>
    public void TakeSeats(PokerRoomCtrl table, int round = 0)
    {
        ReplayMoment[] before = [.. _Before(round)];
        var (clock, start) = (GameClock.Main.Game, GameClock.Main.Game.Now);
        var origin = before.Length > 0 ? before[^1].Time : Start;
        table.ReplayClock = () => origin + (clock.Now - start).TotalSeconds;
        table.OnReplayJoinRoom(CreateRoom(), before.Select(moment => (JsonObject)moment.Event.DeepClone()));
    }

    /// <summary>Plays the hand. At its end the table still has to show who has won.</summary>
    /// <param name="table">Where its players sit.</param>
    /// <param name="round">The betting round with which it begins.</param>
    /// <param name="hold">Gets each moment before the table hears of it (false) and after (true); the hand goes on when it is done.</param>
    /// <param name="end">Breaks it off.</param>
    public async Task Play(PokerRoomCtrl table, int round = 0, Func<ReplayMoment, bool, Task>? hold = null, CancellationToken end = default)
    {
        using var playing = CancellationTokenSource.CreateLinkedTokenSource(table.Life, end);
        var time = _Before(round).LastOrDefault()?.Time ?? Start;
        foreach (var moment in _moments.Skip(_Before(round).Count()))
        {
            if (moment.Time > time) await GameClock.Main.Game.Wait(moment.Time - time, playing.Token);
            time = moment.Time;
            if (hold is not null) await hold(moment, false);
            playing.Token.ThrowIfCancellationRequested();
            var told = (JsonObject)moment.Event.DeepClone();
            if (told["pd"]?["opt"] is JsonObject options) options["ts"] = table.GetTimeNow(); // however long the hand was held
            table.OnReplayRoomUpdate(told);
            if (hold is not null) await hold(moment, true);
        }
    }

    protected void _Add(double time, int round, JsonObject told) => _moments.Add(new ReplayMoment(time, round, told));

    IEnumerable<ReplayMoment> _Before(int round) => _moments.TakeWhile(moment => moment.Round < round);
}
