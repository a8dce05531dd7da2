using System.Globalization;

namespace Quillmoor.Server;

/// <summary>What of a player's record a value belongs to.</summary>
public enum Part { Stats, Info, Settings, Offers, Inventory, Achievements, Tasks }

/// <summary>
/// The players' records. Each change is noted, and reaches the player by itself: with the reply to his own call,
/// or as an event.
/// </summary>
public sealed class Players(GameServer server)
{
    static readonly Dictionary<Part, string> _sharedKeys = new()
    {
        [Part.Stats] = "_ls", [Part.Info] = "_lui", [Part.Settings] = "_lus",
        [Part.Offers] = "_lof", [Part.Inventory] = "_li", [Part.Tasks] = "_ldtask",
    };

    /// <summary>The switches of a player, as they stand until he moves them.</summary>
    internal static readonly Dictionary<string, string> UsualSwitches = new()
    {
        ["stpn"] = "1", ["stshc"] = "1", ["stetrnmp"] = "1", ["starbc"] = "0", ["statoc"] = "0",
    };

    /// <summary>When his game was last connected; for a player of the house, when he last played a hand or said something.</summary>
    const string LastSeen = "tls";

    /// <summary>He has deleted his account.</summary>
    const string Erased = "_del";

    // What others may see of a player. All else is his own.
    static readonly HashSet<string> _publicInfo =
    [
        "n", "tg", "avh", "avf", "cc", "ccr", "ismp", "isst", "blk", Erased, "tj", "tla", "tlu", "rmid", "clid", "dsml", "msml",
        "trnmlg", "trnmdv", "trnmp_lck", "trnmst", "trnmst_t", "shdwst", "lbi", "bw", "bh", "csg", "inv_sh",
    ];

    static readonly HashSet<string> _publicStats =
    [
        "l", "xp", "c", "sc", "ptc", "slc", "spc", "slrw", "sprw", "lc", "mc", "rfrc", "qrwc", "pdc", "hpc", "wc", "bw", "wstr",
        "mv_ch", "mv_cl", "mv_rs", "mv_ali", "mv_fld_0", "mv_fld_1", "mv_fld_2", "mv_fld_3",
        "sng_c", "sng_wc", "sng_wc_r1", "sng_wc_r2", "shdw_c", "shdw_rnk_1", "shdw_rnk_2", "shdw_rnk_3",
        "trnmp", "trnmwc", "trnmwc_sng", "trnmwc_clc", "trnmwc_shdw", "trnmpb", "trnmbr", "trnmdvbr",
        "trnm_rnk_1", "trnm_rnk_2", "trnm_rnk_3", "trnm_rnk_10", "trnm_rnk_100",
    ];

    readonly Dictionary<string, Dictionary<Part, JsonObject>> _changes = [];
    long _toldCount;

    /// <summary>He was here until now: others read it when he has gone.</summary>
    public void NoteSeen(string user) => Set(user, Part.Info, LastSeen, (long)server.Now);

    public bool Exists(string user) => server.Database.Get<long>("SELECT count(*) FROM players WHERE id = ?1", user) > 0;

    /// <summary>True for a player whom others can write to or like: one who has deleted his account can't be reached.</summary>
    public bool IsThere(string user) => Exists(user) && Number(user, Part.Info, Erased) == 0;

    /// <summary>Counts each day on which he plays, also for who was here before midnight.</summary>
    internal void CountDay(string user)
    {
        const long day = 86_400;
        var now = (long)server.Now;
        if (now / day == Number(user, Part.Info, "tla") / day) return;
        Add(user, "pdc", 1);
        Set(user, Part.Info, "tla", now);
    }

    /// <summary>Begins an empty record.</summary>
    public void Create(string user) => server.Database.Execute("INSERT INTO players (id, created) VALUES (?1, ?2)", user, (long)server.Now);

    /// <summary>Gives the player a name, unless another one has it.</summary>
    public bool TryName(string user, string name)
    {
        var key = Names.Key(name);
        if (server.Database.Get<string>("SELECT id FROM players WHERE name = ?1", key) is { } owner && owner != user) return false;
        server.Database.Execute("UPDATE players SET name = ?1 WHERE id = ?2", key, user);
        Set(user, Part.Info, "n", name);
        return true;
    }

    /// <summary>True while the player's game is connected, or while a house player is about.</summary>
    public bool IsOnline(string user) => server.Events.IsOnline(user) || server.HousePlayers.IsAbout(user);

    /// <summary>Who of several players is about, for "_uonline".</summary>
    public JsonObject Online(IEnumerable<string> users) => Json.Map(users, user => user, user => IsOnline(user) ? (long)server.Now : 0);

    /// <summary>Removes all that is known about a player; others still see that there was one.</summary>
    public void Erase(string user)
    {
        server.Tell(new PlayerErased(user));
        server.Logins.Remove(user);
        server.Database.Execute("DELETE FROM records WHERE player = ?1", user);
        server.Database.Execute("UPDATE players SET name = NULL WHERE id = ?1", user);
        _changes.Remove(user);
        Set(user, Part.Info, Erased, 1);
    }

    /// <summary>Players had deleted their accounts before every area heard of it.</summary>
    internal void EraseRest()
    {
        server.Database.List("SELECT player FROM records WHERE part = 'Info' AND key = ?1", row => row.GetString(0), Erased).ForEach(Erase);
        ForgetChanges();
    }

    /// <summary>All that a player knows of his own record, as shared state.</summary>
    internal JsonObject Record(string user)
    {
        var record = Json.Map(_sharedKeys, shared => shared.Value, shared => Get(user, shared.Key));
        foreach (var (key, usual) in UsualSwitches) record["_lus"]![key] ??= usual;
        return record;
    }

    /// <summary>The event that brings a player changes of his record.</summary>
    internal JsonObject Changes(string user, JsonObject shared)
    {
        SetOrder(shared);
        return new() { ["a"] = "changes", ["_lupdates"] = new JsonObject { [user] = shared } };
    }

    /// <summary>Numbers what tells of a player's record: one answer or event may overtake another on its way to him.</summary>
    internal void SetOrder(JsonObject shared)
    {
        if (_sharedKeys.Values.Any(shared.ContainsKey)) shared["_lno"] = ++_toldCount;
    }

    /// <summary>All values of one part of a record.</summary>
    public JsonObject Get(string user, Part part) => new(_Read(user, part));

    /// <summary>One value, or null if there is none.</summary>
    public JsonNode? Get(string user, Part part, string key) => _FromStorage(server.Database.Get<object>(
        "SELECT value FROM records WHERE player = ?1 AND part = ?2 AND key = ?3", user, part.ToString(), key));

    /// <summary>A text of the player's info, or "".</summary>
    public string Info(string user, string key) => Get(user, Part.Info, key)?.ToString() ?? "";

    /// <summary>A balance or counter, 0 if there is none.</summary>
    public long Stat(string user, string key) => Number(user, Part.Stats, key);

    /// <summary>The higher it is, the more of the game is open to him.</summary>
    public long LevelOf(string user) => Stat(user, "l");

    /// <summary>His league in the tournament, from 0 for the lowest.</summary>
    public long LeagueOf(string user) => Number(user, Part.Info, "trnmlg");

    /// <summary>A number of any part, 0 if there is none.</summary>
    public long Number(string user, Part part, string key) =>
        Get(user, part, key) is JsonValue value && value.TryGetValue(out long number) ? number : 0;

    /// <summary>Sets a value; null removes it. Who has deleted his account gets none any more.</summary>
    public void Set(string user, Part part, string key, JsonNode? value)
    {
        if (value is null)
        {
            server.Database.Execute("DELETE FROM records WHERE player = ?1 AND part = ?2 AND key = ?3", user, part.ToString(), key);
            return;
        }
        object stored = value is JsonValue scalar && scalar.TryGetValue(out long number) ? number : value.ToJsonString();
        server.Database.Execute("""
            INSERT INTO records (player, part, key, value) SELECT ?1, ?2, ?3, ?4
            WHERE NOT EXISTS (SELECT 1 FROM records WHERE player = ?1 AND part = 'Info' AND key = ?5)
            ON CONFLICT DO UPDATE SET value = ?4
            """, user, part.ToString(), key, stored, Erased);
        Note(user, part, key, value.DeepClone());
    }

    /// <summary>Credits an amount, or counts something.</summary>
    /// <returns>The new value.</returns>
    public long Add(string user, string stat, long amount)
    {
        var sum = checked(Stat(user, stat) + amount);
        Set(user, Part.Stats, stat, sum);
        return sum;
    }

    /// <summary>Takes an amount from a balance, if it holds as much.</summary>
    public bool TryTake(string user, string stat, long amount)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(amount);
        if (Stat(user, stat) < amount) return false;
        Add(user, stat, -amount);
        return true;
    }

    /// <summary>Credits several amounts; what is below zero is taken.</summary>
    public void Give(string user, IEnumerable<KeyValuePair<string, long>> amounts)
    {
        foreach (var (stat, amount) in amounts) Add(user, stat, amount);
    }

    /// <summary>Puts items of the catalogue into a player's inventory.</summary>
    public void GiveItem(string user, long item, long count = 1)
    {
        var key = item.ToString(CultureInfo.InvariantCulture);
        Set(user, Part.Inventory, key, Number(user, Part.Inventory, key) + count);
    }

    /// <summary>The first currency of which the player has less than a price asks for, or null if he can pay.</summary>
    public string? Missing(string user, IEnumerable<KeyValuePair<string, long>> price) =>
        price.Where(entry => Stat(user, entry.Key) < -entry.Value).Select(entry => entry.Key).FirstOrDefault();

    /// <summary>
    /// Takes the changes that the player hasn't heard of yet, as shared state. Who doesn't want them to reach him
    /// at once puts them into an event of his own.
    /// </summary>
    public JsonObject TakeChanges(string user)
    {
        var shared = new JsonObject();
        MoveChanges(user, shared);
        return shared;
    }

    /// <summary>Players as others see them, for "_lsui". Unknown ones are left out.</summary>
    public JsonArray Public(IEnumerable<string> users) => new([.. users.Distinct().Where(Exists).Select(Public)]);

    /// <summary>A player as others see him: an entry of "_lsui".</summary>
    public JsonObject Public(string user)
    {
        var info = new JsonObject(_Read(user, Part.Info).Where(value => _publicInfo.Contains(value.Key)));
        var stats = new JsonObject(_Read(user, Part.Stats).Where(value => _publicStats.Contains(value.Key)));
        info["tla"] = Math.Max(Number(user, Part.Info, "tla"), Number(user, Part.Info, LastSeen)); // he may have stayed long after he came
        if (Get(user, Part.Settings, "stshc")?.ToString() == "0") stats["c"] = -1;
        if (server.Catalogue.TableOfRoom(Info(user, "rmid")) is { IsPrivate: true }) info["rmid"] = "";
        return new JsonObject
        {
            ["uid"] = user, ["info"] = info, ["stats"] = stats,
            ["achievements"] = Achievements(user), ["inventory"] = Get(user, Part.Inventory),
        };
    }

    public JsonArray Achievements(string user) => new([.. Get(user, Part.Achievements).Select(entry => (JsonNode)entry.Key)]);

    /// <summary>An earlier answer to the player, with the values of now: other answers may have reached him since.</summary>
    internal string Refresh(string user, string answer)
    {
        var shared = Json.Object(answer)!;
        Refresh(user, shared);
        return shared.ToJsonString();
    }

    /// <summary>The same for changes that were kept for later.</summary>
    internal void Refresh(string user, JsonObject shared)
    {
        foreach (var (part, key) in _sharedKeys)
        {
            if (shared[key] is JsonObject values)
                shared[key] = Json.Map(values, old => old.Key, old => Get(user, part, old.Key) ?? old.Value?.DeepClone());
        }
    }

    internal void MoveChanges(string user, JsonObject shared)
    {
        if (!_changes.Remove(user, out var parts)) return;
        foreach (var (part, values) in parts)
        {
            if (!_sharedKeys.TryGetValue(part, out var key)) continue;
            if (shared[key] is not JsonObject target) shared[key] = target = [];
            foreach (var (name, value) in values.ToArray())
            {
                values.Remove(name);
                target[name] ??= value;
            }
        }
    }

    /// <summary>Sends each player the changes that no reply and no event took along.</summary>
    internal void SendChanges()
    {
        foreach (var user in _changes.Keys.ToArray())
        {
            var changes = TakeChanges(user);
            if (changes.Count > 0) server.Events.ToPlayer(user, "user_update", Changes(user, changes));
        }
    }

    internal void ForgetChanges() => _changes.Clear();

    /// <summary>Tells the player a value with the next changes of his record. By itself it isn't kept.</summary>
    internal void Note(string user, Part part, string key, JsonNode value)
    {
        if (!_changes.TryGetValue(user, out var parts)) _changes.Add(user, parts = []);
        if (!parts.TryGetValue(part, out var values)) parts.Add(part, values = []);
        values[key] = value;
    }

    List<KeyValuePair<string, JsonNode?>> _Read(string user, Part part) => server.Database.List(
        "SELECT key, value FROM records WHERE player = ?1 AND part = ?2",
        row => KeyValuePair.Create(row.GetString(0), _FromStorage(row.GetValue(1))), user, part.ToString());

    static JsonNode? _FromStorage(object? value) => value switch
    {
        null => null,
        long number => number,
        _ => JsonNode.Parse((string)value),
    };
}
