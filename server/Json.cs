/*
 * Turns outside text into JSON nodes and gives null instead of throwing when the text is
 * malformed, repeats a property or, for Object, holds something else.
 */
using System.Text.Json;

namespace Quillmoor.Server;

/// <summary>Reads JSON that came from outside and may be anything.</summary>
static class Json
{
    static readonly JsonDocumentOptions _strict = new() { AllowDuplicateProperties = false };

    public static JsonObject? Object(string text) => Parse(text) as JsonObject;

    public static JsonNode? Parse(string text)
    {
        try
        {
            return JsonNode.Parse(text, documentOptions: _strict);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}
