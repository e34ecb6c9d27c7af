using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Fenwaith.Server;

/// <summary>A SQLite database. One connection makes all changes, while others read.</summary>
internal sealed class SqliteDatabase : Database
{
    private const int ConfigMemoryStatus = 9; // SQLITE_CONFIG_MEMSTATUS, for which the library has no constant

    private readonly ConcurrentBag<CachingConnection> _idleReaders = [];
    private readonly string _connectionString;
    private readonly SqliteWriter _writer;

    static SqliteDatabase()
    {
        Batteries_V2.Init();
        // Turn off SQLite's memory statistics: they need a lock, for which all readers would wait at every statement.
        // If this fails, SQLite is only slower.
        _ = raw.sqlite3_config(ConfigMemoryStatus, 0);
    }

    public SqliteDatabase(string path)
    {
        // SQLite gives its log files the same permissions as this file.
        if (!File.Exists(path)) PrivateFile.ReadOrCreate(path, []);
        _connectionString = GetConnectionString(path);
        _writer = new(OpenConnection(), RunCheckpoint);
    }

    public override string AutoIncrementIdSql => "INTEGER PRIMARY KEY AUTOINCREMENT";
    public override string RandomNumberSql => "random()";
    // No lock is needed, because only one transaction can write at a time.
    public override string LockSchemaSql => "SELECT 1";

    // SQLite keeps the highest id of each table in "sqlite_sequence", but has no row there before the first message.
    public override string RaiseMessageIdsSql => """
        INSERT INTO sqlite_sequence (name, seq)
        SELECT 'message', 0 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'message');
        UPDATE sqlite_sequence SET seq = @least WHERE name = 'message' AND (seq < @least OR seq > @MaxValue)
        """;

    public override async Task<T> Read<T>(Func<Transaction, Task<T>> runQueries)
    {
        var connection = _idleReaders.TryTake(out var idleConnection) ? idleConnection : OpenConnection();
        try { return await runQueries(connection.CreateTransaction()); }
        finally { _idleReaders.Add(connection); }
    }

    public override Task<T> Write<T>(Func<Transaction, Task<T>> makeChanges) => _writer.Write(makeChanges);

    public override async ValueTask DisposeAsync()
    {
        await _writer.Finish();
        foreach (var reader in _idleReaders) await reader.DisposeAsync();
    }

    private CachingConnection OpenConnection()
    {
        var connection = new CachingConnection(_connectionString);
        connection.Open();
        using var command = connection.CreateCommand();
        // synchronous: Committed changes survive if the server is killed. Only a power failure may lose the newest ones.
        // busy_timeout: SQLite tries a locked file again after 1 ms. The .NET library would wait for 150 ms.
        // wal_autocheckpoint: All players wait while the writer moves changes from the log into the tables. It only
        // does so when the log has grown to 8000 pages (32 MB). Usually, RunCheckpoint has moved them before that.
        command.CommandText = """
            PRAGMA journal_mode = WAL;
            PRAGMA synchronous = NORMAL;
            PRAGMA busy_timeout = 30000;
            PRAGMA wal_autocheckpoint = 8000;
            PRAGMA foreign_keys = ON
            """;
        command.ExecuteNonQuery();
        return connection;
    }

    /// <summary>Moves changes from SQLite's log into the tables while the writer continues.</summary>
    private Task RunCheckpoint() => Read(static transaction => transaction.Execute("PRAGMA wal_checkpoint(PASSIVE)"));

    private static string GetConnectionString(string path) =>
        new SqliteConnectionStringBuilder { DataSource = path, DefaultTimeout = 30, Pooling = false }.ToString();

    /// <summary>Checks the whole file, because damage may otherwise only be noticed when its data is needed.</summary>
    public static bool IsDamaged(string path)
    {
        if (!File.Exists(path)) return false;
        try
        {
            using var connection = new SqliteConnection(GetConnectionString(path));
            connection.Open();
            using var command = connection.CreateCommand();
            command.CommandText = "PRAGMA quick_check(1)"; // stops at the first error
            return command.ExecuteScalar() is not "ok";
        }
        catch (SqliteException error) when (error.SqliteErrorCode is raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB)
        {
            return true;
        }
    }
}
