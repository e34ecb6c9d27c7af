using Fenwaith.Net;

namespace Fenwaith.Game;

// Reacts to changes in the room during the battle, and rejoins the room after the connection has been lost.
public sealed partial class GameNetManager
{
    private bool hasUserQuitTheGame;

    /// <summary>Whether this client reconnects after the connection has been lost.</summary>
    public bool IsReconnectingAvailable { get; set; } = true;

    /// <summary>
    /// Whether a lost connection is being restored. The battle is paused on this client until the player's vehicle is back.
    /// </summary>
    public bool IsReconnecting { get; set; }

    public void LeaveTheGame()
    {
        hasUserQuitTheGame = true;
        if (GameNetwork.IsConnected) GameNetwork.DisconnectFromServer();
    }

    public void ReconnectGame()
    {
        if (gameManager is { IsGameOver: true }) return; // the player has given up reconnecting
        FWDebug.Log("ReconnectGame");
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
        FWDebug.Log("PlayerDisconnected: " + PlayerNames.GetNick(player.Name));
        gameManager?.UpdateScoreAndResolveGameResult();
        gameManager?.ProposeStartWhenAllArrived();
        gameManager?.LeaveWhenHostIsIdle();
    }

    void IRoomListener.OnConnectedToMaster()
    {
        if (!IsReconnecting) return;
        FWDebug.Log("Joining Room: " + GameConfig.JoinedRoomName);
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
        FWDebug.Log($"Join failed: {cause} {message}");
        if (!IsReconnecting) return;
        WindowGameReconnect.Instance?.GameDoesNotExist();
        gameManager?.EndWithoutRoom();
    }

    // A failed attempt to reconnect is handled like another lost connection, because nothing else would trigger the next attempt.
    void IRoomListener.OnConnectFailed(ConnectionError cause)
    {
        FWDebug.Log($"Connection failed: {cause}");
        if (IsReconnecting && gameManager is { IsGameOver: false }) gameManager.NetIsLostTryToReconnect();
    }

    void IRoomListener.OnDisconnected()
    {
        if (GameNetwork.IsOfflineGame || hasUserQuitTheGame || gameManager.OrNull() is not { IsGameOver: false } battle) return;
        FWDebug.Log("Disconnected");
        if (IsReconnectingAvailable) battle.NetIsLostTryToReconnect();
        else battle.HandleDisconnection();
    }
}
