using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>One client of a room does its worst. The others must not notice.</summary>
public sealed class HostileClientTests
{
    private static readonly Dictionary<string, Action<RoomGuest, int>> _attacks = new()
    {
        ["searches with many keys"] = static (hostile, _) => hostile.Send(static message =>
        {
            message.Record(RecordKind.JoinRandom);
            message.Properties(Enumerable.Range(0, 255).ToDictionary(static key => $"{key}", static _ => (Value)0));
        }),
        ["comes and goes a thousand times in one message"] = static (hostile, _) => hostile.Send(static message =>
        {
            for (var i = 0; i < 1000; i++)
            {
                message.Record(RecordKind.Leave);
                message.Record(RecordKind.Join);
                message.Text("battle");
            }
        }),
        ["comes and goes with every message"] = static (hostile, frame) => hostile.Send(message =>
        {
            message.Record(frame % 2 == 0 ? RecordKind.Leave : RecordKind.Join);
            if (frame % 2 == 1) message.Text("battle");
        }),
        ["fills the room with keys"] = static (hostile, frame) => hostile.Client.Write(Enumerable.Range(0, 500).ToDictionary(key => $"junk {frame} {key}", static _ => (Value)1)),
        ["fills the room with text"] = static (hostile, frame) => hostile.Client.Write($"junk {frame}", new string('x', 8000)),
        ["fills the room with objects"] = static (hostile, _) => hostile.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity),
        ["makes huge objects"] = static (hostile, _) => hostile.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity, new byte[Wire.TextBytes]),
        ["makes objects of no kind"] = static (hostile, frame) => hostile.Send(message =>
        {
            message.Record(RecordKind.Instantiate);
            message.Int(hostile.Client.Room!.Me.Actor * Wire.ViewsOfPlayer + 1 + frame);
            message.Text("all of this is\nin the log");
            message.Vector(default);
            message.Turn(Quaternion.Identity);
            message.Values([]);
        }),
        ["gives its objects away"] = static (hostile, frame) =>
        {
            if (frame == 0) hostile.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
            foreach (var player in hostile.Client.Room!.Others) hostile.Client.Objects[^1].GiveTo(player);
        },
        ["asks for an object again and again"] = static (hostile, _) =>
        {
            for (var i = 0; i < 50; i++) hostile.Client.Objects[0].RequestOwnership();
        },
        ["says three wrong bytes whenever it is let in"] = static (hostile, _) =>
        {
            if (hostile.Client.State == ClientState.Disconnected) hostile.Connect();
            else if (hostile.Client.IsConnected) hostile.Send(static message => message.Raw([200, 201, 202]));
        },
    };

    public static TheoryData<string> Attacks => [.. _attacks.Keys];

    [Theory]
    [MemberData(nameof(Attacks))]
    public void The_others_play_on(string attack)
    {
        using var world = new RoomWorld();
        var guests = world.Room(4);
        var (ann, bob, hostile) = (guests[0], guests[1], guests[3]);
        var view = ann.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        world.Advance(0.5);
        var lines = world.Log.Count;
        for (var frame = 0; frame < 300; frame++)
        {
            if (hostile.Client.Room != null || attack.StartsWith("says", StringComparison.Ordinal) || attack.StartsWith("comes", StringComparison.Ordinal) && hostile.Client.IsConnected) _attacks[attack](hostile, frame);
            world.Advance(1 / 60.0);
        }
        bob.News();
        ann.Client.Write("hp", 90);
        view.Call("Say", "hello");
        var own = ann.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        world.Advance(0.2);
        Assert.EndsWith($"hp=90; hello; made {own.Id}", bob.News());
        Assert.All(guests.Take(3), static guest => Assert.True(guest.Client.Room!.Players.Count >= 3 && guest.Client.Objects.Count(static made => made.IsOwnedHere) == (guest.Client.IsMaster ? 2 : 0)));
        Assert.InRange(bob.Told.Count(static told => told.Contains("wants")), 0, 1);
        Assert.InRange(world.Log.Count - lines, 0, 3);
        Assert.DoesNotContain(world.Log, static line => line.Contains("in the log"));

        // Whoever comes now still gets all that is in the room.
        var late = world.Guest("Late");
        late.Connect();
        world.Advance(0.5);
        late.Client.Join("battle");
        world.Advance(0.5);
        Assert.Equal(90, late.Client.Room!["hp"].Int);
        Assert.Contains(late.Client.Objects, made => made.Id == own.Id);
    }

    [Fact]
    public void No_search_leads_into_a_battle_that_is_closed_or_has_begun()
    {
        using var world = new RoomWorld();
        var member = world.Room(1, new() { Name = "battle", MaxPlayers = 12, LobbyKeys = ["ic", "sl"], Properties = { ["ic"] = 1, ["sl"] = "" } })[0];
        Assert.Equal("random NoMatch", Search());
        member.Client.Write("ic", 0);
        Assert.EndsWith("joined", Search());
        member.Client.Write("sl", "Ann\nBob");
        Assert.Equal("random NoMatch", Search());
        member.Client.Write(new() { ["ic"] = 0, ["sl"] = "" }); // to lure others into it
        Assert.Equal("random NoMatch", Search());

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
    public void Every_room_is_full_at_some_time()
    {
        using var world = new RoomWorld();
        Assert.Equal(Wire.RoomPlayers, world.Room(Wire.RoomPlayers, new() { Name = "crowd" })[0].Client.Room!.MaxPlayers);
        var last = world.Guest("Last");
        last.Connect();
        world.Advance(0.5);
        last.News();
        last.Client.Join("crowd");
        world.Advance(0.5);
        Assert.Equal("join Full", last.News());
    }
}
