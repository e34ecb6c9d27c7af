using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RoomTests
{
    private static readonly RoomSettings _openRoom = new()
    {
        Name = "open",
        MaxPlayers = 12,
        LobbyKeys = ["mm", "sl"],
        Properties = { ["mm"] = 201, ["sl"] = "", ["pg"] = 1 },
    };

    [Theory]
    [InlineData("mm", 201, "joined")]
    [InlineData("mm", 202, "random NoMatch")]
    [InlineData("mm", "201", "random NoMatch")]
    [InlineData("mm", 201.0, "random NoMatch")]
    [InlineData("sl", "", "joined")]
    [InlineData("ct", "", "random NoMatch")]
    [InlineData("pg", 1, "random NoMatch")] // rooms can't be searched by this property
    public void Random_join_matches_values_of_the_same_type_only(string key, object value, string expectedEvent)
    {
        using var simulation = new RoomSimulation();
        simulation.ConnectToRoom(1, _openRoom);
        Value expectedValue = value switch { int number => number, double number => number, _ => (string)value };
        Assert.EndsWith(expectedEvent, GetReply(simulation, client => client.JoinRandomRoom(new() { [key] = expectedValue })));
    }

    [Fact]
    public void Failed_room_requests_report_the_reason()
    {
        using var simulation = new RoomSimulation();
        simulation.ConnectToRoom(2, _openRoom with { MaxPlayers = 2 });
        simulation.ConnectToRoom(1, _openRoom with { Name = "hidden", IsVisible = false });
        simulation.ConnectToRoom(1, _openRoom with { Name = "closed", IsOpen = false });
        Assert.Equal("join NoSuchRoom", GetReply(simulation, static client => client.JoinRoom("other")));
        Assert.Equal("join Full", GetReply(simulation, static client => client.JoinRoom("open")));
        Assert.Equal("join Full", GetReply(simulation, static client => client.JoinOrCreateRoom(_openRoom)));
        Assert.Equal("join Closed", GetReply(simulation, static client => client.JoinRoom("closed")));
        Assert.Equal("create NameTaken", GetReply(simulation, static client => client.CreateRoom(_openRoom)));
        Assert.Equal("random NoMatch", GetReply(simulation, static client => client.JoinRandomRoom()));
        Assert.EndsWith("joined", GetReply(simulation, static client => client.JoinRoom("hidden")));
        // Clients of another version can't find these rooms.
        Assert.Equal("join NoSuchRoom", GetReply(simulation, static client => client.JoinRoom("hidden"), version: "2"));
    }

    [Fact]
    public void Room_requests_are_ignored_during_another_request_and_refused_inside_a_room()
    {
        using var simulation = new RoomSimulation();
        var client = simulation.AddClient("Bo");
        client.Connect();
        simulation.Advance(1);
        client.TakeEvents();
        client.Client.JoinRoom("nowhere");
        client.Client.JoinRandomRoom();
        simulation.Advance(1);
        Assert.Equal("join NoSuchRoom", client.TakeEvents());
        client.Client.CreateRoom(_openRoom);
        simulation.Advance(1);
        client.TakeEvents();
        client.Client.JoinRandomRoom();
        simulation.Advance(1);
        Assert.Equal("random NotNow", client.TakeEvents());
    }

    [Fact]
    public void Random_joins_fill_the_oldest_room_and_empty_rooms_are_removed()
    {
        using var simulation = new RoomSimulation();
        var firstClient = simulation.ConnectToRoom(1, _openRoom with { Name = "first" })[0];
        var secondClient = simulation.ConnectToRoom(1, _openRoom with { Name = "second" })[0];
        var client = simulation.AddClient("Bo");
        client.Connect();
        simulation.Advance(1);
        client.Client.JoinRandomRoom(new() { ["mm"] = 201 });
        simulation.Advance(1);
        Assert.Equal("first", client.Client.Room!.Name);
        firstClient.Client.Disconnect();
        client.Client.Disconnect();
        secondClient.Client.LeaveRoom();
        simulation.Advance(1);
        Assert.Equal(0, simulation.Server.RoomCount);
    }

    [Fact]
    public void Unknown_room_key_is_reported_in_the_log()
    {
        using var simulation = new RoomSimulation();
        simulation.ConnectToRoom(1, _openRoom)[0].Client.Write(new() { [RoomKeys.IsReservedKey] = 0, ["weather"] = 1 });
        simulation.Advance(0.5);
        Assert.EndsWith("without a row in RoomKeyRules: weather", Assert.Single(simulation.LogLines), StringComparison.Ordinal);
    }

    [Fact]
    public void Simultaneous_searches_lead_to_one_new_room()
    {
        using var simulation = new RoomSimulation();
        RecordingClient[] clients = [simulation.AddClient("Ann"), simulation.AddClient("Bob"), simulation.AddClient("Cid")];
        foreach (var client in clients) client.Connect();
        simulation.Advance(1);
        foreach (var client in clients) client.Client.JoinRandomOrCreateRoom(new() { ["mm"] = 201 }, _openRoom with { Name = "" });
        simulation.Advance(1);
        Assert.Equal([3, 3, 3], clients.Select(static client => client.Client.Room!.Players.Count));
    }

    [Fact]
    public void Room_reserved_for_a_platoon_stays_open_briefly_after_its_player_left()
    {
        using var simulation = new RoomSimulation();
        var reservedRoom = _openRoom with { Properties = new(_openRoom.Properties) { [RoomKeys.IsKeptOpenKey] = 1 } };
        simulation.ConnectToRoom(1, reservedRoom)[0].Client.LeaveRoom();
        simulation.Advance(0.2);
        Assert.EndsWith("joined", GetReply(simulation, static client => client.JoinRandomRoom()));
        simulation.Advance(3);
        Assert.Equal(0, simulation.Server.RoomCount);
    }

    [Fact]
    public void Clients_agree_on_the_players_and_the_master_client()
    {
        using var simulation = new RoomSimulation();
        var clients = simulation.ConnectToRoom(4, new() { Name = "menu" });
        Assert.Equal([true, false, false, false], clients.Select(static client => client.Client.IsMaster));
        clients[2].Client.PlayerName = "00123_1.%$%.Player3[TAG].%$%.10101";
        clients[1].Client.PlayerName = "Player3";
        simulation.Advance(0.1);
        clients[1].Client.PlayerName = "00123_1.%$%.Player2.%$%.10101.%$%.1010101.%$%.-1"; // claims to be a bot
        // This name must be refused, because a starting list can't contain names with line feeds.
        clients[3].Client.PlayerName = "1_0.%\n$%.Player3.%$%.Player4";
        clients[0].Client.Disconnect();
        clients[0].TakeEvents();
        simulation.Advance(0.3);
        clients[0].Connect();
        simulation.Advance(0.3);
        clients[0].Client.JoinRoom("menu");
        simulation.Advance(0.3);

        // No player has been able to take another player's nickname.
        (int, string)[] players = [(2, "Player2"), (3, "00123_1.%$%.Player3[TAG].%$%.10101"), (4, "Player4"), (5, "Player1")];
        foreach (var client in clients)
        {
            Assert.Equal(players, client.Client.Room!.Players.Select(static player => (player.Id, player.Name)));
            Assert.Equal(2, client.Client.Room.Master.Id);
            Assert.Equal(client.Client.Room.Players.Where(static player => !player.IsLocal), client.Client.Room.OtherPlayers);
        }
        Assert.EndsWith("-Player1; +Player1", clients[3].TakeEvents());
    }

    private static string GetReply(RoomSimulation simulation, Action<RoomClient> request, string version = "1")
    {
        var client = simulation.AddClient("Asker");
        client.Connect(version);
        simulation.Advance(1);
        client.TakeEvents();
        request(client.Client);
        simulation.Advance(1);
        var reply = client.TakeEvents();
        client.Client.Disconnect();
        return reply;
    }
}
