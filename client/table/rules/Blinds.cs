namespace Quillmoor.Table;

/// <summary>What the blinds cost now. In a running sit-n-go they rise with each hand, in a showdown with its level.</summary>
public readonly record struct Blinds(long Small, long Big)
{
    public static Blinds Of(Items.PokerTableInfo table, PokerRoom? room)
    {
        var factor = table.GetGameMode() switch
        {
            PokerLobbyGameTypes.SitNGO when room?.info.IsSitNGoActive() == true => Math.Max(1, table.blindsMultiplier) * Math.Max(1, room.stats.sitngoHandCount),
            PokerLobbyGameTypes.Showdown when room is not null => room.stats.blindFactor,
            _ => 1,
        };
        return new Blinds(table.smallBlind * factor, table.bigBlind * factor);
    }
}
