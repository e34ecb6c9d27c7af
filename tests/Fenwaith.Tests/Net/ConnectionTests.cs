using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class ConnectionTests
{
    [Theory]
    [InlineData(false, "master")]
    [InlineData(true, "master; lobby")]
    public void Client_returns_to_the_master_server_after_leaving_a_room(bool autoJoinLobby, string connectEvents)
    {
        using var simulation = new RoomSimulation();
        var client = simulation.AddClient("Bo");
        client.Connect(autoJoinLobby: autoJoinLobby);
        Assert.Equal(ClientState.Connecting, client.Client.State);
        simulation.Advance(1);
        // The client also knows a server in Asia, which doesn't exist.
        Assert.Equal((connectEvents, "eu"), (client.TakeEvents(), client.Client.Region));

        client.Client.CreateRoom(new() { Properties = { ["ic"] = 0 } });
        simulation.Advance(1);
        Assert.Equal("ic=0; joined", client.TakeEvents());
        client.Client.LeaveRoom();
        Assert.Equal((false, true), (client.Client.Room != null, client.Client.IsConnected));
        simulation.Advance(1);
        Assert.Equal($"left; {connectEvents}", client.TakeEvents());

        client.Client.Disconnect();
        client.Client.Disconnect();
        Assert.Equal("", client.TakeEvents());
        simulation.Advance(1);
        Assert.Equal("disconnected", client.TakeEvents());
        Assert.Equal((ClientState.Disconnected, 0), (client.Client.State, simulation.Server.ClientCount));
    }

    [Fact]
    public void Failed_connection_raises_one_event()
    {
        using var simulation = new RoomSimulation(hostKey: "key");
        var (lateClient, outdatedClient, wrongKeyHost, validHost) =
            (simulation.AddClient("Al"), simulation.AddClient("Bo"), simulation.AddClient("Cy"), simulation.AddClient("any nick"));
        outdatedClient.Connect(signIn: SignIn.CreateForPlayer("93", "Bo"));
        wrongKeyHost.Connect(signIn: SignIn.CreateForBotHost("wrong", "Cy"));
        validHost.Connect(signIn: SignIn.CreateForBotHost("key", "host 1"));
        simulation.Advance(1);
        simulation.KillServer();
        var isLoading = true;
        lateClient.Client.ShouldHoldEvents = () => isLoading;
        lateClient.Connect();
        simulation.Advance(15);
        isLoading = false;
        simulation.Advance(5);
        Assert.Equal("failed ExceptionOnConnect", lateClient.TakeEvents());
        Assert.Equal("failed SignInRefused", outdatedClient.TakeEvents());
        Assert.Equal("failed SignInRefused", wrongKeyHost.TakeEvents());
        Assert.StartsWith("master", validHost.TakeEvents());
        Assert.DoesNotContain(simulation.LogLines, static line => line.Contains("wrong") || line.Contains("cipher") || line.Contains("Bo"));
    }

    [Fact]
    public void New_connection_starts_once_the_old_one_has_ended()
    {
        using var simulation = new RoomSimulation();
        var client = simulation.ConnectToRoom(1)[0];
        client.Client.Disconnect();
        client.Connect(version: "1bp");
        Assert.Equal(ClientState.Disconnecting, client.Client.State);
        simulation.Advance(1);
        Assert.Equal("disconnected; master", client.TakeEvents());
    }

    [Fact]
    public void Events_are_raised_in_a_later_step_than_their_cause()
    {
        using var simulation = new RoomSimulation();
        var client = simulation.ConnectToRoom(1)[0];
        var eventsBeforeLeaving = new List<string>();
        client.Client.PropertiesChanged += _ =>
        {
            client.Client.JoinRoom("other");
            client.Client.Disconnect();
            eventsBeforeLeaving.Add(client.TakeEvents());
        };
        client.Client.Write("a", 1);
        client.Client.Write("a", 2);
        simulation.Advance(1);
        // The client disconnects after the first event, so the second write raises none.
        Assert.Equal(["a=1"], eventsBeforeLeaving);
        Assert.Equal("disconnected", client.TakeEvents());
    }

    [Fact]
    public void Exception_in_an_event_handler_does_not_suppress_other_events()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(2);
        var networkView = clients[0].Client.AddSceneView(1);
        clients[1].Client.AddSceneView(1).AddBehaviour(clients[1]);
        clients[1].Client.PropertiesChanged += static _ => throw new InvalidOperationException("first");
        clients[0].Client.Write("a", 1);
        networkView.CallOthers("Fail");
        networkView.CallOthers("Say", "third");
        Assert.Equal("first", Assert.Throws<InvalidOperationException>(() => simulation.Advance(1)).Message);
        Assert.Equal("second", Assert.Throws<InvalidOperationException>(() => simulation.Advance(1)).Message);
        simulation.Advance(1);
        Assert.Equal("a=1; third", clients[1].TakeEvents());
    }

    [Fact]
    public void Clients_notice_a_server_crash_once_and_can_reconnect()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(12);
        clients[0].Client.TimeoutSeconds = 2;
        simulation.KillServer();
        simulation.Advance(3);
        Assert.Equal(("lost ClientTimeOut; disconnected", ""), (clients[0].TakeEvents(), clients[1].TakeEvents()));
        simulation.Advance(3);
        foreach (var client in clients.Skip(1)) Assert.Equal("lost ClientTimeOut; disconnected", client.TakeEvents());

        simulation.RestartServer();
        foreach (var client in clients) client.Connect();
        simulation.Advance(1);
        foreach (var client in clients) Assert.Equal("master", client.TakeEvents());
    }

    [Fact]
    public void Remote_calls_arrive_after_the_server_restarts_with_an_earlier_clock()
    {
        using var simulation = new RoomSimulation();
        var (ann, bob) = (simulation.AddClient("Ann"), simulation.AddClient("Bob"));
        var networkView = ann.Client.AddSceneView(1);
        bob.Client.AddSceneView(1).AddBehaviour(bob);
        foreach (var text in (string[])["hello", "here again"])
        {
            foreach (var client in (RecordingClient[])[ann, bob])
            {
                client.Connect();
                simulation.AdvanceUntil(() => client.Client.State == ClientState.ConnectedToMaster);
                client.Client.JoinOrCreateRoom(new() { Name = "battle", MaxPlayers = 12 });
                simulation.AdvanceUntil(() => client.Client.State == ClientState.Room);
            }
            networkView.CallOthers("Say", text);
            simulation.Advance(1);
            Assert.EndsWith(text, bob.TakeEvents(), StringComparison.Ordinal);
            simulation.KillServer();
            simulation.Advance(15);
            simulation.ServerClockOffset -= 500;
            simulation.RestartServer();
        }
    }

    [Fact]
    public void Clients_agree_on_the_time_despite_a_poor_connection()
    {
        using var simulation = RoomSimulation.CreateWithPoorNetwork(seed: 5);
        var clients = simulation.ConnectToRoom(4);
        simulation.Advance(10);
        var lastTimes = clients.Select(static client => client.Client.SharedTime).ToArray();
        clients[2].IsFrozen = true;
        for (var i = 0; i < 600; i++)
        {
            if (i == 300) clients[1].CutConnection();
            if (i == 500) clients[2].IsFrozen = false;
            simulation.Advance(1 / 60.0);
            for (var clientIndex = 0; clientIndex < clients.Length; clientIndex++)
            {
                var time = clients[clientIndex].Client.SharedTime;
                Assert.True(time >= lastTimes[clientIndex]);
                lastTimes[clientIndex] = time;
                if (!clients[clientIndex].IsFrozen) Assert.Equal(1000 + simulation.Now, time, tolerance: 0.05);
            }
        }
        Assert.InRange(clients[0].Client.PingMilliseconds, 200, 400);
    }
}
