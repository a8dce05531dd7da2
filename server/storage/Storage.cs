/*
 * Opens the server's database and brings its oldest tables up to date before a caller gets it. The
 * list of changes is the schema's history, and a row in the table "versions" tells how many of
 * them this database has had. The opening method first makes sure that this number is there, then
 * lets the database run the rest in order.
 */
namespace Quillmoor.Server;

/// <summary>The tables that came first. A new area has its own: its constructor calls <see cref="Database.Update"/>.</summary>
static class Storage
{
    /// <summary>
    /// The key of that row. Under another one the count would start at 0 again, and the first
    /// CREATE TABLE would fail on a table that exists.
    /// </summary>
    const string Area = "";

    /// <summary>
    /// An entry's place is its version, so new ones go only at the end: a database at 4 skips the
    /// first four and runs the fifth. Each entry shares a transaction with its new number, so a
    /// failed one leaves neither. In the ids rewritten below, "npc:42" becomes "9870000000042":
    /// 987, then the number filled up to ten digits.
    /// </summary>
    static readonly string[] _changes =
    [
        """
        CREATE TABLE players (id TEXT PRIMARY KEY, created INTEGER NOT NULL, name TEXT UNIQUE) WITHOUT ROWID;
        CREATE TABLE logins (
            login TEXT PRIMARY KEY, player TEXT NOT NULL, name TEXT, os TEXT, email TEXT, used INTEGER NOT NULL) WITHOUT ROWID;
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
        CREATE TABLE buddies (player TEXT, buddy TEXT, since INTEGER NOT NULL, PRIMARY KEY (player, buddy)) WITHOUT ROWID;
        CREATE INDEX buddy_codes ON records (value) WHERE key = 'mcd';
        CREATE TABLE met (player TEXT, other TEXT, at INTEGER NOT NULL, PRIMARY KEY (player, other)) WITHOUT ROWID;
        CREATE TABLE machines (id INTEGER PRIMARY KEY, pool INTEGER NOT NULL, winner TEXT, prize INTEGER, chips INTEGER, at INTEGER);
        UPDATE records SET player = '987' || substr('0000000000' || substr(player, 5), -10) WHERE player LIKE 'npc:%';
        UPDATE players SET id = '987' || substr('0000000000' || substr(id, 5), -10) WHERE id LIKE 'npc:%';
        """,
        """
        ALTER TABLE table_chips ADD COLUMN unplayed INTEGER NOT NULL DEFAULT 0;
        """,
        """
        CREATE INDEX tokens_by_age ON tokens (created);
        """,
    ];

    public static Database Open(string file)
    {
        // This may be a restored copy from an earlier day. Its version lies in the same file, so
        // it catches up like any other.
        var database = Database.Open(file);
        // Without changes this only creates "versions", which the next statement writes to.
        database.Update(Area);

        // how it was counted before there were areas
        database.Execute(
            "INSERT OR IGNORE INTO versions SELECT ?1, user_version FROM pragma_user_version WHERE user_version > 0", Area);
        // A user_version of 3 has become the area's number by now, so this goes on with the fourth
        // entry. A new database has no row, counts as 0 and runs them all.
        database.Update(Area, _changes);
        return database;
    }
}
