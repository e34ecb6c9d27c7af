using System.Text;
using System.Threading.Tasks;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Tests that a room server only lets players in who are signed in to their accounts.</summary>
[Trait("Category", "Server")]
[Trait("Category", "Slow")]
public sealed class RoomSignInTests
{
    private const string In = "in", Refused = "failed SignInRefused", Removed = "lost SignInRefused";

    [Fact]
    [ExpectsErrors("was rejected")]
    public async Task Only_the_signed_in_device_can_enter_rooms_under_the_accounts_name()
    {
        await using var server = new TestServer();
        var first = await server.Join("Kestrel");
        Assert.Equal(In, await Enter(server.Port, "Kestrel", first.Secret));
        var second = await first.SignIn();
        Assert.Equal(In, await Enter(server.Port, "Kestrel", second.Secret));
        Assert.Equal(Refused, await Enter(server.Port, "Merlin", second.Secret));
        foreach (var other in new[] { first.Secret, DeviceSecret.Draw(), null })
            Assert.Equal(Refused, await Enter(server.Port, "Kestrel", other));

        static async Task<string> Enter(int port, string nick, DeviceSecret? secret)
        {
            using var visitor = new UdpRoomClient(port, nick, secret);
            return await visitor.NextEvent();
        }
    }

    /// <summary>
    /// The room server learns of these changes from the database, because players may have made them through another server.
    /// </summary>
    [Fact]
    public async Task Player_is_removed_from_rooms_after_a_new_sign_in_a_new_password_or_a_ban()
    {
        await using var server = new TestServer();
        using var neighbour = server.StartSecondServer();
        var players = new List<ServerPlayer>();
        var visitors = new List<UdpRoomClient>();
        foreach (var nick in new[] { "Kestrel", "Merlin", "Harrier", "Osprey" })
        {
            players.Add(await server.Join(nick));
            visitors.Add(new(neighbour.Port, nick, players[^1].Secret));
            // Read it now, because the server soon removes silent clients.
            Assert.Equal(In, await visitors[^1].NextEvent());
        }

        var elsewhere = await players[0].SignIn();
        Assert.Equal(Answers.Ok, await players[1].Ask(Scripts.ChangePassword, ("npsw", "another77")));
        await server.Do("UPDATE account SET banned = 1 WHERE nick = 'Harrier'");
        foreach (var visitor in visitors.Take(3)) Assert.Equal(Removed, await visitor.NextEvent());

        // The other players stay connected, including the one who has signed in again.
        using var again = new UdpRoomClient(neighbour.Port, elsewhere.Nick, elsewhere.Secret);
        Assert.Equal(In, await again.NextEvent());
        Assert.Equal("", await again.NextEvent(atMost: 5));
        Assert.Equal("", await visitors[3].NextEvent(atMost: 1));
        foreach (var visitor in visitors) visitor.Dispose();
    }

    /// <summary>
    /// Otherwise, anybody who knows the room's name could take a player's place, or start the battle before the others arrive.
    /// </summary>
    [Fact]
    [ExpectsErrors("has no place in this war")]
    public async Task Clan_war_admits_only_chosen_players_on_their_own_side()
    {
        await using var server = new TestServer();
        var (ann, bob, eve) = (await server.Join("Ann"), await server.Join("Bob"), await server.Join("Eve"));
        await server.Do("INSERT INTO clan (id, name, name_key, tag, tag_key) VALUES (1, 'A', 'A', 'A', 'A'), (2, 'B', 'B', 'B', 'B')");
        await server.Do("UPDATE account SET clan_role = 2, clan_id = CASE nick WHEN 'Ann' THEN 1 ELSE 2 END");
        await ann.Ask(Scripts.AddClanWar, ("invitedClanTag", "B"), ("era", "WW2"));
        foreach (var player in (ServerPlayer[])[ann, bob])
            await player.Ask(Scripts.SaveRpc, ("msgid", "AddUserToWar"), ("msg", player.Nick + Separator.Clan));
        var room = Records.Split(await ann.Ask(Scripts.GetClanWar), Separator.Field)[3];

        using var early = await Enter(ann, side: 1); // too early, because the war begins in half an hour
        await early.Until(static client => client.Room?[RoomKeys.MadeAt].Double > client.Time + 1000);
        using var fighter = await Enter(bob, side: 2);
        using var stranger = await Enter(eve, side: 2);
        Assert.Equal("lost TurnedOut", await stranger.NextEvent());
        await fighter.Until(static client => client.Room is { Players.Count: 2 }, early);
        using var traitor = await Enter(bob, side: 1);
        Assert.Equal("lost TurnedOut", await traitor.NextEvent());

        async Task<UdpRoomClient> Enter(ServerPlayer player, int side)
        {
            var visitor = new UdpRoomClient(server.Port, $"1_1.%$%.{player.Nick}.%$%.10101.%$%.1010101.%$%.{side}.%$%.0", player.Secret);
            Assert.Equal(In, await visitor.NextEvent());
            visitor.Client.JoinOrCreate(new() { Name = room, Properties = { [RoomKeys.StartingList] = "", [RoomKeys.IsWar] = 1 } });
            return visitor;
        }
    }

    [Fact]
    public async Task Account_has_at_most_three_connections_and_the_newest_stay()
    {
        await using var server = new TestServer();
        var (greedy, honest) = (await server.Join("Greedy"), await server.Join("Honest"));
        using var witness = await Enter(honest);
        var visitors = new List<UdpRoomClient>();
        for (var i = 0; i < 10; i++) visitors.Add(await Enter(greedy));
        await witness.Until(static client => client.Room is { Others.Count: 3 }, [.. visitors]);
        foreach (var visitor in visitors.Take(7)) Assert.Equal("lost TurnedOut", await visitor.NextEvent());
        Assert.All(visitors.Skip(7), static visitor => Assert.Equal(ClientState.Room, visitor.Client.State));
        foreach (var visitor in visitors) visitor.Dispose();

        async Task<UdpRoomClient> Enter(ServerPlayer player)
        {
            var visitor = new UdpRoomClient(server.Port, player.Nick, player.Secret);
            Assert.Equal(In, await visitor.NextEvent());
            visitor.Client.JoinOrCreate(new() { Name = Wire.LobbyRoom });
            await visitor.Until(static client => client.State == ClientState.Room);
            return visitor;
        }
    }

    [Fact]
    public async Task Recorded_traffic_reveals_no_names_and_cannot_be_replayed()
    {
        await using var server = new TestServer();
        var player = await server.Join("Kestrel");
        var other = await server.Join("Merlin");
        using var witness = new UdpRoomClient(server.Port, other.Nick, other.Secret);
        Assert.Equal(In, await witness.NextEvent());
        witness.Client.JoinOrCreate(new() { Name = "battle" });
        using var line = new Wiretap(server.Port);
        using (var visitor = new UdpRoomClient(line.Port, player.Nick, player.Secret))
        {
            Assert.Equal(In, await visitor.NextEvent());
            visitor.Client.JoinOrCreate(new() { Name = "battle" });
            await witness.Until(client => client.Room is { Others.Count: 1 }, visitor);
        }
        await witness.Until(static client => client.Room is { Others.Count: 0 });

        var recording = line.FromClient.ToArray();
        foreach (var text in new[] { player.Nick, player.Secret!.Text, player.Password, "battle" })
        {
            var bytes = Encoding.UTF8.GetBytes(text);
            Assert.DoesNotContain(recording.Concat(line.FromServer), datagram => datagram.AsSpan().IndexOf(bytes) >= 0);
        }

        using var elsewhere = new Wiretap(server.Port);
        for (var round = 0; round < 3; round++)
        {
            foreach (var datagram in recording)
            {
                line.SendToServer(datagram);
                elsewhere.SendToServer(datagram);
            }
            Assert.Equal("", await witness.NextEvent(atMost: 0.5));
        }
        Assert.Empty(witness.Client.Room!.Others);
        Assert.StartsWith("Clients: 1,", server.Status);
    }
}
