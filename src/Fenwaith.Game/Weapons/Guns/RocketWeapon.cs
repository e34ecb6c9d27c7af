namespace Fenwaith.Game;

/// <summary>
/// A rocket launcher. One pull of the trigger fires a salvo from its tubes in turn. Each rocket follows the vehicle that is locked when the
/// rocket is fired. Without a lock, it flies to where the player aimed. The launcher then reloads, as long as it has rockets left.
/// </summary>
public sealed partial class RocketWeapon : Weapon
{
    private int _nextTubeIndex;
    private Vector3 _targetPoint; // where rockets fly while no enemy is locked

    // The current salvo
    private int _salvoRocketsLeft; // rockets that still have to be fired
    private double _nextRocketTime;

    public IReadOnlyList<Barrel> Tubes { get; set; } = []; // the tubes, in the order in which they fire
    public int SalvoSize { get; set; } = 1;
    public float SecondsBetweenRockets { get; set; } = 0.5f;

    /// <summary>Number of rockets left for the rest of the battle.</summary>
    public int RocketsLeft { get => Capacity; set => Capacity = value; }

    internal override bool MayFire => RocketsLeft > 0 && base.MayFire;

    private bool CanStartSalvo => CanFireNow && _salvoRocketsLeft == 0;

    private VehicleController? LockedEnemy =>
        Vehicle?.RocketLocking is { State: LockState.locked } locking ? locking.Target.OrNull() : null;

    /// <summary>Rocket launchers must not interrupt the animation of the cannon's reticle.</summary>
    internal override Reticle? BurstReticle => null;

    /// <summary>Adopts the stats of the vehicle, and refills the launcher.</summary>
    public override void ApplyStats(VehicleStats stats)
    {
        base.ApplyStats(stats);
        Damage = new(stats.MinRocketDamage, stats.MaxRocketDamage);
        Reload.ReloadSeconds = stats.RocketReloadSeconds;
        RocketsLeft = stats.RocketCount;
    }

    /// <summary>Rockets have a reload time instead of a rate of fire.</summary>
    private protected override void ApplyRateOfFire() => Burst.Refill();

    /// <summary>Fires a salvo at the locked enemy, or at the point under the player's crosshair.</summary>
    public override bool TryFire()
    {
        if (!CanStartSalvo) return false;
        if (LockedEnemy == null)
        {
            if (FindAimedPoint() is not { } point) return false;
            _targetPoint = point;
        }
        StartSalvo();
        return true;
    }

    /// <summary>Fires a bot's salvo at the locked enemy, or at a point.</summary>
    public void FireSalvoAt(Vector3 target)
    {
        if (!CanStartSalvo) return;
        _targetPoint = target;
        StartSalvo();
    }

    /// <summary>Fires a single rocket at the locked enemy, or at a point.</summary>
    public void FireRocketAt(Vector3 target)
    {
        if (!MayFire) return;
        _targetPoint = target;
        FireFromNextTube();
    }

    /// <summary>Replays a rocket that was fired on another client, from the same tube and along the same route.</summary>
    /// <param name="enemy">The vehicle that the rocket follows, if any.</param>
    public void ReplayRocket(int tubeIndex, Vector3 target, VehicleController? enemy, int routeIndex)
    {
        if (MayFire && tubeIndex >= 0 && tubeIndex < Tubes.Count)
            LaunchRocket(Tubes[tubeIndex], target, enemy, routeIndex);
    }

    private void StartSalvo()
    {
        FireFromNextTube();
        _salvoRocketsLeft = SalvoSize - 1;
        _nextRocketTime = Clock.Now + SecondsBetweenRockets;
    }

    internal override void Update()
    {
        base.Update();
        if (!MayFire) _salvoRocketsLeft = 0;
        if (_salvoRocketsLeft == 0 || Clock.Now < _nextRocketTime) return;

        _salvoRocketsLeft--;
        _nextRocketTime += SecondsBetweenRockets;
        FireFromNextTube();
    }

    private Vector3? FindAimedPoint()
    {
        var isPlayer = Vehicle is { IsMine: true };
        if (!isPlayer) return TryAim(out var target) ? target.Point : null;
        return Vehicle!.Aiming.Player.CastRocketRay(out var hit) ? hit.Point : null;
    }

    /// <summary>Fires a rocket from the next tube, and reports it to the other clients.</summary>
    private void FireFromNextTube()
    {
        if (Tubes.Count == 0) return;
        var tubeIndex = _nextTubeIndex;
        _nextTubeIndex = (tubeIndex + 1) % Tubes.Count;

        var enemy = LockedEnemy;
        if (enemy != null) _targetPoint = enemy.LockPosition; // also for the rest of the salvo if the lock is lost
        var routeIndex = LaunchRocket(Tubes[tubeIndex], _targetPoint, enemy, routeIndex: null);

        if (Vehicle is { IsLocal: true, Network: { } network })
            network.Calls?.SendRocket(_targetPoint, routeIndex, enemy, tubeIndex);
    }

    /// <summary>Fires a rocket, for this client or to replay one from another client.</summary>
    /// <param name="routeIndex">Index of the rocket's route, or null to let the rocket choose one.</param>
    /// <returns>Index of the route that the rocket takes.</returns>
    private int LaunchRocket(Barrel tube, Vector3 target, VehicleController? enemy, int? routeIndex)
    {
        var vehicle = Vehicle!; // launchers without a vehicle can't shoot
        RecordShot();
        if (enemy is { IsLocalBot: true }) enemy.BotParts.Driver?.OnRocketFired();

        var takenRoute = routeIndex ?? 0;
        if (tube.TakeShell(ShellType) is { } shell)
        {
            shell.Fire(vehicle, tube.Muzzle!, ShellSpeed, target, this);
            if (shell is RocketShell rocket) takenRoute = rocket.Guide(enemy, routeIndex);
            shell.PlaySound();
        }

        RocketsLeft--;
        vehicle.Weapons.ReportRocketCount(RocketsLeft);
        ReloadAfterShot(Clock.Now);
        PlayShotEffects(tube);
        GameStats.Instance.GetPlayerStats(vehicle.PlayerId).Shots++;
        return takenRoute;
    }

    /// <summary>Opens the reticle completely, even if the vehicle's cannon only opens it gradually during a burst.</summary>
    private protected override void OpenReticle(Reticle reticle) => reticle.Spread.WidenFully();
}
