/*
 * Keeps one socket room joined for the player's current division and turns messages from it into
 * slide-in notices. Init hooks the room check to changes of the user and the tournament, and the
 * feed handler to the socket.
 */
using Quillmoor.Social;

namespace Quillmoor.Competitions.Tournaments;

/// <summary>What somebody writes to the player's division reaches him wherever he is in the game.</summary>
static class DivisionTalk
{
    static string _division = "";
    static IDisposable? _channel;

    public static void Init()
    {
        (_division, _channel) = ("", null); // the former game's line is gone
        SocketController.OnFeedUpdate += _OnFeedUpdate;
        User.instance.InfoChanged.Listen(_CheckAndJoinDivisionWallChatRoom);
        TournamentManager.instance.Changed.Listen(_CheckAndJoinDivisionWallChatRoom);
    }

    static void _CheckAndJoinDivisionWallChatRoom()
    {
        var division = User.instance.info.tournamentDivisionId ?? "";
        // Without a socket _division is left as it was, so the next change tries again. An
        // unchanged division keeps its room.
        if (division == _division || SocketController.instance is not { } socket) return;
        _channel?.Dispose();
        _division = division;
        _channel = division is "" ? null : socket.JoinRoom($"{FeedTypes.TournamentDivisionComments}:{division}");
    }

    static void _OnFeedUpdate(SocketResponse response)
    {
        if (response.json is not { } json || json.Text("ty", "") != FeedTypes.TournamentDivisionComments || json.Text("to", "") != _division || json["nfo"] is not JsonObject entry) return;
        var writer = entry.Text("f", "");
        // His own lines are skipped, and so are all while the tournament window shows the talk.
        if (writer is "" || writer == User.instance.userId || TournamentWindowCtrl.instance?.IsTalkShown == true) return;
        // The notice needs the writer's user record, so it waits until that is at hand.
        UserStore.instance.GetOrFetchUser(writer, user => UIController.ShowSlideInPanelDivisionChat(user, entry.Text("m", "")));
    }
}
