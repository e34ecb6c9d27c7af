using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Passes the network client's events on to all <see cref="IRoomListener"/> components in the current scene.</summary>
public static partial class GameNetwork
{
    private static ReadOnlySpan<IRoomListener> Listeners => Registry<IRoomListener>.All;

    private static void ForwardEvents(RoomClient client)
    {
        client.ConnectedToMaster += static () => { foreach (var listener in Listeners) listener.ConnectedToMaster(); };
        client.JoinedLobby += static () => { foreach (var listener in Listeners) listener.JoinedLobby(); };
        client.ConnectFailed += static cause => { foreach (var listener in Listeners) listener.ConnectFailed(cause); };
        client.Disconnected += static () => { foreach (var listener in Listeners) listener.Disconnected(); };
        client.JoinedRoom += static () => { foreach (var listener in Listeners) listener.JoinedRoom(); };
        client.LeftRoom += static () => { foreach (var listener in Listeners) listener.LeftRoom(); };
        client.CreateFailed += static (cause, message) =>
        {
            foreach (var listener in Listeners) listener.CreateFailed(cause, message);
        };
        client.JoinFailed += static (cause, message) =>
        {
            foreach (var listener in Listeners) listener.JoinFailed(cause, message);
        };
        client.RandomJoinFailed += static (cause, message) =>
        {
            foreach (var listener in Listeners) listener.RandomJoinFailed(cause, message);
        };
        client.PlayerJoined += static player => { foreach (var listener in Listeners) listener.PlayerJoined(player); };
        client.PlayerLeft += static player => { foreach (var listener in Listeners) listener.PlayerLeft(player); };
        client.PropertiesChanged += static changes => { foreach (var listener in Listeners) listener.PropertiesChanged(changes); };
        client.OwnershipRequested += static (view, player) =>
        {
            foreach (var listener in Listeners) listener.OwnershipRequested(view, player);
        };
    }
}
