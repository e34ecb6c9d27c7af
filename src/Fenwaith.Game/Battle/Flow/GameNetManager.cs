namespace Fenwaith.Game;

/// <summary>Connects the battle to its room: spawns this client's vehicles, and passes on changes in the room and connection.</summary>
public sealed partial class GameNetManager : Component, IRegistered, IRoomListener
{
    private readonly NetworkSession _network = GameNetwork.Session;
    private GameManager? _battle;
    private bool _isLeaving;

    public static GameNetManager? Instance => Registry<GameNetManager>.NewestComponent;
    public static bool IsReady => Instance != null;

    /// <summary>Whether this client reconnects after losing the connection. A client that only drives bots leaves instead.</summary>
    public static bool IsReconnectingAvailable => !BotHostSettings.Current.IsActive;

    /// <summary>Null until the battle's scene is set up.</summary>
    internal Reconnection? Reconnection { get; private set; }

    public override void OnStarted()
    {
        var battle = _battle = GameManager.Instance;
        if (battle == null) return;
        var spawner = new VehicleSpawner(_network, battle.View, battle.End);
        Reconnection = new(this, _network, battle.Phase, battle.End, battle.Restorer, spawner);
        if (_network.IsOffline) return;
        if (_network.Room is { } room) SpawnVehicles(room, battle, spawner);
        else battle.End.EndWithoutReconnecting();
    }

    private void SpawnVehicles(Room room, GameManager battle, VehicleSpawner spawner)
    {
        battle.Phase.StartTime.Read(room.Properties);
        // Spawning only fails if the map is broken, and the spawner has then already ended the battle.
        if (_network.Roster.HasOwnVehicle && !spawner.SpawnOwnVehicle()) return;
        var botSpawner = new BotSpawner(_network, battle.Phase, spawner);
        Begin(botSpawner.SpawnOwnBots());
        Begin(botSpawner.SpawnAbandonedBots());
    }

    public override void OnLateFrame() => _network.Client.SendStates();

    public void LeaveTheGame()
    {
        _isLeaving = true;
        if (_network.Client.IsConnected) _network.Disconnect();
    }

    void IRoomListener.OnPropertiesChanged(IReadOnlyDictionary<string, Value> changes)
    {
        _battle?.Phase.StartTime.Read(changes);
        RoomPropsManager.Instance?.NetworkCustomRoomPropertiesChanged(changes);
    }

    void IRoomListener.OnPlayerLeft(Player player)
    {
        Log.Info("PlayerDisconnected: " + PlayerNames.GetNick(player.Name));
        _battle?.OnPlayerLeft();
    }

    void IRoomListener.OnConnectedToMaster() => Reconnection?.OnConnected();
    void IRoomListener.OnConnectFailed(ConnectionError cause) => Reconnection?.OnConnectFailed(cause);
    void IRoomListener.OnJoinFailed(RoomFailure cause, string message) => Reconnection?.OnJoinFailed(cause, message);

    void IRoomListener.OnJoinedRoom()
    {
        if (_network.Room is { } room) Reconnection?.OnRoomJoined(room);
    }

    void IRoomListener.OnDisconnected()
    {
        if (_network.IsOffline || _isLeaving) return;
        if (_battle.OrNull() is not { } battle || battle.Phase.IsOver) return;
        Log.Info("Disconnected");
        if (IsReconnectingAvailable) Reconnection?.TryToReconnect();
        else battle.End.EndWithoutReconnecting();
    }
}
