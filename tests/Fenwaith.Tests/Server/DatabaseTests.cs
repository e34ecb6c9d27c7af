using System.IO;
using System.Threading.Tasks;
using Fenwaith.Server;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class DatabaseTests : IDisposable
{
    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("fenwaith-tables-");
    private readonly TestDatabase _database = new();

    [Fact]
    public async Task Failed_write_in_a_batch_is_rolled_back_alone()
    {
        await using var database = await OpenDatabase();
        var writes = Enumerable.Range(0, 50).Select(number => Record.ExceptionAsync(() => database.Write(async transaction =>
        {
            await transaction.Execute("INSERT INTO setting (scope, name, value) VALUES ('test', @name, '')", new { name = $"{number:00}" });
            if (number % 10 == 7) throw new InvalidOperationException();
        })).AsTask());
        Assert.Equal(5, (await Task.WhenAll(writes)).Count(static error => error is InvalidOperationException));
        var storedNames = await database.Read(static transaction => transaction.Query<string>("SELECT name FROM setting ORDER BY name"));
        Assert.Equal(Enumerable.Range(0, 50).Where(static number => number % 10 != 7).Select(static number => $"{number:00}"), storedNames);
    }

    [Fact]
    public async Task Statement_parameters_are_bound_by_name()
    {
        const string statement = "SELECT @b || @bc || @a";
        await using var database = await OpenDatabase();
        var results = await database.Read(static async transaction => new[]
        {
            await transaction.QueryFirst<string>(statement, new { a = "1", b = "2", bc = "3" }),
            await transaction.QueryFirst<string>(statement, new { bc = "3", more = 5, b = "2", a = "1" }),
            await transaction.QueryFirst<string>(statement, new { a = (string?)null, b = "2", bc = "3" }),
        });
        Assert.Equal(["231", "231", null], results);
    }

    [Fact]
    public async Task Server_starts_while_another_server_locks_the_message_table()
    {
        Assert.SkipWhen(_database.ConnectionString == null, "Servers can't share an SQLite file.");
        await using var database = await OpenDatabase();
        await database.Write(async transaction =>
        {
            await transaction.Execute("SET LOCAL idle_in_transaction_session_timeout = 0");
            await transaction.Execute("LOCK TABLE message IN SHARE UPDATE EXCLUSIVE MODE"); // PostgreSQL takes the same lock for a vacuum
            await using var secondDatabase = await OpenDatabase(); // this would time out if it had to wait for the lock
        });
    }

    [Fact]
    public async Task Transaction_is_retried_after_the_server_froze()
    {
        Assert.SkipWhen(_database.ConnectionString == null, "SQLite has no connection that could break.");
        await using var database = await OpenDatabase();
        var (attempts, longText) = (0, new string('x', 10_000_000));
        await database.Write(async transaction =>
        {
            Assert.Equal("15s", await transaction.QueryFirst<string>("SELECT current_setting('idle_in_transaction_session_timeout')"));
            if (++attempts > 1) return;
            await transaction.Execute("SET LOCAL idle_in_transaction_session_timeout = 1");
            while (true)
            {
                await Task.Delay(50, TestContext.Current.CancellationToken);
                // The text is so long that the connection breaks while it is being sent.
                await transaction.Execute("SELECT LENGTH(@text)", new { text = longText });
            }
        });
        Assert.Equal(2, attempts);
    }

    private Task<Database> OpenDatabase() => Database.Open(_database.ConnectionString ?? Path.Combine(_folder.FullName, "tables.db"));

    public void Dispose()
    {
        _database.Dispose();
        _folder.Delete(recursive: true);
    }
}
