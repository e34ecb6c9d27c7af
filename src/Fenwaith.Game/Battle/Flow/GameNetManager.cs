using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Connects the battle to its room: spawns this client's vehicles, passes on changes in the room, and rejoins it after a lost connection.
/// </summary>
public sealed partial class GameNetManager : Component, IRegistered, IRoomListener
{
    private GameManager? gameManager;
    private bool hasUserQuitTheGame;

    /// <summary>The network manager of the current battle. Null outside battles.</summary>
    public static GameNetManager? Instance => Registry<GameNetManager>.NewestComponent;
    public static bool IsReady => Instance != null;

    public BattleStartTime StartTime { get; } = new();

    /// <summary>Whether any players are left to fight this bot host's bots. Always true on a player's client.</summary>
    public bool IsAnyHumanPlayerInGame => !BotHostSettings.Current.IsActive || GameNetwork.Client.Room is { OtherPlayers.Count: > 0 };

    /// <summary>Whether this client reconnects after the connection has been lost. A bot host leaves the battle instead.</summary>
    public static bool IsReconnectingAvailable => !BotHostSettings.Current.IsActive;

    /// <inheritdoc cref="Reconnection.IsActive"/>
    public bool IsReconnecting => gameManager is { Reconnection.IsActive: true };

    public override void OnStarted()
    {
        gameManager = GameManager.Instance;
        if (GameNetwork.IsOfflineGame) return;
        if (GameNetwork.Client.Room is not { } room)
        {
            gameManager?.End.OnConnectionLost();
            return;
        }
        StartTime.Read(room.Properties);
        var spawner = new VehicleSpawner(gameManager);
        if (GameConfig.Player.ID != 0 && !spawner.SpawnOwnVehicle()) return;
        var botSpawner = new BotSpawner(spawner, gameManager);
        Begin(botSpawner.SpawnOwnBots());
        Begin(botSpawner.SpawnAbandonedBots());
    }

    public override void OnLateFrame() => GameNetwork.Client.SendStates();

    /// <summary>Leaves the battle's room without reconnecting.</summary>
    public void LeaveTheGame()
    {
        hasUserQuitTheGame = true;
        if (GameNetwork.IsConnected) GameNetwork.DisconnectFromServer();
    }

    /// <summary>Sends a quick message to the other players.</summary>
    public void CallRPC_SendChatCommand(int commandId)
    {
        if (!GameNetwork.IsOfflineGame) FindCallerView()?.CallOthers(nameof(TankNetwork.RPC_SendChatCommand), commandId);
    }

    /// <summary>
    /// Finds the network object used to send calls to other clients: the player's vehicle or, if there is none, any object that this client
    /// owns.
    /// </summary>
    private static NetView? FindCallerView() =>
        TankNetwork.MyNetworkView ?? GameNetwork.Client.Objects.FirstOrDefault(static view => view.IsLocallyOwned);

    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        StartTime.Read(changes);
        RoomPropsManager.Instance?.NetworkCustomRoomPropertiesChanged(changes);
    }

    void IRoomListener.OnPlayerLeft(Player player)
    {
        Log.Info("PlayerDisconnected: " + PlayerNames.GetNick(player.Name));
        if (gameManager is not { } battle) return;
        battle.SurvivorRule.CountAgain();
        battle.Countdown.ProposeWhenAllArrived();
        battle.HostDuty.LeaveWhenIdle();
    }

    void IRoomListener.OnConnectedToMaster() => gameManager?.Reconnection.OnConnected();
    void IRoomListener.OnConnectFailed(ConnectionError cause) => gameManager?.Reconnection.OnConnectFailed(cause);
    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => gameManager?.Reconnection.OnJoinFailed(cause, message);

    void IRoomListener.OnJoinedRoom()
    {
        if (GameNetwork.Client.Room is { } room) gameManager?.Reconnection.OnRoomJoined(room, StartTime);
    }

    void IRoomListener.OnDisconnected()
    {
        if (GameNetwork.IsOfflineGame || hasUserQuitTheGame || gameManager.OrNull() is not { IsGameOver: false } battle) return;
        Log.Info("Disconnected");
        if (IsReconnectingAvailable) battle.Reconnection.Try();
        else battle.End.OnConnectionLost();
    }
}
