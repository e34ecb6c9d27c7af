namespace Fenwaith.Game;

/// <summary>The client that drives a vehicle and owns it in the room. If a bot's driver leaves, another client takes over.</summary>
internal sealed class VehicleDriver(NetworkSession network, BattlePhase phase, BattleDamage damage, VehicleUpdates updates)
{
    /// <summary>Seconds to wait for a disconnected driver before the master client takes over.</summary>
    private const float TakeOverDelaySeconds = 3;

    private readonly NetView _view = updates.View;
    private readonly VehicleController _vehicle = updates.Vehicle;

    /// <summary>When this client requests the vehicle if nobody drives it by then. Infinite once it has done so.</summary>
    private double _takeOverTime;

    public bool IsLocal { get; private set; } = updates.View.IsLocallyOwned;

    /// <summary>Lets the room's master client drive the bot while this one is disconnected.</summary>
    public void ShareOrReclaimBot()
    {
        if (_view.IsLocallyOwned) _view.AllowTakeover();
        else _view.RequestOwnership(); // after a reconnect, this client takes its bot back
    }

    /// <summary>Starts or stops the bot if this client has taken over the vehicle or handed it to another client.</summary>
    public void Update()
    {
        if (_view.IsLocallyOwned == IsLocal) return;
        IsLocal = _view.IsLocallyOwned;
        updates.Motion.ResetVelocity(); // unknown until the new driver sends an update
        damage.ApplyRoomHitPoints(isNewDriver: IsLocal);
        var mustChangeBot = _vehicle.IsLocalBot != IsLocal; // a bot is only active where it is driven
        if (mustChangeBot && _vehicle is { IsMine: false, IsDestroyed: false }) EquipForDriver();
    }

    /// <summary>Equips the vehicle again, as a bot if this client drives it. Keeps hit points and rockets.</summary>
    private void EquipForDriver()
    {
        if (network.SpawnRecords.Read(_view) is not { } record) return;
        var (hitPoints, launcher) = (_vehicle.Health.Current, _vehicle.Weapons.RocketLauncher);
        var rocketCount = launcher?.Capacity ?? 0;
        _vehicle.BotParts.Driver?.StopBot();
        record.Loadout.Equip(_vehicle, isBot: IsLocal);
        _vehicle.Health.SetAfterHit(hitPoints);
        launcher?.Capacity = rocketCount;
        if (IsLocal && phase.HasStarted) _vehicle.BotParts.Driver?.StartBot();
    }

    /// <summary>Requests a vehicle without a driver, once, if this is the master client. The server only hands over living bots.</summary>
    public void TakeOverIfAbandoned()
    {
        var mayTakeOver = _view.Owner == null && network.IsMaster;
        if (!mayTakeOver) _takeOverTime = Clock.Now + TakeOverDelaySeconds;
        else if (Clock.Now >= _takeOverTime)
        {
            _takeOverTime = double.PositiveInfinity;
            _view.RequestOwnership();
        }
    }
}
