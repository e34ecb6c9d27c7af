using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Spawns this client's vehicles, agrees with the other clients on the start time, and reconnects after a lost connection.
/// </summary>
public sealed class GameNetManager : Component, IRegistered, IRoomListener
{
    private GameManager? gameManager;
    private bool hasUserQuitTheGame;

    /// <summary>The network manager of the current battle. Null outside battles.</summary>
    public static GameNetManager? Instance => Registry<GameNetManager>.NewestComponent;
    public static bool IsReady => Instance != null;

    /// <summary>Whether any players are left to fight this bot host's bots. Always true on a player's client.</summary>
    public bool IsAnyHumanPlayerInGame => !MenuAiManager.IsActiveAI || GameNetwork.Client.Room is { OtherPlayers.Count: > 0 };

    /// <summary>Whether this client reconnects after the connection has been lost.</summary>
    public bool IsReconnectingAvailable { get; set; } = true;

    /// <summary>
    /// Whether a lost connection is being restored. The battle is paused on this client until the player's vehicle is back.
    /// </summary>
    public bool IsReconnecting { get; set; }

    /// <summary>When the battle starts, in seconds on the clock that all clients in the room share.</summary>
    public double GameStartTime { get; private set; }

    /// <summary>Whether the room has a start time.</summary>
    public bool IsGameStartCountDownActivated { get; private set; }

    public override void OnStarted()
    {
        IsReconnectingAvailable = !MenuAiManager.IsActiveAI;
        gameManager = GameManager.Instance;
        if (GameNetwork.IsOfflineGame) return;
        if (GameNetwork.Client.Room == null)
        {
            gameManager?.HandleDisconnection();
            return;
        }
        ReadStartTime(GameNetwork.Client.Room.Properties);
        if (GameConfig.Player.ID != 0 && !SpawnOwnVehicle()) return;
        var botSpawner = new BotSpawner(this, gameManager);
        Begin(botSpawner.SpawnOwnBots());
        Begin(botSpawner.SpawnAbandonedBots());
    }

    public override void OnLateFrame() => GameNetwork.Client.SendStates();

    private bool SpawnOwnVehicle()
    {
        var player = GameConfig.Player;
        if (ResolveStartPos(player.IsTeamA, player.OrderInTeam) is not { } startPosition) return false;
        gameManager?.playerCamera?.SetPositionByStartPos(startPosition);
        CreateNetTank(player, startPosition);
        return true;
    }

    /// <summary>Spawns a vehicle at its start position, for everyone in the room.</summary>
    internal void SpawnVehicle(GCPlayer player) => CreateNetTank(player, ResolveStartPos(player.IsTeamA, player.OrderInTeam));

    public void CreateNetTank(GCPlayer player, Node? startPos)
    {
        if (startPos != null) GameNetwork.InstantiateTank(player, startPos.Position, startPos.Rotation);
    }

    private Node? ResolveStartPos(bool isTeamA, int orderInTeam)
    {
        if (StartPositions.Instance is { } startPositions)
        {
            startPositions.Setup(GameNetwork.GetRoomMapStartPositionsGroup());
            if (startPositions.GetPositionForPlayer(isTeamA, orderInTeam) is { } startPosition) return startPosition;
            Log.Warn($"Trying resolve SPARE start position for {isTeamA}, {orderInTeam}");
            if (startPositions.GetSparePositionForPlayer(isTeamA) is { } sparePosition) return sparePosition;
        }
        Log.Error($"Cannot resolve start position for {isTeamA}, {orderInTeam}");
        gameManager?.HandleFatalError();
        return null;
    }

    public void CallRPC_SendChatCommand(int commandId) => CallOthers(nameof(TankNetwork.RPC_SendChatCommand), commandId);

    /// <summary>
    /// The network object used to send calls to other clients: the player's vehicle or, if there is none, any object that this client owns.
    /// </summary>
    private static NetView? CallerView => GameNetwork.IsOfflineGame
        ? null
        : TankNetwork.MyNetworkView ?? GameNetwork.Client.Objects.FirstOrDefault(static view => view.IsLocallyOwned);

    private static void CallOthers(string method, Value argument) => CallerView?.CallOthers(method, argument);

    /// <summary>Proposes a start time. It takes effect once the room announces it.</summary>
    public static void ProposeStartTime(double gameStartTime) => GameNetwork.Client.Write(RoomKeys.StartsAt, gameStartTime);

    public void SetGameStartTime(double gameStartTime)
    {
        GameStartTime = gameStartTime;
        IsGameStartCountDownActivated = true;
    }

    /// <summary>Seconds until the battle starts.</summary>
    public float GetStartCountDown() => (float)Math.Max(0, GameStartTime - GameNetwork.GetTime());
    public bool ShouldBeGameStarted() => IsGameStartCountDownActivated && GameNetwork.GetTime() >= GameStartTime;
    public float GetGameTimeElapsed() => (float)(GameNetwork.GetTime() - GameStartTime);

    /// <summary>
    /// Reads the start time from the room's properties. It may have been set while this client was disconnected or loading the map.
    /// </summary>
    private void ReadStartTime(IReadOnlyDictionary<string, Value> properties)
    {
        if (properties.TryGetValue(RoomKeys.StartsAt, out var startTime)) SetGameStartTime(startTime.Double);
    }

    public void LeaveTheGame()
    {
        hasUserQuitTheGame = true;
        if (GameNetwork.IsConnected) GameNetwork.DisconnectFromServer();
    }

    public void ReconnectGame()
    {
        if (gameManager is { IsGameOver: true }) return; // the player has given up reconnecting
        Log.Info("ReconnectGame");
        IsReconnecting = true;
        if (gameManager?.IsActiveSniper == true) gameManager.DeactivateSniper();
        gameManager?.RemoveAllJoinedTanks();
        GameNetwork.PreviousGameCleanUp();
        GameNetwork.Reconnect();
    }

    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        ReadStartTime(changes);
        RoomPropsManager.Instance?.NetworkCustomRoomPropertiesChanged(changes);
    }

    void IRoomListener.OnPlayerLeft(Player player)
    {
        Log.Info("PlayerDisconnected: " + PlayerNames.GetNick(player.Name));
        gameManager?.UpdateScoreAndResolveGameResult();
        gameManager?.ProposeStartWhenAllArrived();
        gameManager?.LeaveWhenHostIsIdle();
    }

    void IRoomListener.OnConnectedToMaster()
    {
        if (!IsReconnecting) return;
        Log.Info("Joining Room: " + GameConfig.JoinedRoomName);
        GameNetwork.JoinPrivateRoom(GameConfig.JoinedRoomName ?? "");
    }

    void IRoomListener.OnJoinedRoom()
    {
        if (gameManager != null) gameManager.countReconnect = 0;
        if (!IsReconnecting) return;
        WindowManager.HideWindowGameReconnect();
        gameManager?.AwaitVehicles();
        BreakableList.Instance?.SyncWithRoom();
        Registry<MineList>.NewestComponent?.SyncWithRoom();
        var room = GameNetwork.Client.Room!;
        ReadStartTime(room.Properties);
        RoomPropsManager.CountKills(room);
        if (RoomPropsManager.IsVehicleInRoom(GameConfig.Player.ID)) return; // the room will send the vehicle to this client
        IsReconnecting = false;
        SpawnOwnVehicle(); // the connection was lost before the vehicle was spawned in the room
    }

    void IRoomListener.OnJoinFailed(RoomFailure cause, string message)
    {
        Log.Info($"Join failed: {cause} {message}");
        if (!IsReconnecting) return;
        WindowGameReconnect.Instance?.GameDoesNotExist();
        gameManager?.EndWithoutRoom();
    }

    // A failed attempt to reconnect is handled like another lost connection, because nothing else would trigger the next attempt.
    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        Log.Info($"Connection failed: {cause}");
        if (IsReconnecting && gameManager is { IsGameOver: false }) gameManager.NetIsLostTryToReconnect();
    }

    void IRoomListener.OnDisconnected()
    {
        if (GameNetwork.IsOfflineGame || hasUserQuitTheGame || gameManager.OrNull() is not { IsGameOver: false } battle) return;
        Log.Info("Disconnected");
        if (IsReconnectingAvailable) battle.NetIsLostTryToReconnect();
        else battle.HandleDisconnection();
    }
}
