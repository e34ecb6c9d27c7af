using Dapper;

namespace Fenwaith.Server;

/// <summary>The permanent storage for accounts, clans, messages and settings. Several servers can share one database.</summary>
public abstract class Database : IAsyncDisposable
{
    static Database() => DefaultTypeMap.MatchNamesWithUnderscores = true;

    /// <param name="pathOrConnectionString">The path of a SQLite file, or the connection string of a PostgreSQL
    /// database, such as "Host=...;Database=...;Username=...".</param>
    public static async Task<Database> Open(string pathOrConnectionString)
    {
        var isPostgres = pathOrConnectionString.Contains("Host=", StringComparison.OrdinalIgnoreCase);
        Database database = isPostgres ? new PostgresDatabase(pathOrConnectionString) : new SqliteDatabase(pathOrConnectionString);
        try
        {
            await Schema.Migrate(database);
            return database;
        }
        catch
        {
            await database.DisposeAsync();
            throw;
        }
    }

    public abstract string AutoIncrementIdSql { get; } // SQL for an auto-incrementing id column that never reuses a number
    public abstract string RandomNumberSql { get; } // SQL for a random 64-bit number that is different in each row

    /// <summary>SQL that sets the counter for message ids to @least, unless it is between that and @MaxValue.</summary>
    public abstract string RaiseMessageIdsSql { get; }

    /// <summary>SQL that locks the schema, so that servers that start at the same time change the tables one after another.</summary>
    public abstract string LockSchemaSql { get; }

    /// <summary>Runs queries that don't change anything. Each of them sees the latest changes, so they don't form a transaction.</summary>
    public abstract Task<T> Read<T>(Func<Transaction, Task<T>> runQueries);

    /// <summary>Runs statements in a transaction. The function may run several times, so it must have no other effects.</summary>
    public abstract Task<T> Write<T>(Func<Transaction, Task<T>> makeChanges);

    public Task Write(Func<Transaction, Task> makeChanges) => Write(async transaction =>
    {
        await makeChanges(transaction);
        return true;
    });

    public abstract ValueTask DisposeAsync();
}
