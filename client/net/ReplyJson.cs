using System.Text.Json;

namespace Quillmoor.Net;

/// <summary>Reads what servers send. It is made for other threads than the UI's.</summary>
static class ReplyJson
{
    // two members of one name would only be noticed when somebody looks at the object
    static readonly JsonDocumentOptions _strict = new() { AllowDuplicateProperties = false };

    /// <summary>None when it is no valid JSON.</summary>
    public static JsonNode? Parse(ReadOnlySpan<byte> text)
    {
        try
        {
            var json = JsonNode.Parse(text, documentOptions: _strict);
            _Unfold(json);
            return json;
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    // Objects make their tables of members at the first look. That look is taken here, and not on the UI thread.
    static void _Unfold(JsonNode? json)
    {
        if (json is JsonObject members)
        {
            foreach (var (_, value) in members) _Unfold(value);
        }
        else if (json is JsonArray entries)
        {
            foreach (var value in entries) _Unfold(value);
        }
    }
}
