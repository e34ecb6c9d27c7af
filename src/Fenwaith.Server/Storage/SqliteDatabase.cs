using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Fenwaith.Server;

/// <summary>A SQLite database. One connection makes all changes, and commits waiting ones together, which takes less time.</summary>
internal sealed class SqliteDatabase : Database
{
    private const int MaxBatchSize = 200;
    private const int WritesPerCheckpoint = 500;

    /// <summary>The option SQLITE_CONFIG_MEMSTATUS, for which the library has no constant.</summary>
    private const int ConfigMemoryStatus = 9;

    private readonly BlockingCollection<WriteJob> _jobs = [];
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
        if (!File.Exists(path)) PrivateFile.ReadOrCreate(path, []); // SQLite gives its log files the same permissions as this file
        _connectionString = GetConnectionString(path);
        var writerConnection = OpenConnection(); // here, so that the caller gets the exception if this fails
        // All changes wait for the writer, so give it a thread of its own, where it isn't queued behind requests.
        _writerTask = Task.Factory.StartNew(() => RunWriter(writerConnection), TaskCreationOptions.LongRunning);
    }

    public override string AutoIncrementIdSql => "INTEGER PRIMARY KEY AUTOINCREMENT";
    public override string RandomNumberSql => "random()";
    public override string LockSchemaSql => "SELECT 1"; // no lock is needed, because only one transaction can write at a time

    // SQLite keeps the highest id of each table in "sqlite_sequence", but has no row there before the first message.
    public override string RaiseMessageIdsSql => """
        INSERT INTO sqlite_sequence (name, seq) SELECT 'message', 0 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'message');
        UPDATE sqlite_sequence SET seq = @least WHERE name = 'message' AND (seq < @least OR seq > @MaxValue)
        """;

    public override async Task<T> Read<T>(Func<Transaction, Task<T>> runQueries)
    {
        var connection = _readers.TryTake(out var idleConnection) ? idleConnection : OpenConnection();
        try { return await runQueries(CreateTransaction(connection)); }
        finally { _readers.Add(connection); }
    }

    public override async Task<T> Write<T>(Func<Transaction, Task<T>> makeChanges)
    {
        T result = default!;
        var job = new WriteJob(async transaction => result = await makeChanges(transaction));
        _jobs.Add(job);
        await job.Completion.Task;
        return result;
    }

    private static Transaction CreateTransaction(CachingConnection connection) => new(connection.PrepareCommand, isPostgres: false);

    private static string GetConnectionString(string path)
    {
        var builder = new SqliteConnectionStringBuilder { DataSource = path, DefaultTimeout = 30, Pooling = false };
        return builder.ToString();
    }

    /// <summary>Checks the whole file for damage. Otherwise, most damage would only be noticed when somebody needs the lost data.</summary>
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
        catch (SqliteException error) when (error.SqliteErrorCode is raw.SQLITE_CORRUPT or raw.SQLITE_NOTADB) { return true; }
    }

    private CachingConnection OpenConnection()
    {
        var connection = new CachingConnection(_connectionString);
        connection.Open();
        using var command = connection.CreateCommand();
        // Committed changes survive if the server is killed. Only a power failure may lose the newest ones.
        // All players wait while the writer moves changes from the log into the tables. It only does so when the log has grown to 8000 pages
        // (32 MB). Usually, RunCheckpoint has moved them before that.
        // With the busy timeout, SQLite tries a locked file again after 1 ms. The .NET library would wait for 150 ms.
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

    private void RunWriter(CachingConnection writerConnection)
    {
        using var connection = writerConnection;
        List<WriteJob> batch = [];
        var writesSinceCheckpoint = 0;
        foreach (var firstJob in _jobs.GetConsumingEnumerable())
        {
            batch.Clear();
            batch.Add(firstJob);
            while (batch.Count < MaxBatchSize && _jobs.TryTake(out var nextJob)) batch.Add(nextJob);
            CommitBatch(connection, batch);
            writesSinceCheckpoint += batch.Count;
            if (writesSinceCheckpoint < WritesPerCheckpoint || !_checkpointTask.IsCompleted) continue;
            writesSinceCheckpoint = 0;
            _checkpointTask = Task.Run(RunCheckpoint);
        }
    }

    /// <summary>Moves changes from SQLite's log into the tables while the writer continues.</summary>
    private Task RunCheckpoint() => Read(static transaction => transaction.Execute("PRAGMA wal_checkpoint(PASSIVE)"));

    /// <summary>Commits several changes in one transaction. If one of them fails, all run again, each in its own transaction.</summary>
    private static void CommitBatch(CachingConnection connection, List<WriteJob> batch)
    {
        try
        {
            using (var transaction = connection.BeginTransaction(deferred: false))
            {
                // Waiting for each job is fine here: SQLite's library works synchronously, and this thread has nothing else to do.
                foreach (var job in batch) job.MakeChanges(CreateTransaction(connection)).GetAwaiter().GetResult();
                transaction.Commit();
            }
            foreach (var job in batch) job.Completion.SetResult();
        }
        catch (Exception error)
        {
            if (batch.Count == 1) batch[0].Completion.SetException(error);
            else foreach (var job in batch) CommitBatch(connection, [job]);
        }
    }

    public override async ValueTask DisposeAsync()
    {
        _jobs.CompleteAdding();
        await _writerTask;
        await _checkpointTask.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing); // if this fails, the log still has all changes
        foreach (var reader in _readers) await reader.DisposeAsync();
    }

    /// <param name="MakeChanges">May run twice; see <see cref="CommitBatch"/>.</param>
    private sealed record WriteJob(Func<Transaction, Task> MakeChanges)
    {
        // Code that waits for the job must not continue on the writer's thread, or other changes would have to wait for it.
        public TaskCompletionSource Completion { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}

/// <summary>
/// A database connection that caches prepared statements, because SQLite takes longer to parse most of them than to run them. The cache
/// stays small, because the text of a statement never contains anything that players typed.
/// </summary>
internal sealed class CachingConnection(string connectionString) : SqliteConnection(connectionString)
{
    private readonly Dictionary<string, ReusableCommand> _commands = [];

    public SqliteCommand PrepareCommand(string statement)
    {
        if (!_commands.TryGetValue(statement, out var command))
            _commands[statement] = command = new() { Connection = this, CommandText = statement };
        command.Transaction = Transaction;
        return command;
    }

    public override void Close()
    {
        foreach (var command in _commands.Values) command.DisposePermanently();
        _commands.Clear();
        base.Close();
    }

    private sealed class ReusableCommand : SqliteCommand
    {
        /// <summary>Does nothing, because the command stays in the cache and will be used again.</summary>
        protected override void Dispose(bool disposing) { }

        public void DisposePermanently() => base.Dispose(disposing: true);
    }
}
