using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Text.Json;

namespace Quillmoor;

// Readers that follow a path of keys through a JSON tree: Util.GetInt(json, ["game", "te"], 0).
// Where the path ends too early they give the default; a text that should be a number and is none is an error.
public static partial class Util
{
    /// <summary>The text at the path. A member of another kind gives null, not the default.</summary>
    public static string? GetStr(JsonNode? json, ReadOnlySpan<string> keys, string? def = null) =>
        !_TryFollow(json, keys, out var member) ? def
        : _Kind(member) == JsonValueKind.String ? member!.GetValue<string>()
        : null;

    /// <exception cref="FormatException">The text at the path is no whole number.</exception>
    /// <exception cref="OverflowException">The number is too large.</exception>
    public static int GetInt(JsonNode? json, ReadOnlySpan<string> keys, int def = 0) =>
        checked((int)GetLong(json, keys, def));

    /// <exception cref="FormatException">The text at the path is no whole number.</exception>
    /// <exception cref="OverflowException">The number is too large.</exception>
    public static long GetLong(JsonNode? json, ReadOnlySpan<string> keys, long def = 0)
    {
        _TryFollow(json, keys, out var member);
        return _Kind(member) switch
        {
            JsonValueKind.String => long.Parse(member!.GetValue<string>(), NumberStyles.Integer, CultureInfo.InvariantCulture),
            JsonValueKind.Number => _WholeNumber(member!.AsValue()),
            _ => def,
        };
    }

    /// <exception cref="FormatException">The text at the path is no number.</exception>
    public static float GetFloat(JsonNode? json, ReadOnlySpan<string> keys, float def = 0)
    {
        _TryFollow(json, keys, out var member);
        return _Kind(member) switch
        {
            JsonValueKind.String => float.Parse(member!.GetValue<string>(), NumberStyles.Float, CultureInfo.InvariantCulture),
            JsonValueKind.Number => float.Parse(member!.ToJsonString(), NumberStyles.Float, CultureInfo.InvariantCulture),
            _ => def,
        };
    }

    public static bool GetBool(JsonNode? json, ReadOnlySpan<string> keys, bool def = false)
    {
        _TryFollow(json, keys, out var member);
        return _Kind(member) switch
        {
            JsonValueKind.True => true,
            JsonValueKind.False => false,
            _ => def,
        };
    }

    /// <summary>The object or array at the path itself, not a copy.</summary>
    [return: NotNullIfNotNull(nameof(def))]
    public static JsonNode? GetJsonTree(JsonNode? json, ReadOnlySpan<string> keys, JsonNode? def = null)
    {
        _TryFollow(json, keys, out var member);
        return member is JsonObject or JsonArray ? member : def;
    }

    /// <summary>
    /// Copies each member of the source into the target, in place of the target's own. Members are never mixed below the top level.
    /// </summary>
    public static JsonObject DeepMergeJsonTree(JsonObject source, JsonObject target)
    {
        foreach (var (key, value) in source) target[key] = value?.DeepClone();
        return target;
    }

    /// <summary>Reads an object that comes from outside; null when it is none.</summary>
    public static JsonObject? ParseJson(string? text)
    {
        try
        {
            if (string.IsNullOrEmpty(text)) return null;
            return JsonNode.Parse(text, documentOptions: new() { AllowDuplicateProperties = false }) as JsonObject;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    public static List<string> GetKeys<TValue>(IReadOnlyDictionary<string, TValue> table) => [.. table.Keys];

    /// <summary>True for nothing and for a view that has been destroyed.</summary>
    public static bool IsNull([NotNullWhen(false)] object? value) => value is null or BaseComponent { IsDestroyed: true };

    static bool _TryFollow(JsonNode? json, ReadOnlySpan<string> keys, out JsonNode? member)
    {
        member = json;
        foreach (var key in keys)
        {
            if (member is not JsonObject parent || !parent.TryGetPropertyValue(key, out member))
            {
                member = null;
                return false;
            }
        }
        if (keys.Length > 0) return true;
        member = null;
        return false;
    }

    static JsonValueKind _Kind(JsonNode? node) => node?.GetValueKind() ?? JsonValueKind.Null;

    static long _WholeNumber(JsonValue number) =>
        number.TryGetValue(out long whole) ? whole
        : number.TryGetValue(out int small) ? small
        : (long)decimal.Parse(number.ToJsonString(), NumberStyles.Float, CultureInfo.InvariantCulture);
}
