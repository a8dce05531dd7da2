namespace Quillmoor.Table;

/// <summary>The buttons that not every table has.</summary>
[Flags]
public enum TableButtons
{
    None = 0,
    History = 1,
    Settings = 2,
    Chat = 4,
    Emoji = 8,
    Tip = 16,
    Machines = 32,
    Tasks = 64,
    Notifications = 128,
    Rules = 256,
}

/// <summary>Which buttons fit a table.</summary>
public static class TableBar
{
    /// <param name="mode">What is played.</param>
    /// <param name="isPrivate">Whether its dealer takes no tips.</param>
    /// <param name="isReplay">Whether nobody is there any more.</param>
    /// <param name="isSeated">Whether the viewer plays.</param>
    /// <param name="isWaiting">Whether he waits for a hand or a seat: then he may play at the machines.</param>
    public static TableButtons ButtonsOf(PokerLobbyGameTypes mode, bool isPrivate, bool isReplay, bool isSeated, bool isWaiting)
    {
        if (isReplay) return TableButtons.Notifications | TableButtons.Settings;
        var buttons = TableButtons.History | TableButtons.Settings | TableButtons.Chat | TableButtons.Notifications;
        if (isWaiting) buttons |= TableButtons.Machines;
        if (!isPrivate) buttons |= TableButtons.Tasks;
        if (mode is PokerLobbyGameTypes.SitNGO or PokerLobbyGameTypes.Showdown) buttons |= TableButtons.Rules;
        if (isSeated) buttons |= TableButtons.Emoji;
        if (isSeated && !isPrivate && mode == PokerLobbyGameTypes.TexasHoldem) buttons |= TableButtons.Tip;
        return buttons;
    }
}
