using System.Globalization;
using Quillmoor.Server.Clans;
using Quillmoor.Server.Social;
using Result = (string? Guest, int Person, long Value);

namespace Quillmoor.Server.Competitions;

/// <summary>A ranking of everybody who has a result, the best first.</summary>
sealed class Board
{
    readonly Result[] _ranking;
    readonly int[] _ranks;

    public Board(IEnumerable<Result> results, double time)
    {
        Time = time;
        _ranking = [.. results.Where(result => result.Value > 0).OrderByDescending(result => result.Value)];
        _ranks = new int[_ranking.Length];
        for (var i = 0; i < _ranks.Length; i++)
            _ranks[i] = i == 0 ? 1 : _ranks[i - 1] + (_ranking[i].Value == _ranking[i - 1].Value ? 0 : 1);
    }

    public double Time { get; }

    public IReadOnlyList<Result> Results => _ranking;

    /// <summary>A guest's rank and result, or null if he has none. Who has as much as another shares his rank.</summary>
    public (int Rank, long Value)? PlaceOf(string guest) =>
        Array.FindIndex(_ranking, result => result.Guest == guest) is >= 0 and var i ? (_ranks[i], _ranking[i].Value) : null;

    /// <summary>What the rank above one has; 0 for the first.</summary>
    public long Above(int rank) => Array.IndexOf(_ranks, rank) is > 0 and var first ? _ranking[first - 1].Value : 0;
}

/// <summary>
/// The rankings by day, by season and of all time, of the world and of each country. The house's players are in them with
/// what they have won in the weekly tournaments.
/// </summary>
sealed class Leaderboards
{
    const int MostRows = 100, MostBoards = 60;

    /// <summary>Nobody waits at the start while a whole season is counted.</summary>
    static readonly TimeSpan _afterStart = TimeSpan.FromSeconds(5);

    readonly GameServer _server;
    readonly HouseResults _house;
    readonly Dictionary<string, Board> _boards = [];

    /// <summary>What the house's people have reached in each stat of all time. It stays as it is.</summary>
    readonly Dictionary<string, long[]> _pasts = [];

    double _lastWin;

    public Leaderboards(GameServer server)
    {
        _server = server;
        _house = new HouseResults(new TournamentPlan(Deployment.Of(), server.Catalogue));
        server.Api.Add("leaders/get_leaders", _Get);
        server.Api.Prepare("leaders/get_leaders", call =>
        {
            if (_Read(call.Text("stat"), call.Text("lbid")) is (_, { } span, var index)) _House(span, index);
            else if (call.Text("stat") == "trnmp") server.Tournaments.WorldOf(server.Tournaments.Week);
        });
        server.Database.Update("leaderboards", """
            CREATE TABLE period_results (
                player TEXT, period TEXT, wc INTEGER NOT NULL, bw INTEGER NOT NULL, PRIMARY KEY (period, player)) WITHOUT ROWID
            """,
            "CREATE TABLE paid_periods (period TEXT PRIMARY KEY) WITHOUT ROWID");
        server.On<HandPlayed>(_Count);
        server.On<PlayerErased>(erased =>
        {
            server.Database.Execute("DELETE FROM period_results WHERE player = ?1", erased.User);
            _boards.Clear();
        });
        server.After(_afterStart, _PayWhatIsDue);
    }

    enum Span { Day, Season }

    /// <summary>The number of the day or season at this moment.</summary>
    long _Running(Span span) => (long)(_server.Now / _LengthOf(span)) + 1;

    long _LengthOf(Span span) => _server.Catalogue.Number(span == Span.Day ? "LBDTD" : "LBMTD");

    static string _Key(Span span, long index) => string.Create(CultureInfo.InvariantCulture, $"{span}{index}");

    Reply _Get(Call call)
    {
        var (stat, country) = (call.Text("stat"), call.Text("cc"));
        if (stat == ClanWeeks.Board) return _server.Clans.Weeks.ShowBoard(call);
        if (_Find(stat, country, call.Text("lbid")) is not { } board) return Reply.Error("nf");
        var rows = call.PageOf(board.Results, usual: 20, MostRows)
            .Select(result => (User: result.Guest ?? _server.HousePlayers.Visitor(result.Person), result.Value))
            .ToArray();
        var reply = Reply.Ok()
            .With("leaders", new JsonArray([.. rows.Select(row => new JsonObject { ["uid"] = row.User, [stat] = row.Value })]))
            .With("_lsui", _server.Players.Public(rows.Select(row => row.User).Where(user => user != call.User)));
        if (board.PlaceOf(call.User) is not var (rank, value)) return reply;
        var isOpen = call.Text("lbid") == "" && (stat != "trnmp" || _server.Tournaments.IsRunning);
        return reply.With("viewerPosition", new JsonObject { ["pos"] = rank, [stat] = value, ["up"] = isOpen ? board.Above(rank) : 0 });
    }

    /// <summary>What a board ranks, and in which day or season; null for one that there isn't.</summary>
    (string Stat, Span? Span, long Index)? _Read(string stat, string id)
    {
        var parts = stat.Split('_');
        Span? span = parts is [_, "d"] ? Span.Day : parts is [_, "m"] ? Span.Season : null;
        var running = span is { } known ? _Running(known) : 0;
        var index = running;
        var isKnown = span is not null ? parts[0] is "wc" or "bw" : stat is "wc" or "bw" or "l" or "trnmp" or "slrw" or "sprw";
        var isThere = id == "" || (span is not null
            && long.TryParse(id.Split('_')[^1], NumberStyles.None, CultureInfo.InvariantCulture, out index)
            && index <= running);
        return isKnown && isThere ? (parts[0], span, index) : null;
    }

    /// <summary>A board, counted anew when it is too old.</summary>
    Board? _Find(string stat, string country, string id)
    {
        if (_Read(stat, id) is not var (what, span, index)) return null;
        var key = $"{stat}/{country}/{index}";
        if (_boards.TryGetValue(key, out var board) && board.Time >= _OldestTime(stat, span, index)) return board;
        if (_boards.Count > MostBoards) _boards.Clear();

        // a country's board is a part of the world's, which takes longer to count
        var results = country != ""
            ? _Find(stat, "", id)!.Results.Where(result => _CountryOf(result.Guest, result.Person) == country)
            : _WorldResults(stat, what, span, index);
        return _boards[key] = new Board(results, _server.Now);
    }

    /// <summary>When a board must have been counted to be shown again. A finished one stays as it is.</summary>
    double _OldestTime(string stat, Span? span, long index)
    {
        if (span is { } known && index < _Running(known)) return index * (double)_LengthOf(known);
        var now = _server.Now;
        if (stat != "trnmp") return Math.Max(now - 60, _lastWin); // who has just won finds it on every board

        // neither an old result in a new week nor, at its end, what was counted just before
        var week = _server.Tournaments.Week;
        return Math.Max(now > week.End ? week.End : week.Start, now - 60);
    }

    IEnumerable<Result> _WorldResults(string stat, string what, Span? span, long index) =>
        stat == "trnmp" ? _server.Tournaments.WorldResults()
        : span is { } period ? _House(period, index)
            .Select((won, person) => ((string?)null, person, what == "wc" ? won.Hands : won.Biggest))
            .Concat(_Guests(period, index, what))
        : _AllTime(stat);

    string _CountryOf(string? guest, int person) => guest is null ? HouseRecords.CountryOf(person) : _server.Players.Info(guest, "cc");

    (long Hands, long Biggest)[] _House(Span span, long index) =>
        _house.Of((index - 1) * (double)_LengthOf(span), index * (double)_LengthOf(span), _server.Now, span == Span.Season ? 600 : 60);

    List<Result> _Guests(Span span, long index, string stat) => _server.Database.List(
        "SELECT player, wc, bw FROM period_results WHERE period = ?1",
        row => ((string?)row.GetString(0), -1, row.GetInt64(stat == "wc" ? 1 : 2)), _Key(span, index));

    IEnumerable<Result> _AllTime(string stat)
    {
        if (!_pasts.TryGetValue(stat, out var past))
            _pasts[stat] = past = [.. Enumerable.Range(0, Crowd.Size).Select(person => HousePast.Of(person).Value(stat))];
        const string guests = """
            SELECT player, value FROM records WHERE part = 'Stats' AND key = ?1 AND player IN (SELECT player FROM logins)
            """;
        return past
            .Select((value, person) => ((string?)null, person, value))
            .Concat(_server.Database.List(guests, row => ((string?)row.GetString(0), -1, row.GetInt64(1)), stat));
    }

    /// <summary>Gives the best of each day and season that is over their prizes, also when the server was off at that moment.</summary>
    void _PayWhatIsDue()
    {
        var unpaid = _server.Database.List(
            "SELECT period FROM period_results EXCEPT SELECT period FROM paid_periods", row => row.GetString(0));
        foreach (var period in unpaid)
        {
            var span = period.StartsWith(nameof(Span.Day), StringComparison.Ordinal) ? Span.Day : Span.Season;
            var index = long.Parse(period.AsSpan(span.ToString().Length), CultureInfo.InvariantCulture);
            if (index >= _Running(span)) continue;
            foreach (var stat in new[] { "wc", "bw" })
            {
                foreach (var guest in _Guests(span, index, stat).Select(result => result.Guest!))
                {
                    foreach (var country in new[] { "", _server.Players.Info(guest, "cc") }.Distinct())
                        _Pay(guest, span, index, stat, country);
                }
            }
            _server.Database.Execute("INSERT INTO paid_periods (period) VALUES (?1)", period);
        }
        var nextDay = _Running(Span.Day) * (double)_LengthOf(Span.Day) - _server.Now;
        _server.After(TimeSpan.FromSeconds(nextDay + 1), _PayWhatIsDue);
    }

    void _Pay(string guest, Span span, long index, string stat, string country)
    {
        var isDay = span == Span.Day;
        var key = stat + (isDay ? "_d" : "_m");
        var place = country == "" ? "" : country + "_";
        var id = string.Create(CultureInfo.InvariantCulture, $"{(isDay ? "daily" : "monthly")}_{key}_{place}{index}");
        var kind = (country == "" ? "GLOBAL" : "COUNTRY") + (isDay ? "_DAILY" : "_SEASON");
        var rules = _server.Catalogue.Get("LEADERBOARD_REWARD", kind);
        if (_Find(key, country, id)?.PlaceOf(guest) is not var (rank, _)) return;
        _NoteRank(guest, key + "_br", country, rank);
        if (_PrizeOf(rules, rank) is not (> 0 and var chips)) return;
        var reward = new JsonObject { ["t"] = "lbrw", ["lbid"] = id, ["rnk"] = rank, ["dbup"] = new JsonObject { ["c"] = chips } };
        if (_server.Inventory.PrizeOf(rules, stat == "wc" ? "hw_dbiu" : "bw_dbiu", rank) is { } trophy)
            reward["dbiu"] = new JsonObject { [trophy.Key] = 1 };
        _server.Feeds.Rewards.Add(guest, FeedRules.BoardRewards, from: "", reward, index * (double)_LengthOf(span));
    }

    /// <summary>Keeps the best rank for the player's profile.</summary>
    void _NoteRank(string guest, string key, string country, int rank)
    {
        var known = _server.Players.Get(guest, Part.Info)["lbi"]?.DeepClone() as JsonObject ?? [];
        var ranks = known;
        foreach (var part in country == "" ? Array.Empty<string>() : ["country", country])
        {
            if (ranks[part] is not JsonObject inner) ranks[part] = inner = [];
            ranks = inner;
        }
        if (ranks[key] is { } best && (long)best <= rank) return;
        ranks[key] = rank;
        _server.Players.Set(guest, Part.Info, "lbi", known);
    }

    static long _PrizeOf(CatalogueItem rules, int rank)
    {
        var percent = new RankTable(rules.Text("OW", "rrp"));
        return rank <= rules.Number("OW", "lrpc")
            ? RunningPool.PrizeOf(rank, rules.Amounts("OW", "dbup")["c"], rules.Number("OW", "lrm"), percent.Of)
            : 0;
    }

    /// <summary>Writes down what guests win on each day and in each season.</summary>
    void _Count(HandPlayed hand)
    {
        if (hand.Won == 0 || HousePlayer.IsOne(hand.User)) return;
        _lastWin = _server.Now;
        foreach (var span in new[] { Span.Day, Span.Season })
        {
            _server.Database.Execute("""
                INSERT INTO period_results (player, period, wc, bw) VALUES (?1, ?2, 1, ?3)
                ON CONFLICT DO UPDATE SET wc = wc + 1, bw = max(bw, ?3)
                """, hand.User, _Key(span, _Running(span)), hand.IsForPoints ? 0 : hand.Won);
        }
    }
}
