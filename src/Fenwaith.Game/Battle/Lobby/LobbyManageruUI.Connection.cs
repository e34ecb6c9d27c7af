using Fenwaith.Net;

namespace Fenwaith.Game;

// Finds a room for the player, and rejoins it after the connection has been lost.
public sealed partial class LobbyManageruUI
{
    private const double RetrySeconds = 2, AddressCheckSeconds = 0.1, MaxSignInSeconds = 6;
    private const int MaxFailedAttempts = 3;

    private bool _isConnected;
    private int _failedAttempts;

    /// <summary>Name of the room in which the player is waiting. The client rejoins this room after the connection has been lost.</summary>
    private string connectedRoomName = "";

    /// <summary>Whether the lobby is looking for other players with a slow connection.</summary>
    public bool IsBadPing { get; private set; }

    /// <summary>Whether other players can reach the server on which this client plays.</summary>
    private static bool IsServerShared => GameServer.IsShared && !GameServer.IsLeft;

    private static bool IsPremium => UserSettings.Instance.IsPlatinum || UserSettings.Instance.PlatinumBattles > 0;

    /// <summary>Whether the player is signed in and isn't just changing their name.</summary>
    private static bool IsSignedIn => BackEndManager.IsReady && !BackEndManager.HasPendingOrder(Endpoints.ChangeNick);

    /// <summary>
    /// Waits a few seconds for the player to be signed in, because a shared server only admits players who are. The player's own server
    /// doesn't need an account.
    /// </summary>
    private IEnumerator<Wait> ConnectWhenSignedIn()
    {
        lobbyPanel.ShowMessage(UiText.Connecting);
        yield return Wait.UntilDrawn();
        var deadline = Clock.Now + MaxSignInSeconds;
        while (IsServerShared && !IsSignedIn && Clock.Now < deadline) yield return Wait.ForSeconds(0.1);
        Connect();
    }

    private void Connect()
    {
        if (_isLeaving) return;
        lobbyPanel.ShowMessage(UiText.Connecting);
        if (!GameServer.HasAddress)
        {
            RunAfter(AddressCheckSeconds, Connect);
            return;
        }
        if (connectedRoomName == "") SetPlayerRecord(); // other clients know a rejoining player by the old record
        GamePropertiesManager.SetOverrideBestCloudServer();
        if (IsBadPing) GameNetwork.ConnectToBadPingServer();
        else GameNetwork.ConnectToServer();
    }

    private void SetPlayerRecord()
    {
        var (nick, tankId) = (UserManager.Instance.StorePlayerName(), _tank.GetTankID()); // the login may have changed the player's name
        var cannonId = TankManager.Instance.GetCannonId(tankId);
        // Players without a cannon are asked whether they want to fight without one. Platoon members aren't asked, and get the default
        // cannon.
        if (cannonId < 1 && TeamPlay.TeamPlayId != 0) cannonId = _tank.DefaultPrimaryWeapon;
        GameNetwork.SetupLobby(nick, tankId, cannonId, TeamPlay.TeamPlayId, IsPremium);
    }

    /// <summary>Looks for other players whose connection is as slow as this one.</summary>
    public void ConnectToBadPingServer()
    {
        IsBadPing = true;
        connectedRoomName = "";
        _isConnected = isWaitingForPlayers = false;
        GameNetwork.DisconnectFromServer();
        Connect();
    }

    void IRoomListener.OnConnectedToMaster()
    {
        _isConnected = true;
        _failedAttempts = 0;
        lobbyStartTime = Clock.Now;
        if (connectedRoomName != "") GameNetwork.JoinPrivateRoom(connectedRoomName);
        else FindRoom();
    }

    private void FindRoom()
    {
        if (_isLeaving) return;
        lobbyPanel.ShowMessage(IsServerShared ? UiText.JoiningBattle : UiText.PreparingBattle);
        // If everyone in a clan war was disconnected, its room is gone and has to be created again.
        if (TeamPlay.IsBrigadeWar) GameNetwork.JoinOrCreateRoomForBrigadeWar();
        else GameNetwork.JoinRandomOrCreateRoom(GameNetwork.MaxGamePlayers, _requestedMapIndex);
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message)
    {
        FWDebug.Log($"Room {connectedRoomName} is gone: {cause} {message}");
        connectedRoomName = "";
        if (TeamPlay.IsBrigadeWar && cause != RoomFailure.NoSuchRoom) OnClanWarMissed();
        else if (TeamPlay.IsMyPlayerInTeamPlay && cause is RoomFailure.Closed or RoomFailure.Full) OnTeammateMissed();
        else FindRoom();
    }

    void IRoomListener.OnCreateFailed(RoomFailure cause, string message) =>
        RetryLater(UiText.ServerHasNoRoom, $"{cause} {message}", FindRoom);

    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        // A clan war can't be played offline.
        var hasFailedTooOften = IsServerShared && !TeamPlay.IsBrigadeWar && ++_failedAttempts >= MaxFailedAttempts;
        if (hasFailedTooOften && TeamPlay.IsMyPlayerInTeamPlay) OnTeammateMissed();
        else if (hasFailedTooOften)
        {
            GameServer.IsLeft = true;
            RetryLater(UiText.PlayingOffline, $"{cause}", Connect);
        }
        else
        {
            var isRefused = cause is ConnectionError.SignInRefused or ConnectionError.WrongProtocol or ConnectionError.TurnedOut;
            RetryLater(isRefused ? UiText.ServerRefusedConnection : UiText.ServerNotResponding, $"{cause}", Connect);
        }
    }

    void IRoomListener.OnDisconnected()
    {
        if (!_isConnected) return; // the connection of an earlier battle was closed on purpose
        _isConnected = isWaitingForPlayers = false;
        RetryLater(UiText.Reconnecting, "Disconnected", Connect);
    }

    private void RetryLater(Phrase message, string cause, Action retryAction)
    {
        if (_isLeaving) return;
        Log.Info($"No battle yet: {cause}");
        Log.WarnPlayer(message);
        lobbyPanel.ShowMessage(message);
        RunAfter(RetrySeconds, retryAction);
    }

    void IRoomListener.OnJoinedRoom()
    {
        if (GameNetwork.Client.Room is { } room) EnterRoom(room);
    }

    private void EnterRoom(Room room)
    {
        FWDebug.Log($"OnJoinedRoom: {room}");
        if (connectedRoomName == "" && TeamPlay.TeamPlayId != 0) SetPlayerRecord(); // platoon members join under a plain name
        connectedRoomName = room.Name;
        _isConnected = isWaitingForPlayers = true;
        lobbyStartTime = Clock.Now;
        RunAfter(MaxReturnSeconds, UpdateTeammateWarning); // gives a teammate who lost the connection time to return
        if (GameNetwork.IsRoomModernEra(room) != _tank.IsModernEra) GiveUp(UiText.WrongEra, "LeaveLobbyOnEraNotMatched");
        else if (room.OtherPlayers.Any(static player => IsOwnNick(player.Name)))
            GiveUp(UiText.AlreadyInBattle, $"{UserSettings.Instance.PlayerName} is already in the room");
        else if (GameNetwork.GetRoomGameScene() is { } scene)
        {
            Library.Prepare(scene); // load the map early, so that it's ready when the other players are
            MapName.Text = Phrase.FromLocalizedText(Maps.All[Array.IndexOf(AppConstant.SceneGames, scene)].Name);
            ApplyStartingList(room); // the battle may have started while the platoon was joining or the connection was lost
        }
    }

    private static bool IsOwnNick(string record)
    {
        if (GameNetwork.IsPlainName(record)) return false;
        var nick = GameNetwork.DepackNickNameFromNetPlayerName(record);
        return StringUtils.RemoveClanTagFromNick(nick) == UserSettings.Instance.PlayerName;
    }
}
