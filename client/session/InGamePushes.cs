namespace Quillmoor.Session;

/// <summary>What the server tells this player while he plays, such as an invitation.</summary>
/// <param name="Notification">What it is about.</param>
/// <param name="SenderId">The player who caused it, or null.</param>
/// <param name="Message">A text for those who know no better one, or null.</param>
public sealed record InGamePush(JsonObject Notification, string? SenderId, string? Message);

/// <summary>Each feature says once how it shows its own kinds. All others are shown as a line of text.</summary>
public static class InGamePushes
{
    static readonly Dictionary<string, Action<InGamePush>> _viewers = [];

    public static void On(string kind, Action<InGamePush> show) => _viewers[kind] = show;

    internal static bool Show(InGamePush push)
    {
        if (!_viewers.TryGetValue(push.Notification.Text("t", ""), out var show)) return false;
        show(push);
        return true;
    }
}
