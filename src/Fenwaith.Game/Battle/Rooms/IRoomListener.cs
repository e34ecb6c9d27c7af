namespace Fenwaith.Game;

/// <summary>Notified of changes to the connection and the room. <see cref="RoomClient"/> says when each method is called.</summary>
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

/// <summary>Passes the network client's events on to all <see cref="IRoomListener"/> components in the current scene.</summary>
internal static class RoomEvents
{
    private static ReadOnlySpan<IRoomListener> All => Registry<IRoomListener>.All;

    public static void Forward(RoomClient client)
    {
        client.ConnectedToMaster += static () => { foreach (var listener in All) listener.OnConnectedToMaster(); };
        client.JoinedLobby += static () => { foreach (var listener in All) listener.OnJoinedLobby(); };
        client.ConnectFailed += static cause => { foreach (var listener in All) listener.OnConnectFailed(cause); };
        client.Disconnected += static () => { foreach (var listener in All) listener.OnDisconnected(); };
        client.JoinedRoom += static () => { foreach (var listener in All) listener.OnJoinedRoom(); };
        client.LeftRoom += static () => { foreach (var listener in All) listener.OnLeftRoom(); };
        client.CreateFailed += static (cause, text) => { foreach (var listener in All) listener.OnCreateFailed(cause, text); };
        client.JoinFailed += static (cause, text) => { foreach (var listener in All) listener.OnJoinFailed(cause, text); };
        client.RandomJoinFailed += static (cause, text) => { foreach (var listener in All) listener.OnRandomJoinFailed(cause, text); };
        client.PlayerJoined += static player => { foreach (var listener in All) listener.OnPlayerJoined(player); };
        client.PlayerLeft += static player => { foreach (var listener in All) listener.OnPlayerLeft(player); };
        client.PropertiesChanged += static changes => { foreach (var listener in All) listener.OnPropertiesChanged(changes); };
        client.OwnershipRequested += static (view, user) => { foreach (var listener in All) listener.OnOwnershipRequested(view, user); };
    }
}
