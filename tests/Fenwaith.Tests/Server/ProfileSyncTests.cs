using System.Text.Json;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

[Trait("Category", "Server")]
public sealed class ProfileSyncTests
{
    [Fact]
    public async Task Upload_keeps_fields_it_omits_and_an_older_profile_changes_nothing()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        await server.ProfileOf(player, put: new(new()
        {
            ["pnk"] = "Hunter", ["uesa"] = "500", ["blaster3"] = "7",
            ["10101u0"] = "2", ["10101u1"] = "1", ["1010101wu0"] = "1",
        }));

        await Upload(("pnk", "Hunter"), ("uesa", "500"), ("10101u1", "1"), ("1010101wu0", "4"), ("unsi", "90"));

        // An older profile, with fewer upgrades but more coins
        await Upload(("pnk", "Hunter"), ("uesa", "500"), ("10101u1", "1"), ("1010101wu0", "3"), ("unsi", "5000"));
        Assert.Equal(Answers.WrongSender, await Upload(("uesa", "900")));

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
    public async Task Largest_profile_from_another_server_is_accepted()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        var orders = new string('x', ProfileKeys.LongestProfile - 100);
        Assert.Equal("", await player.Ask(Scripts.UploadUserData, ("cs", $$"""{"pnk":"Hunter","uesa":"500","rod":"{{orders}}"}""")));
        Assert.Equal("500", (await server.ProfileOf(player))["uesa"]);
    }

    [Fact]
    public async Task Only_the_device_that_compared_last_can_change_the_balance()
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
    public async Task Newer_profile_wins_when_both_have_the_same_progress()
    {
        await using var server = new TestServer();
        var desk = new Device(await server.Join("Hunter"));
        Assert.Equal(("", ""), (await desk.Compare(golds: 36), await desk.Upload(golds: 36)));
        var couch = new Device(await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn());
        Assert.Contains("\"36\"", await couch.Compare(golds: 78_000)); // a new player's profile is always replaced, whatever its balance
        await couch.Upload(golds: 36, news: 7); // the player reads the news on this device and quits

        // Both devices had the newest profile when they went offline, and may have spent gold since.
        await desk.SignInAgain();
        Assert.Equal("", await desk.Compare(golds: 0));
        await couch.SignInAgain();
        Assert.Equal("", await couch.Compare(golds: 20));
        await couch.Upload(golds: 20);

        await desk.SignInAgain();
        // An upgrade that finished by itself doesn't count as progress.
        Assert.Contains("\"20\"", await desk.Compare(golds: 36, levels: 1));
        Assert.Equal("", await desk.Compare(golds: 36, vehicles: 1)); // purchases are never lost
    }

    /// <summary>The device still has the newest profile, perhaps with more progress than the server's.</summary>
    [Fact]
    public async Task Device_that_misses_the_servers_reply_keeps_its_profile()
    {
        await using var server = new TestServer();
        var desk = new Device(await server.Join("Hunter"));
        await desk.Compare(golds: 36);
        await desk.Upload(golds: 36);
        await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn(); // on another device, unnoticed by the first one
        await desk.SignInAgain();
        await desk.Compare(golds: 136, isHeard: false);
        await desk.Upload(golds: 136); // the server refuses this early upload, and its reply is lost too
        Assert.Equal("", await desk.Compare(golds: 236));
    }

    [Fact]
    public async Task Device_that_missed_the_newest_profile_cannot_replace_it()
    {
        await using var server = new TestServer();
        var desk = new Device(await server.Join("Hunter"));
        await desk.Compare(golds: 136);
        await desk.Upload(golds: 136);
        var couch = new Device(await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn());
        await couch.Compare(golds: 36, isHeard: false);
        await couch.Ask(Scripts.SaveTapPointer, ("heha", "3"));
        Assert.Contains("\"136\"", await couch.Compare(golds: 36));
    }

    /// <summary>
    /// The server doesn't know which device changed the profile last, so gold counts as progress too. Players who have bought gold and then
    /// lost their game's files get their profile back that way.
    /// </summary>
    [Fact]
    public async Task Profile_from_an_older_server_is_compared_by_progress_until_it_changes()
    {
        await using var server = new TestServer();
        var desk = new Device(await server.Join("Hunter"));
        await server.ProfileOf(desk.Player, put: new(new() { ["pnk"] = "Hunter", ["uesa"] = "500", ["goldunsi"] = "136" }));
        Assert.Equal("", await desk.Compare(golds: 136));
        Assert.Contains("\"136\"", await desk.Compare(golds: 36));
        await desk.Upload(golds: 20);
        Assert.Equal("", await desk.Compare(golds: 0));
    }

    [Fact]
    public async Task Former_name_still_finds_the_account_and_cannot_be_taken()
    {
        await using var server = new TestServer();
        var player = await server.Join("Hunter");
        Assert.Equal(Answers.Ok, await player.Ask(Scripts.ChangeNick, ("nnick", "Falcon"), ("free", "1")));
        Assert.Equal($"INFO Falcon {player.Secret!.Text}", await player.Ask(Scripts.LogIn, ("ver", "94")));
        Assert.Equal("Falcon", (await player.SignIn()).Nick);
        Assert.Equal(Answers.WrongPassword, await player.Ask(Scripts.LogIn, ("ver", "94"), ("psw", "guess1")));
        Assert.Equal(Answers.False, await player.Ask(Scripts.CreateAccount, ("ni", "hunter"), ("psw", "secret88")));
    }

    /// <summary>One of a player's devices. It sends the same requests to the server as the game.</summary>
    private sealed class Device(ServerPlayer player)
    {
        private readonly List<string> _knownProfile = [];

        public ServerPlayer Player { get; private set; } = player;

        public async Task SignInAgain() => Player = await (Player with { Password = Player.Secret!.Text }).SignIn();

        /// <returns>The server's profile if it replaces the one on the device, otherwise an empty text.</returns>
        public async Task<string> Compare(int golds, int vehicles = 0, int levels = 0, bool isHeard = true)
        {
            var asked = Player with { Device = Guid.NewGuid().ToString("N") };
            var reply = await asked.Ask(Scripts.IsBetterBackup,
                ("uesa", "500"), ("goldunsi", $"{golds}"), ("prt", $"{vehicles}"), ("tupg", $"{levels}"),
                ("has", string.Join(' ', _knownProfile)));
            if (!isHeard) return "";
            Player = asked;
            var copy = reply == "" ? "" : Player.Cipher.Decrypt(reply)!;
            if (copy != "")
            {
                _knownProfile.Clear();
                _knownProfile.Add(JsonSerializer.Deserialize<Dictionary<string, string>>(copy)![ProfileKeys.ChangesOf]);
            }
            _knownProfile.Add(Player.Device);
            return copy;
        }

        public Task<string> Upload(int golds, int news = 0) =>
            Ask(Scripts.UploadUserData, ("cs", $$"""{"pnk":"Hunter","uesa":"500","goldunsi":"{{golds}}","lnd":"{{news}}"}"""));

        public Task<string> Ask(Script script, params (string Name, string Value)[] own) => Player.Ask(script, own);
    }
}
