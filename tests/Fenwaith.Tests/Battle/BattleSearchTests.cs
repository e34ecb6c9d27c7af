using Fenwaith.Game;

namespace Fenwaith.Tests;

public sealed class BattleSearchTests
{
    [Fact]
    public void Player_who_loses_the_connection_rejoins_the_same_room()
    {
        var search = new BattleSearch();
        search.OnConnected();
        search.OnRoomEntered("room");
        search.OnDisconnected();
        Assert.Equal((false, false, "room"), (search.IsConnected, search.IsWaitingForPlayers, search.RoomName));
    }

    [Fact]
    public void Player_who_has_left_the_lobby_stays_out()
    {
        var search = new BattleSearch();
        search.OnLeaving();
        search.OnConnected();
        search.OnRoomEntered("room");
        Assert.Equal((true, false, false), (search.IsLeaving, search.IsConnected, search.IsWaitingForPlayers));
    }
}
