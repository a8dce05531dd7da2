using Quillmoor.Competitions.Showdowns;

namespace Quillmoor.Table.Live;

/// <summary>What the dealer answers to a player who wonders why he isn't playing.</summary>
/// <param name="Text">The term of his words.</param>
/// <param name="Stays">True when they stand until something changes; else they go after a moment.</param>
/// <param name="Missing">The players who are missing yet, where the words tell it.</param>
public sealed record WaitingMessage(string Text, bool Stays = false, int Missing = 0)
{
    /// <param name="mode">What is played.</param>
    /// <param name="isSeated">Whether the viewer has a seat.</param>
    /// <param name="isInHand">Whether he has a part in the running hand.</param>
    /// <param name="isContestOn">Whether the sit-n-go has begun.</param>
    /// <param name="taken">The seats that are taken.</param>
    /// <param name="seats">All seats.</param>
    /// <returns>None when there is nothing to say.</returns>
    public static WaitingMessage? Of(PokerLobbyGameTypes mode, bool isSeated, bool isInHand, bool isContestOn, int taken, int seats) =>
        (mode, isSeated, isInHand) switch
        {
            (PokerLobbyGameTypes.TexasHoldem, false, _) => new("room/join_start"),
            (PokerLobbyGameTypes.SitNGO, false, _) => isContestOn ? null : new("room/join_start"),
            (PokerLobbyGameTypes.TexasHoldem or PokerLobbyGameTypes.SitNGO, true, true) => new("room/welcome_back"),
            (PokerLobbyGameTypes.TexasHoldem, true, false) when taken == 1 => new("room/wait_other_players", Stays: true),
            (PokerLobbyGameTypes.TexasHoldem, true, false) => new("room/wait_new_hand"),
            (PokerLobbyGameTypes.SitNGO, true, false) when isContestOn => new("room/wait_new_hand"),
            (PokerLobbyGameTypes.SitNGO, true, false) when taken == seats - 1 => new("room/waiting_for_one", Stays: true, 1),
            (PokerLobbyGameTypes.SitNGO, true, false) when taken < seats => new("room/waiting_for_players", Stays: true, seats - taken),
            _ => null,
        };

    /// <summary>At a table of a showdown, where others may still come, and who is left alone goes on elsewhere.</summary>
    /// <param name="info">How far the showdown is.</param>
    /// <param name="isSeated">Whether the viewer has a seat.</param>
    /// <param name="taken">The seats that are taken.</param>
    /// <param name="inHand">The players of the running hand.</param>
    /// <param name="missing">The players without whom it can't begin.</param>
    public static WaitingMessage? OfShowdown(ShowdownInfo info, bool isSeated, int taken, int inHand, int missing)
    {
        if (info.status == ShowdownInfo.Seating) return (isSeated, missing) switch
        {
            (false, _) => new("show_down/join_to_start", Stays: true),
            (true, < 1) => new("room/wait_new_hand"),
            (true, 1) => new("show_down/wait_for_one", Stays: true, missing),
            _ => new("show_down/wait_other_players", Stays: true, missing),
        };
        if (info.status != ShowdownInfo.Running || (isSeated ? taken : inHand) != 1) return null;
        if (info.GetReJoinTimeLimit() > 0) return new(isSeated ? "room/wait_other_players" : "show_down/join_to_start", Stays: true);
        if (info.playerJoinedCount <= 1) return null;
        return new(isSeated ? "show_down/wait_for_table_merge" : "show_down/wait_for_table_merge_visitor", Stays: true);
    }
}
