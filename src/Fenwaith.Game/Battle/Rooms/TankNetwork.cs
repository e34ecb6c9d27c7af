namespace Fenwaith.Game;

/// <summary>Connects a vehicle to its counterparts on the other clients. It joins the battle once the map is loaded.</summary>
/// <remarks>
/// The client that owns the network view drives the vehicle. If it leaves, another one can take over (<see cref="VehicleDriver"/>).
/// <see cref="VehicleUpdates"/> exchanges the vehicle's state, and <see cref="VehicleCalls"/> single events such as shots.
/// </remarks>
public sealed partial class TankNetwork : Component, INetObject, IRoomListener
{
    /// <summary>A driver who has been disconnected for longer isn't expected to return.</summary>
    private const float MaxReconnectSeconds = 30;

    private readonly NetworkSession _network = GameNetwork.Session;

    /// <summary>Sends and receives the vehicle's state. Null for a vehicle that isn't in a room, as in training.</summary>
    private VehicleUpdates? _updates;

    /// <summary>The vehicle's part in the battle. Null until it has joined.</summary>
    private SharedVehicle? _sharedVehicle;

    private bool _isWaitingToJoin;

    public static NetView? MyNetworkView =>
        Registry<GameManager>.NewestComponent?.Vehicles.Own?.Network?._updates?.View;

    /// <summary>Whether this is the player's own vehicle, even if another client still drives it after a reconnect.</summary>
    public bool IsMine => _updates is { Vehicle.IsMine: true };

    /// <summary>Whether the driver has left the battle or lost the connection, and no other client has taken over the vehicle.</summary>
    public bool IsDriverAway => _updates != null && _updates.View.Owner == null;

    /// <summary>Whether the driver is away, and has been silent for so long that they are unlikely to return.</summary>
    public bool HasDriverLeft => IsDriverAway && _updates?.HasBeenSilentFor(MaxReconnectSeconds) == true;

    /// <summary>Whether another client drives the vehicle, and therefore also simulates its wreck.</summary>
    public bool IsSimulatedElsewhere =>
        _updates != null && _updates.View.Owner != null && !_updates.View.IsLocallyOwned;

    /// <summary>Number of the vehicle's network view, which is the same on all clients. 0 if there is none.</summary>
    public int NetId => _updates?.View.Id ?? 0;

    /// <summary>Null for a vehicle that isn't in a room, as in training.</summary>
    internal VehicleCalls? Calls { get; private set; }
    internal Vector3 Velocity =>
        _updates?.GetVelocity(isDrivenHere: _sharedVehicle is { Driver.IsLocal: true }) ?? default;

    public void OnAttachedToView(NetView view)
    {
        if (Node.Get<VehicleController>() is not { } vehicle) return;
        if (Node.Get<TrackController>() is not { } tracks) return;
        _updates = new(_network, view, vehicle, tracks);
        Calls = new(_network, _updates);
        view.AddBehaviour(Calls);
        view.AddBehaviour(new QuickChat());
        _isWaitingToJoin = true;
        vehicle.Visibility.HideOnArrival();
    }

    public override void OnDestroyed() => _updates?.Stop();

    public override void OnFrame()
    {
        if (_isWaitingToJoin) JoinWhenReady();
        else _sharedVehicle?.Update();
    }

    private void JoinWhenReady()
    {
        // Wait for the map. If the connection is lost, the room sends the vehicle again after the reconnect.
        if (!GameManager.IsReady || GameManager.Instance is not { } battle || _network.Room == null) return;
        _isWaitingToJoin = false;
        if (_updates != null) Join(battle, _updates);
    }

    private void Join(GameManager battle, VehicleUpdates updates)
    {
        var (view, vehicle) = (updates.View, updates.Vehicle);
        if (_network.SpawnRecords.Read(view) is not { } record) return;

        var role = VehicleSetup.GetRole(view, record.PlayerId, _network.Roster, battle.Phase.IsReconnecting);
        var wreckPlacement = new WreckPlacement(_network, view, vehicle); // the vehicle may already be a wreck
        var setup = new VehicleSetup(_network, updates, record, role, battle.Restorer.LastKnownStates);
        setup.SetUp(wreckPlacement);
        battle.OnVehicleJoined(vehicle);

        var driver = new VehicleDriver(_network, battle.Phase, battle.Damage, updates);
        _sharedVehicle = new(battle.Phase, updates, wreckPlacement, driver) { PlayerId = record.PlayerId };
        updates.Start(usesEarlyUpdate: !setup.IsMine); // one may have arrived while the map was loading

        if (role == VehicleRole.LocalBot) driver.ShareOrReclaimBot();
        if (setup.IsMine) battle.OwnVehicleChanges.OnArrived(view, vehicle);
    }

    /// <summary>Gives a player's own vehicle back to that player, and to nobody else.</summary>
    void IRoomListener.OnOwnershipRequested(NetView view, Player player)
    {
        if (view != _updates?.View) return; // the request is about another vehicle
        if (IsMine || !view.IsLocallyOwned) return;
        Log.Info($"{player} asks for {view}");
        if (_sharedVehicle is not { } vehicle || vehicle.PlayerId == 0) return;
        var isPlayersOwn = _network.Roster.StartingList?.GetPlayerId(player.Name) == vehicle.PlayerId;
        if (isPlayersOwn) view.TransferOwnership(player);
    }
}
