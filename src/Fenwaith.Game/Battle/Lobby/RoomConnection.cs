using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Connects a lobby to the server and finds a room for the player. <see cref="BattleSearch"/> keeps track of how far that has got.
/// </summary>
internal sealed class RoomConnection(Component lobby, LobbyPanel panel, BattleSearch search, LobbyPlayer player, LobbyExit exit)
{
    private const double RetrySeconds = 2, AddressCheckSeconds = 0.1, MaxSignInSeconds = 6;

    /// <summary>Index of the map that the player has requested. Null for any map.</summary>
    public int? RequestedMapIndex { get; set; }

    /// <summary>Whether the player is signed in and isn't just changing their name.</summary>
    private static bool IsSignedIn => BackEndManager.IsReady && !BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick);

    /// <summary>
    /// Waits a few seconds for the player to be signed in, because a shared server only admits players who are. The player's own server
    /// doesn't need an account.
    /// </summary>
    public IEnumerator<Wait> ConnectWhenSignedIn()
    {
        panel.ShowMessage(UiText.Connecting);
        yield return Wait.UntilDrawn();
        var deadline = Clock.Now + MaxSignInSeconds;
        while (!GameServer.IsLocal && !IsSignedIn && Clock.Now < deadline) yield return Wait.ForSeconds(0.1);
        Connect();
    }

    private void Connect()
    {
        if (search.IsLeaving) return;
        panel.ShowMessage(UiText.Connecting);
        if (!GameServer.TryStart())
        {
            lobby.RunAfter(AddressCheckSeconds, Connect);
            return;
        }
        if (search.RoomName == null) player.SetRecord(); // other clients know a rejoining player by the old record
        GamePropertiesManager.SetOverrideBestCloudServer();
        if (search.IsBadPing) GameNetwork.ConnectToBadPingServer();
        else GameNetwork.ConnectToServer();
    }

    /// <summary>Looks for other players whose connection is as slow as this one.</summary>
    public void ConnectToBadPingServer()
    {
        search.RestartWithBadPing();
        GameNetwork.DisconnectFromServer();
        Connect();
    }

    public void OnConnected()
    {
        search.OnConnected();
        if (search.RoomName is { } roomName) GameNetwork.Client.JoinRoom(roomName);
        else FindRoom();
    }

    private void FindRoom()
    {
        if (search.IsLeaving) return;
        panel.ShowMessage(GameServer.IsLocal ? UiText.PreparingBattle : UiText.JoiningBattle);
        // If everyone in a clan war was disconnected, its room is gone and has to be created again.
        if (TeamPlay.IsBrigadeWar) GameNetwork.JoinOrCreateRoomForBrigadeWar();
        else GameNetwork.Rooms.JoinOrCreate(RequestedMapIndex);
    }

    public void OnJoinFailed(RoomFailure cause, string message)
    {
        Log.Info($"Room {search.RoomName} is gone: {cause} {message}");
        search.OnRoomLost();
        switch (TeamPlay.Party)
        {
            case BattleParty.ClanTeam when cause != RoomFailure.NoSuchRoom: exit.OnClanWarMissed(); break;
            case BattleParty.Platoon when cause is RoomFailure.Closed or RoomFailure.Full: exit.OnTeammateMissed(); break;
            default: FindRoom(); break;
        }
    }

    public void OnCreateFailed(RoomFailure cause, string message) =>
        RetryLater(UiText.ServerHasNoRoom, $"{cause} {message}", FindRoom);

    public void OnConnectFailed(ConnectionError cause)
    {
        var canPlayWithoutServer = !GameServer.IsLocal && TeamPlay.Party != BattleParty.ClanTeam;
        if (canPlayWithoutServer) search.OnConnectFailed();
        if (canPlayWithoutServer && search.HasFailedTooOften) LeaveServer(cause);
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
            exit.OnTeammateMissed();
            return;
        }
        GameServer.IsLeft = true;
        RetryLater(UiText.PlayingOffline, $"{cause}", Connect);
    }

    public void OnDisconnected()
    {
        if (!search.IsConnected) return; // the connection of an earlier battle was closed on purpose
        search.OnDisconnected();
        RetryLater(UiText.Reconnecting, "Disconnected", Connect);
    }

    private void RetryLater(Phrase message, string cause, Action retryAction)
    {
        if (search.IsLeaving) return;
        Log.Info($"No battle yet: {cause}");
        Log.WarnPlayer(message);
        panel.ShowMessage(message);
        lobby.RunAfter(RetrySeconds, retryAction);
    }
}
