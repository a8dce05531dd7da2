using Quillmoor.Social;

namespace Quillmoor.Table.Talk;

/// <summary>A line that is said with one press.</summary>
/// <param name="Text">The whole line.</param>
/// <param name="IsOwn">Whether the player has said it before, in his own words.</param>
public sealed record QuickLine(string Text, bool IsOwn = false)
{
    const int LongestShown = 15;

    public string Shown => IsOwn ? Util.ShortString(Text, LongestShown)! : Text;
}

/// <summary>The words at a table: how they are posted and read, and what the player has said before.</summary>
public static class TableChat
{
    public const int LongestLine = 200;

    const string RecentKey = "userLastChats";
    const int MostRecent = 20, MostRecentShown = 6;

    /// <summary>A line as it is shown: nothing in it is markup, but the name of the player whom it speaks to.</summary>
    public static string Mark(string text, string? target)
    {
        var prefix = $"@{target}:";
        return !string.IsNullOrEmpty(target) && text.StartsWith(prefix, StringComparison.CurrentCulture)
            ? $"<b>{RichText.Escape(prefix)}</b>{RichText.Escape(text[prefix.Length..])}"
            : RichText.Escape(text);
    }

    /// <summary>A single emoji is shown large, and so is any word of two letters.</summary>
    public static bool IsLarge(string text) => text.Length <= 4 && text.Replace(" ", "").Length == 2;

    /// <summary>The lines of a set, after those that the player has written last.</summary>
    /// <param name="set">The name of the set in the catalogue.</param>
    /// <param name="recent">The player's own lines, the newest first; none to leave them out.</param>
    public static IReadOnlyList<QuickLine> LinesOf(string set, IEnumerable<string>? recent = null)
    {
        var lines = ReadyLines.Of(set);
        var own = (recent ?? []).Select(ReadyLines.Clean)
            .Where(line => line.Length > 0 && !lines.Contains(line, StringComparer.CurrentCultureIgnoreCase));
        return
        [
            .. own.Take(MostRecentShown).Select(line => new QuickLine(line, IsOwn: true)),
            .. lines.Where(line => line.Length > 0).Select(line => new QuickLine(line)),
        ];
    }

    /// <summary>What the player has written at tables, the newest first.</summary>
    public static IEnumerable<string> GetRecent() => _ReadRecent().Select(entry => entry.Key).Reverse();

    /// <summary>Says something to the whole table, or to one player there. A refusal is told here.</summary>
    /// <param name="view">The view that waits for the answer.</param>
    /// <param name="text">The words.</param>
    /// <param name="isCustom">Whether the player has written them himself.</param>
    /// <param name="target">Whom he speaks to; none for all.</param>
    public static async Task<bool> Say(BaseComponent view, string text, bool isCustom, UserBase? target = null)
    {
        text = text.Trim();
        if (text.Length == 0 || OpenTable.instance?.RoomId is not { } roomId) return false;
        var post = FeedPost.Of(FeedTypes.PlayerChat, roomId, _Address(text, target), isCustom, isPushed: true);
        if (_IsAddressed(target)) post["targetuid"] = target!.userId;
        var isSaid = await view.Ask("feed/add_feed", post) is not null;
        if (isSaid && isCustom) _Remember(text);
        return isSaid;
    }

    /// <summary>The line as all at the table read it.</summary>
    static string _Address(string text, UserBase? target) =>
        _IsAddressed(target) ? $"@{target!.info.name}: {text}" : text;

    static bool _IsAddressed(UserBase? target) =>
        target is not null && target.userId != User.instance.userId && !string.IsNullOrEmpty(target.info.name);

    static JsonObject _ReadRecent()
    {
        try
        {
            return JsonNode.Parse(LocalStore.instance.GetUserData(RecentKey, "{}") ?? "{}") as JsonObject ?? [];
        }
        catch (System.Text.Json.JsonException)
        {
            return []; // a damaged file costs old words only
        }
    }

    static void _Remember(string text)
    {
        var recent = _ReadRecent();
        if (recent.ContainsKey(text)) return;
        while (recent.Count >= MostRecent) recent.Remove(recent.MinBy(entry => JsonFields.ToDouble(entry.Value) ?? 0).Key);
        recent[text] = (long)User.Now;
        LocalStore.instance.SetUserData(RecentKey, recent.ToJsonString(), true);
    }
}
