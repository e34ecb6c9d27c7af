using Npgsql;

namespace Fenwaith.Tests;

/// <summary>
/// A separate database for one test. It is on the PostgreSQL server that an environment variable specifies, or in an SQLite file if the
/// variable isn't set.
/// </summary>
internal sealed class TestDatabase : IDisposable
{
    private static readonly string? _serverConnectionString = Environment.GetEnvironmentVariable("FENWAITH_TEST_DATABASE");

    private readonly string _schema = $"test_{Guid.NewGuid():N}";

    public TestDatabase()
    {
        if (_serverConnectionString == null) return;
        Execute($"CREATE SCHEMA {_schema}");
        // On a busy machine, thousands of requests have to wait for a long time.
        ConnectionString = $"{_serverConnectionString};Search Path={_schema};Timeout=300";
    }

    public string? ConnectionString { get; }

    public void Dispose()
    {
        if (ConnectionString != null) Execute($"DROP SCHEMA {_schema} CASCADE");
    }

    private static void Execute(string statement)
    {
        using var dataSource = NpgsqlDataSource.Create(_serverConnectionString!);
        using var command = dataSource.CreateCommand(statement);
        command.ExecuteNonQuery();
    }
}
