namespace Quillmoor.Table;

/// <summary>What the blinds cost now. In a running sit-n-go they rise with each hand.</summary>
public readonly record struct Blinds(long Small, long Big)
{
    public static Blinds Of(Items.PokerTableInfo table, PokerRoom? room)
    {
        var factor = room is not null && table.GetGameMode() == PokerLobbyGameTypes.SitNGO && room.info.IsSitNGoActive()
            ? Math.Max(1, table.blindsMultiplier) * Math.Max(1, room.stats.sitngoHandCount)
            : 1;
        return new Blinds(table.smallBlind * factor, table.bigBlind * factor);
    }
}
