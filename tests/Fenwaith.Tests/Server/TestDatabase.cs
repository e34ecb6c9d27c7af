using Npgsql;

namespace Fenwaith.Tests;

/// <summary>
/// A separate database for one test. It is on the PostgreSQL server that an environment variable specifies, or in an SQLite file if the
/// variable isn't set.
/// </summary>
internal sealed class TestDatabase : IDisposable
{
    private static readonly string? _server = Environment.GetEnvironmentVariable("FENWAITH_TEST_DATABASE");

    private readonly string _schema = $"test_{Guid.NewGuid():N}";

    public TestDatabase()
    {
        if (_server == null) return;
        Do($"CREATE SCHEMA {_schema}");
        // On a busy machine, thousands of requests have to wait for a long time.
        Place = $"{_server};Search Path={_schema};Timeout=300";
    }

    public string? Place { get; }

    public void Dispose()
    {
        if (Place != null) Do($"DROP SCHEMA {_schema} CASCADE");
    }

    private static void Do(string statement)
    {
        using var source = NpgsqlDataSource.Create(_server!);
        using var command = source.CreateCommand(statement);
        command.ExecuteNonQuery();
    }
}
