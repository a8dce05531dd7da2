using Quillmoor.Competitions.Showdowns;
using Quillmoor.Competitions.Tournaments;

namespace Quillmoor.Competitions;

/// <summary>What somebody writes to the player's division or to his showdown reaches him wherever he is in the game.</summary>
static class ContestTalk
{
    static Wall[] _walls = [];

    public static void Init()
    {
        _walls = // the former game's lines are gone
        [
            new(
                FeedTypes.TournamentDivisionComments,
                () => User.instance.info.tournamentDivisionId ?? "",
                (writer, text, _) => UIController.ShowSlideInPanelDivisionChat(writer, text)),
            new(
                FeedTypes.ShowdownComments,
                () => ShowdownManager.instance.OwnShowdown?.showdownId ?? "",
                UIController.ShowSlideInPanelShowdownChat),
        ];
        SocketController.OnFeedUpdate.Listen(_OnFeedUpdate);
        User.instance.InfoChanged.Listen(_Follow);
        TournamentManager.instance.Changed.Listen(_Follow);
        ShowdownManager.instance.Changed.Listen(_Follow);
    }

    static void _Follow()
    {
        foreach (var wall in _walls) wall.Follow();
    }

    static void _OnFeedUpdate(SocketResponse response)
    {
        if (response.json is not { } json || json["nfo"] is not JsonObject entry) return;
        var writer = entry.Text("f", "");
        if (writer == "" || writer == User.instance.userId || User.instance.blocked.IsUserBlocked(writer)) return;
        foreach (var wall in _walls) wall.Tell(json.Text("ty", ""), json.Text("to", ""), writer, entry.Text("m", ""));
    }

    /// <param name="feedType">What is written there.</param>
    /// <param name="find">Whose wall it is now; "" for none.</param>
    /// <param name="tell">Tells him who has written what, and where.</param>
    sealed class Wall(string feedType, Func<string> find, Action<UserBase?, string, string> tell)
    {
        string _id = "";
        IDisposable? _channel;

        public void Follow()
        {
            var id = find();
            if (id == _id || SocketController.instance is not { } socket) return;
            _channel?.Dispose();
            _id = id;
            _channel = id is "" ? null : socket.JoinRoom($"{feedType}:{id}");
        }

        public void Tell(string type, string id, string writer, string text)
        {
            if (type == feedType && id == _id) UserStore.instance.GetOrFetchUser(writer, user => tell(user, text, id));
        }
    }
}
