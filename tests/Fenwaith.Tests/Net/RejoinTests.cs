using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RejoinTests
{
    [Theory]
    [InlineData(1)] // the server hasn't noticed yet that the old connection is lost
    [InlineData(15)]
    public void Reconnected_player_gets_their_place_and_objects_back(double offlineSeconds)
    {
        using var simulation = RoomSimulation.CreateWithPoorNetwork(seed: 7);
        var clients = simulation.ConnectToRoom(12);
        clients[0].Client.Instantiate("UNITS/First", default, Quaternion.Identity);
        simulation.Advance(3);
        var vehicle = clients[1].Client.Instantiate("UNITS/Tank", new(1, 2, 3), Quaternion.Identity, "record")!;
        clients[1].Client.Instantiate("UNITS/Bot", default, Quaternion.Identity);
        clients[1].Client.Write("gmres", 4);
        simulation.Advance(3);
        foreach (var client in clients) client.TakeEvents();

        clients[1].CutConnection();
        clients[1].IsFrozen = true;
        simulation.Advance(offlineSeconds);
        clients[1].IsFrozen = false;
        clients[1].Client.TimeoutSeconds = 0.5;
        simulation.AdvanceUntil(() => clients[1].Client.State == ClientState.Disconnected);
        Assert.Equal(("lost ClientTimeOut; disconnected", true), (clients[1].TakeEvents(), vehicle.IsLocallyOwned));

        clients[1].Client.ForgetObjects();
        clients[1].Connect();
        simulation.Advance(3);
        clients[1].Client.JoinRoom("battle");
        simulation.Advance(3);
        Assert.Equal("master; gmres=4; joined; made 1001; made 2001; made 2002", clients[1].TakeEvents());
        var recreatedVehicle = clients[1].Client.Objects[1];
        Assert.Equal((2001, "UNITS/Tank", "record"), (recreatedVehicle.Id, recreatedVehicle.TemplatePath, recreatedVehicle.CreationData[0].Text));
        Assert.Equal(new Vector3(1, 2, 3), recreatedVehicle.InitialPosition);
        Assert.False(recreatedVehicle.IsLocallyOwned);
        Assert.Equal((12, 13), (clients[1].Client.Room!.Players.Count, clients[1].Client.Room!.LocalPlayer.Id));

        recreatedVehicle.RequestOwnership();
        simulation.Advance(3);
        Assert.True(recreatedVehicle.IsLocallyOwned);
        Assert.Equal("-Player2; +Player2; Player2 wants 2001", clients[5].TakeEvents());
        Assert.Equal(13, clients[5].Client.Objects[1].Owner!.Id);

        // Clients must not mistake the new owner's first states for outdated ones of the previous owner.
        recreatedVehicle.WriteState = static () => new byte[] { 7, 0, 0, 0 };
        simulation.Advance(3);
        Assert.Contains((2001, 7), clients[5].ReceivedStates);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    public void Room_waits_for_its_only_player_to_reconnect(double offlineSeconds)
    {
        using var simulation = new RoomSimulation();
        var client = simulation.ConnectToRoom(1)[0];
        client.Client.TimeoutSeconds = 2;
        client.Client.Write("hp", 70);
        client.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
        simulation.Advance(1);
        client.TakeEvents();

        client.CutConnection();
        client.IsFrozen = true; // simulates a computer that is asleep
        simulation.Advance(offlineSeconds);
        client.IsFrozen = false;
        simulation.Advance(3);

        client.Connect();
        simulation.Advance(1);
        client.Client.JoinRoom("battle");
        simulation.Advance(1);
        client.Client.Objects[^1].RequestOwnership();
        simulation.Advance(1);

        Assert.Equal("lost ClientTimeOut; disconnected; master; hp=70; joined; made 1001", client.TakeEvents());
        Assert.True(client.Client.Objects[^1] is { IsLocallyCreated: true, IsLocallyOwned: true });
        Assert.Equal((1, 1), (simulation.Server.ClientCount, client.Client.Room!.Players.Count));
    }

    [Fact]
    public void Player_who_disconnects_repeatedly_gets_their_place_back()
    {
        using var simulation = new RoomSimulation();
        var client = simulation.ConnectToRoom(2)[0];
        for (var i = 0; i < 6; i++)
        {
            client.CutConnection();
            client.Client.TimeoutSeconds = 0.2;
            simulation.AdvanceUntil(() => client.Client.State == ClientState.Disconnected);
            client.Connect();
            simulation.AdvanceUntil(() => client.Client.State == ClientState.ConnectedToMaster);
        }
        client.Client.JoinRoom("battle");
        simulation.AdvanceUntil(() => client.Client.State == ClientState.Room);
        simulation.Advance(15); // long enough for the old connections to time out
        Assert.Equal((ClientState.Room, 2), (client.Client.State, client.Client.Room!.Players.Count));
    }

    [Fact]
    public void Objects_can_only_be_taken_by_or_given_to_eligible_players()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(3);
        clients[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
        simulation.Advance(0.5);
        foreach (var client in clients) client.TakeEvents();
        clients[1].Client.Objects[0].RequestOwnership();
        clients[2].Client.Objects[0].TransferOwnership(clients[2].Client.Room!.LocalPlayer);
        simulation.Advance(0.5);
        Assert.Equal(("Player2 wants 1001", "Player2 wants 1001"), (clients[0].TakeEvents(), clients[2].TakeEvents()));
        Assert.All(clients, static client => Assert.Equal(1, client.Client.Objects[0].Owner!.Id));

        clients[0].Client.Disconnect();
        simulation.Advance(0.5);
        clients[1].Client.Objects[0].RequestOwnership();
        simulation.Advance(0.5);
        Assert.Null(clients[2].Client.Objects[0].Owner);
        Assert.False(clients[1].Client.Objects[0].IsLocallyOwned);

        var ownVehicle = clients[1].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        simulation.Advance(0.5);
        ownVehicle.TransferOwnership(clients[1].Client.Room!.Find(3)!); // player 3 hasn't requested this vehicle
        simulation.Advance(0.5);
        Assert.True(ownVehicle.IsLocallyOwned);
        clients[2].Client.Objects[1].RequestOwnership();
        simulation.Advance(0.5);
        ownVehicle.TransferOwnership(clients[1].Client.Room!.Find(3)!);
        simulation.Advance(0.5);
        Assert.Equal((false, true), (ownVehicle.IsLocallyOwned, clients[2].Client.Objects[1].IsLocallyOwned));
    }
}
