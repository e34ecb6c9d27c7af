using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// A component that lists this interface hears what becomes of the connection and the room, for as long as it exists. It writes the
/// methods that it needs, with the interface's name before them. <see cref="RoomClient"/> says when each one comes.
/// </summary>
public interface IRoomListener : IKnown
{
    void ConnectedToMaster() { }
    void JoinedLobby() { }
    void ConnectFailed(LossCause cause) { }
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
