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
