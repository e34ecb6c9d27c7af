using Fenwaith.Net;

namespace Fenwaith.Tests;

public sealed class RejoinTests
{
    [Theory]
    [InlineData(1)] // the server hasn't noticed yet that the old connection is lost
    [InlineData(15)]
    public void Reconnected_player_gets_their_place_and_objects_back(double secondsAway)
    {
        using var world = RoomWorld.Bad(seed: 7);
        var guests = world.Room(12);
        guests[0].Client.Instantiate("UNITS/First", default, Quaternion.Identity);
        world.Advance(3);
        var view = guests[1].Client.Instantiate("UNITS/Tank", new(1, 2, 3), Quaternion.Identity, "record")!;
        guests[1].Client.Instantiate("UNITS/Bot", default, Quaternion.Identity);
        guests[1].Client.Write("gmres", 4);
        world.Advance(3);
        foreach (var guest in guests) guest.News();

        guests[1].CutConnection();
        guests[1].IsBusy = true;
        world.Advance(secondsAway);
        guests[1].IsBusy = false;
        guests[1].Client.TimeOut = 0.5;
        world.Until(() => guests[1].Client.State == ClientState.Disconnected);
        Assert.Equal(("lost ClientTimeOut; disconnected", true), (guests[1].News(), view.IsLocallyOwned));

        guests[1].Client.ForgetObjects();
        guests[1].Connect();
        world.Advance(3);
        guests[1].Client.Join("battle");
        world.Advance(3);
        Assert.Equal("master; gmres=4; joined; made 1001; made 2001; made 2002", guests[1].News());
        var again = guests[1].Client.Objects[1];
        Assert.Equal((2001, "UNITS/Tank", "record"), (again.Id, again.Path, again.Data[0].Text));
        Assert.Equal(new Vector3(1, 2, 3), again.Position);
        Assert.False(again.IsLocallyOwned);
        Assert.Equal((12, 13), (guests[1].Client.Room!.Players.Count, guests[1].Client.Room!.Me.Actor));

        again.RequestOwnership();
        world.Advance(3);
        Assert.True(again.IsLocallyOwned);
        Assert.Equal("-Player2; +Player2; Player2 wants 2001", guests[5].News());
        Assert.Equal(13, guests[5].Client.Objects[1].Owner!.Actor);

        // Clients must not mistake the new owner's first states for outdated ones of the previous owner.
        again.WriteState = static () => new byte[] { 7, 0, 0, 0 };
        world.Advance(3);
        Assert.Contains((2001, 7), guests[5].States);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(50)]
    public void Room_waits_for_its_only_player_to_reconnect(double secondsAway)
    {
        using var world = new RoomWorld();
        var guest = world.Room(1)[0];
        guest.Client.TimeOut = 2;
        guest.Client.Write("hp", 70);
        guest.Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
        world.Advance(1);
        guest.News();

        guest.CutConnection();
        guest.IsBusy = true; // simulates a computer that is asleep
        world.Advance(secondsAway);
        guest.IsBusy = false;
        world.Advance(3);

        guest.Connect();
        world.Advance(1);
        guest.Client.Join("battle");
        world.Advance(1);
        guest.Client.Objects[^1].RequestOwnership();
        world.Advance(1);

        Assert.Equal("lost ClientTimeOut; disconnected; master; hp=70; joined; made 1001", guest.News());
        Assert.True(guest.Client.Objects[^1] is { IsLocallyCreated: true, IsLocallyOwned: true });
        Assert.Equal((1, 1), (world.Server.ClientCount, guest.Client.Room!.Players.Count));
    }

    [Fact]
    public void Player_who_disconnects_repeatedly_gets_their_place_back()
    {
        using var world = new RoomWorld();
        var guest = world.Room(2)[0];
        for (var i = 0; i < 6; i++)
        {
            guest.CutConnection();
            guest.Client.TimeOut = 0.2;
            world.Until(() => guest.Client.State == ClientState.Disconnected);
            guest.Connect();
            world.Until(() => guest.Client.State == ClientState.Master);
        }
        guest.Client.Join("battle");
        world.Until(() => guest.Client.State == ClientState.Room);
        world.Advance(15); // long enough for the old connections to time out
        Assert.Equal((ClientState.Room, 2), (guest.Client.State, guest.Client.Room!.Players.Count));
    }

    [Fact]
    public void Objects_can_only_be_taken_by_or_given_to_eligible_players()
    {
        using var world = new RoomWorld();
        var guests = world.Room(3);
        guests[0].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity);
        world.Advance(0.5);
        foreach (var guest in guests) guest.News();
        guests[1].Client.Objects[0].RequestOwnership();
        guests[2].Client.Objects[0].TransferOwnership(guests[2].Client.Room!.Me);
        world.Advance(0.5);
        Assert.Equal(("Player2 wants 1001", "Player2 wants 1001"), (guests[0].News(), guests[2].News()));
        Assert.All(guests, static guest => Assert.Equal(1, guest.Client.Objects[0].Owner!.Actor));

        guests[0].Client.Disconnect();
        world.Advance(0.5);
        guests[1].Client.Objects[0].RequestOwnership();
        world.Advance(0.5);
        Assert.Null(guests[2].Client.Objects[0].Owner);
        Assert.False(guests[1].Client.Objects[0].IsLocallyOwned);

        var own = guests[1].Client.Instantiate("UNITS/Tank", default, Quaternion.Identity)!;
        world.Advance(0.5);
        own.TransferOwnership(guests[1].Client.Room!.Find(3)!); // player 3 hasn't requested this vehicle
        world.Advance(0.5);
        Assert.True(own.IsLocallyOwned);
        guests[2].Client.Objects[1].RequestOwnership();
        world.Advance(0.5);
        own.TransferOwnership(guests[1].Client.Room!.Find(3)!);
        world.Advance(0.5);
        Assert.Equal((false, true), (own.IsLocallyOwned, guests[2].Client.Objects[1].IsLocallyOwned));
    }
}
