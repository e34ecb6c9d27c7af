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
        var player = await server.AddPlayer("Hunter");
        await server.GetProfile(player, newProfile: new(new()
        {
            ["pnk"] = "Hunter", ["uesa"] = "500", ["blaster3"] = "7",
            ["10101u0"] = "2", ["10101u1"] = "1", ["1010101wu0"] = "1",
        }));

        await UploadValues(("pnk", "Hunter"), ("uesa", "500"), ("10101u1", "1"), ("1010101wu0", "4"), ("unsi", "90"));

        // An older profile, with fewer upgrades but more coins
        await UploadValues(("pnk", "Hunter"), ("uesa", "500"), ("10101u1", "1"), ("1010101wu0", "3"), ("unsi", "5000"));
        Assert.Equal(Replies.WrongSender, await UploadValues(("uesa", "900")));

        var storedProfile = await server.GetProfile(player);
        Assert.Equal(("500", "7", "90"), (storedProfile["uesa"], storedProfile["blaster3"], storedProfile["unsi"]));
        Assert.Equal(("2", "1", "4"), (storedProfile["10101u0"], storedProfile["10101u1"], storedProfile["1010101wu0"]));

        Task<string> UploadValues(params (string Key, string Value)[] values)
        {
            var profile = JsonSerializer.Serialize(values.ToDictionary(static pair => pair.Key, static pair => pair.Value));
            return player.Ask(Endpoints.UploadProfile, ("cs", profile));
        }
    }

    [Fact]
    public async Task Largest_profile_from_another_server_is_accepted()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        var longText = new string('x', Endpoints.MaxProfileLength - 100);
        Assert.Equal("", await player.Ask(Endpoints.UploadProfile, ("cs", $$"""{"pnk":"Hunter","uesa":"500","rod":"{{longText}}"}""")));
        Assert.Equal("500", (await server.GetProfile(player))["uesa"]);
    }

    [Fact]
    public async Task Only_the_device_that_compared_last_can_change_the_balance()
    {
        await using var server = new TestServer();
        var desktop = await server.AddPlayer("Hunter") with { Device = "desk" };
        var laptop = desktop with { Device = "couch" };
        await server.GetProfile(desktop, newProfile: new(new() { ["pnk"] = "Hunter", ["unsi"] = "4000" }));
        await desktop.Ask(Endpoints.CompareProfile);
        Assert.Equal("", await desktop.Ask(Endpoints.SaveCoins, ("coins", "3000")));
        await laptop.Ask(Endpoints.CompareProfile);
        Assert.Equal("", await laptop.Ask(Endpoints.SaveCoins, ("coins", "1000")));
        Assert.Equal(Replies.ProfileOutdated, await desktop.Ask(Endpoints.SaveCoins, ("coins", "2900")));
        Assert.Equal(Replies.ProfileOutdated, await desktop.Ask(Endpoints.UploadProfile, ("cs", """{"pnk":"Hunter","unsi":"2900"}""")));
        Assert.Equal("1000", (await server.GetProfile(desktop))["unsi"]);
    }

    [Fact]
    public async Task Newer_profile_wins_when_both_have_the_same_progress()
    {
        await using var server = new TestServer();
        var desktop = new Device(await server.AddPlayer("Hunter"));
        Assert.Equal(("", ""), (await desktop.CompareProfiles(gold: 36), await desktop.Upload(gold: 36)));
        var laptop = new Device(await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn());
        Assert.Contains("\"36\"", await laptop.CompareProfiles(gold: 78_000)); // a new player's profile is always replaced
        await laptop.Upload(gold: 36, lastNewsDate: 7); // the player reads the news on this device and quits

        // Both devices had the newest profile when they went offline, and may have spent gold since.
        await desktop.SignInAgain();
        Assert.Equal("", await desktop.CompareProfiles(gold: 0));
        await laptop.SignInAgain();
        Assert.Equal("", await laptop.CompareProfiles(gold: 20));
        await laptop.Upload(gold: 20);

        await desktop.SignInAgain();
        // An upgrade that finished by itself doesn't count as progress.
        Assert.Contains("\"20\"", await desktop.CompareProfiles(gold: 36, upgradeLevels: 1));
        Assert.Equal("", await desktop.CompareProfiles(gold: 36, vehicleCount: 1)); // purchases are never lost
    }

    /// <summary>The device still has the newest profile, perhaps with more progress than the server's.</summary>
    [Fact]
    public async Task Device_that_misses_the_servers_reply_keeps_its_profile()
    {
        await using var server = new TestServer();
        var desktop = new Device(await server.AddPlayer("Hunter"));
        await desktop.CompareProfiles(gold: 36);
        await desktop.Upload(gold: 36);
        await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn(); // the player signs in on another device
        await desktop.SignInAgain();
        await desktop.CompareProfiles(gold: 136, isReplyReceived: false);
        await desktop.Upload(gold: 136); // refused, because the device hasn't received the server's reply
        Assert.Equal("", await desktop.CompareProfiles(gold: 236));
    }

    [Fact]
    public async Task Device_that_missed_the_newest_profile_cannot_replace_it()
    {
        await using var server = new TestServer();
        var desktop = new Device(await server.AddPlayer("Hunter"));
        await desktop.CompareProfiles(gold: 136);
        await desktop.Upload(gold: 136);
        var laptop = new Device(await new ServerPlayer(server.Port, "Hunter", "secret77").SignIn());
        await laptop.CompareProfiles(gold: 36, isReplyReceived: false);
        await laptop.Ask(Endpoints.SaveHelpPointers, ("heha", "3"));
        Assert.Contains("\"136\"", await laptop.CompareProfiles(gold: 36));
    }

    /// <summary>
    /// If the server doesn't know which device changed the profile last, gold counts as progress. Otherwise, players who lose their game's
    /// files could also lose gold that they have bought.
    /// </summary>
    [Fact]
    public async Task Profile_from_an_older_server_is_compared_by_progress_until_it_changes()
    {
        await using var server = new TestServer();
        var desktop = new Device(await server.AddPlayer("Hunter"));
        await server.GetProfile(desktop.Player, newProfile: new(new() { ["pnk"] = "Hunter", ["uesa"] = "500", ["goldunsi"] = "136" }));
        Assert.Equal("", await desktop.CompareProfiles(gold: 136));
        Assert.Contains("\"136\"", await desktop.CompareProfiles(gold: 36));
        await desktop.Upload(gold: 20);
        Assert.Equal("", await desktop.CompareProfiles(gold: 0));
    }

    [Fact]
    public async Task Former_name_still_finds_the_account_and_cannot_be_taken()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Hunter");
        Assert.Equal(Replies.Ok, await player.Ask(Endpoints.ChangeNick, ("nnick", "Falcon"), ("free", "1")));
        Assert.Equal($"INFO Falcon {player.Secret!.Text}", await player.Ask(Endpoints.LogIn, ("ver", "94")));
        Assert.Equal("Falcon", (await player.SignIn()).Nick);
        Assert.Equal(Replies.WrongPassword, await player.Ask(Endpoints.LogIn, ("ver", "94"), ("psw", "guess1")));
        Assert.Equal(Replies.False, await player.Ask(Endpoints.CreateAccount, ("ni", "hunter"), ("psw", "secret88")));
    }

    /// <summary>One of a player's devices. It sends the same requests to the server as the game.</summary>
    private sealed class Device(ServerPlayer player)
    {
        private readonly List<string> _knownChanges = [];

        public ServerPlayer Player { get; private set; } = player;

        public async Task SignInAgain() => Player = await (Player with { Password = Player.Secret!.Text }).SignIn();

        /// <returns>The server's profile if it replaces the one on the device, otherwise an empty string.</returns>
        public async Task<string> CompareProfiles(int gold, int vehicleCount = 0, int upgradeLevels = 0, bool isReplyReceived = true)
        {
            var newSession = Player with { Device = Guid.NewGuid().ToString("N") };
            var reply = await newSession.Ask(Endpoints.CompareProfile,
                ("uesa", "500"), ("goldunsi", $"{gold}"), ("prt", $"{vehicleCount}"), ("tupg", $"{upgradeLevels}"),
                ("has", string.Join(' ', _knownChanges)));
            if (!isReplyReceived) return "";
            Player = newSession;
            var serverProfile = reply == "" ? "" : Player.Cipher.Decrypt(reply)!;
            if (serverProfile != "")
            {
                _knownChanges.Clear();
                _knownChanges.Add(JsonSerializer.Deserialize<Dictionary<string, string>>(serverProfile)![ProfileKeys.ChangingDevices]);
            }
            _knownChanges.Add(Player.Device);
            return serverProfile;
        }

        public Task<string> Upload(int gold, int lastNewsDate = 0) =>
            Ask(Endpoints.UploadProfile, ("cs", $$"""{"pnk":"Hunter","uesa":"500","goldunsi":"{{gold}}","lnd":"{{lastNewsDate}}"}"""));

        public Task<string> Ask(Endpoint endpoint, params (string Name, string Value)[] values) => Player.Ask(endpoint, values);
    }
}
