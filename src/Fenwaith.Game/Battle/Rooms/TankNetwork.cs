using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>
/// Connects a vehicle to its counterparts on the other clients, and sets it up from the data that its owner has sent.
/// <see cref="VehicleUpdates"/> keeps it up to date, and <see cref="VehicleDriver"/> replaces drivers who leave.
/// </summary>
public sealed partial class TankNetwork : Component, INetObject, IRoomListener
{
    private const float MaxReconnectSeconds = 30;

    private NetView? _view;
    private VehicleController? tankController;
    private VehicleUpdates? _updates;
    private bool _isSetupPending;

    /// <summary>Null until the vehicle has been set up. Updates from its owner have to wait until then.</summary>
    private SharedVehicle? _sharedVehicle;

    /// <summary>
    /// The latest update that arrived while the map was loading. If the player has left since then, there won't be another one.
    /// </summary>
    private byte[]? _earlyUpdate;

    static TankNetwork() => GameHost.GameStarting += static () => MyNetworkView = null;

    /// <summary>The network view of the player's own vehicle. Calls that concern the whole battle are sent through it as well.</summary>
    public static NetView? MyNetworkView { get; private set; }

    /// <summary>Whether this is the player's own vehicle. After a reconnect, another client may still own its network view.</summary>
    public bool IsMine => tankController is { isMine: true };

    /// <summary>Whether the driver has left the battle or lost the connection, and no other client has taken over the vehicle.</summary>
    public bool IsDriverAway => _view is { Owner: null };

    /// <summary>Whether the driver has been disconnected for so long that they are unlikely to return.</summary>
    public bool HasDriverLeft => IsDriverAway && _updates?.HasBeenSilentFor(MaxReconnectSeconds) == true;

    /// <summary>Whether another client simulates the wreck of this vehicle.</summary>
    public bool IsSimulatedElsewhere => _view is { IsLocallyOwned: false, Owner: not null };

    /// <summary>The vehicle's network id, which is the same on all clients.</summary>
    public int NetId => _view?.Id ?? 0;

    /// <summary>The vehicle's estimated velocity in metres per second.</summary>
    internal Vector3 Velocity => _updates?.GetVelocity(_sharedVehicle is { Driver.IsLocal: true }) ?? default;

    public void OnAttachedToView(NetView view)
    {
        _view = view;
        _isSetupPending = true;
        tankController = Node.Get<VehicleController>();
        if (tankController == null || Node.Get<TrackController>() is not { } tracks) return;
        var motion = new RemoteVehicleMotion();
        _updates = new(view, tankController, tracks, motion);
        view.WriteState = new VehicleStateSender(tankController, tracks, motion).Write;
        view.ReadState = ReadUpdate;
        tankController.Visibility.HideAfterTeleport();
    }

    private void ReadUpdate(ReadOnlySpan<byte> bytes)
    {
        if (_sharedVehicle != null) _updates?.Read(bytes);
        else _earlyUpdate = bytes.ToArray();
    }

    public override void OnDestroyed()
    {
        if (_view == null) return;
        _view.WriteState = null;
        _view.ReadState = null;
        if (MyNetworkView == _view) MyNetworkView = null;
    }

    public override void OnFrame()
    {
        if (_isSetupPending)
        {
            // if the connection is lost, the room sends the vehicle again after the reconnect
            if (!GameManager.IsReady || GameNetwork.Client.Room == null) return;
            _isSetupPending = false;
            OnNetworkInstantiateReady();
        }
        else _sharedVehicle?.Update();
    }

    public void OnNetworkInstantiateReady()
    {
        if (_view is not { } view || tankController is not { } vehicle || _updates == null) return;
        if (GameManager.Instance is not { } battle || SpawnRecord.Read(view) is not { } record) return;
        var wreckPlacement = new WreckPlacement(view, vehicle);
        var setup = new VehicleSetup(battle, view, vehicle, record);
        setup.JoinBattle(this, _updates, wreckPlacement);
        _sharedVehicle = new(view, vehicle, _updates, wreckPlacement) { PlayerId = record.PlayerId };
        if (_earlyUpdate != null && !setup.IsMine) _updates.Read(_earlyUpdate);
        if (setup.Role == VehicleRole.Bot) _sharedVehicle.Driver.ShareOrReclaimBot();
        if (setup.IsMine) battle.OwnVehicleFate.OnArrived(view, vehicle, isReconnecting: setup.Role == VehicleRole.OwnAfterReconnect);
    }

    public void Setup(bool isMine)
    {
        tankController?.Setup(isMine);
        if (isMine) MyNetworkView = _view;
        Node.Name += NetId.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Gives a player's own vehicle back to that player, and to nobody else.</summary>
    void IRoomListener.OnOwnershipRequested(NetView view, Player player)
    {
        if (view != _view || IsMine || !view.IsLocallyOwned) return;
        Log.Info($"{player} asks for {view}");
        if (_sharedVehicle is not { PlayerId: not 0 and var playerId }) return;
        if (GameConfig.startingList?.GetPlayerId(player.Name) == playerId) view.TransferOwnership(player);
    }
}
