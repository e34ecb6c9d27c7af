namespace Fenwaith.Game;

/// <summary>Controls the loading scene. On the way to the menu, it joins the lobby room, which all players in the menu share.</summary>
public sealed partial class SceneLoadingManager : Component, IRoomListener
{
    /// <summary>Seconds to wait for the lobby room. After that, the menu opens anyway and keeps trying to join the room.</summary>
    private const double MaxWaitSeconds = 2;

    private readonly RoomClient _client = GameNetwork.Client;
    private readonly UserSettings _profile = UserSettings.Instance;
    private readonly string _nextScene = SceneToLoad;

    static SceneLoadingManager() => GameHost.GameStarting += static () => SceneToLoad = AppConstant.SceneMenu;

    /// <summary>Name of the scene that follows the next loading scene. <see cref="GameScenes"/> sets it before opening that scene.</summary>
    public static string SceneToLoad { get; set; } = AppConstant.SceneMenu;

    public override void OnStarted()
    {
        TeamPlay.OnReturningFromBattle();
        if (_nextScene == AppConstant.SceneMainMenu && !GameServer.IsUnreachable) EnterLobbyRoom();
        else LoadNextScene();
    }

    private void EnterLobbyRoom()
    {
        RunAfter(MaxWaitSeconds, LoadNextScene);
        if (_client.State == ClientState.Disconnecting) return; // once disconnected, OnDisconnected() loads the next scene
        _client.PlayerName = _profile.PlayerName;
        Log.Info($"Is connected:{_client.IsConnected}  {_client.State}");
        if (_client.IsConnected) JoinRoom();
        else LobbyConnection.Connect(); // OnJoinedLobby() follows
    }

    private void JoinRoom()
    {
        Log.Info("On Joined Lobby");
        _client.PlayerName = _profile.PlayerName;
        LobbyRoom.Join();
    }

    void IRoomListener.OnJoinedLobby() => JoinRoom();

    void IRoomListener.OnJoinedRoom() => LogAndLoadNextScene($"OnJoinedRoom: {_client.Room}");

    // The menu also works without the room, so the player gets there even after a failure.
    void IRoomListener.OnCreateFailed(RoomFailure cause, string message) => LogAndLoadNextScene($"No room: {cause} {message}");
    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => LogAndLoadNextScene($"No room: {cause} {message}");
    void IRoomListener.OnConnectFailed(ConnectionError cause) => LogAndLoadNextScene($"No connection: {cause}");
    void IRoomListener.OnDisconnected() => LoadNextScene();

    private void LogAndLoadNextScene(string result)
    {
        Log.Info(result);
        LoadNextScene();
    }

    private void LoadNextScene() => Scenes.Load(_nextScene);
}
