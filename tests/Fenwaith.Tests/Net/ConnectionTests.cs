using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class ConnectionTests
{
    [Theory]
    [InlineData(false, "master")]
    [InlineData(true, "master; lobby")]
    public void Client_returns_to_the_master_server_after_leaving_a_room(bool autoJoinLobby, string connected)
    {
        using var world = new RoomWorld();
        var guest = world.Guest("Bo");
        guest.Connect(autoJoinLobby: autoJoinLobby);
        Assert.Equal(ClientState.Connecting, guest.Client.State);
        world.Advance(1);
        // The client also knows a server in Asia, which doesn't exist.
        Assert.Equal((connected, "eu"), (guest.News(), guest.Client.Region));

        guest.Client.Create(new() { Properties = { ["ic"] = 0 } });
        world.Advance(1);
        Assert.Equal("ic=0; joined", guest.News());
        guest.Client.Leave();
        Assert.Equal((false, true), (guest.Client.Room != null, guest.Client.IsConnected));
        world.Advance(1);
        Assert.Equal($"left; {connected}", guest.News());

        guest.Client.Disconnect();
        guest.Client.Disconnect();
        Assert.Equal("", guest.News());
        world.Advance(1);
        Assert.Equal("disconnected", guest.News());
        Assert.Equal((ClientState.Disconnected, 0), (guest.Client.State, world.Server.ClientCount));
    }

    [Fact]
    public void Failed_connection_raises_one_event()
    {
        using var world = new RoomWorld(hostKey: "key");
        var (absent, stranger, robot, host) =
            (world.Guest("Al"), world.Guest("Bo"), world.Guest("Cy"), world.Guest("any nick"));
        stranger.Connect(signIn: SignIn.Player("93", "Bo"));
        robot.Connect(signIn: SignIn.Host("wrong", "Cy"));
        host.Connect(signIn: SignIn.Host("key", "host 1"));
        world.Advance(1);
        world.KillServer();
        var isLoading = true;
        absent.Client.HoldsEvents = () => isLoading;
        absent.Connect();
        world.Advance(15);
        isLoading = false;
        world.Advance(5);
        Assert.Equal("failed ExceptionOnConnect", absent.News());
        Assert.Equal("failed SignInRefused", stranger.News());
        Assert.Equal("failed SignInRefused", robot.News());
        Assert.StartsWith("master", host.News());
        Assert.DoesNotContain(world.Log, static line => line.Contains("wrong") || line.Contains("cipher") || line.Contains("Bo"));
    }

    [Fact]
    public void New_connection_starts_once_the_old_one_has_ended()
    {
        using var world = new RoomWorld();
        var guest = world.Room(1)[0];
        guest.Client.Disconnect();
        guest.Connect(version: "1bp");
        Assert.Equal(ClientState.Disconnecting, guest.Client.State);
        world.Advance(1);
        Assert.Equal("disconnected; master", guest.News());
    }

    [Fact]
    public void Events_are_raised_in_a_later_step_than_their_cause()
    {
        using var world = new RoomWorld();
        var guest = world.Room(1)[0];
        var during = new List<string>();
        guest.Client.PropertiesChanged += _ =>
        {
            guest.Client.Join("other");
            guest.Client.Disconnect();
            during.Add(guest.News());
        };
        guest.Client.Write("a", 1);
        guest.Client.Write("a", 2);
        world.Advance(1);
        // The second write raises no event, because the client has already left the room.
        Assert.Equal(["a=1"], during);
        Assert.Equal("disconnected", guest.News());
    }

    [Fact]
    public void Exception_in_an_event_handler_does_not_suppress_other_events()
    {
        using var world = new RoomWorld();
        var guests = world.Room(2);
        var view = guests[0].Client.AddSceneView(1);
        guests[1].Client.AddSceneView(1).Add(guests[1]);
        guests[1].Client.PropertiesChanged += static _ => throw new InvalidOperationException("first");
        guests[0].Client.Write("a", 1);
        view.Call("Fail");
        view.Call("Say", "third");
        Assert.Equal("first", Assert.Throws<InvalidOperationException>(() => world.Advance(1)).Message);
        Assert.Equal("second", Assert.Throws<InvalidOperationException>(() => world.Advance(1)).Message);
        world.Advance(1);
        Assert.Equal("a=1; third", guests[1].News());
    }

    [Fact]
    public void Clients_notice_a_server_crash_once_and_can_reconnect()
    {
        using var world = new RoomWorld();
        var guests = world.Room(12);
        guests[0].Client.TimeOut = 2;
        world.KillServer();
        world.Advance(3);
        Assert.Equal(("lost ClientTimeOut; disconnected", ""), (guests[0].News(), guests[1].News()));
        world.Advance(3);
        foreach (var guest in guests.Skip(1)) Assert.Equal("lost ClientTimeOut; disconnected", guest.News());

        world.RestartServer();
        foreach (var guest in guests) guest.Connect();
        world.Advance(1);
        foreach (var guest in guests) Assert.Equal("master", guest.News());
    }

    [Fact]
    public void Remote_calls_arrive_after_the_server_restarts_with_an_earlier_clock()
    {
        using var world = new RoomWorld();
        var (ann, bob) = (world.Guest("Ann"), world.Guest("Bob"));
        var view = ann.Client.AddSceneView(1);
        bob.Client.AddSceneView(1).Add(bob);
        foreach (var said in (string[])["hello", "here again"])
        {
            foreach (var guest in (RecordingClient[])[ann, bob])
            {
                guest.Connect();
                world.Until(() => guest.Client.State == ClientState.Master);
                guest.Client.JoinOrCreate(new() { Name = "battle", MaxPlayers = 12 });
                world.Until(() => guest.Client.State == ClientState.Room);
            }
            view.Call("Say", said);
            world.Advance(1);
            Assert.EndsWith(said, bob.News(), StringComparison.Ordinal);
            world.KillServer();
            world.Advance(15);
            world.ServerClockOffset -= 500;
            world.RestartServer();
        }
    }

    [Fact]
    public void Clients_agree_on_the_time_despite_a_poor_connection()
    {
        using var world = RoomWorld.Bad(seed: 5);
        var guests = world.Room(4);
        world.Advance(10);
        var last = guests.Select(static guest => guest.Client.Time).ToArray();
        guests[2].IsBusy = true;
        for (var i = 0; i < 600; i++)
        {
            if (i == 300) guests[1].CutConnection();
            if (i == 500) guests[2].IsBusy = false;
            world.Advance(1 / 60.0);
            for (var one = 0; one < guests.Length; one++)
            {
                var time = guests[one].Client.Time;
                Assert.True(time >= last[one]);
                last[one] = time;
                if (!guests[one].IsBusy) Assert.Equal(1000 + world.Now, time, tolerance: 0.05);
            }
        }
        Assert.InRange(guests[0].Client.PingMilliseconds, 200, 400);
    }
}
