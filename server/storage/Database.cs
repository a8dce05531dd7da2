using Microsoft.Data.Sqlite;

namespace Quillmoor.Server;

/// <summary>
/// The server's storage. Values reach SQL only as parameters: ?1, ?2 and so on. Who reads from another thread waits until a
/// running transaction has ended.
/// </summary>
public sealed class Database : IDisposable
{
    // SQLite's codes; a broken rule is a value that a table doesn't allow
    const int WrongSql = 1, Damaged = 11, BrokenRule = 19, NoDatabase = 26;

    static readonly TimeSpan _copyLife = TimeSpan.FromDays(1);

    readonly Lock _access = new();
    readonly string _file;
    readonly SqliteConnection _connection;
    readonly Dictionary<string, SqliteCommand> _commands = [];
    SqliteTransaction? _transaction;
    long _changesBefore;
    SqliteException? _failure;

    Database(string file)
    {
        _file = file;
        _connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        _connection.Open();
    }

    /// <summary>
    /// When the copy was made that has taken the place of a damaged or lost database, <see cref="DateTimeOffset.UnixEpoch"/>
    /// if there was none; null if all was well.
    /// </summary>
    public DateTimeOffset? RestoredFrom { get; private set; }

    /// <summary>
    /// Opens a database. One that isn't there is made; where a damaged, empty or lost one has left a good copy, that counts.
    /// </summary>
    /// <param name="file">Where it lies.</param>
    /// <param name="isPrecious">What was answered must survive a power cut, too; that takes a little longer.</param>
    public static Database Open(string file, bool isPrecious = true)
    {
        PrivateFiles.CreateFolder(Path.GetDirectoryName(file)!);
        File.Delete(_DraftOf(file)); // a copy that was cut short takes room that is needed here
        if (!_HasContent(file))
        {
            if (File.Exists(_CopyOf(file)))
                return _Restore(file, isPrecious); // there were players: a power cut or a cleaner has taken them
            PrivateFiles.Write(file, "");
        }
        var database = new Database(file);
        try
        {
            database.Execute("PRAGMA journal_mode = WAL");
            database.Execute("PRAGMA synchronous = " + (isPrecious ? "FULL" : "NORMAL"));
            var isWhole = database.Get<string>("PRAGMA quick_check(1)") == "ok";
            return isWhole ? database : throw new SqliteException("A part is damaged.", Damaged);
        }
        catch (SqliteException e) when (e.SqliteErrorCode is Damaged or NoDatabase)
        {
            database.Dispose();
            return _Restore(file, isPrecious);
        }
    }

    /// <summary>Keeps a good copy beside the database, a new one each day. Others read and write meanwhile.</summary>
    public void KeepCopy(DateTimeOffset now)
    {
        var (copy, draft) = (_CopyOf(_file), _DraftOf(_file));
        if (_failure is not null || (now - File.GetLastWriteTimeUtc(copy)).Duration() < _copyLife) return;
        var path = Path.GetFullPath(_file);
        var isTold = !path.StartsWith(@"\\", StringComparison.Ordinal); // Windows doesn't tell how much room a network folder has
        if (isTold && new DriveInfo(path).AvailableFreeSpace < 2 * new FileInfo(path).Length)
            throw new IOException("The disk has too little room."); // what is saved meanwhile needs some, too
        try
        {
            PrivateFiles.Write(draft, "");
            using var reader = new Database(_file); // takes turns with nobody
            reader._Prepare("VACUUM INTO ?1", [draft]).ExecuteNonQuery(); // a full disk is no reason to stop the game
            File.SetLastWriteTimeUtc(draft, now.UtcDateTime);
            File.Move(draft, copy, overwrite: true);
        }
        finally
        {
            File.Delete(draft); // what didn't fit would leave the game no room
        }
    }

    /// <summary>Runs one statement.</summary>
    /// <returns>The number of changed rows.</returns>
    public int Execute(string sql, params object?[] values) => _Try(() => _Prepare(sql, values).ExecuteNonQuery());

    /// <summary>The first column of the first row, or the default if there is none.</summary>
    public T? Get<T>(string sql, params object?[] values) => _Try(() =>
    {
        using var rows = _Prepare(sql, values).ExecuteReader();
        return rows.Read() && !rows.IsDBNull(0) ? rows.GetFieldValue<T>(0) : default;
    });

    /// <summary>All rows, each made by the given function.</summary>
    public List<T> List<T>(string sql, Func<SqliteDataReader, T> read, params object?[] values) => _Try(() =>
    {
        using var rows = _Prepare(sql, values).ExecuteReader();
        var list = new List<T>();
        while (rows.Read()) list.Add(read(rows));
        return list;
    });

    /// <summary>True when the disk is full or broken: what was to be saved since then is not.</summary>
    public bool HasFailed => _failure is not null;

    /// <summary>True once the running transaction has changed a row.</summary>
    public bool HasChanges => Get<long>("SELECT total_changes()") != _changesBefore;

    /// <summary>
    /// Brings the tables of an area of the server up to date: each entry changes what the one before it has left, and is run once.
    /// Never change one that was released; add the next.
    /// </summary>
    public void Update(string area, params string[] changes) => Renew(area, [.. changes.Select(change => (Action)(() => Execute(change)))]);

    /// <summary>The same for what takes more than SQL. A new database runs them, too, and finds nothing to change.</summary>
    public void Renew(string area, params Action[] changes)
    {
        Execute("CREATE TABLE IF NOT EXISTS versions (area TEXT PRIMARY KEY, version INTEGER NOT NULL) WITHOUT ROWID");
        for (var version = Get<long>("SELECT version FROM versions WHERE area = ?1", area); version < changes.Length; version++)
        {
            var change = changes[version];
            InTransaction(() =>
            {
                change();
                Execute("INSERT INTO versions VALUES (?1, ?2) ON CONFLICT DO UPDATE SET version = ?2", area, version + 1);
            });
        }
    }

    /// <summary>All changes of an action are kept together, or none if it fails.</summary>
    public void InTransaction(Action action)
    {
        using var access = _access.EnterScope();
        _changesBefore = Get<long>("SELECT total_changes()");
        using var transaction = _connection.BeginTransaction(deferred: true);
        _transaction = transaction;
        try
        {
            action();
            if (_failure is not null) throw _failure;
            _Try(() =>
            {
                transaction.Commit();
                return true;
            });
        }
        finally
        {
            _transaction = null;
        }
    }

    public void Dispose()
    {
        using var access = _access.EnterScope();
        foreach (var command in _commands.Values) command.Dispose();
        _connection.Dispose();
    }

    /// <summary>Puts aside what is left of a database, and opens its last good copy in its place.</summary>
    static Database _Restore(string file, bool isPrecious)
    {
        foreach (var part in new[] { "", "-wal", "-shm" }.Where(part => _HasContent(file + part)))
            File.Move(file + part, $"{file}.damaged{part}", overwrite: true);
        var restoredFrom = DateTimeOffset.UnixEpoch;
        if (File.Exists(_CopyOf(file)))
        {
            restoredFrom = File.GetLastWriteTimeUtc(_CopyOf(file));
            File.Move(_CopyOf(file), file, overwrite: true); // the next one is made soon
        }
        var restored = Open(file, isPrecious);
        restored.RestoredFrom ??= restoredFrom;
        return restored;
    }

    static bool _HasContent(string file) => new FileInfo(file) is { Exists: true, Length: > 0 };

    static string _CopyOf(string file) => file + ".copy";

    static string _DraftOf(string file) => _CopyOf(file) + ".new";

    T _Try<T>(Func<T> work)
    {
        using var access = _access.EnterScope();
        try
        {
            return work();
        }
        catch (SqliteException e) when (e.SqliteErrorCode is not (BrokenRule or WrongSql))
        {
            // those are the caller's mistakes, not the disk's
            _failure ??= e;
            throw;
        }
    }

    SqliteCommand _Prepare(string sql, object?[] values)
    {
        if (!_commands.TryGetValue(sql, out var command))
        {
            command = _connection.CreateCommand();
            command.CommandText = sql;
            _commands.Add(sql, command);
        }
        command.Transaction = _transaction;
        command.Parameters.Clear();
        for (var i = 0; i < values.Length; i++) command.Parameters.AddWithValue("?" + (i + 1), values[i] ?? DBNull.Value);
        return command;
    }
}
