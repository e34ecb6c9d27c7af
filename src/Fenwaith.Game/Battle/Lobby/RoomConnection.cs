using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Connects a lobby to the server and finds a room for the player. After a failure, it soon tries again.</summary>
internal sealed class RoomConnection(
    Component lobby, NetworkSession network, BattleSearch search, LobbyPlayer player, LobbyExit exit, Action<Phrase> showMessage)
{
    private const double RetrySeconds = 2, AddressCheckSeconds = 0.1, SignInCheckSeconds = 0.1, MaxSignInSeconds = 6;

    /// <summary>Index of the map that the player has requested. Null for any map.</summary>
    public int? RequestedMapIndex { get; set; }

    /// <summary>Whether the server would admit the player now. Shared servers require a sign-in with the current name.</summary>
    private static bool IsAdmitted => GameServer.IsLocal
        || (BackEndManager.IsReady && !BackEndManager.Session.UnsentData.HasPendingOrder(Endpoints.ChangeNick));

    /// <summary>Connects once the player is signed in, or after a few seconds in any case.</summary>
    public IEnumerator<Wait> ConnectWhenSignedIn()
    {
        showMessage(UiText.Connecting);
        yield return Wait.UntilDrawn();
        var deadline = Clock.Now + MaxSignInSeconds;
        while (!IsAdmitted && Clock.Now < deadline) yield return Wait.ForSeconds(SignInCheckSeconds);
        Connect();
    }

    private void Connect()
    {
        if (search.IsLeaving) return;
        showMessage(UiText.Connecting);
        var isAddressKnown = GameServer.TryStart();
        if (!isAddressKnown)
        {
            lobby.RunAfter(AddressCheckSeconds, Connect);
            return;
        }
        if (search.RoomName == null) player.SetRecord(); // other clients know a rejoining player by the old record
        GamePropertiesManager.ForgetPreferredRegion();
        network.Connect(search.IsAmongSlowPlayers ? ConnectRequest.ToSlowPlayers : new());
    }

    public void ConnectToSlowPlayers()
    {
        search.RestartAmongSlowPlayers();
        network.Disconnect();
        Connect();
    }

    public void OnConnected()
    {
        search.OnConnected();
        if (search.RoomName is { } roomName) network.Client.JoinRoom(roomName);
        else FindRoom();
    }

    private void FindRoom()
    {
        if (search.IsLeaving) return;
        showMessage(GameServer.IsLocal ? UiText.PreparingBattle : UiText.JoiningBattle);
        var finder = new RoomFinder(network.Client);
        if (TeamPlay.War is { } war)
        {
            // If everyone was disconnected, the war's room is gone and has to be created again.
            var level = Matchmaking.GetLevel(UserSettings.Instance.SelectedTankId);
            finder.JoinOrCreateWarRoom(new(level, war.MapIndex) { Name = war.RoomName, IsVisible = false });
        }
        else finder.JoinOrCreate(RequestedMapIndex);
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
        RetryLater(FindRoom, UiText.ServerHasNoRoom, $"{cause} {message}");

    public void OnConnectFailed(ConnectionError cause)
    {
        var canPlayWithoutServer = !GameServer.IsLocal && TeamPlay.Party != BattleParty.ClanTeam;
        if (canPlayWithoutServer)
        {
            search.OnConnectFailed();
            if (search.HasFailedTooOften)
            {
                PlayWithoutServer(cause);
                return;
            }
        }
        var isRefused = cause is ConnectionError.SignInRefused or ConnectionError.WrongProtocol or ConnectionError.TurnedOut;
        RetryLater(Connect, isRefused ? UiText.ServerRefusedConnection : UiText.ServerNotResponding, $"{cause}");
    }

    /// <summary>Lets the player fight against bots on this computer. Platoon members return to the menu instead.</summary>
    private void PlayWithoutServer(ConnectionError cause)
    {
        if (TeamPlay.Party == BattleParty.Platoon)
        {
            exit.OnTeammateMissed();
            return;
        }
        GameServer.IsUnreachable = true;
        RetryLater(Connect, UiText.PlayingOffline, $"{cause}");
    }

    public void OnDisconnected()
    {
        if (!search.IsConnected) return; // the connection of an earlier battle was closed on purpose
        search.OnDisconnected();
        RetryLater(Connect, UiText.Reconnecting, "Disconnected");
    }

    private void RetryLater(Action retryAction, Phrase message, string logText)
    {
        if (search.IsLeaving) return;
        Log.Info($"No battle yet: {logText}");
        Log.WarnPlayer(message);
        showMessage(message);
        lobby.RunAfter(RetrySeconds, retryAction);
    }
}
