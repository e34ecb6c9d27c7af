using System.Text.Json;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class BackupTests
{
    [Fact]
    public async Task A_backup_replaces_all_but_what_none_carries_and_an_older_one_nothing()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await server.ProfileOf(player, put: new(new() { ["pnk"] = "Hunter", ["uesa"] = "500", ["blaster3"] = "7", ["10101u0"] = "2", ["10101u1"] = "1", ["1010101wu0"] = "1" }));

        await Upload(("pnk", "Hunter"), ("uesa", "500"), ("10101u1", "1"), ("1010101wu0", "4"), ("unsi", "90"));
        await Upload(("pnk", "Hunter"), ("uesa", "500"), ("10101u1", "1"), ("1010101wu0", "3"), ("unsi", "5000")); // bought less, has more
        Assert.Equal(Answers.NotThisNick, await Upload(("uesa", "900")));

        var stored = await server.ProfileOf(player);
        Assert.Equal(["500", "7", "2", "1", "4", "90"], new[] { "uesa", "blaster3", "10101u0", "10101u1", "1010101wu0", "unsi" }.Select(key => stored[key]));

        Task<string> Upload(params (string Key, string Value)[] values) =>
            player.Ask(Scripts.UploadUserData, ("cs", JsonSerializer.Serialize(values.ToDictionary(static one => one.Key, static one => one.Value))));
    }
}
