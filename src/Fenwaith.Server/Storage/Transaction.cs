using System.Data.Common;
using Dapper;

namespace Fenwaith.Server;

/// <summary>
/// Runs SQL statements in a transaction, which the <see cref="Database"/> begins and commits. A statement refers to its
/// values by name: <c>Execute("DELETE FROM clan WHERE id = @id", new { id })</c>.
/// </summary>
/// <remarks>
/// The library Dapper reads the rows, but doesn't run the statements: it would create a new command each time, and the
/// database would have to prepare it again.
/// </remarks>
/// <param name="getCommand">Creates the command for a statement, or returns it from a cache. Commands in a cache ignore
/// being disposed.</param>
public sealed class Transaction(Func<string, DbCommand> getCommand, bool isPostgres)
{
    private const int GlobalLockId = 1; // any number that all servers use

    public async Task<IReadOnlyList<T>> Query<T>(string statement, object? values = null)
    {
        await using var command = CreateCommand(statement, values);
        await using var reader = await command.ExecuteReaderAsync();
        List<T> rows = [];
        Func<DbDataReader, T>? readRow = null; // can only be created once there is a row
        while (await reader.ReadAsync())
        {
            readRow ??= CreateRowReader<T>(reader);
            rows.Add(readRow(reader));
        }
        return rows;
    }

    /// <summary>Returns the first row, or the default value if there is none.</summary>
    public Task<T?> QueryFirst<T>(string statement, object? values = null) =>
        QueryFirst(statement, values, static row =>
        {
            var readRow = CreateRowReader<T?>(row);
            return readRow(row);
        });

    /// <summary>Returns the first row, or the default value. Reading its columns by number is fastest.</summary>
    public async Task<T?> QueryFirst<T>(string statement, object? values, Func<DbDataReader, T> readRow)
    {
        await using var command = CreateCommand(statement, values);
        await using var reader = await command.ExecuteReaderAsync();
        return await reader.ReadAsync() ? readRow(reader) : default;
    }

    /// <returns>The number of changed rows.</returns>
    public async Task<int> Execute(string statement, object? values = null)
    {
        await using var command = CreateCommand(statement, values);
        return await command.ExecuteNonQueryAsync();
    }

    /// <summary>SQL to append to a SELECT, to lock its rows before they are changed. SQLite needs no locks.</summary>
    public string ForUpdateClause { get; } = isPostgres ? " FOR UPDATE" : "";

    /// <summary>
    /// Takes a lock for changes that affect other players too, such as a nick, a clan or somebody else's rights, so
    /// that they are made one after another on all servers. Call this first in a transaction, to avoid deadlocks.
    /// </summary>
    public Task LockGlobally() =>
        isPostgres ? Execute($"SELECT pg_advisory_xact_lock({GlobalLockId})") : Task.CompletedTask;

    /// <summary>Returns a pattern for LIKE ... ESCAPE '!' that finds all values that contain a string.</summary>
    public static string CreateLikePattern(string text)
    {
        var escapedText = text
            .Replace("!", "!!", StringComparison.Ordinal)
            .Replace("%", "!%", StringComparison.Ordinal)
            .Replace("_", "!_", StringComparison.Ordinal);
        return $"%{escapedText}%";
    }

    private DbCommand CreateCommand(string statement, object? values)
    {
        var command = getCommand(statement);
        if (values != null) StatementParameters.Set(command, statement, values);
        return command;
    }

    /// <summary>Returns the function that reads the rows of a result, which all have the same columns.</summary>
    private static Func<DbDataReader, T> CreateRowReader<T>(DbDataReader row)
    {
        var type = Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T);
        var isSingleValue = type.IsPrimitive || type == typeof(string);
        if (!isSingleValue) return row.GetRowParser<T>();
        return currentRow => currentRow.IsDBNull(0)
            ? default!
            : (T)Convert.ChangeType(currentRow.GetValue(0), type, CultureInfo.InvariantCulture);
    }
}
