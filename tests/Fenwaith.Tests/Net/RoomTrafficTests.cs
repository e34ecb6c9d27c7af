using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RoomTrafficTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Competing_writes_are_seen_by_all_clients_in_the_same_order(int seed)
    {
        using var simulation = RoomSimulation.CreateWithPoorNetwork(seed);
        var clients = simulation.ConnectToRoom(3);
        clients[0].Client.Write("turn", 0);
        simulation.AdvanceUntil(() => clients.All(static client => client.Client.Room!["turn"].Kind == ValueKind.Int));
        foreach (var client in clients) client.TakeEvents();

        for (var i = 0; i < 1000; i++)
        {
            var writer = clients[i % 3].Client;
            var previousValue = writer.Room!["turn"];
            writer.Write(new() { ["turn"] = i + 1, ["by"] = writer.PlayerName }, expectedValues: new() { ["turn"] = previousValue });
            Assert.Equal(previousValue, writer.Room["turn"]);
            simulation.Advance(0.02);
        }
        simulation.Advance(20);

        var receivedEvents = clients.Select(static client => client.TakeEvents()).ToArray();
        Assert.Equal([receivedEvents[0], receivedEvents[0], receivedEvents[0]], receivedEvents);
        // Most writes are refused, because their sender hasn't seen the previous change yet. Each accepted write raises one event.
        Assert.InRange(receivedEvents[0].Split("; ").Length, 20, 500);
    }

    [Fact]
    public void Each_write_raises_one_event_even_if_nothing_changes()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(2);
        for (var i = 0; i < 3; i++) clients[0].Client.Write("hp", 100);
        clients[0].Client.Write(new() { ["hp"] = 90, ["da"] = 10 }, expectedValues: new() { ["hp"] = 100 });
        clients[0].Client.Write(new() { ["hp"] = 80 }, expectedValues: new() { ["hp"] = 100 });
        clients[0].Client.Write(new() { ["hp"] = 70 }, expectedValues: new() { ["hp"] = "90" });
        clients[0].Client.Write(new() { ["hp"] = 60 }, expectedValues: new() { ["absent"] = 0 });
        simulation.Advance(1);
        Assert.Equal("hp=100; hp=100; hp=100; hp=90,da=10", clients[1].TakeEvents());
    }

    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    public void Messages_of_one_client_arrive_in_order(int seed)
    {
        using var simulation = RoomSimulation.CreateWithPoorNetwork(seed);
        var clients = simulation.ConnectToRoom(3);
        var expectedEvents = new List<string>();
        NetView? vehicle = null;
        for (var i = 0; i < 300; i++)
        {
            if (i % 30 == 0)
            {
                vehicle = clients[0].Client.Instantiate("UNITS/Tank", new(i, 0, 0), Quaternion.Identity, new byte[] { 1, 2 })!;
                expectedEvents.Add($"made {vehicle.Id}");
            }
            vehicle!.CallOthers("Count", i);
            clients[0].Client.Write("n", i);
            expectedEvents.AddRange([$"Player1#{i}", $"n={i}"]);
            simulation.Advance(0.03);
        }
        simulation.Advance(10);

        Assert.Equal(expectedEvents, clients[1].Events);
        Assert.Equal(expectedEvents, clients[2].Events);
        Assert.Equal(expectedEvents.Where(static line => line.StartsWith("n=")),
            clients[0].Events.Where(static line => line.StartsWith("n=")));
    }

    [Fact]
    public void Outdated_states_are_discarded()
    {
        using var simulation = RoomSimulation.CreateWithPoorNetwork(seed: 6);
        var clients = simulation.ConnectToRoom(3);
        var lastStateNumber = 0;
        var vehicles = new[] { CreateVehicle(clients[0]), CreateVehicle(clients[0]), CreateVehicle(clients[1]) };
        simulation.Advance(60);
        foreach (var client in clients)
        {
            foreach (var vehicle in vehicles)
            {
                var stateNumbers = client.ReceivedStates.Where(state => state.ViewId == vehicle.Id)
                    .Select(static state => state.StateNumber).ToArray();
                Assert.Equal(stateNumbers.Order(), stateNumbers);
                var isOwnVehicle = vehicle.Owner!.Name == client.Client.PlayerName;
                Assert.InRange(stateNumbers.Length, isOwnVehicle ? 0 : 100, isOwnVehicle ? 0 : 300);
            }
        }

        NetView CreateVehicle(RecordingClient client)
        {
            var vehicle = client.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
            vehicle.WriteState = () => BitConverter.GetBytes(++lastStateNumber);
            return vehicle;
        }
    }

    [Theory]
    [InlineData(true)] // the game runs no frames while it loads the scene
    [InlineData(false)] // the game continues to run frames while it loads the scene
    public void Client_that_loads_for_15_seconds_misses_no_events(bool isFrozen)
    {
        using var simulation = RoomSimulation.CreateWithPoorNetwork(seed: 8);
        var clients = simulation.ConnectToRoom(3);
        var isLoading = false;
        clients[2].Client.ShouldHoldEvents = () => isLoading;
        isLoading = true;
        clients[2].IsFrozen = isFrozen;
        var vehicle = clients[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        simulation.Advance(7);
        clients[1].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
        simulation.Advance(5);
        vehicle.CallOthers("Say", "we start at 1020");
        simulation.Advance(3);

        Assert.Equal("", clients[2].TakeEvents());
        isLoading = false;
        clients[2].IsFrozen = false;
        simulation.Advance(0.1);
        Assert.Equal("made 1001; made 2001; we start at 1020", clients[2].TakeEvents());
        Assert.Equal(1000 + simulation.Now, clients[2].Client.SharedTime, tolerance: 0.05);
    }

    [Fact]
    public void Events_wait_until_the_scene_requested_by_an_earlier_event_is_loaded()
    {
        using var simulation = new RoomSimulation();
        simulation.ConnectToRoom(1)[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
        var client = simulation.AddClient("Bo");
        var isLoading = false;
        client.Client.ShouldHoldEvents = () => isLoading;
        client.Client.JoinedRoom += () => isLoading = true;
        client.Connect();
        simulation.Advance(1);
        client.TakeEvents();
        client.Client.JoinRoom("battle");
        simulation.Advance(1);
        Assert.Equal("; joined", client.TakeEvents());
        isLoading = false;
        simulation.Advance(0.1);
        Assert.Equal("made 1001", client.TakeEvents());
    }

    [Fact]
    public void Remote_calls_reach_only_their_recipients()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(3);
        var networkViews = clients.Select(static client => client.Client.AddSceneView(1)).ToArray();
        for (var i = 0; i < 3; i++) networkViews[i].AddBehaviour(clients[i]);
        networkViews[0].CallOthers("Say", "all");
        networkViews[0].CallPlayer(clients[0].Client.Room!.Find(2)!, "Say", "you");
        networkViews[0].CallOthers("Say", 1);
        networkViews[0].CallOthers("Say", "one", "two");
        networkViews[0].CallOthers(nameof(RecordingClient.TakeEvents)); // ignored, because this method isn't marked as a remote call
        networkViews[1].CallOthers("Count", 5);
        clients[1].Client.Disconnect(); // messages that were sent before the disconnect are still delivered
        simulation.Advance(1);
        Assert.Equal(["Player2#5; -Player2", "disconnected", "Player2#5; -Player2; all"],
            clients.Select(static client => client.TakeEvents()));
    }
}
