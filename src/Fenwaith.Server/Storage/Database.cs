using System.Threading.Tasks;
using Dapper;

namespace Fenwaith.Server;

/// <summary>Where everything stands that must outlive a server. Several servers may share one.</summary>
public abstract class Database : IAsyncDisposable
{
    static Database() => DefaultTypeMap.MatchNamesWithUnderscores = true;

    /// <param name="place">The path of a file, or how to reach a PostgreSQL server: "Host=...;Database=...;Username=...".</param>
    public static async Task<Database> Open(string place)
    {
        var isServer = place.Contains("Host=", StringComparison.OrdinalIgnoreCase);
        Database database = isServer ? new PostgresDatabase(place) : new SqliteDatabase(place);
        try
        {
            await Schema.Renew(database);
            return database;
        }
        catch
        {
            await database.DisposeAsync();
            throw;
        }
    }

    /// <summary>How a table numbers its rows: 1, 2, 3 and never a number twice.</summary>
    public abstract string RisingId { get; }

    /// <summary>A whole number of 64 bits, another one for each row.</summary>
    public abstract string DrawnNumber { get; }

    /// <summary>Gives new messages higher numbers than @least. Beyond @MaxValue, they begin there anew.</summary>
    public abstract string RaiseMessages { get; }

    /// <summary>Makes servers that start at the same time change the tables one after the other.</summary>
    public abstract string HoldSchema { get; }

    /// <summary>Statements that write nothing.</summary>
    public abstract Task<T> Read<T>(Func<Transaction, Task<T>> read);

    /// <summary>Statements that all count when this has ended. An exception undoes them.</summary>
    public abstract Task<T> Write<T>(Func<Transaction, Task<T>> write);

    public Task Write(Func<Transaction, Task> write) => Write(async transaction =>
    {
        await write(transaction);
        return true;
    });

    public abstract ValueTask DisposeAsync();
}
