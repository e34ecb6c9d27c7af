using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that attacks the server or other clients must not affect the other players.</summary>
public sealed class HostileClientTests
{
    public static TheoryData<string> Attacks => [.. HostileClient.Attacks.Keys];

    [Theory]
    [MemberData(nameof(Attacks))]
    public void Hostile_client_does_not_disturb_the_others(string attackName)
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(3);
        var (ann, bob) = (clients[0], clients[1]);
        var vehicle = ann.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        using var hostileClient = new HostileClient(simulation.Network, RoomSimulation.Port, "battle");
        var oldLogLength = simulation.LogLines.Count;
        for (var attempt = 0; attempt < 300; attempt++)
        {
            hostileClient.UpdateAndAttack(simulation.Now, HostileClient.Attacks[attackName], attempt);
            simulation.Advance(1 / 60.0);
        }

        Assert.InRange(bob.Events.Count(static eventText => eventText.Contains("wants")), 0, 1);
        bob.TakeEvents();
        ann.Client.Write("hp", 90);
        vehicle.CallOthers("Say", "hello");
        var newVehicle = ann.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        simulation.Advance(0.2);
        Assert.EndsWith($"hp=90; hello; made {newVehicle.Id}", bob.TakeEvents());
        Assert.Equal([2, 0, 0],
            clients.Select(static client => client.Client.Objects.Count(static roomObject => roomObject.IsLocallyOwned)));
        Assert.InRange(simulation.LogLines.Count - oldLogLength, 0, 3);
        Assert.DoesNotContain(simulation.LogLines, static line => line.Contains("in the log"));

        // A player who joins after the attack still receives the whole state of the room.
        var lateClient = simulation.AddClient("Late");
        lateClient.Connect();
        simulation.Advance(0.5);
        lateClient.Client.JoinRoom("battle");
        simulation.Advance(0.5);
        Assert.Equal(90, lateClient.Client.Room!["hp"].Int);
        Assert.Contains(lateClient.Client.Objects, roomObject => roomObject.Id == newVehicle.Id);
    }

    /// <summary>If the first player could limit a clan war to one player, the other clan couldn't join and would lose the war.</summary>
    [Fact]
    public void Hostile_first_player_cannot_keep_the_other_clan_out_of_its_war()
    {
        using var simulation = new RoomSimulation();
        var roomSettings = new RoomSettings { Name = Protocol.WarRoomPrefix + "1", IsOpen = false, MaxPlayers = 1 };
        simulation.ConnectToRoom(1, roomSettings);
        var enemyClient = simulation.AddClient("Enemy");
        enemyClient.Connect();
        simulation.Advance(0.5);
        enemyClient.Client.JoinOrCreateRoom(
            roomSettings with { MaxPlayers = 12, Properties = new() { ["sl"] = "", [RoomKeys.IsWarKey] = 1 } });
        simulation.Advance(0.5);
        Assert.Equal((2, 1), (enemyClient.Client.Room!.Players.Count, enemyClient.Client.Room[RoomKeys.IsWarKey].Int));
    }

    [Fact]
    public void Search_finds_no_closed_or_started_battle()
    {
        using var simulation = new RoomSimulation();
        var battleSettings = new RoomSettings
        {
            Name = "battle",
            MaxPlayers = 12,
            LobbyKeys = ["ic", "sl"],
            Properties = { ["ic"] = 1, ["sl"] = "" },
        };
        simulation.ConnectToRoom(1, new() { Name = "no battle", LobbyKeys = ["sl"] })[0].Client.Write("sl", "");
        simulation.ConnectToRoom(1, battleSettings with { Name = "war", Properties = new() { ["sl"] = "", [RoomKeys.IsWarKey] = 1 } });
        simulation.ConnectToRoom(1, battleSettings with { Name = "for two", Properties = new() { ["sl"] = "" }, MaxPlayers = 2 });
        var member = simulation.ConnectToRoom(1, battleSettings)[0];
        // The server adds a map if the room's creator hasn't chosen one.
        Assert.Equal(ValueKind.Int, member.Client.Room![RoomKeys.Map].Kind);
        Assert.Equal("random NoMatch", SearchRandomRoom());
        member.Client.Write("ic", 0);
        Assert.EndsWith("joined", SearchRandomRoom());

        ReserveRoomAndLeave("Leader");
        Assert.Equal("random NoMatch", SearchRandomRoom()); // a platoon's leader has reserved the free places, and may return with a friend
        simulation.Advance(2);
        Assert.EndsWith("joined", SearchRandomRoom());

        ReserveRoomAndLeave("Other");
        Assert.EndsWith("joined", SearchRandomRoom()); // places can be reserved only once, so nobody can keep other players out forever
        simulation.Advance(50); // after this time, a battle may begin before its room is full
        member.Client.Write(new() { ["sl"] = "Player1", ["gmres"] = RoomKeys.Undecided, ["aim"] = 0, ["flagA"] = 0, ["flagB"] = 0 });
        Assert.Equal("random NoMatch", SearchRandomRoom());
        member.Client.Write(new() { ["ic"] = 0, ["sl"] = "" }); // tries to make the battle look as if it hadn't started
        Assert.Equal("random NoMatch", SearchRandomRoom());

        void ReserveRoomAndLeave(string name)
        {
            var client = simulation.AddClient(name);
            client.Connect();
            simulation.Advance(0.5);
            client.Client.JoinRoom("battle");
            simulation.Advance(0.5);
            client.Client.Write("ic", 1);
            client.Client.LeaveRoom();
        }

        string SearchRandomRoom()
        {
            simulation.Advance(0.5);
            var searchingClient = simulation.AddClient("Stranger");
            searchingClient.Connect();
            simulation.Advance(0.5);
            searchingClient.TakeEvents();
            searchingClient.Client.JoinRandomRoom();
            simulation.Advance(0.5);
            var reply = searchingClient.TakeEvents();
            searchingClient.Client.Disconnect();
            return reply;
        }
    }

    [Fact]
    public void Every_room_has_a_player_limit()
    {
        using var simulation = new RoomSimulation();
        var members = simulation.ConnectToRoom(Protocol.MaxRoomPlayers, new() { Name = "crowd" });
        Assert.Equal(Protocol.MaxRoomPlayers, members[0].Client.Room!.MaxPlayers);

        var lastClient = simulation.AddClient("Last");
        lastClient.Connect();
        simulation.Advance(0.5);
        lastClient.TakeEvents();
        lastClient.Client.JoinRoom("crowd");
        simulation.Advance(0.5);
        Assert.Equal("join Full", lastClient.TakeEvents());
    }
}
