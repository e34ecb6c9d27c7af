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

    [Fact]
    public async Task Of_two_devices_only_the_one_that_compared_last_changes_the_balance()
    {
        await using var server = new TestServer();
        var desk = await server.Join("Hunter") with { Device = "desk" };
        var couch = desk with { Device = "couch" };
        await server.ProfileOf(desk, put: new(new() { ["pnk"] = "Hunter", ["unsi"] = "4000" }));
        await desk.Ask(Scripts.IsBetterBackup);
        Assert.Equal("", await desk.Ask(Scripts.SaveCoins, ("coins", "3000")));
        await couch.Ask(Scripts.IsBetterBackup);
        Assert.Equal("", await couch.Ask(Scripts.SaveCoins, ("coins", "1000")));
        Assert.Equal(Answers.CompareFirst, await desk.Ask(Scripts.SaveCoins, ("coins", "2900")));
        Assert.Equal(Answers.CompareFirst, await desk.Ask(Scripts.UploadUserData, ("cs", """{"pnk":"Hunter","unsi":"2900"}""")));
        Assert.Equal("1000", (await server.ProfileOf(desk))["unsi"]);
    }

    [Fact]
    public async Task Of_two_profiles_that_have_come_equally_far_the_newer_one_counts()
    {
        await using var server = new TestServer();
        var desk = await server.Join("Hunter");
        Assert.Equal(("", ""), (await Compare(desk, golds: 36), await Upload(desk, golds: 36)));
        var couch = await desk.SignIn();
        Assert.Contains("\"36\"", await Compare(couch, golds: 78_000)); // a new player's game, whatever is in its purse
        await Upload(couch, golds: 36, news: 7); // he reads the news there, and quits

        // Each has the newest profile, and may have spent gold without a line.
        desk = await ComeBack(desk);
        Assert.Equal("", await Compare(desk, golds: 0));
        couch = await ComeBack(couch);
        Assert.Equal("", await Compare(couch, golds: 20));
        await Upload(couch, golds: 20);

        desk = await ComeBack(desk);
        Assert.Contains("\"20\"", await Compare(desk, golds: 36));
        Assert.Equal("", await Compare(desk, golds: 36, vehicles: 1)); // nobody loses what he has bought

        static Task<ServerPlayer> ComeBack(ServerPlayer machine) => (machine with { Password = machine.Secret!.Text }).SignIn();
        static Task<string> Upload(ServerPlayer machine, int golds, int news = 0) =>
            machine.Ask(Scripts.UploadUserData, ("cs", $$"""{"pnk":"Hunter","uesa":"500","goldunsi":"{{golds}}","lnd":"{{news}}"}"""));
        static async Task<string> Compare(ServerPlayer machine, int golds, int vehicles = 0)
        {
            var reply = await machine.Ask(Scripts.IsBetterBackup, ("uesa", "500"), ("goldunsi", $"{golds}"), ("prt", $"{vehicles}"));
            return reply == "" ? "" : machine.Cipher.Decipher(reply)!;
        }
    }

    [Fact]
    public async Task A_profile_of_an_older_server_belongs_to_the_machine_that_played()
    {
        await using var server = new TestServer();
        var desk = await server.Join("Hunter");
        await server.ProfileOf(desk, put: new(new() { ["pnk"] = "Hunter" }));
        await server.Open(static async transaction =>
        {
            await transaction.Do("ALTER TABLE account DROP COLUMN in_step");
            return await transaction.Do("DELETE FROM schema_change WHERE number >= (SELECT MAX(number) - 1 FROM schema_change)");
        });
        server.Restart();
        Assert.Equal("", await desk.Ask(Scripts.IsBetterBackup));
        Assert.NotEqual("", await (await desk.SignIn()).Ask(Scripts.IsBetterBackup));
    }

    [Fact]
    public async Task A_machine_with_the_former_name_finds_the_account_and_nobody_else_gets_that_name()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        Assert.Equal(Answers.Ok, await player.Ask(Scripts.ChangeNick, ("nnick", "Falcon"), ("free", "1")));
        Assert.Equal($"INFO Falcon {player.Secret!.Text}", await player.Ask(Scripts.LogIn, ("ver", "94")));
        Assert.Equal("Falcon", (await player.SignIn()).Nick);
        Assert.Equal(Answers.WrongPassword, await player.Ask(Scripts.LogIn, ("ver", "94"), ("psw", "guess1")));
        Assert.Equal(Answers.False, await player.Ask(Scripts.CreateAccount, ("ni", "hunter"), ("psw", "secret88")));
    }
}
