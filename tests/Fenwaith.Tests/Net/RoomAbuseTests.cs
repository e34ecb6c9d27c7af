using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RoomAbuseTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Invalid_messages_neither_stop_the_server_nor_reach_other_clients(int seed)
    {
        using var simulation = new RoomSimulation(seed, jitter: 0.02, lossRate: 0.05);
        var clients = simulation.ConnectToRoom(12);
        var networkView = clients[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        simulation.Advance(0.5);
        var fuzzingClients = new FuzzingClients(simulation.Network, RoomSimulation.Port, seed, clientCount: 6);
        var expectedEvents = new List<string> { "made 1001" };
        for (var i = 0; fuzzingClients.SentMessageCount < 20_000; i++)
        {
            fuzzingClients.SendMessages(messagesPerClient: 20);
            networkView.CallOthers("Count", i);
            clients[0].Client.Write("n", i);
            expectedEvents.AddRange([$"Player1#{i}", $"n={i}"]);
            simulation.Advance(1 / 60.0);
        }

        simulation.Advance(2);
        foreach (var client in clients.Skip(1)) Assert.Equal(expectedEvents, client.Events);
        Assert.All(clients, static client => Assert.Equal(12, client.Client.Room!.Players.Count));
    }

    [Fact]
    public void First_player_in_the_menu_room_cannot_change_its_settings()
    {
        using var simulation = new RoomSimulation();
        RoomSettings[] roomSettings =
        [
            new() { IsOpen = false },
            new() { MaxPlayers = 1 },
            new() { Properties = { [RoomKeys.StartingList] = "" } },
        ];
        foreach (var (index, settings) in roomSettings.Index())
        {
            var (firstClient, nextClient) = (simulation.AddClient($"First{index}"), simulation.AddClient($"Next{index}"));
            foreach (var client in (RecordingClient[])[firstClient, nextClient])
            {
                client.Connect();
                simulation.Advance(0.5);
                client.Client.JoinOrCreateRoom((client == firstClient ? settings : new()) with { Name = Protocol.LobbyRoom });
                simulation.Advance(0.5);
            }

            // The server must refuse this vehicle, or it would appear in every player's hangar.
            firstClient.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
            // Control characters in the log could fake the server's own output.
            firstClient.Client.Write("\u001b[2J\nThe server has stopped.", 1);
            simulation.Advance(0.5);
            Assert.EndsWith("joined", nextClient.TakeEvents());
            Assert.DoesNotContain(simulation.LogLines, static line => line.Any(char.IsControl));
            firstClient.Client.Disconnect();
            nextClient.Client.Disconnect();
            simulation.Advance(0.5);
        }
    }

    [Fact]
    public void Flood_of_messages_in_the_menu_does_not_delay_other_players()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(100, new() { Name = Protocol.LobbyRoom });
        var networkViews = clients.Select(static client => client.Client.AddSceneView(1)).ToArray();
        networkViews[0].AddBehaviour(clients[0]);
        for (var i = 0; i < 100; i++)
        {
            foreach (var networkView in networkViews[2..^1]) networkView.CallOthers("Say", new string('x', 900));
            if (i % 20 == 10) networkViews[^1].CallOthers("Say", $"quiet please {i}");
            if (i % 20 == 13) Assert.Contains($"quiet please {i - 3}", clients[0].Events);
            clients[1].Client.PlayerName = Records.Join(Separator.Participant, $"{i}", "Player2", "");
            simulation.Advance(0.05);
        }
        Assert.InRange(clients[0].Events.Count, 350, 700); // the server has passed on only a fraction of the 9,700 messages
        Assert.Equal("Player2", clients[0].Client.Room!.Players[1].Name);
    }

    /// <summary>A chat notification only asks clients to fetch new messages, so one is enough for several messages.</summary>
    [Fact]
    public void Simultaneous_chat_notifications_are_merged_into_one()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(101, new() { Name = Protocol.LobbyRoom });
        var networkViews = clients.Select(static client => client.Client.AddSceneView(1)).ToArray();
        for (var i = 0; i < clients.Length; i++) networkViews[i].AddBehaviour(clients[i]);
        for (var i = 0; i < 10; i++)
        {
            foreach (var networkView in networkViews[1..]) networkView.CallOthers("Say", Protocol.ChatLineCall);
            simulation.Advance(0.2);
        }
        simulation.Advance(2);
        var notificationCount = clients[0].Events.Count;
        Assert.InRange(notificationCount, 4, 6);
        // Players aren't notified if all new messages are their own, so some clients get one notification fewer.
        Assert.All(clients, client => Assert.InRange(client.Events.Count, notificationCount - 1, notificationCount));
        var senderEventCount = clients[1].Events.Count;
        networkViews[1].CallOthers("Say", Protocol.ChatLineCall);
        simulation.Advance(0.2);
        // If only one player has written, that player gets no notification.
        Assert.Equal((notificationCount + 1, senderEventCount), (clients[0].Events.Count, clients[1].Events.Count));
        clients[0].TakeEvents();
        networkViews[2].CallOthers("Say", Protocol.ChatLineCall);
        clients[2].Client.LeaveRoom(); // the server sends notifications every half second, and this client leaves before that
        simulation.Advance(1);
        Assert.Equal($"{Protocol.ChatLineCall}; -Player3", clients[0].TakeEvents());
    }

    /// <summary>
    /// A game looks for its player's name on the starting list. If the name were wrong, the game would look for another battle.
    /// </summary>
    [Fact]
    public void Starting_list_with_a_wrong_player_name_is_corrected()
    {
        using var simulation = new RoomSimulation();
        var battleSettings = new RoomSettings { Name = "battle", MaxPlayers = 12, Properties = { ["sl"] = "" } };
        var hostileClient = simulation.ConnectToRoom(1, battleSettings)[0].Client;
        hostileClient.PlayerName = "1_0.%$%.Player1.%$%.";
        var bots = Enumerable.Range(0, 10).ToDictionary(static slot => $"p{slot}", static slot => (Value)$"1_1.{slot}.%$%.Bot");
        hostileClient.Write(new(bots) { ["ip"] = 1 });
        var victimClient = simulation.AddClient("Ann");
        victimClient.Connect();
        for (var battleIndex = 0; battleIndex < 30; battleIndex++) // as many battles as a player has in one evening
        {
            victimClient.Client.PlayerName = $"1_{battleIndex}.%$%.Ann.%$%.";
            simulation.Advance(3);
        }
        victimClient.Client.JoinRoom("battle");
        simulation.Advance(0.5);
        foreach (var name in (string[])["2_0.%$%.Ann.%$%.", victimClient.Client.PlayerName])
        {
            var startingList = string.Join('\n', [hostileClient.PlayerName, name, .. bots.Values.Select(static bot => bot.Text)]);
            hostileClient.Write(new() { ["sl"] = startingList, ["gmres"] = RoomKeys.Undecided, ["aim"] = 0, ["flagA"] = 0, ["flagB"] = 0 });
            simulation.Advance(0.5);
        }
        Assert.Contains(victimClient.Client.PlayerName, victimClient.Client.Room!["sl"].Text);
    }

    [Fact]
    public void Player_who_keeps_changing_names_cannot_prevent_the_start_of_a_battle()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(2, new() { Name = "battle", MaxPlayers = 12, Properties = { ["sl"] = "" } });
        var (ann, renamingClient) = (clients[0].Client, clients[1].Client);
        simulation.Advance(55); // after this time, a battle may begin before its room is full
        for (var changeCount = 0; changeCount < 60; changeCount++)
        {
            renamingClient.PlayerName = $"1_{changeCount}.%$%.Player2.%$%.";
            simulation.Advance(0.1);
            if (changeCount % 15 != 0) continue;
            renamingClient.LeaveRoom();
            simulation.Advance(0.2);
            renamingClient.JoinRoom("battle");
            simulation.Advance(0.2);
        }
        var startingList = $"{ann.PlayerName}\n1_0.%$%.Player2.%$%.";
        ann.Write(new() { ["sl"] = startingList, ["gmres"] = RoomKeys.Undecided, ["aim"] = 0, ["flagA"] = 0, ["flagB"] = 0 });
        simulation.Advance(0.2);
        Assert.Equal(startingList, ann.Room!["sl"].Text);
    }

    [Fact]
    public void Client_that_creates_a_vehicle_with_an_invalid_rotation_is_disconnected()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(2);
        clients[0].Client.Instantiate("UNITS/Tank", default, rotation: default);
        simulation.Advance(0.5);
        Assert.Equal("-Player1", clients[1].TakeEvents());
    }

    [Fact]
    public void Clients_cannot_send_in_the_name_of_another_player()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(3);
        var networkView = clients[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        simulation.Advance(0.5);
        foreach (var client in clients) client.TakeEvents();

        clients[1].Client.Objects[0].CallOthers("Say", "I am Player1");
        clients[1].SendMessage(message =>
        {
            message.WriteKind(RecordKind.State);
            message.WriteInt(networkView.Id);
            message.WriteInt(1000);
            message.WriteBytes([9, 9, 9, 9]);
        });
        simulation.Advance(0.5);
        Assert.All(clients, static client => Assert.Equal((0, ""), (client.ReceivedStates.Count, client.TakeEvents())));

        // A real game never creates an object with another player's number, so the server disconnects this client.
        clients[1].SendMessage(message =>
        {
            message.WriteKind(RecordKind.Instantiate);
            message.WriteInt(1002);
            message.WriteText("UNITS/Tank");
            message.WriteVector(default);
            message.WriteRotation(Quaternion.Identity);
            message.WriteValues([]);
        });
        simulation.Advance(0.5);
        Assert.Equal(("lost TurnedOut; disconnected", "-Player2"), (clients[1].TakeEvents(), clients[2].TakeEvents()));
    }
}
