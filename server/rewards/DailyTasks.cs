using System.Security.Cryptography;
using Quillmoor.Server.Poker;

namespace Quillmoor.Server;

/// <summary>Small goals for a day. The catalogue says which deed a task counts; each player gets some tasks by chance.</summary>
sealed class DailyTasks
{
    const int TasksADay = 6;
    const long Collected = -1;
    const string LeagueBonus = "bp_dt";

    // beside these, "win:" with the kind of the hand, and "spin:" with the name of the machine
    static readonly string[] _deeds =
        ["hand", "win", "win:unseen", "win:all-in", "sitngo", "sitngo:win", "showdown", "gift", "buddies", "tip"];

    /// <summary>A hand that holds more than a task asks for does as well. Only a pair means just that.</summary>
    static readonly Dictionary<string, string[]> _parts = new()
    {
        ["win:FullHouse"] = ["win:TwoPair", "win:ThreeOfAKind"],
        ["win:FourOfAKind"] = ["win:ThreeOfAKind"],
        ["win:StraightFlush"] = ["win:Straight", "win:Flush"],
        ["win:RoyalFlush"] = ["win:Straight", "win:Flush"],
    };

    readonly GameServer _server;

    public DailyTasks(GameServer server)
    {
        _server = server;
        _CheckDeeds();
        server.Api.Add("dailytasks/get_tasks", call => Reply.Ok().With("dailytasks", _Today(call.User)));
        server.Api.Add("dailytasks/collect", _Collect);
        server.SigningIn += (user, reply) => reply.With("dailytasks", _Today(user));
    }

    IEnumerable<CatalogueItem> All => _server.Catalogue.Group("DAILY_TASKS").Where(task => _DeedOf(task) != "");

    long Day => (long)_server.Now / _server.Catalogue.Number("DTRI");

    /// <summary>What a task counts.</summary>
    static string _DeedOf(CatalogueItem task) => task.Text("C", "cnt");

    /// <summary>Counts something that a player has done, such as "hand" or "win:Flush".</summary>
    public void Count(string user, string deed)
    {
        var stats = _Today(user)["stats"]!.AsObject();
        string[] deeds = [deed, .. _parts.GetValueOrDefault(deed, [])];
        bool IsCounted(CatalogueItem task) => deeds.Contains(_DeedOf(task))
            && (long?)stats[task.IdText] is { } count && count != Collected && count < _Target(task);
        CatalogueItem[] counted = [.. All.Where(IsCounted)];
        if (counted.Length == 0) return;
        foreach (var task in counted) stats[task.IdText] = (long)stats[task.IdText]! + 1;
        _server.Players.Set(user, Part.Tasks, "stats", stats);
    }

    /// <summary>A task that counts what nobody does could never be finished.</summary>
    void _CheckDeeds()
    {
        HashSet<string> known =
        [
            .. _deeds,
            .. Enum.GetNames<HandKind>().Select(hand => "win:" + hand),
            .. _server.Catalogue.Group("CASINO_GAMES").Select(machine => "spin:" + machine.Name),
        ];
        if (All.FirstOrDefault(task => !known.Contains(_DeedOf(task))) is { } unknown)
            throw new InvalidDataException($"The task {unknown.Name} counts \"{_DeedOf(unknown)}\", which nobody does.");
    }

    /// <summary>The player's tasks; new ones when a day has begun.</summary>
    JsonObject _Today(string user)
    {
        var tasks = _server.Players.Get(user, Part.Tasks);
        if ((long?)tasks["info"]?["di"] == Day) return tasks;
        CatalogueItem[] possible = [.. All.Where(task => _CanDo(user, _DeedOf(task)))];
        RandomNumberGenerator.Shuffle<CatalogueItem>(possible);
        var chosen = possible.DistinctBy(_DeedOf).Take(TasksADay);
        _server.Players.Set(user, Part.Tasks, "info", new JsonObject { ["di"] = Day });
        _server.Players.Set(user, Part.Tasks, "stats", Json.Map(chosen, task => task.IdText, _ => 0L));
        return _server.Players.Get(user, Part.Tasks);
    }

    bool _CanDo(string user, string deed) => _LevelFor(deed) <= _server.Players.LevelOf(user)
        && (deed != "buddies" || _server.Buddies.Of(user).Count > 0 && GiftsApi.SecondsLeft(_server, user) < 0);

    /// <summary>From which level on a deed can be done: that of the first table or machine for it.</summary>
    long _LevelFor(string deed)
    {
        var places = deed.Split(':') switch
        {
            ["sitngo", ..] => [.. _server.Catalogue.Group("5_PLAYER_SITNGO"), .. _server.Catalogue.Group("9_PLAYER_SITNGO")],
            ["showdown"] => _server.Catalogue.Group("SHOWDOWN_TABLES"),
            ["spin", var machine] => _server.Catalogue.Group("CASINO_GAMES").Where(item => item.Name == machine),
            _ => [],
        };
        return places.Select(place => place.Number("C", "lrq")).DefaultIfEmpty().Min();
    }

    Reply _Collect(Call call)
    {
        var stats = _Today(call.User)["stats"]!.AsObject();
        if (_server.Catalogue.Get(call.Number("iid") ?? 0) is not { Group: "DAILY_TASKS" } task
            || (long?)stats[task.IdText] is not { } count || count < _Target(task))
        {
            return Reply.Error("nf");
        }
        stats[task.IdText] = Collected;
        _server.Players.Set(call.User, Part.Tasks, "stats", stats);
        return Reply.Ok().With("_dtask", _server.Rewards.Give(call.User, task.Amounts("OC", "dbup"), LeagueBonus));
    }

    static long _Target(CatalogueItem task) => Math.Max(1, task.Number("C", "dtac"));
}
