using System.Globalization;
using Quillmoor.Economy.Inventory;

namespace Quillmoor.Competitions.Boards;

/// <summary>A board that can be asked for.</summary>
/// <param name="Stat">
/// What is ranked: "wc" hands won, "bw" biggest win, "l" level, "trnmp" tournament points; with "_d" or "_m" those of a day or
/// a season.
/// </param>
/// <param name="Country">Its code, "" for the world.</param>
/// <param name="PeriodsBack">0 for the running day or season, 1 for the one before, and so on.</param>
public sealed record BoardQuery(string Stat, string Country = "", int PeriodsBack = 0)
{
    /// <summary>The number of the first season that there was.</summary>
    public static long FirstSeason => Items.instance.GetGameConfig("LMSI", 654);

    public bool IsDaily => Stat.EndsWith("_d", StringComparison.Ordinal);

    public bool IsSeason => Stat.EndsWith("_m", StringComparison.Ordinal);

    public bool HasPeriod => IsDaily || IsSeason;

    /// <summary>Seconds of its period.</summary>
    public long Length => Items.instance.GetGameConfig(IsDaily ? "LBDTD" : "LBMTD", IsDaily ? 86_400 : 2_592_000);

    /// <summary>The number of its day or season.</summary>
    public long Index => (long)User.Now / Length + 1 - PeriodsBack;

    /// <summary>A board that has just begun is still being prepared.</summary>
    public bool IsPreparing => HasPeriod && PeriodsBack == 0 && _SecondsIn < Items.instance.GetGameConfig("LWT", 7200);

    /// <summary>
    /// In the first half of a day, and the first week of a season, the last result is more interesting than a race that has
    /// hardly begun.
    /// </summary>
    public bool IsFresh => HasPeriod && _SecondsIn <= _FreshSeconds && (IsDaily || (long)User.Now / Length >= FirstSeason);

    long _SecondsIn => (long)User.Now % Length;

    long _FreshSeconds => Items.instance.GetGameConfig(IsDaily ? "LDWST" : "LMWST", IsDaily ? 43_200 : 604_800);

    public long SecondsLeft => Index * Length - (long)User.Now;

    /// <summary>How a day or a season is called.</summary>
    public static string NameOf(bool isSeason, long index) => isSeason
        ? $"{Term("common/season_label")}\u00A0{index - FirstSeason + 1}"
        : Util.FormatDay(Util.TimeStampToDateTime((index - 1) * Items.instance.GetGameConfig("LBDTD", 86_400)));

    /// <summary>The id of a finished board, "" for the running one.</summary>
    public string Id
    {
        get
        {
            if (!HasPeriod || PeriodsBack == 0) return "";
            var (length, country) = (IsDaily ? "daily" : "monthly", Country == "" ? "" : Country + "_");
            return string.Create(CultureInfo.InvariantCulture, $"{length}_{Stat}_{country}{Index}");
        }
    }
}

/// <summary>A row of a board.</summary>
/// <param name="UserId">Who has the place: a player, or a club among clubs.</param>
/// <param name="Rank">The place.</param>
/// <param name="Value">What counts.</param>
public sealed record BoardRow(string UserId, int Rank, long Value)
{
    /// <summary>The hands that were won for it, where the board tells them.</summary>
    public long Wins { get; init; }

    /// <summary>What the next better rank has, where the board tells it.</summary>
    public long Above { get; init; }
}

/// <summary>
/// Gets a board page by page. A page that failed is asked for again before the next one, so that no ranks are missing; what
/// arrives for an earlier board is dropped.
/// </summary>
public sealed class BoardPages
{
    const int PageSize = 20;

    /// <summary>The page that is on its way.</summary>
    object? _loading;
    BoardRow? _last;
    int _count;

    /// <summary>Hands over the rows of the next page. None on the first one means that the board is empty.</summary>
    public event Action<IReadOnlyList<BoardRow>>? OnPage;

    /// <summary>The player's own place; null when he has none.</summary>
    public event Action<BoardRow?>? OnOwnPlace;

    public BoardQuery? Query { get; private set; }

    /// <summary>There are no more rows.</summary>
    public bool IsComplete { get; private set; }

    /// <summary>It is over, and its results aren't known yet.</summary>
    public bool IsBeingCounted { get; private set; }

    /// <param name="query">Which board, null for none.</param>
    public void Open(BoardQuery? query)
    {
        (Query, _last, _count, _loading, IsComplete) = (query, null, 0, null, false);
        LoadNext();
    }

    /// <summary>Asks for the page after the last one that has arrived, unless it is on its way.</summary>
    public void LoadNext()
    {
        if (_loading is not null || IsComplete || Query is not { } query) return;
        var page = _loading = new object();
        IO.Api("leaders/get_leaders", new()
        {
            ["cc"] = query.Country, ["lbid"] = query.Id, ["stat"] = query.Stat, ["count"] = $"{PageSize}", ["skip"] = $"{_count}",
        }, reply =>
        {
            if (_loading != page) return;
            _loading = null;
            if (reply.IsDone) _Take(query, reply.json!);
        }, User.Signed);
    }

    void _Take(BoardQuery query, JsonObject reply)
    {
        var isFirst = _count == 0;
        var rows = new List<BoardRow>();
        foreach (var leader in (reply["leaders"] as JsonArray ?? []).OfType<JsonObject>())
        {
            var value = leader.Long(query.Stat, 0);
            var rank = (_last?.Rank ?? 0) + (_last?.Value == value ? 0 : 1); // equal ones share it
            _last = new BoardRow(leader.Text("uid", leader.Text("clid", "")), rank, value) { Wins = leader.Long("wc", 0) };
            rows.Add(_last);
        }
        _count += rows.Count;
        IsComplete = rows.Count < PageSize;
        IsBeingCounted = isFirst && rows.Count == 0 && query.Id != "" && reply.Text("lbs", "") == "p";
        if (isFirst) OnOwnPlace?.Invoke(_ReadOwnPlace(query, reply));
        OnPage?.Invoke(rows);
    }

    static BoardRow? _ReadOwnPlace(BoardQuery query, JsonObject reply) => reply["viewerPosition"] is JsonObject own
        ? new BoardRow(User.instance.userId, own.Int("pos", 0), own.Long(query.Stat, 0)) { Above = own.Long("up", 0) }
        : null;
}

/// <summary>What the ranks of a day or a season win.</summary>
sealed class BoardPrizes
{
    readonly long[] _prizes = [];

    /// <summary>The board whose best win trophies, "" for none.</summary>
    readonly string _trophies = "";

    public BoardPrizes(BoardQuery query)
    {
        // days have prizes, and seasons trophies, since the one that the catalogue names
        var isOver = query.PeriodsBack > 0;
        if (!query.HasPeriod || isOver && query.IsDaily && query.Index <= Items.instance.GetGameConfig("LDRSI", 19_649)) return;
        var isBeforeTrophies = isOver && query.Index < Items.instance.GetGameConfig("LMISI", 676);
        if (query is { IsSeason: true, Country: "" } && !isBeforeTrophies) _trophies = query.Stat;
        var name = $"{(query.Country == "" ? "GLOBAL" : "COUNTRY")}_{(query.IsDaily ? "DAILY" : "SEASON")}";
        if (Items.instance.GetGroupItem("LEADERBOARD_REWARD", name)?.Prizes is not { } rules) return;
        var parts = new RankTable(rules["rrp"] is JsonObject table ? table : new JsonObject { ["c"] = rules["rrp"]?.DeepClone() });
        Pool = rules["dbup"].Long("c", 0);
        var pool = new RunningPool(Pool, 0, rules.Long("lrm", 0));
        var ranks = Enumerable.Range(1, rules.Int("lrpc", 0));
        _prizes = [.. ranks.Select(rank => pool.Take(rank, parts.Of(rank).GetValueOrDefault("c")))];
    }

    /// <summary>What all get together.</summary>
    public long Pool { get; }

    public long Of(int rank) => rank >= 1 && rank <= _prizes.Length ? _prizes[rank - 1] : 0;

    public RankExtra ExtraOf(int rank) =>
        _trophies == "" ? default : RankExtra.Of(InventoryController.instance.GetLeaderboardInventoryReward(_trophies, rank));
}
