using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RoomAbuseTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Invalid_messages_neither_stop_the_server_nor_reach_other_clients(int seed)
    {
        using var world = new RoomWorld(seed, jitter: 0.02, loss: 0.05);
        var guests = world.Room(12);
        var view = guests[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        world.Advance(0.5);
        var vandals = new FuzzingClients(world.Net, RoomWorld.Port, seed, count: 6);
        var said = new List<string> { "made 1001" };
        for (var i = 0; vandals.Sent < 20_000; i++)
        {
            vandals.Step(messages: 20);
            view.Call("Count", i);
            guests[0].Client.Write("n", i);
            said.AddRange([$"Player1#{i}", $"n={i}"]);
            world.Advance(1 / 60.0);
        }

        world.Advance(2);
        foreach (var guest in guests.Skip(1)) Assert.Equal(said, guest.Events);
        Assert.All(guests, static guest => Assert.Equal(12, guest.Client.Room!.Players.Count));
    }

    [Fact]
    public void First_player_in_the_menu_room_cannot_change_its_settings()
    {
        using var world = new RoomWorld();
        RoomSettings[] rooms =
        [
            new() { IsOpen = false },
            new() { MaxPlayers = 1 },
            new() { Properties = { [RoomKeys.StartingList] = "" } },
        ];
        foreach (var (number, settings) in rooms.Index())
        {
            var (first, next) = (world.Guest($"First{number}"), world.Guest($"Next{number}"));
            foreach (var guest in (RecordingClient[])[first, next])
            {
                guest.Connect();
                world.Advance(0.5);
                guest.Client.JoinOrCreate((guest == first ? settings : new()) with { Name = Wire.LobbyRoom });
                world.Advance(0.5);
            }

            // The server must refuse this vehicle, or it would appear in every player's hangar.
            first.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
            // Control characters in the log could fake the server's own output.
            first.Client.Write("\u001b[2J\nThe server has stopped.", 1);
            world.Advance(0.5);
            Assert.EndsWith("joined", next.News());
            Assert.DoesNotContain(world.Log, static line => line.Any(char.IsControl));
            first.Client.Disconnect();
            next.Client.Disconnect();
            world.Advance(0.5);
        }
    }

    [Fact]
    public void Flood_of_messages_in_the_menu_does_not_delay_other_players()
    {
        using var world = new RoomWorld();
        var guests = world.Room(100, new() { Name = Wire.LobbyRoom });
        var views = guests.Select(static guest => guest.Client.AddSceneView(1)).ToArray();
        views[0].Add(guests[0]);
        for (var i = 0; i < 100; i++)
        {
            foreach (var view in views[2..^1]) view.Call("Say", new string('x', 900));
            if (i % 20 == 10) views[^1].Call("Say", $"quiet please {i}");
            if (i % 20 == 13) Assert.Contains($"quiet please {i - 3}", guests[0].Events);
            guests[1].Client.PlayerName = Records.Join(Separator.Participant, $"{i}", "Player2", "");
            world.Advance(0.05);
        }
        Assert.InRange(guests[0].Events.Count, 350, 700); // the other clients have sent 9,700 messages
        Assert.Equal("Player2", guests[0].Client.Room!.Players[1].Name);
    }

    /// <summary>A chat notification only asks clients to fetch new messages, so one is enough for several messages.</summary>
    [Fact]
    public void Simultaneous_chat_notifications_are_merged_into_one()
    {
        using var world = new RoomWorld();
        var guests = world.Room(101, new() { Name = Wire.LobbyRoom });
        var views = guests.Select(static guest => guest.Client.AddSceneView(1)).ToArray();
        for (var i = 0; i < guests.Length; i++) views[i].Add(guests[i]);
        for (var i = 0; i < 10; i++)
        {
            foreach (var view in views[1..]) view.Call("Say", Wire.ChatLineCall);
            world.Advance(0.2);
        }
        world.Advance(2);
        var heard = guests[0].Events.Count;
        Assert.InRange(heard, 4, 6);
        // Players who write get as many notifications as the others, or one fewer.
        Assert.All(guests, guest => Assert.InRange(guest.Events.Count, heard - 1, heard));
        var own = guests[1].Events.Count;
        views[1].Call("Say", Wire.ChatLineCall);
        world.Advance(0.2);
        // If only one player has written, that player gets no notification.
        Assert.Equal((heard + 1, own), (guests[0].Events.Count, guests[1].Events.Count));
        guests[0].News();
        views[2].Call("Say", Wire.ChatLineCall);
        guests[2].Client.Leave(); // notifications are sent every half second, so this client leaves before its own is sent
        world.Advance(1);
        Assert.Equal($"{Wire.ChatLineCall}; -Player3", guests[0].News());
    }

    /// <summary>
    /// If a player's name were wrong on the starting list, their game wouldn't find it there and would look for another battle.
    /// </summary>
    [Fact]
    public void Starting_list_with_a_wrong_player_name_is_corrected()
    {
        using var world = new RoomWorld();
        var battle = new RoomSettings { Name = "battle", MaxPlayers = 12, Properties = { ["sl"] = "" } };
        var hostile = world.Room(1, battle)[0].Client;
        hostile.PlayerName = "1_0.%$%.Player1.%$%.";
        var bots = Enumerable.Range(0, 10).ToDictionary(static place => $"p{place}", static place => (Value)$"1_1.{place}.%$%.Bot");
        hostile.Write(new(bots) { ["ip"] = 1 });
        var victim = world.Guest("Ann");
        victim.Connect();
        for (var battles = 0; battles < 30; battles++) // as many battles as a player has in one evening
        {
            victim.Client.PlayerName = $"1_{battles}.%$%.Ann.%$%.";
            world.Advance(3);
        }
        victim.Client.Join("battle");
        world.Advance(0.5);
        foreach (var name in (string[])["2_0.%$%.Ann.%$%.", victim.Client.PlayerName])
        {
            var list = string.Join('\n', [hostile.PlayerName, name, .. bots.Values.Select(static bot => bot.Text)]);
            hostile.Write(new() { ["sl"] = list, ["gmres"] = RoomKeys.Undecided, ["aim"] = 0, ["flagA"] = 0, ["flagB"] = 0 });
            world.Advance(0.5);
        }
        Assert.Contains(victim.Client.PlayerName, victim.Client.Room!["sl"].Text);
    }

    [Fact]
    public void Player_who_keeps_changing_names_cannot_prevent_the_start_of_a_battle()
    {
        using var world = new RoomWorld();
        var guests = world.Room(2, new() { Name = "battle", MaxPlayers = 12, Properties = { ["sl"] = "" } });
        var (ann, restless) = (guests[0].Client, guests[1].Client);
        world.Advance(55); // after this time, a battle may begin before its room is full
        for (var names = 0; names < 60; names++)
        {
            restless.PlayerName = $"1_{names}.%$%.Player2.%$%.";
            world.Advance(0.1);
            if (names % 15 != 0) continue;
            restless.Leave();
            world.Advance(0.2);
            restless.Join("battle");
            world.Advance(0.2);
        }
        var list = $"{ann.PlayerName}\n1_0.%$%.Player2.%$%.";
        ann.Write(new() { ["sl"] = list, ["gmres"] = RoomKeys.Undecided, ["aim"] = 0, ["flagA"] = 0, ["flagB"] = 0 });
        world.Advance(0.2);
        Assert.Equal(list, ann.Room!["sl"].Text);
    }

    [Fact]
    public void Client_that_creates_a_vehicle_with_an_invalid_rotation_is_disconnected()
    {
        using var world = new RoomWorld();
        var guests = world.Room(2);
        guests[0].Client.Instantiate("UNITS/Tank", default, rotation: default);
        world.Advance(0.5);
        Assert.Equal("-Player1", guests[1].News());
    }

    [Fact]
    public void Clients_cannot_send_in_the_name_of_another_player()
    {
        using var world = new RoomWorld();
        var guests = world.Room(3);
        var view = guests[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        world.Advance(0.5);
        foreach (var guest in guests) guest.News();

        guests[1].Client.Objects[0].Call("Say", "I am Player1");
        guests[1].Send(unreliable =>
        {
            unreliable.Record(RecordKind.State);
            unreliable.Int(view.Id);
            unreliable.Int(1000);
            unreliable.Bytes([9, 9, 9, 9]);
        });
        world.Advance(0.5);
        Assert.All(guests, static guest => Assert.Equal((0, ""), (guest.States.Count, guest.News())));

        // A real game never creates an object with another player's number, so the server disconnects this client.
        guests[1].Send(message =>
        {
            message.Record(RecordKind.Instantiate);
            message.Int(1002);
            message.Text("UNITS/Tank");
            message.Vector(default);
            message.Rotation(Quaternion.Identity);
            message.Values([]);
        });
        world.Advance(0.5);
        Assert.Equal(("lost TurnedOut; disconnected", "-Player2"), (guests[1].News(), guests[2].News()));
    }
}
