using System.Collections.Concurrent;
using System.IO;
using System.Threading.Tasks;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Fenwaith.Server;

/// <summary>
/// A SQLite database in the server's folder. One connection makes all changes, and commits waiting changes in a single transaction, because
/// a commit takes as long as many statements.
/// </summary>
internal sealed class SqliteDatabase : Database
{
    private const int MaxBatchSize = 200;
    private const int WritesPerCheckpoint = 500;

    /// <summary>The option SQLITE_CONFIG_MEMSTATUS, which turns SQLite's memory statistics on or off.</summary>
    private const int ConfigMemoryStatus = 9;

    private readonly BlockingCollection<Job> _jobs = [];
    private readonly ConcurrentBag<CachingConnection> _readers = [];
    private readonly string _connectionString;
    private readonly Task _writerTask;
    private Task _checkpointTask = Task.CompletedTask;

    static SqliteDatabase()
    {
        Batteries_V2.Init();
        // Turn off SQLite's memory statistics: they need a lock, for which all readers would wait at every statement. If this fails, SQLite
        // is only slower.
        _ = raw.sqlite3_config(ConfigMemoryStatus, 0);
    }

    public SqliteDatabase(string path)
    {
        if (!File.Exists(path)) PrivateFile.WriteOnce(path, []); // SQLite gives its log files the same permissions as this file
        _connectionString = GetConnectionString(path);
        var writer = Connect();
        // All changes wait for the writer, so give it a thread of its own, where it isn't queued behind requests.
        _writerTask = Task.Factory.StartNew(() => RunWriter(writer), TaskCreationOptions.LongRunning);
    }

    public override string AutoIncrementId => "INTEGER PRIMARY KEY AUTOINCREMENT";
    public override string RandomNumber => "random()";
    public override string LockSchema => "SELECT 1";
    public override string RaiseMessageIds => """
        INSERT INTO sqlite_sequence (name, seq) SELECT 'message', 0 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'message');
        UPDATE sqlite_sequence SET seq = @least WHERE name = 'message' AND (seq < @least OR seq > @MaxValue)
        """;

    public override async Task<T> Read<T>(Func<Transaction, Task<T>> read)
    {
        var connection = _readers.TryTake(out var idle) ? idle : Connect();
        try { return await read(new(connection.Prepare, sharesRows: false)); }
        finally { _readers.Add(connection); }
    }

    public override async Task<T> Write<T>(Func<Transaction, Task<T>> write)
    {
        T? result = default;
        var job = new Job(async transaction => result = await write(transaction));
        _jobs.Add(job);
        await job.Done.Task;
        return result!;
    }

    private static string GetConnectionString(string path)
    {
        var place = new SqliteConnectionStringBuilder { DataSource = path, DefaultTimeout = 30, Pooling = false };
        return place.ToString();
    }

    /// <summary>Checks the whole file for damage. Otherwise, most damage would only be noticed when somebody needs the lost data.</summary>
    public static bool IsDamaged(string path)
    {
        if (!File.Exists(path)) return false;
        try
        {
            using var connection = new SqliteConnection(GetConnectionString(path));
            connection.Open();
            using var check = connection.CreateCommand();
            check.CommandText = "PRAGMA quick_check(1)";
            return check.ExecuteScalar() is not "ok";
        }
        catch (SqliteException error) when (error.SqliteErrorCode is raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB) { return true; }
    }

    private CachingConnection Connect()
    {
        var connection = new CachingConnection(_connectionString);
        connection.Open();
        using var setting = connection.CreateCommand();
        // Committed changes survive if the server is killed. Only a power failure may lose the newest ones.
        // The log can grow to 32 MB before the writer has to move changes into the tables, because all players wait while it does.
        // The busy timeout makes SQLite itself try a locked file again after 1 ms. The .NET library would wait for 150 ms.
        setting.CommandText = """
            PRAGMA journal_mode = WAL;
            PRAGMA synchronous = NORMAL;
            PRAGMA busy_timeout = 30000;
            PRAGMA wal_autocheckpoint = 8000;
            PRAGMA foreign_keys = ON
            """;
        setting.ExecuteNonQuery();
        return connection;
    }

    private void RunWriter(CachingConnection connection)
    {
        using var closing = connection;
        List<Job> together = [];
        var written = 0;
        foreach (var first in _jobs.GetConsumingEnumerable())
        {
            together.Clear();
            together.Add(first);
            while (together.Count < MaxBatchSize && _jobs.TryTake(out var next)) together.Add(next);
            CommitBatch(connection, together);
            written += together.Count;
            if (written < WritesPerCheckpoint || !_checkpointTask.IsCompleted) continue;
            written = 0;
            _checkpointTask = Task.Run(Checkpoint);
        }
    }

    /// <summary>Moves changes from SQLite's log into the tables while the writer continues.</summary>
    private Task Checkpoint() => Read(static transaction => transaction.Execute("PRAGMA wal_checkpoint(PASSIVE)"));

    /// <summary>
    /// Commits several changes in one transaction. If one of them fails, each gets a transaction of its own, so that the others still
    /// succeed.
    /// </summary>
    private static void CommitBatch(CachingConnection connection, List<Job> together)
    {
        try
        {
            using (var own = connection.BeginTransaction(deferred: false))
            {
                foreach (var job in together)
                    job.Work(new(connection.Prepare, sharesRows: false)).GetAwaiter().GetResult();
                own.Commit();
            }
            foreach (var job in together) job.Done.SetResult();
        }
        catch (Exception error)
        {
            if (together.Count == 1) together[0].Done.SetException(error);
            else foreach (var job in together) CommitBatch(connection, [job]);
        }
    }

    public override async ValueTask DisposeAsync()
    {
        _jobs.CompleteAdding();
        await _writerTask;
        await _checkpointTask.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing); // if this fails, the log still has all changes
        foreach (var reader in _readers) await reader.DisposeAsync();
    }

    private sealed record Job(Func<Transaction, Task> Work)
    {
        // Code that waits for the job must not continue on the writer's thread, or other changes would have to wait for it.
        public TaskCompletionSource Done { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
