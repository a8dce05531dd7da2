/*
 * Hands each player a random set of tasks per day, counts his deeds towards them and pays a reward
 * once for each finished task. Count, Collect and both ways of fetching the list go through Today,
 * which replaces the set when the day number has changed. A player's progress lies in his Tasks
 * part: "info" holds the day, "stats" the count by task id. A finished task that wasn't collected
 * is therefore lost with the next set.
 */
using System.Globalization;
using System.Security.Cryptography;
using Quillmoor.Server.Poker;

namespace Quillmoor.Server;

/// <summary>Small goals for a day. The catalogue says which deed a task counts; each player gets some tasks by chance.</summary>
sealed class DailyTasks
{
    const int TasksADay = 6;
    /// <summary>
    /// Stands in place of the count once the reward is taken; real counts start at 0 and only rise,
    /// so the two can't be confused.
    /// </summary>
    const long Collected = -1;

    /// <summary>What players do, besides winning with a certain hand and spinning at a certain machine.</summary>
    static readonly string[] _deeds = ["hand", "win", "win:all-in", "win:unseen", "sitngo", "sitngo:win", "showdown", "buddies", "tip", "gift"];

    readonly GameServer _server;
    readonly CatalogueItem[] _tasks;

    public DailyTasks(GameServer server)
    {
        _server = server;
        _tasks = [.. server.Catalogue.Group("DAILY_TASKS").Where(task => task.Text("C", "cnt") != "")];
        // The first task with an unknown deed stops the construction, so a mistake in the
        // catalogue shows at once and not as a task that never advances.
        foreach (CatalogueItem task in _tasks.Where(task => !IsDeed(task.Text("C", "cnt"))))
        {
            throw new InvalidDataException($"Nobody can finish the task \"{task.Name}\": \"{task.Text("C", "cnt")}\" is nothing that is counted.");
        }

        server.Api.Add("dailytasks/get_tasks", call => Reply.Ok().With("dailytasks", Today(call.User)));
        server.Api.Add("dailytasks/collect", Collect);
        server.SigningIn += (user, reply) => reply.With("dailytasks", Today(user));
    }

    /// <summary>
    /// Whole-number division: if DTRI were 100, the times 200 to 299 would all be day 2, and 300
    /// would begin day 3.
    /// </summary>
    long Day => (long)_server.Now / _server.Catalogue.Number("DTRI");

    /// <summary>
    /// A hand must match a HandKind name exactly, capitals included: "win:Flush" can pass,
    /// "win:flush" can't.
    /// </summary>
    bool IsDeed(string deed) => _deeds.Contains(deed)
        || deed.Split(':') is ["win", var hand] && Enum.GetNames<HandKind>().Contains(hand)
        || deed.Split(':') is ["spin", var machine] && _server.Catalogue.Find(machine) is not null;

    /// <summary>Counts something that a player has done, such as "hand" or "win:Flush".</summary>
    public void Count(string user, string deed)
    {
        JsonObject stats = Today(user)["stats"]!.AsObject();
        // Leaves out tasks that the player doesn't have today (no entry), has collected, or has
        // already brought to their target.
        CatalogueItem[] counted = [.. _tasks.Where(task => task.Text("C", "cnt") == deed && (long?)stats[Key(task)] is { } count && count != Collected && count < Target(task))];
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

    /// <summary>The player's tasks; new ones when a day has begun.</summary>
    JsonObject Today(string user)
    {
        JsonObject tasks = _server.Players.Get(user, Part.Tasks);
        // A player without tasks has no "info"; null equals no day, so he gets his first set
        // below.
        if ((long?)tasks["info"]?["di"] == Day)
        {
            return tasks;
        }

        // Shuffling works in place, so it needs a copy of the list that all players share.
        CatalogueItem[] chosen = [.. _tasks];
        RandomNumberGenerator.Shuffle<CatalogueItem>(chosen);
        _server.Players.Set(user, Part.Tasks, "info", new JsonObject { ["di"] = Day });
        _server.Players.Set(user, Part.Tasks, "stats", new JsonObject(chosen.Take(TasksADay).Select(task => KeyValuePair.Create(Key(task), (JsonNode?)0L))));
        return _server.Players.Get(user, Part.Tasks);
    }

    Reply Collect(Call call)
    {
        JsonObject stats = Today(call.User)["stats"]!.AsObject();
        // A collected task holds -1, which is below every target, so a second attempt ends here as
        // well.
        if (_server.Catalogue.Get(call.Number("iid") ?? 0) is not { Group: "DAILY_TASKS" } task || (long?)stats[Key(task)] is not { } count || count < Target(task))
        {
            return Reply.Error("nf");
        }

        stats[Key(task)] = Collected;
        _server.Players.Set(call.User, Part.Tasks, "stats", stats);
        return Reply.Ok().With("_dtask", _server.Rewards.Give(call.User, task.Amounts("OC", "dbup"), "bp_dt"));
    }

    /// <summary>
    /// At least 1, or a task with target 0 could be collected at its starting count of 0.
    /// </summary>
    static long Target(CatalogueItem task) => Math.Max(1, task.Number("C", "dtac"));

    static string Key(CatalogueItem task) => task.Id.ToString(CultureInfo.InvariantCulture);
}
