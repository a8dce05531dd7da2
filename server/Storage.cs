/*
 * Creates the database's tables and brings older databases up to date. The database carries its
 * own version in SQLite's user_version, which is also the index of the next script in _versions
 * that it needs. Open runs the scripts from there to the end, so their order matters and a new
 * change belongs after the last one.
 */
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

        // House players got ids like everyone else's, so that they are people to the game, too.
        """
        CREATE TABLE purchases (id TEXT PRIMARY KEY, player TEXT NOT NULL, item INTEGER NOT NULL, at INTEGER NOT NULL) WITHOUT ROWID;
        CREATE TABLE promo_codes (code TEXT, player TEXT, PRIMARY KEY (code, player)) WITHOUT ROWID;
        CREATE TABLE feeds (k INTEGER PRIMARY KEY AUTOINCREMENT, type TEXT NOT NULL, id TEXT NOT NULL, entry TEXT NOT NULL);
        CREATE INDEX feeds_by_id ON feeds (type, id, k);
        CREATE TABLE blocked (type TEXT, id TEXT, player TEXT, PRIMARY KEY (type, id, player)) WITHOUT ROWID;
        CREATE TABLE likes (player TEXT, fan TEXT, at INTEGER NOT NULL, PRIMARY KEY (player, fan)) WITHOUT ROWID;
        CREATE INDEX likes_of_fan ON likes (fan);
        UPDATE records SET player = '987' || substr('0000000000' || substr(player, 5), -10) WHERE player LIKE 'npc:%';
        UPDATE players SET id = '987' || substr('0000000000' || substr(id, 5), -10) WHERE id LIKE 'npc:%';
        """,
        """
        CREATE TABLE clans (id TEXT PRIMARY KEY, name TEXT UNIQUE, code INTEGER NOT NULL UNIQUE, info TEXT NOT NULL, stats TEXT NOT NULL) WITHOUT ROWID;
        CREATE TABLE clan_members (player TEXT PRIMARY KEY, clan TEXT NOT NULL, rank INTEGER NOT NULL, tag TEXT NOT NULL, since INTEGER NOT NULL, week INTEGER NOT NULL, points INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX members_of_clan ON clan_members (clan);
        CREATE TABLE clan_requests (clan TEXT, player TEXT, at INTEGER NOT NULL, PRIMARY KEY (clan, player)) WITHOUT ROWID;
        """,
    ];

    public static Database Open(string file)
    {
        var database = Database.Open(file);
        // A new file has version 0 and runs through all the scripts. One at version 3 skips the
        // first three, runs _versions[3] and is then at 4, and so on until the version equals the
        // number of scripts. A database that is already there, or further, is left as it is.
        for (long version = database.Get<long>("PRAGMA user_version"); version < _versions.Length; version++)
        {
            // The new version number is set by the same command as the change, inside one
            // transaction, so that a script that fails does not count as done and one that
            // succeeded is not run again. The number is simply appended to the script, so each
            // script has to end its last statement with a semicolon.
            string change = _versions[version] + $"PRAGMA user_version = {version + 1}";
            database.InTransaction(() => database.Execute(change));
        }

        return database;
    }
}
