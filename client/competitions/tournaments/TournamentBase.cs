/*
 * Holds the state of one tournament as the server reports it and works out times, pools and prizes
 * from it. UpdateData merges an entry into the fields; when the entry names a catalogue item,
 * _ReadRules also renews the prizes and multipliers that the getters read. Amounts are computed at
 * each call, so they follow the latest pools. TournamentMilestone keeps apart which milestones
 * were paid.
 */
namespace Quillmoor.Competitions.Tournaments;

/// <summary>One weekly tournament. Times are seconds of the server's clock.</summary>
public sealed class TournamentBase : IShared
{
    public const string Coming = "", Running = "a", Ended = "e";

    const int LastPrizeRank = 1000;

    RankTable _extraRankRewards = new(null);

    public Change Changed { get; } = new();

    public string tournamentId = "";
    public long timeStart, timeEnd;

    /// <summary>How far it is: Coming, Running or Ended.</summary>
    public string status = Coming;

    /// <summary>Its running number.</summary>
    public int tournamentCount;

    public long cashPool, clanCashPool;

    /// <summary>The player's own place in the world.</summary>
    public JsonObject? viewerPosition;

    public Items.ItemConf? itemConf { get; private set; }

    // what it pays, as the catalogue has it
    public long cashPoolBase => _Prizes["dbup"].Long("c", 0);
    /// <summary>
    /// The least that a paid world rank gets, handed to the prize pool in _PrizeOf.
    /// </summary>
    public long worldRewardMinCash => _Prizes.Long("wlrwmc", 0);
    public long clanCashPoolBase => _Prizes["dbcup"].Long("cc", 0);
    public long clanRewardMinCash => _Prizes.Long("clrwmc", 0);

    /// <summary>The last part of the tournament, in seconds; points count twice then.</summary>
    public float heatModeDuration { get; private set; } = 3600;

    public float heatModeDurationMultiplier => _Multiplier("thmdm");
    public float divisionRewardMultiplier => TournamentBonus.TimesOf(itemConf);
    public float sitngoPointsMultiplier => _Multiplier("tsngpm");

    public bool HasBegun => status is Running or Ended;

    /// <summary>
    /// Before an item is known an empty object stands in, so the amounts read from it fall back to
    /// 0.
    /// </summary>
    JsonObject _Prizes => itemConf?.Prizes ?? [];

    /// <summary>
    /// Entries may be partial: each field passes its present value as the default, so a missing key
    /// changes nothing.
    /// </summary>
    public void UpdateData(string id, JsonObject entry)
    {
        tournamentId = id;
        if (entry["info"] is JsonObject info)
        {
            timeStart = info.Long("ts", timeStart);
            timeEnd = info.Long("te", timeEnd);
            status = info.Text("s", status);
            tournamentCount = info.Int("trnmc", tournamentCount);
            if (info.Long("item_id") is { } item) _ReadRules(Items.instance.GetItem((int)item));
        }
        // The pools come in a part of their own, and an entry without it leaves them as they are.
        if (entry["atomic"] is not JsonObject atomic) return;
        cashPool = atomic.Long("c", cashPool);
        clanCashPool = atomic.Long("cc", clanCashPool);
    }

    /// <summary>
    /// Negative once the start has passed; GetTimeTillEnd behaves the same way.
    /// </summary>
    public long GetTimeTillStart() => timeStart - (long)User.Now;

    public long GetTimeTillEnd() => timeEnd - (long)User.Now;

    /// <summary>Seconds until the tournament after this one, 0 when they are over.</summary>
    public long GetTimeTillNextStart() =>
        Math.Max(0, GetTimeTillEnd() + Items.instance.GetGameConfig("TRNMWTD", 0) + Items.instance.GetGameConfig("TRNMSLD", 0));

    public long GetTotalPoolCash() => cashPool + cashPoolBase;

    public long GetClanTotalPoolCash() => clanCashPool + clanCashPoolBase;

    public string GetTournamentId() => tournamentCount.ToString("N0");

    /// <summary>
    /// The multiplier stretches the span: 3600 seconds times 2 makes the last 7200 seconds hot.
    /// Past the end the time left is negative, so this stays true until the status changes.
    /// </summary>
    public bool IsHeatMode() => status == Running && heatModeDurationMultiplier * heatModeDuration > GetTimeTillEnd();

    /// <summary>What a world rank wins, -1 for one without a prize.</summary>
    public long GetWorldBonusCash(int rank) => _PrizeOf(rank, GetTotalPoolCash(), "TRNMWLRWPC", worldRewardMinCash);

    public long GetClanBonusCash(int rank) => _PrizeOf(rank, GetClanTotalPoolCash(), "TRNMCLRWPC", clanRewardMinCash);

    /// <summary>What a world rank wins besides.</summary>
    public JsonObject GetExtraRewards(long rank) =>
        new(_extraRankRewards.Of(rank).Select(amount => KeyValuePair.Create(amount.Key, (JsonNode?)amount.Value)));

    /// <summary>
    /// What a rank gets depends on the ranks above it, so their shares are taken first, in order,
    /// and thrown away: rank 3 calls Take(1) and Take(2) and returns Take(3). The work grows with
    /// the rank, up to 1000 steps.
    /// </summary>
    static long _PrizeOf(int rank, long chips, string percent, long least)
    {
        // Ranks 0 and 1001 both give -1, which keeps "no prize" apart from a prize of 0.
        if (rank is < 1 or > LastPrizeRank) return -1;
        var pool = new RunningPool(chips, Items.instance.GetGameConfig(percent, 10), least);
        for (var above = 1; above < rank; above++) pool.Take(above);
        return pool.Take(rank);
    }

    /// <summary>
    /// A missing setting counts as 1 and so changes nothing. The parentheses make Double run even
    /// when itemConf is null, which keeps the result from being nullable.
    /// </summary>
    float _Multiplier(string key) => (float)(itemConf?.Settings).Double(key, 1);

    void _ReadRules(Items.ItemConf? item)
    {
        // Must be set first, as _Prizes below reads through it.
        itemConf = item;
        heatModeDuration = Items.instance.GetGameConfig("TRNMHM", 3600);
        _extraRankRewards = new RankTable(_Prizes["dbupe"] as JsonObject);
    }
}

/// <summary>The milestones that the player has collected in one tournament.</summary>
public sealed class TournamentMilestone : IShared
{
    /// <summary>
    /// Item ids as text, the form in which MilestoneStep.Of asks for them.
    /// </summary>
    readonly HashSet<string> _collected = [];

    public Change Changed { get; } = new();

    public string tournamentId { get; private set; } = "";

    public void UpdateData(string id, JsonObject entry)
    {
        tournamentId = id;
        // The ids are the keys of the object, and their values are not read. Ids are added and
        // never removed, so a partial update keeps the earlier ones.
        _collected.UnionWith((entry["collected"] as JsonObject ?? []).Select(milestone => milestone.Key));
    }

    public bool IsMilestoneCollected(string milestoneId) => _collected.Contains(milestoneId);
}
