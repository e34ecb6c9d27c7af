namespace Fenwaith.Game;

/// <summary>
/// A rocket launcher. One pull of the trigger fires a salvo from its tubes in turn. Each rocket follows the vehicle that is locked when the
/// rocket is fired. Without a lock, it flies to where the player aimed.
/// </summary>
public sealed class RocketWeapon : Weapon
{
    private int shellLaucherIndex, _rocketsToFire;
    private double _nextRocketAt;
    private Vector3 targetPoint;

    /// <summary>The tubes, in the order in which they fire.</summary>
    public IReadOnlyList<Barrel> shellLaunchers { get; set; } = [];

    /// <summary>Number of rockets in a salvo.</summary>
    public int numberRocketShell { get; set; } = 1;

    /// <summary>Seconds between the rockets of a salvo.</summary>
    public float timeBetweenRocketShell { get; set; } = 0.5f;

    private VehicleController? Locked =>
        tankController?.rocketLocking is { lockState: LockState.locked } sight ? sight.locketVehicle.OrNull() : null;

    public override void FireShell(bool with_new_action)
    {
        if (!IsLoaded || _rocketsToFire > 0) return;
        if (Locked == null && !TryAim(out targetPoint)) return;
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

    public override void FireRocketShell(Vector3 toTarget, bool with_new_action)
    {
        if (!CanShoot) return;
        targetPoint = toTarget;
        FireNextRocket(with_new_action);
    }

    // The following methods replay rockets that were fired on another client, from the same tube and along the same route.

    public override void FireRocketShell(int barrelInd, Vector3 toTarget, int indexRoute, bool with_new_action) =>
        Launch(barrelInd, toTarget, target: null, indexRoute, with_new_action);

    public override void FireRocketShell(int barrelInd, VehicleController toTarget, int indexRoute, bool with_new_action) =>
        Launch(barrelInd, toTarget.LockPosition, toTarget, indexRoute, with_new_action);

    internal override void Update()
    {
        base.Update();
        if (_rocketsToFire == 0) return;
        if (!CanShoot) _rocketsToFire = 0;
        else if (Clock.Now >= _nextRocketAt)
        {
            _rocketsToFire--;
            _nextRocketAt += timeBetweenRocketShell;
            FireNextRocket(with_new_action: true);
        }
    }

    /// <summary>Finds the point under the player's crosshair, or the point that a bot's gun is aimed at.</summary>
    protected override bool TryAim(out Vector3 target)
    {
        if (tankController is not { isMine: true }) return base.TryAim(out target);
        var isHit = tankController.ResolveGunSightRaycastHitForRocket(out var hit);
        target = hit.Point;
        return isHit;
    }

    private void FollowUp()
    {
        _rocketsToFire = numberRocketShell - 1;
        _nextRocketAt = Clock.Now + timeBetweenRocketShell;
    }

    private void FireNextRocket(bool with_new_action)
    {
        if (shellLaunchers.Count == 0) return;
        var tube = shellLaucherIndex;
        shellLaucherIndex = (tube + 1) % shellLaunchers.Count;
        var enemy = Locked;
        if (enemy != null) targetPoint = enemy.LockPosition; // used for the rest of the salvo if the lock is lost
        Launch(tube, targetPoint, enemy, route: -1, with_new_action);
    }

    /// <summary>Opens the reticle completely, even if the vehicle's cannon only opens it gradually during a burst.</summary>
    protected override void OpenReticle(GameGuiManager screen) => screen.SetMaxMoveAspectGunSinghtIndicator();

    /// <param name="route">Index of the rocket's route, or -1 to let the rocket choose one.</param>
    private void Launch(int tube, Vector3 point, VehicleController? target, int route, bool with_new_action)
    {
        if (!CanShoot || tankController is not { } vehicle || tube < 0 || tube >= shellLaunchers.Count) return;
        var from = shellLaunchers[tube];
        RecordShot();
        if (target is { IsAI: true }) target.aiController?.RocketFireToMe(); // even if another client fired the rocket
        if (GetPooledShell(from.shellLauncher) is { } shell)
        {
            if (target == null) shell.Setup(this, vehicle, from.shellLauncher!, shellSpeed, point, route);
            else shell.Setup(this, vehicle, from.shellLauncher!, shellSpeed, target, route);
            shell.PlaySound();
            route = shell is RocketShell rocket ? rocket.ActualRoute : 0;
        }
        Capacity--;
        if (vehicle.isMine) GameGuiManager.Instance?.gameHudController.SetRocketCapacity(Capacity);
        Load(Clock.Now);
        PlayShotEffects(from);
        GameStats.Instance.PlayerFireShell(vehicle.PlayerId);
        if (!vehicle.IsLocal) return;
        vehicle.tankNetwork?.SendEventRocketShellIsFiredFromGunBarrel(
            point, Math.Max(route, 0), target, tube, with_new_action);
    }
}
