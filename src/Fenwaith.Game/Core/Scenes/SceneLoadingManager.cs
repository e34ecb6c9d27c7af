using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Leads through the scene between two others. On the way to the menu it joins the room that all players in the menu share.</summary>
public sealed class SceneLoadingManager : Component
{
    static SceneLoadingManager() => GameHost.Fresh += static () => SceneToLoad = "";

    /// <summary>What comes next; the menu unless somebody said otherwise.</summary>
    public static string SceneToLoad
    {
        get => field is { Length: > 0 } scene ? scene : AppConstant.SceneMainMenu;
        set;
    } = "";

    private RoomClient? _client;

    public override void Started()
    {
        BackEndManager.Instance?.IsUserBanned();
        if (TeamPlay.IsOpenTeamPlay || TeamPlay.IsBrigadeWar) TeamPlay.BackFromTeamGame = true;
        if (SceneToLoad != AppConstant.SceneMainMenu)
        {
            Scenes.Load(SceneToLoad);
            return;
        }
        _client = GameNetwork.Client;
        Listen(_client);
        if (_client.State == ClientState.Disconnecting) return; // the end of that leads on
        _client.PlayerName = UserSettings.Instance.PlayerName;
        FWDebug.Log($"Is connected:{_client.IsConnected}  {_client.State}");
        if (_client.IsConnected) OnJoinedLobby();
        else GameNetwork.ConnectToServerAndJoinLobby(AppManager.EuropeanRegion, AppConstant.VersionNetWW2);
    }

    public override void Ended()
    {
        if (_client == null) return;
        _client.JoinedLobby -= OnJoinedLobby;
        _client.JoinedRoom -= OnJoinedRoom;
        _client.CreateFailed -= OnRoomFailed;
        _client.JoinFailed -= OnRoomFailed;
        _client.ConnectFailed -= OnConnectFailed;
        _client.Disconnected -= GoOn;
    }

    private void Listen(RoomClient client)
    {
        client.JoinedLobby += OnJoinedLobby;
        client.JoinedRoom += OnJoinedRoom;
        client.CreateFailed += OnRoomFailed;
        client.JoinFailed += OnRoomFailed;
        client.ConnectFailed += OnConnectFailed;
        client.Disconnected += GoOn;
    }

    private void OnJoinedLobby()
    {
        FWDebug.Log("On Joined Lobby");
        GameNetwork.Client.PlayerName = UserSettings.Instance.PlayerName;
        GameNetwork.Client.JoinOrCreate(new() { Name = ChatManager.allChatRoomName });
    }

    private void OnJoinedRoom()
    {
        FWDebug.Log($"OnJoinedRoom: {GameNetwork.Client.Room}");
        GoOn();
    }

    // The menu works outside the room as well, so no failure keeps the player here.
    private void OnRoomFailed(RoomFailure cause, string message)
    {
        FWDebug.Log($"No room: {cause} {message}");
        GoOn();
    }

    private void OnConnectFailed(LossCause cause)
    {
        FWDebug.Log($"No connection: {cause}");
        GoOn();
    }

    private void GoOn() => Scenes.Load(SceneToLoad);
}
