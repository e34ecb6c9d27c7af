using System.Collections.Concurrent;
using System.Data.Common;
using System.Reflection;
using System.Threading.Tasks;
using Dapper;

namespace Fenwaith.Server;

/// <summary>
/// Statements that take effect together or not at all. Values are always sent separately from a statement's text, which refers to them as
/// "@Name". The same text works with all databases.
/// </summary>
/// <param name="prepare">Creates the command for a statement, or returns the one that was created for it before.</param>
public sealed class Transaction(Func<string, DbCommand> prepare, bool sharesRows)
{
    private static readonly ConcurrentDictionary<(string Statement, Type Values), ImmutableArray<PropertyInfo>> _usedProperties = [];

    /// <summary>Ends a SELECT whose rows are changed next, and locks them, so that nobody else changes them meanwhile.</summary>
    public string ForUpdate { get; } = sharesRows ? " FOR UPDATE" : "";

    /// <summary>
    /// Makes changes that concern others too (a name, a clan, another player's rights) run one after the other, across all servers. Call it
    /// first in a transaction, so that two changes never wait for each other's rows.
    /// </summary>
    public Task LockGlobally() => sharesRows ? Do("SELECT pg_advisory_xact_lock(1)") : Task.CompletedTask;

    /// <summary>A pattern for LIKE ... ESCAPE '!' that finds a text anywhere, with its special characters escaped.</summary>
    public static string CreateLikePattern(string text)
    {
        var plain = text
            .Replace("!", "!!", StringComparison.Ordinal)
            .Replace("%", "!%", StringComparison.Ordinal)
            .Replace("_", "!_", StringComparison.Ordinal);
        return $"%{plain}%";
    }

    public async Task<IReadOnlyList<T>> Rows<T>(string statement, object? values = null)
    {
        await using var command = Command(statement, values);
        await using var reader = await command.ExecuteReaderAsync();
        List<T> rows = [];
        if (!await reader.ReadAsync()) return rows;
        var read = CreateRowReader<T>(reader);
        do rows.Add(read(reader)); while (await reader.ReadAsync());
        return rows;
    }

    /// <summary>The first row, or nothing.</summary>
    public Task<T?> Row<T>(string statement, object? values = null) => Row(statement, values, static row => CreateRowReader<T?>(row)(row));

    /// <summary>
    /// The first row, read by a function that knows its columns. Use it for what nearly every request needs, since matching the columns by
    /// name takes longer than reading them.
    /// </summary>
    public async Task<T?> Row<T>(string statement, object? values, Func<DbDataReader, T> read)
    {
        await using var command = Command(statement, values);
        await using var reader = await command.ExecuteReaderAsync();
        return await reader.ReadAsync() ? read(reader) : default;
    }

    /// <returns>The number of changed rows.</returns>
    public async Task<int> Do(string statement, object? values = null)
    {
        await using var command = Command(statement, values);
        return await command.ExecuteNonQueryAsync();
    }

    private DbCommand Command(string statement, object? values)
    {
        var command = prepare(statement);
        if (values == null) return command;
        var used = _usedProperties.GetOrAdd((statement, values.GetType()), static key => FindUsedProperties(key.Statement, key.Values));
        for (var i = 0; i < used.Length; i++)
        {
            if (i == command.Parameters.Count)
            {
                var parameter = command.CreateParameter();
                parameter.ParameterName = "@" + used[i].Name;
                command.Parameters.Add(parameter);
            }
            command.Parameters[i].Value = used[i].GetValue(values) ?? DBNull.Value;
        }
        return command;
    }

    /// <summary>
    /// The values that a statement uses, ordered by name. The order must not depend on the caller, because a reused command keeps its
    /// parameters in the order of its first call.
    /// </summary>
    private static ImmutableArray<PropertyInfo> FindUsedProperties(string statement, Type values) =>
    [
        .. values.GetProperties()
            .Where(one => IsUsed(statement, "@" + one.Name))
            .OrderBy(static one => one.Name, StringComparer.Ordinal),
    ];

    private static bool IsUsed(string statement, string name)
    {
        var at = -1;
        while ((at = statement.IndexOf(name, at + 1, StringComparison.Ordinal)) >= 0)
        {
            var end = at + name.Length;
            if (end == statement.Length || !char.IsLetterOrDigit(statement[end])) return true;
        }
        return false;
    }

    private static Func<DbDataReader, T> CreateRowReader<T>(DbDataReader row)
    {
        var type = Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T);
        if (!type.IsPrimitive && type != typeof(string)) return row.GetRowParser<T>();
        return row => row.IsDBNull(0) ? default! : (T)Convert.ChangeType(row.GetValue(0), type, CultureInfo.InvariantCulture);
    }
}
