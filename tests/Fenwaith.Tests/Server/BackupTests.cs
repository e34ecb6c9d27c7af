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
        await server.ProfileOf(player, put: new(new()
        {
            ["pnk"] = "Hunter", ["uesa"] = "500", ["blaster3"] = "7",
            ["10101u0"] = "2", ["10101u1"] = "1", ["1010101wu0"] = "1",
        }));

        await Upload(("pnk", "Hunter"), ("uesa", "500"), ("10101u1", "1"), ("1010101wu0", "4"), ("unsi", "90"));
        await Upload(("pnk", "Hunter"), ("uesa", "500"), ("10101u1", "1"), ("1010101wu0", "3"), ("unsi", "5000")); // bought less, has more
        Assert.Equal(Answers.NotThisNick, await Upload(("uesa", "900")));

        var stored = await server.ProfileOf(player);
        Assert.Equal(("500", "7", "90"), (stored["uesa"], stored["blaster3"], stored["unsi"]));
        Assert.Equal(("2", "1", "4"), (stored["10101u0"], stored["10101u1"], stored["1010101wu0"]));

        Task<string> Upload(params (string Key, string Value)[] values)
        {
            var profile = JsonSerializer.Serialize(values.ToDictionary(static one => one.Key, static one => one.Value));
            return player.Ask(Scripts.UploadUserData, ("cs", profile));
        }
    }

    [Fact]
    public async Task Whatever_profile_a_game_may_bring_from_another_server_is_kept_here()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        var orders = new string('x', ProfileKeys.LongestProfile - 100);
        Assert.Equal("", await player.Ask(Scripts.UploadUserData, ("cs", $$"""{"pnk":"Hunter","uesa":"500","rod":"{{orders}}"}""")));
        Assert.Equal("500", (await server.ProfileOf(player))["uesa"]);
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
        var desk = new Machine(await server.Join("Hunter"));
        Assert.Equal(("", ""), (await desk.Compare(golds: 36), await desk.Upload(golds: 36)));
        var couch = new Machine(await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn());
        Assert.Contains("\"36\"", await couch.Compare(golds: 78_000)); // a new player's game, whatever is in its purse
        await couch.Upload(golds: 36, news: 7); // he reads the news there, and quits

        // Each has the newest profile, and may have spent gold without a line.
        await desk.ComeBack();
        Assert.Equal("", await desk.Compare(golds: 0));
        await couch.ComeBack();
        Assert.Equal("", await couch.Compare(golds: 20));
        await couch.Upload(golds: 20);

        await desk.ComeBack();
        Assert.Contains("\"20\"", await desk.Compare(golds: 36, levels: 1)); // an upgrade has ended there by itself
        Assert.Equal("", await desk.Compare(golds: 36, vehicles: 1)); // nobody loses what he has bought
    }

    /// <summary>It has the newest profile all the same, and may have more than the server knows.</summary>
    [Fact]
    public async Task Whoever_misses_an_answer_keeps_what_he_has()
    {
        await using var server = new TestServer();
        var desk = new Machine(await server.Join("Hunter"));
        await desk.Compare(golds: 36);
        await desk.Upload(golds: 36);
        await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn(); // he never hears of it
        await desk.ComeBack();
        await desk.Compare(golds: 136, isHeard: false);
        await desk.Upload(golds: 136); // he doesn't hear either that it came too early
        Assert.Equal("", await desk.Compare(golds: 236));
    }

    [Fact]
    public async Task A_machine_that_has_not_heard_the_newest_profile_does_not_replace_it()
    {
        await using var server = new TestServer();
        var desk = new Machine(await server.Join("Hunter"));
        await desk.Compare(golds: 136);
        await desk.Upload(golds: 136);
        var couch = new Machine(await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn());
        await couch.Compare(golds: 36, isHeard: false);
        await couch.Ask(Scripts.SaveTapPointer, ("heha", "3"));
        Assert.Contains("\"136\"", await couch.Compare(golds: 36));
    }

    /// <summary>
    /// Nobody knows who has changed it last, so gold counts too: it brings back whoever has bought some and lost his file.
    /// </summary>
    [Fact]
    public async Task The_profile_of_an_older_server_goes_by_how_far_it_has_come_until_it_changes()
    {
        await using var server = new TestServer();
        var desk = new Machine(await server.Join("Hunter"));
        await server.ProfileOf(desk.Player, put: new(new() { ["pnk"] = "Hunter", ["uesa"] = "500", ["goldunsi"] = "136" }));
        Assert.Equal("", await desk.Compare(golds: 136));
        Assert.Contains("\"136\"", await desk.Compare(golds: 36));
        await desk.Upload(golds: 20);
        Assert.Equal("", await desk.Compare(golds: 0));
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

    /// <summary>A player's game at one machine, as far as the server hears of it.</summary>
    private sealed class Machine(ServerPlayer player)
    {
        private readonly List<string> _has = [];

        public ServerPlayer Player { get; private set; } = player;

        public async Task ComeBack() => Player = await (Player with { Password = Player.Secret!.Text }).SignIn();

        /// <returns>The server's profile, when that is the one that counts.</returns>
        public async Task<string> Compare(int golds, int vehicles = 0, int levels = 0, bool isHeard = true)
        {
            var asked = Player with { Device = Guid.NewGuid().ToString("N") };
            var reply = await asked.Ask(Scripts.IsBetterBackup,
                ("uesa", "500"), ("goldunsi", $"{golds}"), ("prt", $"{vehicles}"), ("tupg", $"{levels}"),
                ("has", string.Join(' ', _has)));
            if (!isHeard) return "";
            Player = asked;
            var copy = reply == "" ? "" : Player.Cipher.Decipher(reply)!;
            if (copy != "")
            {
                _has.Clear();
                _has.Add(JsonSerializer.Deserialize<Dictionary<string, string>>(copy)![ProfileKeys.ChangesOf]);
            }
            _has.Add(Player.Device);
            return copy;
        }

        public Task<string> Upload(int golds, int news = 0) =>
            Ask(Scripts.UploadUserData, ("cs", $$"""{"pnk":"Hunter","uesa":"500","goldunsi":"{{golds}}","lnd":"{{news}}"}"""));

        public Task<string> Ask(Script script, params (string Name, string Value)[] own) => Player.Ask(script, own);
    }
}
