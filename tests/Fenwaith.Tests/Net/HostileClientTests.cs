using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>A client that attacks the server or other clients must not affect the other players.</summary>
public sealed class HostileClientTests
{
    public static TheoryData<string> Attacks => [.. HostileClient.Attacks.Keys];

    [Theory]
    [MemberData(nameof(Attacks))]
    public void Hostile_client_does_not_disturb_the_others(string attack)
    {
        using var world = new RoomWorld();
        var guests = world.Room(3);
        var (ann, bob) = (guests[0], guests[1]);
        var view = ann.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        using var hostile = new HostileClient(world.Net, RoomWorld.Port, "battle");
        var lines = world.Log.Count;
        for (var stroke = 0; stroke < 300; stroke++)
        {
            hostile.Step(world.Now, HostileClient.Attacks[attack], stroke);
            world.Advance(1 / 60.0);
        }

        Assert.InRange(bob.Events.Count(static told => told.Contains("wants")), 0, 1);
        bob.News();
        ann.Client.Write("hp", 90);
        view.Call("Say", "hello");
        var own = ann.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        world.Advance(0.2);
        Assert.EndsWith($"hp=90; hello; made {own.Id}", bob.News());
        Assert.Equal([2, 0, 0],
            guests.Select(static guest => guest.Client.Objects.Count(static made => made.IsLocallyOwned)));
        Assert.InRange(world.Log.Count - lines, 0, 3);
        Assert.DoesNotContain(world.Log, static line => line.Contains("in the log"));

        // A player who joins after the attack still receives the whole state of the room.
        var late = world.Guest("Late");
        late.Connect();
        world.Advance(0.5);
        late.Client.Join("battle");
        world.Advance(0.5);
        Assert.Equal(90, late.Client.Room!["hp"].Int);
        Assert.Contains(late.Client.Objects, made => made.Id == own.Id);
    }

    /// <summary>If the first player could limit a clan war to one player, the other clan couldn't join and would lose the war.</summary>
    [Fact]
    public void Hostile_first_player_cannot_keep_the_other_clan_out_of_its_war()
    {
        using var world = new RoomWorld();
        var room = new RoomSettings { Name = Wire.WarRoomPrefix + "1", IsOpen = false, MaxPlayers = 1 };
        world.Room(1, room);
        var enemy = world.Guest("Enemy");
        enemy.Connect();
        world.Advance(0.5);
        enemy.Client.JoinOrCreate(room with { MaxPlayers = 12, Properties = new() { ["sl"] = "", [RoomKeys.IsWar] = 1 } });
        world.Advance(0.5);
        Assert.Equal((2, 1), (enemy.Client.Room!.Players.Count, enemy.Client.Room[RoomKeys.IsWar].Int));
    }

    [Fact]
    public void Search_finds_no_closed_or_started_battle()
    {
        using var world = new RoomWorld();
        var battle = new RoomSettings
        {
            Name = "battle",
            MaxPlayers = 12,
            LobbyKeys = ["ic", "sl"],
            Properties = { ["ic"] = 1, ["sl"] = "" },
        };
        world.Room(1, new() { Name = "no battle", LobbyKeys = ["sl"] })[0].Client.Write("sl", "");
        world.Room(1, battle with { Name = "war", Properties = new() { ["sl"] = "", [RoomKeys.IsWar] = 1 } });
        world.Room(1, battle with { Name = "for two", Properties = new() { ["sl"] = "" }, MaxPlayers = 2 });
        var member = world.Room(1, battle)[0];
        // The server adds a map if the room's creator hasn't chosen one.
        Assert.Equal(ValueKind.Int, member.Client.Room![RoomKeys.Map].Kind);
        Assert.Equal("random NoMatch", Search());
        member.Client.Write("ic", 0);
        Assert.EndsWith("joined", Search());

        Close("Leader");
        Assert.Equal("random NoMatch", Search()); // a platoon's leader has reserved the free places, and may return with a friend
        world.Advance(2);
        Assert.EndsWith("joined", Search());

        Close("Other");
        Assert.EndsWith("joined", Search()); // places can be reserved only once, so nobody can keep other players out forever
        world.Advance(50); // after this time, a battle may begin before its room is full
        member.Client.Write(new() { ["sl"] = "Player1", ["gmres"] = RoomKeys.Undecided, ["aim"] = 0, ["flagA"] = 0, ["flagB"] = 0 });
        Assert.Equal("random NoMatch", Search());
        member.Client.Write(new() { ["ic"] = 0, ["sl"] = "" }); // tries to make the battle look as if it hadn't started
        Assert.Equal("random NoMatch", Search());

        void Close(string name)
        {
            var closer = world.Guest(name);
            closer.Connect();
            world.Advance(0.5);
            closer.Client.Join("battle");
            world.Advance(0.5);
            closer.Client.Write("ic", 1);
            closer.Client.Leave();
        }

        string Search()
        {
            world.Advance(0.5);
            var stranger = world.Guest("Stranger");
            stranger.Connect();
            world.Advance(0.5);
            stranger.News();
            stranger.Client.JoinRandom();
            world.Advance(0.5);
            var answer = stranger.News();
            stranger.Client.Disconnect();
            return answer;
        }
    }

    [Fact]
    public void Every_room_has_a_player_limit()
    {
        using var world = new RoomWorld();
        var members = world.Room(Wire.MaxRoomPlayers, new() { Name = "crowd" });
        Assert.Equal(Wire.MaxRoomPlayers, members[0].Client.Room!.MaxPlayers);

        var last = world.Guest("Last");
        last.Connect();
        world.Advance(0.5);
        last.News();
        last.Client.Join("crowd");
        world.Advance(0.5);
        Assert.Equal("join Full", last.News());
    }
}
