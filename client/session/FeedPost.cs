namespace Quillmoor.Session;

/// <summary>Words for a feed, as "feed/add_feed" wants them.</summary>
public static class FeedPost
{
    /// <param name="type">The kind of feed.</param>
    /// <param name="id">Whose it is.</param>
    /// <param name="text">The words as they were written.</param>
    /// <param name="isCustom">Whether the player has found them himself.</param>
    /// <param name="isPushed">Whether all who look on are told at once.</param>
    public static Dictionary<string, string?> Of(string type, string? id, string text, bool isCustom, bool isPushed)
    {
        var clean = Util.FilterLanguage(text, skipIfDisabled: false);
        var parameters = new Dictionary<string, string?>
        {
            ["type"] = type,
            ["touid"] = id,
            ["m"] = Uri.EscapeDataString(text),
            ["vdl"] = "0",
            ["custom"] = isCustom ? "1" : "0",
            ["platform"] = __Config.platform,
        };
        if (clean != text) parameters["mfl"] = Uri.EscapeDataString(clean);
        if (isPushed) parameters["sock"] = "1";
        return parameters;
    }
}
