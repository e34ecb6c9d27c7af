using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Controls the loading scene, which is shown between two other scenes. Before the menu, it joins the room that all players in the menu
/// share.
/// </summary>
public sealed partial class SceneLoadingManager : Component, IRoomListener
{
    /// <summary>Seconds to wait for the shared room. After that, the menu opens anyway and keeps trying to join the room.</summary>
    private const double MaxWaitSeconds = 2;

    /// <summary>Name of the scene that follows.</summary>
    public string NextScene { get; init; } = SceneToLoad;

    public override void OnStarted()
    {
        if (TeamPlay.IsOpenTeamPlay || TeamPlay.IsBrigadeWar) TeamPlay.BackFromTeamGame = true;
        if (NextScene != AppConstant.SceneMainMenu || GameServer.IsLeft)
        {
            LoadNextScene();
            return;
        }
        RunAfter(MaxWaitSeconds, LoadNextScene);
        var client = GameNetwork.Client;
        if (client.State == ClientState.Disconnecting) return; // once disconnected, OnDisconnected() loads the next scene
        client.PlayerName = UserSettings.Instance.PlayerName;
        Log.Info($"Is connected:{client.IsConnected}  {client.State}");
        if (client.IsConnected) JoinSharedRoom();
        else ChatManager.ConnectToChatRoom();
    }

    void IRoomListener.OnJoinedLobby() => JoinSharedRoom();

    void IRoomListener.OnJoinedRoom()
    {
        Log.Info($"OnJoinedRoom: {GameNetwork.Client.Room}");
        LoadNextScene();
    }

    // The menu also works without the room, so the player gets there even after a failure.
    void IRoomListener.OnCreateFailed(RoomFailure cause, string message) => ContinueWithoutRoom(cause, message);
    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => ContinueWithoutRoom(cause, message);

    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        Log.Info($"No connection: {cause}");
        LoadNextScene();
    }

    void IRoomListener.OnDisconnected() => LoadNextScene();

    private static void JoinSharedRoom()
    {
        Log.Info("On Joined Lobby");
        GameNetwork.Client.PlayerName = UserSettings.Instance.PlayerName;
        GameNetwork.Client.JoinOrCreateRoom(new() { Name = ChatManager.allChatRoomName });
    }

    private void ContinueWithoutRoom(RoomFailure cause, string message)
    {
        Log.Info($"No room: {cause} {message}");
        LoadNextScene();
    }

    private void LoadNextScene() => Scenes.Load(NextScene);
}
