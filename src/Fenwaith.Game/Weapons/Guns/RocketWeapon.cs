namespace Fenwaith.Game;

/// <summary>
/// A rocket launcher. One pull of the trigger fires a salvo from its tubes in turn. Each rocket follows the vehicle that is locked when the
/// rocket is fired. Without a lock, it flies to where the player aimed.
/// </summary>
public sealed class RocketWeapon : Weapon
{
    private int shellLaucherIndex, _rocketsToFire;
    private double _nextRocketTime;
    private Vector3 targetPoint;

    /// <summary>The tubes, in the order in which they fire.</summary>
    public IReadOnlyList<Barrel> shellLaunchers { get; set; } = [];

    /// <summary>Number of rockets in a salvo.</summary>
    public int numberRocketShell { get; set; } = 1;

    /// <summary>Seconds between the rockets of a salvo.</summary>
    public float timeBetweenRocketShell { get; set; } = 0.5f;

    private VehicleController? Locked =>
        tankController?.rocketLocking is { lockState: LockState.locked } locking ? locking.locketVehicle.OrNull() : null;

    public override void FireShell(bool with_new_action)
    {
        if (!IsLoaded || _rocketsToFire > 0) return;
        if (Locked == null && !TryFindTargetPoint(out targetPoint)) return;
        FireNextRocket(with_new_action);
        FollowUp();
    }

    /// <summary>Fires a bot's salvo at a point.</summary>
    public override void AiFireShell(Vector3 targetPoint, bool with_new_action)
    {
        if (!IsLoaded || _rocketsToFire > 0) return;
        this.targetPoint = targetPoint;
        FireNextRocket(with_new_action);
        FollowUp();
    }

    public override void FireRocketShell(Vector3 target, bool with_new_action)
    {
        if (!CanShoot) return;
        targetPoint = target;
        FireNextRocket(with_new_action);
    }

    // The following methods replay rockets that were fired on another client, from the same tube and along the same route.

    public override void FireRocketShell(int barrelInd, Vector3 target, int routeIndex, bool with_new_action) =>
        LaunchRocket(barrelInd, target, target: null, routeIndex, with_new_action);

    public override void FireRocketShell(int barrelInd, VehicleController target, int routeIndex, bool with_new_action) =>
        LaunchRocket(barrelInd, target.LockPosition, target, routeIndex, with_new_action);

    internal override void Update()
    {
        base.Update();
        if (_rocketsToFire == 0) return;
        if (!CanShoot) _rocketsToFire = 0;
        else if (Clock.Now >= _nextRocketTime)
        {
            _rocketsToFire--;
            _nextRocketTime += timeBetweenRocketShell;
            FireNextRocket(with_new_action: true);
        }
    }

    /// <summary>Finds the point under the player's crosshair, or the point that a bot's gun is aimed at.</summary>
    protected override bool TryFindTargetPoint(out Vector3 target)
    {
        if (tankController is not { isMine: true }) return base.TryFindTargetPoint(out target);
        var isHit = tankController.PlayerAim.CastRocketRay(out var hit);
        target = hit.Point;
        return isHit;
    }

    private void FollowUp()
    {
        _rocketsToFire = numberRocketShell - 1;
        _nextRocketTime = Clock.Now + timeBetweenRocketShell;
    }

    private void FireNextRocket(bool with_new_action)
    {
        if (shellLaunchers.Count == 0) return;
        var tubeIndex = shellLaucherIndex;
        shellLaucherIndex = (tubeIndex + 1) % shellLaunchers.Count;
        var enemy = Locked;
        if (enemy != null) targetPoint = enemy.LockPosition; // if the lock is lost, the rest of the salvo flies to this point
        LaunchRocket(tubeIndex, targetPoint, enemy, routeIndex: -1, with_new_action);
    }

    /// <summary>Opens the reticle completely, even if the vehicle's cannon only opens it gradually during a burst.</summary>
    protected override void OpenReticle(GunSightIndicator reticle) => reticle.Spread.OpenFully();

    /// <param name="routeIndex">Index of the rocket's route, or -1 to let the rocket choose one.</param>
    private void LaunchRocket(int tubeIndex, Vector3 targetPosition, VehicleController? target, int routeIndex, bool with_new_action)
    {
        if (!CanShoot || tankController is not { } vehicle || tubeIndex < 0 || tubeIndex >= shellLaunchers.Count) return;
        var launcher = shellLaunchers[tubeIndex];
        RecordShot();
        if (target is { IsAI: true }) target.aiController?.RocketFireToMe(); // bots react even if another client fired the rocket
        if (GetPooledShell(launcher.shellLauncher) is { } shell)
        {
            if (target == null) shell.Setup(this, vehicle, launcher.shellLauncher!, shellSpeed, targetPosition, routeIndex);
            else shell.Setup(this, vehicle, launcher.shellLauncher!, shellSpeed, target, routeIndex);
            shell.PlaySound();
            routeIndex = shell is RocketShell rocket ? rocket.ActualRoute : 0;
        }
        Capacity--;
        if (vehicle.isMine) GameGuiManager.Instance?.gameHudController.Rockets.Show(Capacity);
        Load(Clock.Now);
        PlayShotEffects(launcher);
        GameStats.Instance.PlayerFireShell(vehicle.PlayerId);
        if (!vehicle.IsLocal) return;
        vehicle.tankNetwork?.SendEventRocketShellIsFiredFromGunBarrel(
            targetPosition, Math.Max(routeIndex, 0), target, tubeIndex, with_new_action);
    }
}
