/*
 * Sends analytics two kinds of event, both from _OnSocketEvent: connects and losses of the socket,
 * and API calls over it that come back as python_emit_fail.
 */
using System.Text.Json;

namespace Quillmoor.Net;

// What analytics learns of the connection.
partial class SocketController
{
    /// <summary>
    /// Runs before the caller changes the counter, so "attempt" holds the losses since the last
    /// connect: 0 at the first loss, 1 at the connect that follows it.
    /// </summary>
    void _TrackConnection(string eventName) => Analytics.TrackCustom("socket_event",
        new()
        {
            ["action"] = eventName,
            ["screen"] = OpenTable.instance == null ? "lobby" : "room",
        },
        new()
        {
            ["attempt"] = _reconnectAttempt,
            ["time_since_app_focus"] = Main.instance?.GetTimeSinceLastApplicatinFocus() ?? 0,
            ["time_since_app_start"] = GameClock.Main.Real.Now.TotalSeconds,
        },
        includePlatform: true, includeLocalisaion: true, includeABTests: true, includeGamePlayTime: true);

    static void _TrackFailedEmit(SocketResponse response)
    {
        if (response.json?["params"].Text("path") is not { } path) return;
        var fields = new Dictionary<string, string?> { ["path"] = path };
        foreach (var (key, value) in _ReadFailedParams(response.json?["params"].Text("params")))
        {
            // what begins with an underscore is the player's key to the server
            if (key is "" or ['_', ..] || value?.ToString() is not { Length: > 0 } text) continue;
            // The prefix keeps a parameter named "path" from overwriting the path of the call.
            fields["pef_" + key] = text;
        }

        Analytics.TrackCustom("python_emit_fail", fields,
            includePlatform: true, includeLocalisaion: true, includeABTests: true, includeGamePlayTime: true);
    }

    static JsonObject _ReadFailedParams(string? text)
    {
        try
        {
            // Unescapes quotes first, so {\"a\":\"1\"} is read as {"a":"1"}. A list gives an empty
            // object; missing text throws and ends in the catch.
            return JsonNode.Parse((text ?? "").Replace("\\\"", "\"")) as JsonObject ?? [];
        }
        catch (JsonException)
        {
            return [];
        }
    }
}
