using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Implemented by components that are notified of changes to the connection and the room for as long as they exist. They only implement the
/// methods that they need, explicitly. <see cref="RoomClient"/> documents when each one is called.
/// </summary>
public interface IRoomListener : IRegistered
{
    void OnConnectedToMaster() { }
    void OnJoinedLobby() { }
    void OnConnectFailed(ConnectionError cause) { }
    void OnDisconnected() { }

    void OnJoinedRoom() { }
    void OnLeftRoom() { }
    void OnCreateFailed(RoomFailure cause, string message) { }
    void OnJoinFailed(RoomFailure cause, string message) { }
    void OnRandomJoinFailed(RoomFailure cause, string message) { }

    void OnPlayerJoined(Player player) { }
    void OnPlayerLeft(Player player) { }
    void OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes) { }
    void OnOwnershipRequested(NetView view, Player player) { }
}
