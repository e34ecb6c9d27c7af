namespace Fenwaith.Game;

/// <summary>
/// Events of one vehicle that its driver's client sends to the others, such as shots, shields and hits. Each Send method makes a remote
/// call, which runs the RPC method below it for the same vehicle on the other clients. Damage is sent separately from shots.
/// </summary>
/// <remarks>All versions have to use the same RPC methods and arguments, even those without effect, like with_new_action.</remarks>
internal sealed class VehicleCalls(NetworkSession network, VehicleUpdates updates)
{
    /// <summary>An argument without effect, sent because all versions have to use the same arguments.</summary>
    private const bool WithNewAction = true;

    // Limits in calls per second, above what any vehicle needs. The fastest cannon fires five times a second, and a shield can be raised
    // every three seconds.
    private const double MaxShotsPerSecond = 20, MaxRocketsPerSecond = 10, MaxHitsPerSecond = 50;
    private const double MaxShieldsPerSecond = 0.35, MaxMinesPerSecond = 2, MaxTeleportsPerSecond = 0.5;

    private readonly NetView _view = updates.View;
    private readonly VehicleController _vehicle = updates.Vehicle;

    /// <summary>The battle, once its scene is set up.</summary>
    private static GameManager? Battle => GameManager.IsReady ? GameManager.Instance : null;

    public void SendShell(Vector3 targetPoint, int barrelIndex) =>
        Send(nameof(RPC_ShellIsFiredFromGunBarrel), _view.Id, targetPoint, barrelIndex, WithNewAction);

    [RemoteCall(MaxCallsPerSecond = MaxShotsPerSecond)]
    private void RPC_ShellIsFiredFromGunBarrel(
        int sourceNetId, Vector3 targetPoint, int gunBarrelIndex, bool with_new_action) =>
        GetVerifiedSender(sourceNetId)?.Weapons.Replay.FireShell(CorrectTarget(targetPoint), gunBarrelIndex);

    /// <summary>Only sent by older versions, for shots that don't come from a numbered barrel. Prefers rockets to shells.</summary>
    [RemoteCall(MaxCallsPerSecond = MaxShotsPerSecond)]
    internal void RPC_ShellIsFired(int sourceNetId, Vector3 targetPoint) =>
        GetVerifiedSender(sourceNetId)?.Weapons.FireRocketsOrGunsAt(CorrectTarget(targetPoint), isSalvo: false);

    /// <param name="followedVehicle">The vehicle that the rocket follows. Null if the rocket flies to the target point.</param>
    public void SendRocket(Vector3 targetPoint, int routeIndex, VehicleController? followedVehicle, int barrelIndex)
    {
        var ownId = _view.Id;
        var target = followedVehicle.OrNull()?.Network;
        if (target == null)
            Send(nameof(RPC_RocketShellIsFiredFromGunBarrel), ownId, targetPoint, routeIndex, barrelIndex, WithNewAction);
        else
            Send(nameof(RPC_RocketShellIsFiredOnTankFromGunBarrel), ownId, target.NetId, routeIndex, barrelIndex, WithNewAction);
    }

    [RemoteCall(MaxCallsPerSecond = MaxRocketsPerSecond)]
    private void RPC_RocketShellIsFiredFromGunBarrel(
        int sourceNetId, Vector3 targetPoint, int routeIndex, int gunBarrelIndex, bool with_new_action) =>
        GetVerifiedSender(sourceNetId)?.Weapons.Replay.FireRocket(targetPoint, routeIndex, gunBarrelIndex);

    [RemoteCall(MaxCallsPerSecond = MaxRocketsPerSecond)]
    private void RPC_RocketShellIsFiredOnTankFromGunBarrel(
        int sourceNetId, int targetNetId, int routeIndex, int gunBarrelIndex, bool with_new_action)
    {
        if (GetVerifiedSender(sourceNetId) is not { } shooter) return;
        if (Battle?.Vehicles.FindByNetId(targetNetId) is not { } target) return;
        shooter.Weapons.Replay.FireRocket(target.LockPosition, routeIndex, gunBarrelIndex, target);
    }

    public void SendStoppedFire() => Send(nameof(RPC_FireStoped), _view.Id);

    [RemoteCall]
    private void RPC_FireStoped(int sourceNetId) => GetVerifiedSender(sourceNetId)?.Weapons.StopFire();

    public void SendReload(int barrelIndex) => Send(nameof(RPC_ShellIsReloading), _view.Id, barrelIndex);

    [RemoteCall]
    private void RPC_ShellIsReloading(int sourceNetId, int gunBarrelIndex) =>
        GetVerifiedSender(sourceNetId)?.Weapons.Replay.Reload();

    public void SendHit(int enemyNetId, int damage) => Send(nameof(RPC_EnemyIsHit), _view.Id, enemyNetId, damage);

    /// <summary>Applies a hit that the shooter's client has determined and the server has checked.</summary>
    [RemoteCall(MaxCallsPerSecond = MaxHitsPerSecond)]
    private void RPC_EnemyIsHit(int shooterNetId, int enemyNetId, int damage)
    {
        if (GetVerifiedSender(shooterNetId) is not { } shooter || Battle is not { } battle) return;
        if (battle.Vehicles.FindByNetId(enemyNetId) is not { IsDestroyed: false } target) return;
        battle.Damage.Hit(target.Node, damage, shooter.Node);
    }

    public void SendRaisedShield() => Send(nameof(RPC_ShieldActivated), _view.Id);

    [RemoteCall(MaxCallsPerSecond = MaxShieldsPerSecond)]
    private void RPC_ShieldActivated(int sourceNetId) => GetVerifiedSender(sourceNetId)?.EnergyShield.Raise();

    public void SendTriggeredMine(int mineIndex) => Send(nameof(RPC_MineDetection), _view.Id, mineIndex);

    [RemoteCall(MaxCallsPerSecond = MaxMinesPerSecond)]
    private void RPC_MineDetection(int sourceNetId, int mineIndex)
    {
        if (GetVerifiedSender(sourceNetId) != null) MineList.Instance?.TriggerMine(mineIndex);
    }

    /// <summary>Called after the vehicle has jumped, because its current position is sent as the landing position.</summary>
    public void SendTeleport(Vector3 padPosition) =>
        Send(nameof(RPC_Teleport), _view.Id, _vehicle.Node.Position, padPosition);

    [RemoteCall(MaxCallsPerSecond = MaxTeleportsPerSecond)]
    private void RPC_Teleport(int sourceNetId, Vector3 landingPosition, Vector3 padPosition)
    {
        if (GetVerifiedSender(sourceNetId) is not { } vehicle) return;
        if (!updates.TryExpectTeleport(landingPosition, padPosition)) return;
        PoolManager.Instance.StopRocketsFollowing(vehicle);
        vehicle.Visibility.HideOnArrival();
        Battle?.HideLabelAfterTeleport(vehicle);
        EffectManager.Instance?.ShowArrival(padPosition);
        EffectManager.Instance?.ShowArrival(landingPosition);
    }

    private void Send(string method, params ReadOnlySpan<Value> arguments)
    {
        if (!network.IsOffline) _view.CallOthers(method, arguments);
    }

    /// <summary>Returns this vehicle, whose driver made the call: the server checks that. Null outside battles or for a wrong id.</summary>
    private VehicleController? GetVerifiedSender(int sourceNetId) =>
        GameNetManager.IsReady && sourceNetId == _view.Id ? _vehicle.OrNull() : null;

    /// <summary>Corrects the point at which a remote vehicle has fired, because its target has moved on since then.</summary>
    private Vector3 CorrectTarget(Vector3 targetPoint)
    {
        if (Battle is not { } battle) return targetPoint;
        return new RemoteShot(_vehicle, targetPoint).FindCurrentTarget(battle.Vehicles.All, network.DelaySeconds);
    }
}
