using System.Text.Json;

namespace Quillmoor.Server;

/// <summary>Reads JSON that came from outside and may be anything.</summary>
static class Json
{
    public static JsonObject? Object(string text) => Parse(text) as JsonObject;

    public static JsonNode? Parse(string text)
    {
        try
        {
            JsonNode? node = JsonNode.Parse(text);
            if (node is JsonObject entries)
            {
                _ = entries.Count; // Finds a name that comes twice here, where it is expected.
            }

            return node;
        }
        catch (Exception e) when (e is JsonException or ArgumentException)
        {
            return null;
        }
    }
}
