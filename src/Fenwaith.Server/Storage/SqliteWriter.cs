using System.Collections.Concurrent;

namespace Fenwaith.Server;

/// <summary>
/// Makes all changes to a SQLite database, one after another on its own thread. Changes that are already waiting are
/// committed together, which takes less time.
/// </summary>
internal sealed class SqliteWriter
{
    private const int MaxBatchSize = 200;
    private const int WritesPerCheckpoint = 500;

    private readonly CachingConnection _connection;
    private readonly Func<Task> _runCheckpoint;
    private readonly BlockingCollection<WriteJob> _jobs = [];
    private readonly Task _writerTask;
    private Task _checkpointTask = Task.CompletedTask;

    /// <param name="runCheckpoint">Moves changes from SQLite's log into the tables. Runs on another thread after some
    /// changes.</param>
    public SqliteWriter(CachingConnection connection, Func<Task> runCheckpoint)
    {
        _connection = connection;
        _runCheckpoint = runCheckpoint;
        // All changes wait for the writer, so give it a thread of its own, where it isn't queued behind requests.
        _writerTask = Task.Factory.StartNew(CommitJobs, TaskCreationOptions.LongRunning);
    }

    /// <summary>Makes a change, and returns its result once it has been committed.</summary>
    /// <param name="makeChanges">May run twice; see <see cref="CommitBatch"/>.</param>
    public async Task<T> Write<T>(Func<Transaction, Task<T>> makeChanges)
    {
        T result = default!;
        var job = new WriteJob(async transaction => result = await makeChanges(transaction));
        _jobs.Add(job);
        await job.Completion.Task;
        return result;
    }

    /// <summary>Commits the remaining changes, and closes the connection.</summary>
    public async Task Finish()
    {
        _jobs.CompleteAdding();
        await _writerTask;
        // If the last checkpoint fails, the log still has all changes.
        await _checkpointTask.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
    }

    /// <summary>Runs on the writer's thread until <see cref="Finish"/> is called.</summary>
    private void CommitJobs()
    {
        using var connection = _connection;
        List<WriteJob> batch = [];
        var writesSinceCheckpoint = 0;
        foreach (var firstJob in _jobs.GetConsumingEnumerable())
        {
            batch.Clear();
            batch.Add(firstJob);
            // Add the other changes that are already waiting.
            while (batch.Count < MaxBatchSize && _jobs.TryTake(out var nextJob)) batch.Add(nextJob);
            CommitBatch(batch);

            writesSinceCheckpoint += batch.Count;
            if (writesSinceCheckpoint < WritesPerCheckpoint || !_checkpointTask.IsCompleted) continue;
            writesSinceCheckpoint = 0;
            _checkpointTask = Task.Run(_runCheckpoint);
        }
    }

    /// <summary>Commits several changes in one transaction. If one fails, all run again, each in its own.</summary>
    private void CommitBatch(List<WriteJob> batch)
    {
        try
        {
            using (var transaction = _connection.BeginTransaction(deferred: false))
            {
                // Waiting for each job is fine: SQLite's library works synchronously, and this thread does nothing else.
                foreach (var job in batch) job.MakeChanges(_connection.CreateTransaction()).GetAwaiter().GetResult();
                transaction.Commit();
            }
            foreach (var job in batch) job.Completion.SetResult();
        }
        catch (Exception error)
        {
            if (batch.Count == 1) batch[0].Completion.SetException(error);
            else foreach (var job in batch) CommitBatch([job]);
        }
    }

    private sealed record WriteJob(Func<Transaction, Task> MakeChanges)
    {
        // Code that waits for the job must not continue on the writer's thread, or other changes would wait for it.
        public TaskCompletionSource Completion { get; } = new(TaskCreationOptions.RunContinuationsAsynchronously);
    }
}
