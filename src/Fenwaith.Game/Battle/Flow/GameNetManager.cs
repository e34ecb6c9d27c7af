using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Connects the battle to its room: spawns this client's vehicles, and passes on changes in the room and connection.</summary>
public sealed partial class GameNetManager : Component, IRegistered, IRoomListener
{
    private readonly NetworkSession _network = GameNetwork.Session;
    private GameManager? _battle;
    private Reconnection? _reconnection;
    private bool _isLeaving;

    public static GameNetManager? Instance => Registry<GameNetManager>.NewestComponent;
    public static bool IsReady => Instance != null;

    /// <summary>Whether this client reconnects after the connection has been lost. A bot host leaves the battle instead.</summary>
    public static bool IsReconnectingAvailable => !BotHostSettings.Current.IsActive;

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        if (_battle is not { } battle) return;
        var spawner = new VehicleSpawner(_network, battle.View, battle.End);
        _reconnection = new(this, _network, battle.Phase, battle.End, battle.Restorer, spawner);
        if (_network.IsOffline) return;
        if (_network.Room is { } room) EnterRoom(room, battle, spawner);
        else battle.End.OnConnectionLost();
    }

    private void EnterRoom(Room room, GameManager battle, VehicleSpawner spawner)
    {
        battle.StartTime.Read(room.Properties);
        if (_network.Roster.HasOwnVehicle && !spawner.SpawnOwnVehicle()) return; // the map is broken
        var botSpawner = new BotSpawner(_network, battle.Phase, spawner);
        Begin(botSpawner.SpawnOwnBots());
        Begin(botSpawner.SpawnAbandonedBots());
    }

    public override void OnLateFrame() => _network.Client.SendStates();

    /// <summary>Makes an attempt to return to the battle, because the connection has been lost.</summary>
    public void TryReconnect() => _reconnection?.Try();

    /// <summary>Leaves the battle's room without reconnecting.</summary>
    public void LeaveTheGame()
    {
        _isLeaving = true;
        if (_network.Client.IsConnected) _network.Disconnect();
    }

    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        _battle?.StartTime.Read(changes);
        RoomPropsManager.Instance?.NetworkCustomRoomPropertiesChanged(changes);
    }

    void IRoomListener.OnPlayerLeft(Player player)
    {
        Log.Info("PlayerDisconnected: " + PlayerNames.GetNick(player.Name));
        _battle?.OnPlayerLeft();
    }

    void IRoomListener.OnConnectedToMaster() => _reconnection?.OnConnected();
    void IRoomListener.OnConnectFailed(ConnectionError cause) => _reconnection?.OnConnectFailed(cause);
    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => _reconnection?.OnJoinFailed(cause, message);

    void IRoomListener.OnJoinedRoom()
    {
        if (_network.Room is { } room) _reconnection?.OnRoomJoined(room);
    }

    void IRoomListener.OnDisconnected()
    {
        if (_network.IsOffline || _isLeaving || _battle.OrNull() is not { IsGameOver: false } battle) return;
        Log.Info("Disconnected");
        if (IsReconnectingAvailable) _reconnection?.Try();
        else battle.End.OnConnectionLost();
    }
}
