namespace Quillmoor.Table.Model;

/// <summary>What the blinds cost now. In a running sit-n-go they rise with each hand, in a showdown with its level.</summary>
public readonly record struct Blinds(long Small, long Big)
{
    public static Blinds Of(Items.PokerTableInfo table, PokerRoom? room) => _Times(table, table.GetGameMode() switch
    {
        PokerLobbyGameTypes.SitNGO when _Rise(table, room) => _StepOf(table) * _HandOf(room!),
        PokerLobbyGameTypes.Showdown when room is not null => room.stats.blindFactor,
        _ => 1,
    });

    /// <summary>What they cost in the next hand; none where they don't rise with each hand.</summary>
    public static Blinds? Next(Items.PokerTableInfo table, PokerRoom? room) =>
        _Rise(table, room) ? _Times(table, _StepOf(table) * (_HandOf(room!) + 1)) : null;

    static bool _Rise(Items.PokerTableInfo table, PokerRoom? room) =>
        room?.info.IsSitNGoActive() == true && table.GetGameMode() == PokerLobbyGameTypes.SitNGO;

    /// <summary>How many times the table's own blinds each hand costs more than the one before.</summary>
    static long _StepOf(Items.PokerTableInfo table) => Math.Max(1, table.blindsMultiplier);

    static long _HandOf(PokerRoom room) => Math.Max(1, room.stats.sitngoHandCount);

    static Blinds _Times(Items.PokerTableInfo table, long factor) => new(table.smallBlind * factor, table.bigBlind * factor);
}
