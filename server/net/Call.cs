using System.Globalization;

namespace Quillmoor.Server;

/// <summary>One API call: who calls, and with what.</summary>
public sealed class Call(string path, IReadOnlyDictionary<string, string> parameters)
{
    public string Path { get; } = path;

    /// <summary>The id of the player who is signed in, "" before that.</summary>
    public string User { get; internal set; } = "";

    /// <summary>This server's address, as the caller knows it.</summary>
    public string Server { get; init; } = "";

    /// <summary>A recording that came with the call.</summary>
    public byte[]? File { get; init; }

    public IReadOnlyDictionary<string, string> Parameters { get; } = parameters;

    /// <summary>A parameter, or "" if it wasn't sent.</summary>
    public string Text(string key) => Parameters.GetValueOrDefault(key, "");

    /// <summary>A whole number, or null if the parameter isn't one.</summary>
    public long? Number(string key) =>
        long.TryParse(Text(key), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var number) ? number : null;

    /// <summary>A parameter that holds a JSON object, or null if it doesn't.</summary>
    public JsonObject? Object(string key) => Json.Object(Text(key));

    /// <summary>The part of a list that the caller wants to see.</summary>
    /// <param name="list">All of it.</param>
    /// <param name="usual">So many if he doesn't say it.</param>
    /// <param name="most">So many at most.</param>
    public IEnumerable<T> PageOf<T>(IEnumerable<T> list, int usual, int most) => list
        .Skip((int)Math.Clamp(Number("skip") ?? 0, 0, int.MaxValue))
        .Take((int)Math.Clamp(Number("count") ?? usual, 1, most));
}
