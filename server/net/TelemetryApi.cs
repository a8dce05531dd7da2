using Microsoft.Data.Sqlite;

namespace Quillmoor.Server;

/// <summary>
/// Takes the game's error reports and statistics. They lie in a file of their own, with the newest few thousand
/// kept as far as they need little room, for whoever wants to read them; nothing leaves this machine.
/// </summary>
sealed class TelemetryApi : IDisposable
{
    const int MostErrors = 2_000, MostEvents = 50_000, LongestText = 20_000;
    const long MostBytes = 20_000_000;

    readonly GameServer _server;
    readonly Database _database;

    public TelemetryApi(GameServer server, string folder)
    {
        _server = server;
        _database = Database.Open(Path.Combine(folder, "telemetry.db"), isPrecious: false);
        _database.Execute("CREATE TABLE IF NOT EXISTS errors (id INTEGER PRIMARY KEY, at INTEGER, message TEXT, stack TEXT, extra TEXT)");
        _database.Execute("CREATE TABLE IF NOT EXISTS events (id INTEGER PRIMARY KEY, at INTEGER, player TEXT, name TEXT, record TEXT)");
        if (_Trim()) _database.Execute("VACUUM");
        server.Api.AddForAnyone("developer/lb_ping", call => Reply.Ok());
        server.Api.AddForAnyone("developer/log_err", call =>
            _Keep("errors", MostErrors, [[call.Text("msg"), call.Text("stack"), call.Text("extra")]]));
        server.Api.AddForAnyone("analytics/init", call => Reply.Ok().With("now", (long)(server.Now * 1_000_000)));
        server.Api.AddForAnyone("analytics/track", _KeepEvents);
        server.On<PlayerErased>(erased => _Write(() => _database.Execute("DELETE FROM events WHERE player = ?1", erased.User)));
    }

    public void Dispose() => _database.Dispose();

    Reply _KeepEvents(Call call) =>
        Json.Parse(call.Text("events")) is JsonArray events
            ? _Keep("events", MostEvents, events.OfType<JsonObject>().Select(record =>
                new[] { record["user_id"]?.ToString(), record["event_name"]?.ToString(), record.ToJsonString() }))
            : Reply.Error("inv");

    Reply _Keep(string table, int most, IEnumerable<string?[]> rows)
    {
        // The table's name comes from the lines above only.
        _Write(() =>
        {
            foreach (var row in rows)
                _database.Execute($"INSERT INTO {table} VALUES (NULL, ?1, ?2, ?3, ?4)", [(long)_server.Now, .. row.Select(_Short)]);
            _database.Execute($"DELETE FROM {table} WHERE id <= (SELECT max(id) FROM {table}) - ?1", most);
            _Trim();
        });
        return Reply.Ok();
    }

    void _Write(Action change)
    {
        try
        {
            _database.InTransaction(change);
        }
        catch (SqliteException e)
        {
            _server.Log("Statistics can't be kept: " + e.Message); // the game is worth more than they are
        }
    }

    /// <summary>Makes room when the reports need too much of it.</summary>
    bool _Trim()
    {
        const string size = """
            SELECT (page_count - freelist_count) * page_size FROM pragma_page_count, pragma_freelist_count, pragma_page_size
            """;
        var isTrimmed = false;
        while (_database.Get<long>(size) > MostBytes)
        {
            isTrimmed = true;
            foreach (var table in new[] { "errors", "events" })
                _database.Execute($"DELETE FROM {table} WHERE id <= (SELECT (min(id) + max(id)) / 2 FROM {table})");
        }
        return isTrimmed;
    }

    static string? _Short(string? text) => text?[..Math.Min(text.Length, LongestText)];
}
