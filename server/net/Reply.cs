namespace Quillmoor.Server;

/// <summary>The answer to an API call. What the call changed in the caller's own record is added by itself.</summary>
public sealed class Reply
{
    string? _written;

    Reply(string status) => Json["status"] = status;

    public JsonObject Json { get; } = [];

    public bool IsOk => Json["status"]?.ToString() == "s";

    public static Reply Ok() => new("s");

    /// <summary>A refusal; the code picks the text that the player sees.</summary>
    public static Reply Error(string code, string? reason = null)
    {
        var reply = new Reply("f").With("err", code);
        return reason is null ? reply : reply.With("err_reason", reason);
    }

    /// <summary>The caller has too little of a currency; the game offers him more of it.</summary>
    public static Reply NotEnough(string currency) => Error("dbue").With("errp", currency);

    public Reply With(string key, JsonNode? value)
    {
        Json[key] = value;
        return this;
    }

    /// <summary>An answer that is written out already.</summary>
    public static Reply Of(string json) => new("s") { _written = json };

    public override string ToString() => _written ?? Json.ToJsonString();
}
