namespace Quillmoor.Rewards.Machines;

/// <summary>What the server has drawn. The player's balances hold it already; the machine shows it in its own time.</summary>
/// <param name="Stops">Where the reels or the wheel stop.</param>
/// <param name="Times">1, or 5 for the raised stake.</param>
/// <param name="Won">Chips, with the raised stake five times the prize.</param>
/// <param name="Prize">What was won.</param>
/// <param name="Pool">What the jackpot has gathered.</param>
/// <param name="IsBest">No earlier win of the player on this machine was as large.</param>
/// <param name="Gain">What was given, without the stake.</param>
public sealed record SpinResult(
    IReadOnlyList<int> Stops, int Times, long Won, Items.ItemConf? Prize, long Pool, bool IsBest, JsonObject Gain)
{
    internal const string JackpotItem = "SLOT_MACHINE_1_PRIZE_1";

    /// <summary>The prize for a single stake.</summary>
    public long WonOnce => Times > 0 ? Won / Times : 0;

    public bool IsJackpot => Prize?.name == JackpotItem;

    /// <summary>Null for an answer that can't be shown, such as one with too few stops.</summary>
    /// <param name="reply">The server's answer.</param>
    /// <param name="machine">The machine's item.</param>
    /// <param name="stops">How many stops it needs.</param>
    /// <param name="places">The number of places at which it can stop.</param>
    public static SpinResult? Read(JsonObject reply, Items.ItemConf machine, int stops, int places)
    {
        int[] shown = [.. (reply["randoms"] as JsonArray ?? []).Select(stop => (int)(JsonFields.ToLong(stop) ?? -1)).Take(stops)];
        if (shown.Length < stops || shown.Any(stop => stop < 0 || stop >= places)) return null;
        var gain = new JsonObject();
        foreach (var (currency, amount) in reply["_csgrw"]?["dbup"] as JsonObject ?? [])
        {
            if (JsonFields.ToLong(amount) > 0) gain[currency] = amount?.DeepClone();
        }
        return new(shown, Times: (int)reply.Long("spx", 1), Won: gain.Long("c", 0),
            Prize: Items.instance.GetItem((int)reply.Long("rewardId", 0)), Pool: reply.Long("b", 0),
            IsBest: (reply["_lui"]?["csg"] as JsonObject)?.ContainsKey($"{machine.itemId}") == true, gain);
    }
}
