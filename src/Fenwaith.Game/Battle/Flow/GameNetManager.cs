using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Connects the battle to its room: spawns this client's vehicles, and passes on changes in the room and connection.</summary>
public sealed partial class GameNetManager : Component, IRegistered, IRoomListener
{
    private readonly NetworkSession _network = GameNetwork.Session;
    private GameManager? _battle;
    private bool _isLeaving;

    public static GameNetManager? Instance => Registry<GameNetManager>.NewestComponent;
    public static bool IsReady => Instance != null;

    /// <summary>Whether this client reconnects after the connection has been lost. A bot host leaves the battle instead.</summary>
    public static bool IsReconnectingAvailable => !BotHostSettings.Current.IsActive;

    public override void OnStarted()
    {
        _battle = GameManager.Instance;
        if (_network.IsOffline || _battle is not { } battle) return;
        if (_network.Room is { } room) EnterRoom(room, battle);
        else battle.End.OnConnectionLost();
    }

    private void EnterRoom(Room room, GameManager battle)
    {
        battle.StartTime.Read(room.Properties);
        if (_network.Roster.HasOwnVehicle && !battle.VehicleSpawner.SpawnOwnVehicle()) return; // the map is broken
        var botSpawner = new BotSpawner(_network, battle.Phase, battle.VehicleSpawner);
        Begin(botSpawner.SpawnOwnBots());
        Begin(botSpawner.SpawnAbandonedBots());
    }

    public override void OnLateFrame() => _network.Client.SendStates();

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

    void IRoomListener.OnConnectedToMaster() => _battle?.Reconnection.OnConnected();
    void IRoomListener.OnConnectFailed(ConnectionError cause) => _battle?.Reconnection.OnConnectFailed(cause);
    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => _battle?.Reconnection.OnJoinFailed(cause, message);

    void IRoomListener.OnJoinedRoom()
    {
        if (_network.Room is { } room) _battle?.Reconnection.OnRoomJoined(room);
    }

    void IRoomListener.OnDisconnected()
    {
        if (_network.IsOffline || _isLeaving || _battle.OrNull() is not { IsGameOver: false } battle) return;
        Log.Info("Disconnected");
        if (IsReconnectingAvailable) battle.Reconnection.Try();
        else battle.End.OnConnectionLost();
    }
}
