/*
 * Turns moves, hand values and results into JSON, and keeps no state. Wins and Strengths both go
 * through BySeat, so what they say of a player stands under his seat's key. HandRecord builds
 * replays from these pieces, and HandStats borrows the move codes for its counters.
 */
namespace Quillmoor.Server.Poker;

/// <summary>How hands are written, in what the table tells and in what is kept of them.</summary>
static class HandJson
{
    public static JsonObject BySeat<T>(IEnumerable<T> entries, Func<T, int> seat, Func<T, JsonNode?> value) =>
        Json.Map(entries, entry => Json.Key(seat(entry)), value);

    /// <summary>
    /// HandStats appends these codes to "mv_" to name its counters, so a changed code would start a
    /// new count. All-in has no case of its own and falls through to "ali".
    /// </summary>
    public static string Code(MoveKind move) => move switch
    {
        MoveKind.Fold => "fld",
        MoveKind.Check => "ch",
        MoveKind.Call => "cl",
        MoveKind.Raise => "rs",
        _ => "ali",
    };

    public static JsonObject Move(HandMove move, double time)
    {
        var told = new JsonObject { ["sid"] = Json.Key(move.Seat), ["a"] = Code(move.Kind), ["c"] = move.Chips, ["tm"] = time };
        // Without "bl" the move was no forced bet.
        if (move.Blind != BlindKind.None)
            told["bl"] = move.Blind switch { BlindKind.Small => "sb", BlindKind.Big => "bb", BlindKind.Ante => "an", _ => "jb" };
        return told;
    }

    /// <summary>
    /// The cards come separately because a HandValue holds only its score. The item follows from
    /// the kind: a pair gives 2983 - 1 = 2982.
    /// </summary>
    public static JsonObject Value(HandValue value, int[] cards) => new()
    {
        ["h"] = Json.Key(value.ItemId), ["hstr"] = value.Strength, ["scr"] = value.Score, ["crds"] = Json.Numbers(cards),
    };

    /// <summary>Who won what, pot by pot, as events and replays have it.</summary>
    public static JsonArray Wins(HandResult result) => new([.. result.Pots.Select(pot => new JsonObject
    {
        ["rk"] = pot.Rake,
        ["p"] = Json.Numbers(pot.Pot.Seats),
        ["wins"] = BySeat(pot.Wins, win => win.Seat, win =>
        {
            var entry = new JsonObject { ["c"] = win.Chips };
            // Shown is empty when everybody else folded; the entry then tells only the chips.
            if (result.Shown.GetValueOrDefault(win.Seat) is { } shown)
            {
                entry["crds"] = Json.Numbers(shown.Cards);
                entry["h"] = Json.Key(shown.Value.ItemId);
                entry["hstr"] = shown.Value.Strength;
            }
            return entry;
        }),
    })]);

    /// <summary>The hands of a showdown.</summary>
    public static JsonObject Strengths(HandResult result) =>
        BySeat(result.Shown, entry => entry.Key, entry => Value(entry.Value.Value, entry.Value.Cards));
}
