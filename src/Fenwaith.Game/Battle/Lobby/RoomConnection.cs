namespace Fenwaith.Game;

/// <summary>Connects a lobby to the server and finds a room for the player. After a failure, it soon tries again.</summary>
/// <param name="lobby">Runs delayed calls, which end with the lobby's scene.</param>
/// <param name="search">How far the search for a battle has got.</param>
internal sealed class RoomConnection(
    Component lobby, NetworkSession network, BattleSearch search, LobbyPlayer player, LobbyExit exit,
    Action<Phrase> showMessage)
{
    private const double RetrySeconds = 2, AddressCheckSeconds = 0.1, SignInCheckSeconds = 0.1, MaxSignInSeconds = 6;

    /// <summary>The map selected on the command line. Null if any map will do.</summary>
    public int? RequestedMapIndex { get; set; }

    /// <summary>Connects once the player is signed in, or after a few seconds in any case.</summary>
    public IEnumerator<Wait> ConnectWhenSignedIn()
    {
        showMessage(UiText.Connecting);
        yield return Wait.UntilDrawn();
        var deadline = Clock.Now + MaxSignInSeconds;
        while (!player.IsSignedIn && Clock.Now < deadline) yield return Wait.ForSeconds(SignInCheckSeconds);
        Connect();
    }

    private void Connect()
    {
        if (search.IsLeaving) return;
        showMessage(UiText.Connecting);
        var isAddressKnown = GameServer.TryPrepareAddress();
        if (!isAddressKnown)
        {
            lobby.RunAfter(AddressCheckSeconds, Connect);
            return;
        }
        // The other clients in a room know the player by the name that they had there.
        if (!search.HasRoom) player.SetRecordAsName();
        var request = search.IsAmongSlowPlayers ? ConnectRequest.ForSlowPlayers : new();
        network.Connect(request with { TriesAllRegions = true });
    }

    /// <summary>Connects to other players with a slow connection, who only play among themselves.</summary>
    public void ConnectToSlowPlayers()
    {
        search.OnSlowPlayersChosen();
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
        showMessage(GameServer.AreBattlesLocal ? UiText.PreparingBattle : UiText.JoiningBattle);
        var finder = new RoomFinder(network.Client);
        if (player.War is not { } war)
        {
            finder.JoinOrCreate(RequestedMapIndex);
            return;
        }
        // If everyone was disconnected, the war's room is gone and has to be created again.
        var level = Matchmaking.GetLevel(player.SelectedVehicleId);
        finder.JoinOrCreateWarRoom(new(level, war.MapIndex) { Name = war.RoomName, IsVisible = false });
    }

    public void OnJoinFailed(RoomFailure cause, string message)
    {
        Log.Info($"Room {search.RoomName} is gone: {cause} {message}");
        search.ForgetRoom();
        var isWarRoomClosed = player.Party == BattleParty.ClanTeam && cause != RoomFailure.NoSuchRoom;
        var isPlatoonRoomClosed = player.Party == BattleParty.Platoon && cause is RoomFailure.Closed or RoomFailure.Full;
        if (isWarRoomClosed) exit.LeaveMissedWar();
        else if (isPlatoonRoomClosed) exit.LeaveWithoutTeammate();
        else FindRoom();
    }

    public void OnCreateFailed(RoomFailure cause, string message) =>
        RetryLater(FindRoom, UiText.ServerHasNoRoom, $"{cause} {message}");

    public void OnConnectFailed(ConnectionError cause)
    {
        search.OnConnectFailed();
        var mayGiveUp = !GameServer.AreBattlesLocal && player.Party != BattleParty.ClanTeam;
        if (search.HasFailedTooOften && mayGiveUp)
        {
            ContinueWithoutServer(cause);
            return;
        }
        var isRefused = cause is ConnectionError.SignInRefused or ConnectionError.WrongProtocol or ConnectionError.TurnedOut;
        RetryLater(Connect, isRefused ? UiText.ServerRefusedConnection : UiText.ServerNotResponding, $"{cause}");
    }

    /// <summary>Lets the player fight against bots on this computer. Platoon members return to the menu instead.</summary>
    private void ContinueWithoutServer(ConnectionError cause)
    {
        if (player.Party == BattleParty.Platoon)
        {
            exit.LeaveWithoutTeammate();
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
        Log.WarnPlayer(message); // on the console
        showMessage(message);
        lobby.RunAfter(RetrySeconds, retryAction);
    }
}
