namespace Quillmoor.Table.Replays;

/// <summary>The way to a recorded hand from outside the game.</summary>
public static class ReplayLink
{
    const string LinkPath = "/Replay/";

    /// <summary>Opens the replay in the game of whoever follows it.</summary>
    public static string To(string replayId) => $"{__Config.apiPath}{__Config.deepLinkPath}{LinkPath}{Uri.EscapeDataString(replayId)}";

    /// <summary>Sends a hand to people outside the game.</summary>
    /// <param name="replayId">Its id.</param>
    /// <param name="textName">The name of the text in the catalogue that goes with it; there may be none.</param>
    /// <param name="context">Where the player has pressed the button, for the statistics.</param>
    public static void Share(string replayId, string textName, string context)
    {
        var text = LocalizationHandler.GetLanguage(textName);
        var words = text is { Length: > 0 } ? text : Term("room/share_replay");
        ShareMessage.Read(words, To(replayId)).Send("flier/link_copied", isInvitation: false);
        Analytics.TrackViralityEvent(context, "ShareButtonPress");
    }
}
