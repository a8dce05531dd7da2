using System.Text.Json;
using System.Text.Json.Serialization;

namespace Quillmoor.Server.Competitions;

/// <summary>All that is kept of an event while the server is off.</summary>
sealed record ShowdownRecord(
    string Id, long Item, long Number, double Created, double Start, int[] House, string Status, double At, double Running, double Ended,
    long Pool, long ChipsGiven, int Opened, ShowdownMember[] Members, IReadOnlyDictionary<string, long> Prizes, JsonArray Winners)
{
    public static ShowdownRecord Of(string text) => JsonSerializer.Deserialize(text, ShowdownFormat.Default.ShowdownRecord)!;

    public string ToText() => JsonSerializer.Serialize(this, ShowdownFormat.Default.ShowdownRecord);
}

/// <summary>
/// Reads and writes records by code that is written at build time: finding it out at each start takes longer than all records.
/// </summary>
[JsonSerializable(typeof(ShowdownRecord))]
sealed partial class ShowdownFormat : JsonSerializerContext;
