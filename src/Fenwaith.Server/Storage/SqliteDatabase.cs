using System.Collections.Concurrent;
using System.IO;
using System.Threading.Tasks;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Fenwaith.Server;

/// <summary>
/// A SQLite database in the server's folder. A single connection makes all changes. It commits those that are waiting together, because
/// each commit costs as much as many statements.
/// </summary>
internal sealed class SqliteDatabase : Database
{
    private const int MaxBatchSize = 200, WritesPerCheckpoint = 500;

    /// <summary>The value of SQLITE_CONFIG_MEMSTATUS.</summary>
    private const int ConfigMemoryStatus = 9;

    private readonly BlockingCollection<Job> _jobs = [];
    private readonly ConcurrentBag<CachingConnection> _readers = [];
    private readonly string _connectionString;
    private readonly Task _writerTask;
    private Task _checkpointTask = Task.CompletedTask;

    static SqliteDatabase()
    {
        Batteries_V2.Init();
        // Turn off SQLite's memory statistics, because all readers would wait for their lock at every statement. If this fails, SQLite is
        // only slower.
        _ = raw.sqlite3_config(ConfigMemoryStatus, 0);
    }

    public SqliteDatabase(string path)
    {
        if (!File.Exists(path)) PrivateFile.WriteOnce(path, []); // SQLite gives the same permissions to the files that it creates beside it
        _connectionString = GetConnectionString(path);
        var writer = Connect();
        // All changes wait for this thread, so it must not be queued behind requests.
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

    /// <summary>
    /// Checks the whole file for damage, most of which would otherwise only be noticed when somebody needs the lost data.
    /// </summary>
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
        // A committed change survives if the server is killed; only a power cut may lose the newest ones. The writer moves changes from the
        // log into the tables only after 32 MB, because everybody has to wait for that. The busy timeout makes SQLite retry a locked file
        // after 1 ms. The library would sleep for 150 ms, although a reader that checks a half-written log releases its lock at once.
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
            Write(connection, together);
            written += together.Count;
            if (written < WritesPerCheckpoint || !_checkpointTask.IsCompleted) continue;
            written = 0;
            _checkpointTask = Task.Run(Checkpoint);
        }
    }

    /// <summary>Moves changes from the log into the tables while the writer continues.</summary>
    private Task Checkpoint() => Read(static transaction => transaction.Execute("PRAGMA wal_checkpoint(PASSIVE)"));

    /// <summary>
    /// Commits all changes in one transaction. If one of them fails, each is committed on its own, so that it doesn't affect the others.
    /// </summary>
    private static void Write(CachingConnection connection, List<Job> together)
    {
        try
        {
            using (var own = connection.BeginTransaction(deferred: false))
            {
                foreach (var job in together) job.Work(new(connection.Prepare, sharesRows: false)).GetAwaiter().GetResult();
                own.Commit();
            }
            foreach (var job in together) job.Done.SetResult();
        }
        catch (Exception error)
        {
            if (together.Count == 1) together[0].Done.SetException(error);
            else foreach (var job in together) Write(connection, [job]);
        }
    }

    public override async ValueTask DisposeAsync()
    {
        _jobs.CompleteAdding();
        await _writerTask;
        await _checkpointTask.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing); // if it fails, the log still contains everything
        foreach (var reader in _readers) await reader.DisposeAsync();
    }

    private sealed record Job(Func<Transaction, Task> Work)
    {
        // Code that waits for the job must not continue on the writer's thread.
        public TaskCompletionSource Done { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
