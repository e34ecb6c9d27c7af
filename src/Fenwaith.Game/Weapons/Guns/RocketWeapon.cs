namespace Fenwaith.Game;

/// <summary>
/// A rocket launcher. One pull of the trigger fires a salvo from its tubes in turn. Each rocket follows the vehicle that is locked when the
/// rocket is fired. Without a lock, it flies to where the player aimed.
/// </summary>
public sealed class RocketWeapon : Weapon
{
    private int _nextTubeIndex, _rocketsToFire;
    private double _nextRocketTime;
    private Vector3 _targetPoint;

    /// <summary>The tubes, in the order in which they fire.</summary>
    public IReadOnlyList<Barrel> shellLaunchers { get; set; } = [];

    /// <summary>Number of rockets in a salvo.</summary>
    public int numberRocketShell { get; set; } = 1;

    /// <summary>Seconds between the rockets of a salvo.</summary>
    public float timeBetweenRocketShell { get; set; } = 0.5f;

    private VehicleController? LockedEnemy =>
        tankController?.rocketLocking is { lockState: LockState.locked } locking ? locking.locketVehicle.OrNull() : null;

    /// <summary>Adopts the stats of the vehicle, and refills the launcher.</summary>
    public override void ApplyStats(VehicleStats stats)
    {
        base.ApplyStats(stats);
        Damage = new(stats.MinRocketDamage, stats.MaxRocketDamage);
        Reload.ReloadSeconds = stats.RocketReloadSeconds;
        Capacity = stats.RocketCount;
    }

    /// <summary>Fires a salvo at the locked enemy, or at the point under the crosshair.</summary>
    public override void FireShell()
    {
        if (!IsLoaded || _rocketsToFire > 0) return;
        if (LockedEnemy == null)
        {
            if (!TryFindTarget(out var target)) return;
            _targetPoint = target.Point;
        }
        StartSalvo();
    }

    /// <summary>Fires a bot's salvo at a point.</summary>
    public void FireSalvoAt(Vector3 target)
    {
        if (!IsLoaded || _rocketsToFire > 0) return;
        _targetPoint = target;
        StartSalvo();
    }

    /// <summary>Fires a single rocket at a point.</summary>
    public void FireRocketAt(Vector3 target)
    {
        if (!CanShoot) return;
        _targetPoint = target;
        FireNextRocket();
    }

    /// <summary>Replays a rocket that was fired on another client, from the same tube and along the same route.</summary>
    /// <param name="enemy">The vehicle that the rocket follows, if any.</param>
    public void ReplayRocket(int tubeIndex, Vector3 target, VehicleController? enemy, int routeIndex)
    {
        if (CanShoot && tankController is { } vehicle && tubeIndex >= 0 && tubeIndex < shellLaunchers.Count)
            LaunchRocket(vehicle, shellLaunchers[tubeIndex], target, enemy, routeIndex);
    }

    internal override void Update()
    {
        base.Update();
        if (_rocketsToFire == 0) return;
        if (!CanShoot) _rocketsToFire = 0;
        else if (Clock.Now >= _nextRocketTime)
        {
            _rocketsToFire--;
            _nextRocketTime += timeBetweenRocketShell;
            FireNextRocket();
        }
    }

    /// <summary>Finds the point under the player's crosshair, or the point that a bot's gun is aimed at.</summary>
    protected override bool TryFindTarget(out ShotTarget target)
    {
        if (tankController is not { isMine: true }) return base.TryFindTarget(out target);
        var isHit = tankController.PlayerAim.CastRocketRay(out var hit);
        target = new(hit.Point, hit.Distance);
        return isHit;
    }

    /// <summary>Opens the reticle completely, even if the vehicle's cannon only opens it gradually during a burst.</summary>
    protected override void OpenReticle(GunSightIndicator reticle) => reticle.Spread.OpenFully();

    private void StartSalvo()
    {
        FireNextRocket();
        _rocketsToFire = numberRocketShell - 1;
        _nextRocketTime = Clock.Now + timeBetweenRocketShell;
    }

    private void FireNextRocket()
    {
        if (shellLaunchers.Count == 0) return;
        var tubeIndex = _nextTubeIndex;
        _nextTubeIndex = (tubeIndex + 1) % shellLaunchers.Count;
        var enemy = LockedEnemy;
        if (enemy != null) _targetPoint = enemy.LockPosition; // if the lock is lost, the rest of the salvo flies to this point
        if (!CanShoot || tankController is not { } vehicle) return;
        var routeIndex = LaunchRocket(vehicle, shellLaunchers[tubeIndex], _targetPoint, enemy, routeIndex: null);
        if (!vehicle.IsLocal) return;
        vehicle.tankNetwork?.SendEventRocketShellIsFiredFromGunBarrel(_targetPoint, routeIndex, enemy, tubeIndex, with_new_action: true);
    }

    /// <param name="routeIndex">Index of the rocket's route, or null to let the rocket choose one.</param>
    /// <returns>Index of the route that the rocket takes.</returns>
    private int LaunchRocket(VehicleController vehicle, Barrel tube, Vector3 target, VehicleController? enemy, int? routeIndex)
    {
        RecordShot();
        if (enemy is { IsAI: true }) enemy.aiController?.OnRocketFired(); // bots react even if another client fired the rocket
        if (tube.TakeShell(shellType) is { } shell)
        {
            shell.Setup(vehicle, tube.shellLauncher!, shellSpeed, target, this);
            if (shell is RocketShell rocket) routeIndex = rocket.Guide(enemy, routeIndex);
            shell.PlaySound();
        }
        Capacity--;
        if (vehicle.isMine) GameGuiManager.Instance?.ControlPanel.Rockets.Show(Capacity);
        Load(Clock.Now);
        PlayShotEffects(tube);
        GameStats.Instance.GetPlayerStats(vehicle.PlayerId).Shots++;
        return routeIndex ?? 0;
    }
}
