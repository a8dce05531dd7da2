using System.Text.Json;

namespace Quillmoor.Server.Competitions;

/// <summary>All that is kept of an event while the server is off.</summary>
sealed record ShowdownRecord(
    string Id, long Item, long Number, double Created, double Start, int[] House, string Status, double At, double Running, double Ended,
    long Pool, long ChipsGiven, int Opened, ShowdownMember[] Members, IReadOnlyDictionary<string, long> Prizes, JsonArray Winners)
{
    public static ShowdownRecord Of(string text) => JsonSerializer.Deserialize<ShowdownRecord>(text)!;

    public string ToText() => JsonSerializer.Serialize(this);
}
