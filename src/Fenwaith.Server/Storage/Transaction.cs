using System.Data.Common;
using System.Threading.Tasks;
using Dapper;

namespace Fenwaith.Server;

/// <summary>
/// Some statements that count together or not at all. Values always travel beside the text of a statement, as "@Name". The same text
/// serves all databases.
/// </summary>
public sealed class Transaction(DbConnection connection, DbTransaction? own, bool sharesRows)
{
    /// <summary>Ends a SELECT whose rows are changed next, so that nobody else changes them meanwhile.</summary>
    public string ForChange { get; } = sharesRows ? " FOR UPDATE" : "";

    /// <summary>A pattern for LIKE ... ESCAPE '!' that finds a text anywhere. Letters with a meaning in patterns stand for themselves.</summary>
    public static string Containing(string text) =>
        $"%{text.Replace("!", "!!", StringComparison.Ordinal).Replace("%", "!%", StringComparison.Ordinal).Replace("_", "!_", StringComparison.Ordinal)}%";

    public async Task<IReadOnlyList<T>> Rows<T>(string statement, object? values = null) => [.. await connection.QueryAsync<T>(Ready(statement), values, own)];

    /// <summary>The first row, or nothing.</summary>
    public Task<T?> Row<T>(string statement, object? values = null) => connection.QueryFirstOrDefaultAsync<T>(Ready(statement), values, own);

    /// <returns>How many rows were written.</returns>
    public Task<int> Do(string statement, object? values = null) => connection.ExecuteAsync(Ready(statement), values, own);

    private string Ready(string statement)
    {
        (connection as ReadyConnection)?.Expect(statement);
        return statement;
    }
}
