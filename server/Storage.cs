namespace Quillmoor.Server;

/// <summary>What the tables of the database look like.</summary>
static class Storage
{
    // Each entry brings a database of the version before up to date. Never change one that was released.
    static readonly string[] _versions =
    [
        """
        CREATE TABLE players (id TEXT PRIMARY KEY, created INTEGER NOT NULL, name TEXT UNIQUE) WITHOUT ROWID;
        CREATE TABLE logins (login TEXT PRIMARY KEY, player TEXT NOT NULL, name TEXT, os TEXT, email TEXT, used INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX logins_of_player ON logins (player);
        CREATE TABLE tokens (hash BLOB PRIMARY KEY, player TEXT NOT NULL, created INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE records (player TEXT, part TEXT, key TEXT, value, PRIMARY KEY (player, part, key)) WITHOUT ROWID;
        CREATE TABLE answers (signature TEXT PRIMARY KEY, answer TEXT NOT NULL, at INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX answers_by_age ON answers (at);
        """,
        """
        CREATE TABLE table_chips (player TEXT, room TEXT, chips INTEGER NOT NULL, PRIMARY KEY (player, room)) WITHOUT ROWID;
        CREATE TABLE hands (id TEXT PRIMARY KEY, replay TEXT NOT NULL, at INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX hands_by_age ON hands (at);
        """,
        """
        CREATE TABLE dealt_cards (day INTEGER PRIMARY KEY, record TEXT NOT NULL) WITHOUT ROWID;
        """,
        """
        CREATE TABLE rewards (player TEXT, type TEXT, key TEXT, note TEXT NOT NULL, at INTEGER NOT NULL, taken INTEGER NOT NULL DEFAULT 0, PRIMARY KEY (player, type, key)) WITHOUT ROWID;
        CREATE TABLE tournament_players (player TEXT PRIMARY KEY, division TEXT NOT NULL) WITHOUT ROWID;
        CREATE TABLE period_results (player TEXT, period TEXT, wc INTEGER NOT NULL, bw INTEGER NOT NULL, PRIMARY KEY (period, player)) WITHOUT ROWID;
        CREATE TABLE milestones (player TEXT, tournament TEXT, item INTEGER, at INTEGER NOT NULL, PRIMARY KEY (player, tournament, item)) WITHOUT ROWID;
        """,
    ];

    public static Database Open(string file)
    {
        var database = Database.Open(file);
        for (long version = database.Get<long>("PRAGMA user_version"); version < _versions.Length; version++)
        {
            string change = _versions[version] + $"PRAGMA user_version = {version + 1}";
            database.InTransaction(() => database.Execute(change));
        }

        return database;
    }
}
