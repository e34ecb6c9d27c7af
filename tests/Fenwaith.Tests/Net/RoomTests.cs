using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RoomTests
{
    private static readonly RoomSettings _open = new()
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
    [InlineData("pg", 1, "random NoMatch")] // random joins can't search for this property
    public void Random_join_matches_values_of_the_same_type_only(string key, object value, string outcome)
    {
        using var world = new RoomWorld();
        world.Room(1, _open);
        Value wanted = value switch { int number => number, double number => number, _ => (string)value };
        Assert.EndsWith(outcome, AnswerTo(world, client => client.JoinRandom(new() { [key] = wanted })));
    }

    [Fact]
    public void Failed_room_requests_report_the_reason()
    {
        using var world = new RoomWorld();
        world.Room(2, _open with { MaxPlayers = 2 });
        world.Room(1, _open with { Name = "hidden", IsVisible = false });
        world.Room(1, _open with { Name = "closed", IsOpen = false });
        Assert.Equal("join NoSuchRoom", AnswerTo(world, static client => client.Join("other")));
        Assert.Equal("join Full", AnswerTo(world, static client => client.Join("open")));
        Assert.Equal("join Full", AnswerTo(world, static client => client.JoinOrCreate(_open)));
        Assert.Equal("join Closed", AnswerTo(world, static client => client.Join("closed")));
        Assert.Equal("create NameTaken", AnswerTo(world, static client => client.Create(_open)));
        Assert.Equal("random NoMatch", AnswerTo(world, static client => client.JoinRandom()));
        Assert.EndsWith("joined", AnswerTo(world, static client => client.Join("hidden")));
        // Clients of another version can't find these rooms.
        Assert.Equal("join NoSuchRoom", AnswerTo(world, static client => client.Join("hidden"), version: "2"));
    }

    [Fact]
    public void Room_requests_are_ignored_during_another_request_and_refused_inside_a_room()
    {
        using var world = new RoomWorld();
        var guest = world.Guest("Bo");
        guest.Connect();
        world.Advance(1);
        guest.News();
        guest.Client.Join("nowhere");
        guest.Client.JoinRandom();
        world.Advance(1);
        Assert.Equal("join NoSuchRoom", guest.News());
        guest.Client.Create(_open);
        world.Advance(1);
        guest.News();
        guest.Client.JoinRandom();
        world.Advance(1);
        Assert.Equal("random NotNow", guest.News());
    }

    [Fact]
    public void Random_joins_fill_the_oldest_room_and_empty_rooms_are_removed()
    {
        using var world = new RoomWorld();
        var first = world.Room(1, _open with { Name = "first" })[0];
        var second = world.Room(1, _open with { Name = "second" })[0];
        var guest = world.Guest("Bo");
        guest.Connect();
        world.Advance(1);
        guest.Client.JoinRandom(new() { ["mm"] = 201 });
        world.Advance(1);
        Assert.Equal("first", guest.Client.Room!.Name);
        first.Client.Disconnect();
        guest.Client.Disconnect();
        second.Client.Leave();
        world.Advance(1);
        Assert.Equal(0, world.Server.RoomCount);
    }

    [Fact]
    public void Unknown_room_key_is_reported_in_the_log()
    {
        using var world = new RoomWorld();
        world.Room(1, _open)[0].Client.Write(new() { [RoomKeys.IsClosed] = 0, ["weather"] = 1 });
        world.Advance(0.5);
        Assert.EndsWith("without a row in RoomKeys: weather", Assert.Single(world.Log), StringComparison.Ordinal);
    }

    [Fact]
    public void Simultaneous_searches_lead_to_one_new_room()
    {
        using var world = new RoomWorld();
        RecordingClient[] guests = [world.Guest("Ann"), world.Guest("Bob"), world.Guest("Cid")];
        foreach (var guest in guests) guest.Connect();
        world.Advance(1);
        foreach (var guest in guests) guest.Client.JoinRandomOrCreate(new() { ["mm"] = 201 }, _open with { Name = "" });
        world.Advance(1);
        Assert.Equal([3, 3, 3], guests.Select(static guest => guest.Client.Room!.Players.Count));
    }

    [Fact]
    public void Room_reserved_for_a_platoon_stays_open_briefly_after_its_player_left()
    {
        using var world = new RoomWorld();
        var kept = _open with { Properties = new(_open.Properties) { [RoomKeys.IsKept] = 1 } };
        world.Room(1, kept)[0].Client.Leave();
        world.Advance(0.2);
        Assert.EndsWith("joined", AnswerTo(world, static client => client.JoinRandom()));
        world.Advance(3);
        Assert.Equal(0, world.Server.RoomCount);
    }

    [Fact]
    public void Clients_agree_on_the_players_and_the_master_client()
    {
        using var world = new RoomWorld();
        var guests = world.Room(4, new() { Name = "menu" });
        Assert.Equal([true, false, false, false], guests.Select(static guest => guest.Client.IsMaster));
        guests[2].Client.PlayerName = "00123_1.%$%.Player3[TAG].%$%.10101";
        guests[1].Client.PlayerName = "Player3";
        world.Advance(0.1);
        guests[1].Client.PlayerName = "00123_1.%$%.Player2.%$%.10101.%$%.1010101.%$%.-1"; // claims to be a bot
        // This name must be refused, because a starting list can't contain names with line feeds.
        guests[3].Client.PlayerName = "1_0.%\n$%.Player3.%$%.Player4";
        guests[0].Client.Disconnect();
        guests[0].News();
        world.Advance(0.3);
        guests[0].Connect();
        world.Advance(0.3);
        guests[0].Client.Join("menu");
        world.Advance(0.3);

        // No player has been able to take the nickname of another one.
        (int, string)[] players = [(2, "Player2"), (3, "00123_1.%$%.Player3[TAG].%$%.10101"), (4, "Player4"), (5, "Player1")];
        foreach (var guest in guests)
        {
            Assert.Equal(players, guest.Client.Room!.Players.Select(static player => (player.Actor, player.Name)));
            Assert.Equal(2, guest.Client.Room.Master.Actor);
            Assert.Equal(guest.Client.Room.Players.Where(static player => !player.IsMe), guest.Client.Room.Others);
        }
        Assert.EndsWith("-Player1; +Player1", guests[3].News());
    }

    private static string AnswerTo(RoomWorld world, Action<RoomClient> request, string version = "1")
    {
        var guest = world.Guest("Asker");
        guest.Connect(version);
        world.Advance(1);
        guest.News();
        request(guest.Client);
        world.Advance(1);
        var answer = guest.News();
        guest.Client.Disconnect();
        return answer;
    }
}
