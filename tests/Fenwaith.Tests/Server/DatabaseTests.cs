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
    public async Task Of_writes_that_come_together_one_that_fails_undoes_itself_alone()
    {
        await using var database = await Open();
        var writes = Enumerable.Range(0, 50).Select(number => Record.ExceptionAsync(() => database.Write(async transaction =>
        {
            await transaction.Do("INSERT INTO setting (scope, name, value) VALUES ('test', @name, '')", new { name = $"{number:00}" });
            if (number % 10 == 7) throw new InvalidOperationException();
        })).AsTask());
        Assert.Equal(5, (await Task.WhenAll(writes)).Count(static error => error is InvalidOperationException));
        var left = await database.Read(static transaction => transaction.Rows<string>("SELECT name FROM setting ORDER BY name"));
        Assert.Equal(Enumerable.Range(0, 50).Where(static number => number % 10 != 7).Select(static number => $"{number:00}"), left);
    }

    [Fact]
    public async Task A_statement_gets_its_values_by_their_names_whoever_asks()
    {
        const string statement = "SELECT @b || @bc || @a";
        await using var database = await Open();
        var answers = await database.Read(static async transaction => new[]
        {
            await transaction.Row<string>(statement, new { a = "1", b = "2", bc = "3" }),
            await transaction.Row<string>(statement, new { bc = "3", more = 5, b = "2", a = "1" }),
            await transaction.Row<string>(statement, new { a = (string?)null, b = "2", bc = "3" }),
        });
        Assert.Equal(["231", "231", null], answers);
    }

    [Fact]
    public async Task A_server_starts_while_another_one_keeps_the_messages_busy()
    {
        Assert.SkipWhen(_database.Place == null, "A file has one server.");
        await using var database = await Open();
        await database.Write(async transaction =>
        {
            await transaction.Do("SET LOCAL idle_in_transaction_session_timeout = 0");
            await transaction.Do("LOCK TABLE message IN SHARE UPDATE EXCLUSIVE MODE"); // as a vacuum does
            await using var another = await Open(); // would give up waiting after half a minute
        });
    }

    [Fact]
    public async Task A_change_begins_again_when_the_server_stood_still()
    {
        Assert.SkipWhen(_database.Place == null, "A file needs no line.");
        await using var database = await Open();
        var (tries, text) = (0, new string('x', 10_000_000));
        await database.Write(async transaction =>
        {
            Assert.Equal("15s", await transaction.Row<string>("SELECT current_setting('idle_in_transaction_session_timeout')"));
            if (++tries > 1) return;
            await transaction.Do("SET LOCAL idle_in_transaction_session_timeout = 1");
            while (true)
            {
                await Task.Delay(50, TestContext.Current.CancellationToken);
                await transaction.Do("SELECT LENGTH(@text)", new { text }); // too long to be sent before the line breaks
            }
        });
        Assert.Equal(2, tries);
    }

    private Task<Database> Open() => Database.Open(_database.Place ?? Path.Combine(_folder.FullName, "tables.db"));

    public void Dispose()
    {
        _database.Dispose();
        _folder.Delete(recursive: true);
    }
}
