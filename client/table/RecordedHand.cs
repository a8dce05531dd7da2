using System.Text.Json;

namespace Quillmoor.Table;

/// <summary>A hand as the server has told it, event after event. A table shows it as if it were played now.</summary>
/// <param name="Room">Who sits there before it begins.</param>
/// <param name="Events">What happens, each with the seconds before it.</param>
public sealed record RecordedHand(JsonObject Room, IReadOnlyList<(double Pause, JsonObject Told)> Events)
{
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
            if (JsonNode.Parse(text) is not JsonObject { Count: > 0 } hand || hand["room"] is not JsonObject room || hand["events"] is not JsonArray events) throw new JsonException("It holds no hand.");
            return new(room, [.. events.Select(entry => ((double)entry![0]!, (JsonObject)entry[1]!))]);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException or InvalidCastException or InvalidOperationException)
        {
            Util.LogError($"The hand {file} can't be read: {e.Message}");
            return null;
        }
    }

    /// <summary>Brings the players to a table, whose clock is that of the replay from now on.</summary>
    public void TakeSeats(PokerRoomCtrl table)
    {
        var start = User.Now - GameClock.Main.Game.Now.TotalSeconds;
        table.ReplayClock = () => start + GameClock.Main.Game.Now.TotalSeconds;
        var room = new PokerRoom();
        room.InitData((JsonObject)Room.DeepClone());
        table.OnReplayJoinRoom(room);
    }

    /// <summary>Plays the hand. At its end the table still has to show who has won.</summary>
    /// <param name="table">Where it is played.</param>
    /// <param name="hold">Gets each event before the table hears of it (false) and after (true); the hand goes on when it is done.</param>
    public async Task Play(PokerRoomCtrl table, Func<JsonObject, bool, Task>? hold = null)
    {
        foreach (var (pause, recorded) in Events)
        {
            await table.Wait(pause);
            var told = (JsonObject)recorded.DeepClone();
            if (hold is not null) await hold(told, false);
            if (told["pd"]?["opt"] is JsonObject options) options["ts"] = table.GetTimeNow();
            table.OnReplayRoomUpdate(told);
            if (hold is not null) await hold(told, true);
        }
    }
}
