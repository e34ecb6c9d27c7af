using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Implemented by components that are notified of changes to the connection and the room for as long as they exist. They only implement the
/// methods that they need, explicitly. <see cref="RoomClient"/> documents when each one is called.
/// </summary>
public interface IRoomListener : IRegistered
{
    void ConnectedToMaster() { }
    void JoinedLobby() { }
    void ConnectFailed(ConnectionError cause) { }
    void Disconnected() { }

    void JoinedRoom() { }
    void LeftRoom() { }
    void CreateFailed(RoomFailure cause, string message) { }
    void JoinFailed(RoomFailure cause, string message) { }
    void RandomJoinFailed(RoomFailure cause, string message) { }

    void PlayerJoined(Player player) { }
    void PlayerLeft(Player player) { }
    void PropertiesChanged(IReadOnlyDictionary<string, Value> changes) { }
    void OwnershipRequested(NetView view, Player player) { }
}
