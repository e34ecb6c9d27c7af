using Fenwaith.Net;

namespace Fenwaith.Game;

// Connects to the server and finds a room for the player. BattleSearch keeps track of how far that has got.
public sealed partial class LobbyManageruUI
{
    private const double RetrySeconds = 2, AddressCheckSeconds = 0.1, MaxSignInSeconds = 6;

    /// <summary>Whether the lobby is looking for other players with a slow connection.</summary>
    public bool IsBadPing => _search.IsBadPing;

    /// <summary>Whether other players can reach the server on which this client plays.</summary>
    private static bool IsServerShared => GameServer.IsShared && !GameServer.IsLeft;

    private static bool IsPremium => UserSettings.Instance.IsPlatinum || UserSettings.Instance.PlatinumBattles > 0;

    /// <summary>Whether the player is signed in and isn't just changing their name.</summary>
    private static bool IsSignedIn => BackEndManager.IsReady && !BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick);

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
        if (_search.IsLeaving) return;
        lobbyPanel.ShowMessage(UiText.Connecting);
        if (!GameServer.HasAddress)
        {
            RunAfter(AddressCheckSeconds, Connect);
            return;
        }
        if (_search.RoomName == null) SetPlayerRecord(); // other clients know a rejoining player by the old record
        GamePropertiesManager.SetOverrideBestCloudServer();
        if (IsBadPing) GameNetwork.ConnectToBadPingServer();
        else GameNetwork.ConnectToServer();
    }

    private void SetPlayerRecord()
    {
        var (nick, tankId) = (UserManager.Instance.StorePlayerName(), _tank.GetTankID()); // the login may have changed the player's name
        var cannonId = UserSettings.Instance.OwnedVehicles.GetCannonId(tankId);
        // Players without a cannon are asked whether they want to fight without one. Platoon members aren't asked, and get the default
        // cannon.
        if (cannonId < 1 && TeamPlay.TeamPlayId != 0) cannonId = _tank.DefaultPrimaryWeapon;
        GameNetwork.SetupLobby(nick, tankId, cannonId, TeamPlay.TeamPlayId, IsPremium);
    }

    /// <summary>Looks for other players whose connection is as slow as this one.</summary>
    public void ConnectToBadPingServer()
    {
        _search.RestartWithBadPing();
        GameNetwork.DisconnectFromServer();
        Connect();
    }

    void IRoomListener.OnConnectedToMaster()
    {
        _search.OnConnected();
        if (_search.RoomName is { } roomName) GameNetwork.Client.JoinRoom(roomName);
        else FindRoom();
    }

    private void FindRoom()
    {
        if (_search.IsLeaving) return;
        lobbyPanel.ShowMessage(IsServerShared ? UiText.JoiningBattle : UiText.PreparingBattle);
        // If everyone in a clan war was disconnected, its room is gone and has to be created again.
        if (TeamPlay.IsBrigadeWar) GameNetwork.JoinOrCreateRoomForBrigadeWar();
        else GameNetwork.Rooms.JoinOrCreate(GameNetwork.MaxGamePlayers, _requestedMapIndex);
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message)
    {
        Log.Info($"Room {_search.RoomName} is gone: {cause} {message}");
        _search.OnRoomLost();
        if (TeamPlay.IsBrigadeWar && cause != RoomFailure.NoSuchRoom) OnClanWarMissed();
        else if (TeamPlay.IsMyPlayerInTeamPlay && cause is RoomFailure.Closed or RoomFailure.Full) OnTeammateMissed();
        else FindRoom();
    }

    void IRoomListener.OnCreateFailed(RoomFailure cause, string message) =>
        RetryLater(UiText.ServerHasNoRoom, $"{cause} {message}", FindRoom);

    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        var canPlayWithoutServer = IsServerShared && !TeamPlay.IsBrigadeWar;
        if (canPlayWithoutServer) _search.OnConnectFailed();
        if (canPlayWithoutServer && _search.HasFailedTooOften) LeaveServer(cause);
        else
        {
            var isRefused = cause is ConnectionError.SignInRefused or ConnectionError.WrongProtocol or ConnectionError.TurnedOut;
            RetryLater(isRefused ? UiText.ServerRefusedConnection : UiText.ServerNotResponding, $"{cause}", Connect);
        }
    }

    /// <summary>Lets the player fight against bots on this computer. Platoon members return to the menu instead.</summary>
    private void LeaveServer(ConnectionError cause)
    {
        if (TeamPlay.IsMyPlayerInTeamPlay)
        {
            OnTeammateMissed();
            return;
        }
        GameServer.IsLeft = true;
        RetryLater(UiText.PlayingOffline, $"{cause}", Connect);
    }

    void IRoomListener.OnDisconnected()
    {
        if (!_search.IsConnected) return; // the connection of an earlier battle was closed on purpose
        _search.OnDisconnected();
        RetryLater(UiText.Reconnecting, "Disconnected", Connect);
    }

    private void RetryLater(Phrase message, string cause, Action retryAction)
    {
        if (_search.IsLeaving) return;
        Log.Info($"No battle yet: {cause}");
        Log.WarnPlayer(message);
        lobbyPanel.ShowMessage(message);
        RunAfter(RetrySeconds, retryAction);
    }
}
