using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RoomTrafficTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Competing_writes_are_seen_by_all_clients_in_the_same_order(int seed)
    {
        using var world = RoomWorld.Bad(seed);
        var guests = world.Room(3);
        guests[0].Client.Write("turn", 0);
        world.Until(() => guests.All(static guest => guest.Client.Room!["turn"].Kind == ValueKind.Int));
        foreach (var guest in guests) guest.News();

        for (var i = 0; i < 1000; i++)
        {
            var writer = guests[i % 3].Client;
            var before = writer.Room!["turn"];
            writer.Write(new() { ["turn"] = i + 1, ["by"] = writer.PlayerName }, expected: new() { ["turn"] = before });
            Assert.Equal(before, writer.Room["turn"]);
            world.Advance(0.02);
        }
        world.Advance(20);

        var seen = guests.Select(static guest => guest.News()).ToArray();
        Assert.Equal([seen[0], seen[0], seen[0]], seen);
        // Each write is only accepted if the value is still that of the previous write, so no event may be missing or merged with another.
        Assert.InRange(seen[0].Split("; ").Length, 20, 500);
    }

    [Fact]
    public void Each_write_raises_one_event_even_if_nothing_changes()
    {
        using var world = new RoomWorld();
        var guests = world.Room(2);
        for (var i = 0; i < 3; i++) guests[0].Client.Write("hp", 100);
        guests[0].Client.Write(new() { ["hp"] = 90, ["da"] = 10 }, expected: new() { ["hp"] = 100 });
        guests[0].Client.Write(new() { ["hp"] = 80 }, expected: new() { ["hp"] = 100 });
        guests[0].Client.Write(new() { ["hp"] = 70 }, expected: new() { ["hp"] = "90" });
        guests[0].Client.Write(new() { ["hp"] = 60 }, expected: new() { ["absent"] = 0 });
        world.Advance(1);
        Assert.Equal("hp=100; hp=100; hp=100; hp=90,da=10", guests[1].News());
    }

    [Theory]
    [InlineData(3)]
    [InlineData(4)]
    public void Messages_of_one_client_arrive_in_order(int seed)
    {
        using var world = RoomWorld.Bad(seed);
        var guests = world.Room(3);
        var said = new List<string>();
        NetView? view = null;
        for (var i = 0; i < 300; i++)
        {
            if (i % 30 == 0)
            {
                view = guests[0].Client.Instantiate("UNITS/Tank", new(i, 0, 0), Quaternion.Identity, new byte[] { 1, 2 })!;
                said.Add($"made {view.Id}");
            }
            view!.Call("Count", i);
            guests[0].Client.Write("n", i);
            said.AddRange([$"Player1#{i}", $"n={i}"]);
            world.Advance(0.03);
        }
        world.Advance(10);

        Assert.Equal(said, guests[1].Events);
        Assert.Equal(said, guests[2].Events);
        Assert.Equal(said.Where(static line => line.StartsWith("n=")),
            guests[0].Events.Where(static line => line.StartsWith("n=")));
    }

    [Fact]
    public void Outdated_states_are_discarded()
    {
        using var world = RoomWorld.Bad(seed: 6);
        var guests = world.Room(3);
        var number = 0;
        var views = new[] { Drive(guests[0]), Drive(guests[0]), Drive(guests[1]) };
        world.Advance(60);
        foreach (var guest in guests)
        {
            foreach (var view in views)
            {
                var seen = guest.States.Where(state => state.View == view.Id)
                    .Select(static state => state.Number).ToArray();
                Assert.Equal(seen.Order(), seen);
                var isOwn = view.Owner!.Name == guest.Client.PlayerName;
                Assert.InRange(seen.Length, isOwn ? 0 : 100, isOwn ? 0 : 300);
            }
        }

        NetView Drive(RecordingClient guest)
        {
            var view = guest.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
            view.WriteState = () => BitConverter.GetBytes(++number);
            return view;
        }
    }

    [Theory]
    [InlineData(true)] // the game runs no frames while it loads the scene
    [InlineData(false)] // the game continues to run frames while it loads the scene
    public void Client_that_loads_for_15_seconds_misses_no_events(bool isFrozen)
    {
        using var world = RoomWorld.Bad(seed: 8);
        var guests = world.Room(3);
        var isLoading = false;
        guests[2].Client.HoldsEvents = () => isLoading;
        isLoading = true;
        guests[2].IsBusy = isFrozen;
        var view = guests[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        world.Advance(7);
        guests[1].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
        world.Advance(5);
        view.Call("Say", "we start at 1020");
        world.Advance(3);

        Assert.Equal("", guests[2].News());
        isLoading = false;
        guests[2].IsBusy = false;
        world.Advance(0.1);
        Assert.Equal("made 1001; made 2001; we start at 1020", guests[2].News());
        Assert.Equal(1000 + world.Now, guests[2].Client.Time, tolerance: 0.05);
    }

    [Fact]
    public void Events_wait_until_the_scene_requested_by_an_earlier_event_is_loaded()
    {
        using var world = new RoomWorld();
        world.Room(1)[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
        var guest = world.Guest("Bo");
        var isLoading = false;
        guest.Client.HoldsEvents = () => isLoading;
        guest.Client.JoinedRoom += () => isLoading = true;
        guest.Connect();
        world.Advance(1);
        guest.News();
        guest.Client.Join("battle");
        world.Advance(1);
        Assert.Equal("; joined", guest.News());
        isLoading = false;
        world.Advance(0.1);
        Assert.Equal("made 1001", guest.News());
    }

    [Fact]
    public void Remote_calls_reach_only_their_recipients()
    {
        using var world = new RoomWorld();
        var guests = world.Room(3);
        var hubs = guests.Select(static guest => guest.Client.AddSceneView(1)).ToArray();
        for (var i = 0; i < 3; i++) hubs[i].Add(guests[i]);
        hubs[0].Call("Say", "all");
        hubs[0].CallPlayer(guests[0].Client.Room!.Find(2)!, "Say", "you");
        hubs[0].Call("Say", 1);
        hubs[0].Call("Say", "one", "two");
        hubs[0].Call(nameof(RecordingClient.News)); // ignored, because this method isn't marked as a remote call
        hubs[1].Call("Count", 5);
        guests[1].Client.Disconnect(); // messages that were sent before the disconnect are still delivered
        world.Advance(1);
        Assert.Equal(["Player2#5; -Player2", "disconnected", "Player2#5; -Player2; all"],
            guests.Select(static guest => guest.News()));
    }
}
