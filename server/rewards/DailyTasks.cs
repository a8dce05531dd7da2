using System.Globalization;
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
    static readonly string[] _deeds = ["hand", "win", "win:unseen", "win:all-in", "sitngo", "sitngo:win", "showdown", "gift", "buddies", "tip"];

    /// <summary>A hand that holds more than a task asks for does as well. Only a pair means just that.</summary>
    static readonly Dictionary<string, string[]> _parts = new()
    {
        ["win:FullHouse"] = ["win:TwoPair", "win:ThreeOfAKind"],
        ["win:FourOfAKind"] = ["win:ThreeOfAKind"],
        ["win:StraightFlush"] = ["win:Straight", "win:Flush"],
        ["win:RoyalFlush"] = ["win:Straight", "win:Flush"],
    };

    readonly GameServer _server;
    readonly CatalogueItem[] _tasks;

    public DailyTasks(GameServer server)
    {
        _server = server;
        _tasks = [.. server.Catalogue.Group("DAILY_TASKS").Where(task => task.Text("C", "cnt") != "")];
        CheckDeeds();
        server.Api.Add("dailytasks/get_tasks", call => Reply.Ok().With("dailytasks", Today(call.User)));
        server.Api.Add("dailytasks/collect", Collect);
        server.SigningIn += (user, reply) => reply.With("dailytasks", Today(user));
    }

    long Day => (long)_server.Now / _server.Catalogue.Number("DTRI");

    /// <summary>Counts something that a player has done, such as "hand" or "win:Flush".</summary>
    public void Count(string user, string deed)
    {
        JsonObject stats = Today(user)["stats"]!.AsObject();
        string[] deeds = [deed, .. _parts.GetValueOrDefault(deed, [])];
        CatalogueItem[] counted = [.. _tasks.Where(task => deeds.Contains(task.Text("C", "cnt")) && (long?)stats[Key(task)] is { } count && count != Collected && count < Target(task))];
        if (counted.Length == 0)
        {
            return;
        }

        foreach (CatalogueItem task in counted)
        {
            stats[Key(task)] = (long)stats[Key(task)]! + 1;
        }

        _server.Players.Set(user, Part.Tasks, "stats", stats);
    }

    /// <summary>A task that counts what nobody does could never be finished.</summary>
    void CheckDeeds()
    {
        HashSet<string> known = [.. _deeds, .. Enum.GetNames<HandKind>().Select(hand => "win:" + hand), .. _server.Catalogue.Group("CASINO_GAMES").Select(machine => "spin:" + machine.Name)];
        if (_tasks.FirstOrDefault(task => !known.Contains(task.Text("C", "cnt"))) is { } unknown)
        {
            throw new InvalidDataException($"The task {unknown.Name} counts \"{unknown.Text("C", "cnt")}\", which nobody does.");
        }
    }

    /// <summary>The player's tasks; new ones when a day has begun.</summary>
    JsonObject Today(string user)
    {
        JsonObject tasks = _server.Players.Get(user, Part.Tasks);
        if ((long?)tasks["info"]?["di"] == Day)
        {
            return tasks;
        }

        CatalogueItem[] possible = [.. _tasks.Where(task => CanDo(user, task.Text("C", "cnt")))];
        RandomNumberGenerator.Shuffle<CatalogueItem>(possible);
        IEnumerable<CatalogueItem> chosen = possible.DistinctBy(task => task.Text("C", "cnt")).Take(TasksADay);
        _server.Players.Set(user, Part.Tasks, "info", new JsonObject { ["di"] = Day });
        _server.Players.Set(user, Part.Tasks, "stats", new JsonObject(chosen.Select(task => KeyValuePair.Create(Key(task), (JsonNode?)0L))));
        return _server.Players.Get(user, Part.Tasks);
    }

    bool CanDo(string user, string deed) => LevelFor(deed) <= _server.Players.Stat(user, "l")
        && (deed != "buddies" || (_server.Buddies.Of(user).Count > 0 && GiftsApi.SecondsLeft(_server, user) < 0));

    /// <summary>From which level on a deed can be done: that of the first table or machine for it.</summary>
    long LevelFor(string deed)
    {
        IEnumerable<CatalogueItem> places = deed.Split(':') switch
        {
            ["sitngo", ..] => [.. _server.Catalogue.Group("5_PLAYER_SITNGO"), .. _server.Catalogue.Group("9_PLAYER_SITNGO")],
            ["showdown"] => _server.Catalogue.Group("SHOWDOWN_TABLES"),
            ["spin", var machine] => _server.Catalogue.Group("CASINO_GAMES").Where(item => item.Name == machine),
            _ => [],
        };
        return places.Select(place => place.Number("C", "lrq")).DefaultIfEmpty().Min();
    }

    Reply Collect(Call call)
    {
        JsonObject stats = Today(call.User)["stats"]!.AsObject();
        if (_server.Catalogue.Get(call.Number("iid") ?? 0) is not { Group: "DAILY_TASKS" } task || (long?)stats[Key(task)] is not { } count || count < Target(task))
        {
            return Reply.Error("nf");
        }

        stats[Key(task)] = Collected;
        _server.Players.Set(call.User, Part.Tasks, "stats", stats);
        return Reply.Ok().With("_dtask", _server.Rewards.Give(call.User, task.Amounts("OC", "dbup"), LeagueBonus));
    }

    static long Target(CatalogueItem task) => Math.Max(1, task.Number("C", "dtac"));

    static string Key(CatalogueItem task) => task.Id.ToString(CultureInfo.InvariantCulture);
}
