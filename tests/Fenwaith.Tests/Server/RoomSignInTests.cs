using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests that a room server only lets players in who are signed in to their accounts.</summary>
[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class RoomSignInTests
{
    private const string SignedInEvent = "in", RefusedEvent = "failed SignInRefused", RemovedEvent = "lost SignInRefused";

    [Fact]
    [ExpectsErrors("was rejected")]
    public async Task Only_the_signed_in_device_can_enter_rooms_under_the_accounts_name()
    {
        await using var server = new TestServer();
        var firstDevice = await server.AddPlayer("Kestrel");
        Assert.Equal(SignedInEvent, await EnterRoom(server.Port, "Kestrel", firstDevice.Secret));
        var secondDevice = await firstDevice.SignIn();
        Assert.Equal(SignedInEvent, await EnterRoom(server.Port, "Kestrel", secondDevice.Secret));
        Assert.Equal(RefusedEvent, await EnterRoom(server.Port, "Merlin", secondDevice.Secret));
        foreach (var invalidSecret in new[] { firstDevice.Secret, DeviceSecret.Generate(), null })
            Assert.Equal(RefusedEvent, await EnterRoom(server.Port, "Kestrel", invalidSecret));

        static async Task<string> EnterRoom(int port, string nick, DeviceSecret? secret)
        {
            using var roomClient = new UdpRoomClient(port, nick, secret);
            return await roomClient.WaitForEvent();
        }
    }

    /// <summary>
    /// The room server learns of these changes from the database, because players may have made them through another server.
    /// </summary>
    [Fact]
    public async Task Player_is_removed_from_rooms_after_a_new_sign_in_a_new_password_or_a_ban()
    {
        await using var server = new TestServer();
        using var secondServer = server.StartSecondServer();
        var players = new List<ServerPlayer>();
        var roomClients = new List<UdpRoomClient>();
        foreach (var nick in new[] { "Kestrel", "Merlin", "Harrier", "Osprey" })
        {
            players.Add(await server.AddPlayer(nick));
            roomClients.Add(new(secondServer.Port, nick, players[^1].Secret));
            // Check each sign-in immediately, because the server soon removes clients that send nothing.
            Assert.Equal(SignedInEvent, await roomClients[^1].WaitForEvent());
        }

        var newDevice = await players[0].SignIn();
        Assert.Equal(Replies.Ok, await players[1].Ask(Endpoints.ChangePassword, ("npsw", "another77")));
        await server.Execute("UPDATE account SET banned = 1 WHERE nick = 'Harrier'");
        foreach (var roomClient in roomClients.Take(3)) Assert.Equal(RemovedEvent, await roomClient.WaitForEvent());

        // The other players stay connected, including the one who has signed in again.
        using var newRoomClient = new UdpRoomClient(secondServer.Port, newDevice.Nick, newDevice.Secret);
        Assert.Equal(SignedInEvent, await newRoomClient.WaitForEvent());
        Assert.Equal("", await newRoomClient.WaitForEvent(maxSeconds: 5));
        Assert.Equal("", await roomClients[3].WaitForEvent(maxSeconds: 1));
        foreach (var roomClient in roomClients) roomClient.Dispose();
    }

    /// <summary>
    /// Without this rule, anybody who knows the name of a war's room could take a player's place, or start the battle before the others
    /// arrive.
    /// </summary>
    [Fact]
    [ExpectsErrors("has no place in this war")]
    public async Task Clan_war_admits_only_chosen_players_on_their_own_side()
    {
        await using var server = new TestServer();
        var (ann, bob, eve) = (await server.AddPlayer("Ann"), await server.AddPlayer("Bob"), await server.AddPlayer("Eve"));
        await server.Execute("INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'A', 'A', 'A', 'A'), (2, 'B', 'B', 'B', 'B')");
        await server.Execute("UPDATE account SET clan_role = 2, clan_id = CASE nick WHEN 'Ann' THEN 1 ELSE 2 END");
        await ann.Ask(Endpoints.AddClanWar, ("invitedClanTag", "B"), ("era", "WW2"));
        foreach (var player in (ServerPlayer[])[ann, bob])
            await player.Ask(Endpoints.ChangeWarTeam, ("msgid", "AddUserToWar"), ("msg", player.Nick + Separator.Clan));
        var room = Records.Split(await ann.Ask(Endpoints.GetClanWar), Separator.Field)[3];

        using var earlyClient = await EnterRoom(ann, team: 1); // too early, because the war begins in half an hour
        await earlyClient.WaitUntil(static client => client.Room?[RoomKeys.CreatedAt].Double > client.SharedTime + 1000);
        using var admittedClient = await EnterRoom(bob, team: 2);
        using var strangerClient = await EnterRoom(eve, team: 2);
        Assert.Equal("lost TurnedOut", await strangerClient.WaitForEvent());
        await admittedClient.WaitUntil(static client => client.Room is { Players.Count: 2 }, earlyClient);
        using var wrongTeamClient = await EnterRoom(bob, team: 1);
        Assert.Equal("lost TurnedOut", await wrongTeamClient.WaitForEvent());

        async Task<UdpRoomClient> EnterRoom(ServerPlayer player, int team)
        {
            var roomClient = new UdpRoomClient(server.Port, $"1_1.%$%.{player.Nick}.%$%.10101.%$%.1010101.%$%.{team}.%$%.0", player.Secret);
            Assert.Equal(SignedInEvent, await roomClient.WaitForEvent());
            roomClient.Client.JoinOrCreateRoom(
                new() { Name = room, Properties = { [RoomKeys.StartingList] = "", [RoomKeys.IsWarKey] = 1 } });
            return roomClient;
        }
    }

    [Fact]
    public async Task Account_has_at_most_three_connections_and_the_newest_stay()
    {
        await using var server = new TestServer();
        var (greedyPlayer, honestPlayer) = (await server.AddPlayer("Greedy"), await server.AddPlayer("Honest"));
        using var observer = await EnterRoom(honestPlayer);
        var roomClients = new List<UdpRoomClient>();
        for (var i = 0; i < 10; i++) roomClients.Add(await EnterRoom(greedyPlayer));
        await observer.WaitUntil(static client => client.Room is { OtherPlayers.Count: 3 }, [.. roomClients]);
        foreach (var roomClient in roomClients.Take(7)) Assert.Equal("lost TurnedOut", await roomClient.WaitForEvent());
        Assert.All(roomClients.Skip(7), static roomClient => Assert.Equal(ClientState.Room, roomClient.Client.State));
        foreach (var roomClient in roomClients) roomClient.Dispose();

        async Task<UdpRoomClient> EnterRoom(ServerPlayer player)
        {
            var roomClient = new UdpRoomClient(server.Port, player.Nick, player.Secret);
            Assert.Equal(SignedInEvent, await roomClient.WaitForEvent());
            roomClient.Client.JoinOrCreateRoom(new() { Name = Protocol.LobbyRoom });
            await roomClient.WaitUntil(static client => client.State == ClientState.Room);
            return roomClient;
        }
    }

    [Fact]
    public async Task Recorded_traffic_reveals_no_names_and_cannot_be_replayed()
    {
        await using var server = new TestServer();
        var player = await server.AddPlayer("Kestrel");
        var otherPlayer = await server.AddPlayer("Merlin");
        using var observer = new UdpRoomClient(server.Port, otherPlayer.Nick, otherPlayer.Secret);
        Assert.Equal(SignedInEvent, await observer.WaitForEvent());
        observer.Client.JoinOrCreateRoom(new() { Name = "battle" });
        using var wiretap = new Wiretap(server.Port);
        using (var roomClient = new UdpRoomClient(wiretap.Port, player.Nick, player.Secret))
        {
            Assert.Equal(SignedInEvent, await roomClient.WaitForEvent());
            roomClient.Client.JoinOrCreateRoom(new() { Name = "battle" });
            await observer.WaitUntil(client => client.Room is { OtherPlayers.Count: 1 }, roomClient);
        }
        await observer.WaitUntil(static client => client.Room is { OtherPlayers.Count: 0 });

        var recordedDatagrams = wiretap.ClientDatagrams.ToArray();
        foreach (var secretText in new[] { player.Nick, player.Secret!.Text, player.Password, "battle" })
        {
            var bytes = Encoding.UTF8.GetBytes(secretText);
            Assert.DoesNotContain(recordedDatagrams.Concat(wiretap.ServerDatagrams), datagram => datagram.AsSpan().IndexOf(bytes) >= 0);
        }

        using var secondWiretap = new Wiretap(server.Port);
        for (var round = 0; round < 3; round++)
        {
            foreach (var datagram in recordedDatagrams)
            {
                wiretap.SendToServer(datagram);
                secondWiretap.SendToServer(datagram);
            }
            Assert.Equal("", await observer.WaitForEvent(maxSeconds: 0.5));
        }
        Assert.Empty(observer.Client.Room!.OtherPlayers);
        Assert.StartsWith("Clients: 1,", server.Status);
    }
}
