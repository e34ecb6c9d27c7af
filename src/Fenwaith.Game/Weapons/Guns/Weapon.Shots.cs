namespace Fenwaith.Game;

// Where a shot goes, how its shell is created, and what is sent to the other clients.
public partial class Weapon
{
    private const float inaccuracyCoef = 0.025f, minInaccuracyCoef = 0.07f;

    /// <summary>Converts the size of the reticle on the screen to metres of dispersion per metre of distance.</summary>
    private const float DISPERSION_COEF = 0.001f;

    /// <summary>The value of <see cref="DISPERSION_COEF"/> in the sniper view.</summary>
    private const float SNIPER_DISPERSION_COEF = 0.00022f;
    private const float MaxAccurateScatter = 3, MinMissDistance = 4, MaxMissDistance = 15, KmhToMetresPerSecond = 0.2777778f;

    /// <summary>Distance to the point at which the last shot was aimed, in metres.</summary>
    private float _targetDistance;

    /// <summary>The player's camera while aim assist keeps the reticle on an enemy, otherwise null.</summary>
    private PlayerCamera? AutoAimCamera
    {
        get
        {
            if (Reticle?.IsTargetColor() != true) return null;
            return GameManager.Instance?.playerCamera is { IsAutoAim: true } camera ? camera : null;
        }
    }

    /// <summary>Fires a shot if the weapon is loaded. Does nothing if the gun points at the open sky.</summary>
    public virtual void FireShell(bool with_new_action) => TryFire(with_new_action);

    /// <summary>Fires the first barrel at a point, if the weapon is loaded.</summary>
    public void FireShell(Vector3 target, bool with_new_action)
    {
        if (IsLoaded) FireFirstBarrel(target, with_new_action);
    }

    /// <summary>Replays a shot that another client has already checked and fired. Only the barrel with the given index fires.</summary>
    public virtual void FireShell(int barrelInd, Vector3 target, bool with_new_action)
    {
        if (barrelInd == barrel.barrelIndex) FireFirstBarrel(target, with_new_action);
    }

    // The following methods are only implemented by rocket launchers.
    public virtual void FireRocketShell(Vector3 target, bool with_new_action) { }
    public virtual void FireRocketShell(int barrelInd, Vector3 target, int routeIndex, bool with_new_action) { }
    public virtual void FireRocketShell(int barrelInd, VehicleController target, int routeIndex, bool with_new_action) { }
    public virtual void AiFireShell(Vector3 targetPoint, bool with_new_action) { }

    /// <returns>Whether a shell was fired.</returns>
    protected bool TryFire(bool with_new_action)
    {
        if (!IsLoaded || !TryFindTargetPoint(out var target)) return false;
        FireFirstBarrel(target, with_new_action);
        return true;
    }

    /// <summary>
    /// Finds the point to fire at: where the gun points, ahead of a moving enemy, or beside the target if a bot is meant to miss.
    /// </summary>
    protected virtual bool TryFindTargetPoint(out Vector3 target)
    {
        target = default;
        if (_isInGarage) return true; // in the garage, each barrel fires straight ahead
        if (tankController is not { } vehicle || vehicle.GetJointGunBarrel() is not { } gun) return false;
        if (vehicle.AssistedTarget is { } assistedTarget)
        {
            target = assistedTarget;
            _targetDistance = Vector3.Distance(gun.Position, assistedTarget);
            return true;
        }
        var (maxDistance, layers) = (vehicle.MaxRaycastDistance, vehicle.RaycastLayers);
        // When a bot drives downhill, the line from its gun can pass through its own hull.
        if (!Rays.Raycast(gun.Position, gun.Forward, maxDistance, layers, out var hit, ignoredBody: vehicle.rigidbody)) return false;
        target = hit.Point;
        _targetDistance = hit.Distance;
        if (vehicle.IsAI && vehicle.aiController?.ScatteringOfShotting > MaxAccurateScatter)
        {
            var missPoint = AIManager.GenerateRandomPositionAround(target, MinMissDistance, MaxMissDistance);
            if (Vector3.Dot(missPoint - gun.Position, gun.Forward) > 0) target = missPoint; // shells can't fly backwards
        }
        if (AutoAimCamera is { } camera) target = GetContactPosition(_targetDistance, target, camera.SelectedAutoAimTank);
        return true;
    }

    /// <summary>
    /// Fires one shell from one barrel. All players see the shell leave the same barrel towards the same point. Only the client that fired
    /// it adds the dispersion.
    /// </summary>
    /// <param name="shotTime">Time at which the weapon starts to reload.</param>
    protected void Shoot(Barrel firingBarrel, Vector3 target, double shotTime, bool with_new_action)
    {
        if (_isInGarage) FireInGarage(firingBarrel, shotTime);
        if (tankController is not { } vehicle) return;
        CreateShell(firingBarrel.shellLauncher, vehicle is { isMine: true, IsAI: false } ? target + GetRandomDispersion() : target);
        if (vehicle.IsAI) CreateShell(firingBarrel.shellLauncher, target); // bots fire two shells at a time
        Load(shotTime);
        PlayShotEffects(firingBarrel);
        GameStats.Instance.PlayerFireShell(vehicle.PlayerId);
        if (!vehicle.IsLocal) return;
        var hasBarrelIndex = gunLauncher?.Gun != this; // the barrel of a single gun isn't numbered
        if (hasBarrelIndex) vehicle.tankNetwork?.SendEventShellIsFiredFromGunBarrel(target, firingBarrel.barrelIndex, with_new_action);
        else vehicle.tankNetwork?.SendEventShellIsFired(target);
    }

    private void FireInGarage(Barrel firingBarrel, double shotTime)
    {
        if (GetPooledShell(firingBarrel.shellLauncher) is { } shell)
        {
            var muzzle = firingBarrel.shellLauncher!;
            shell.SetupAsTestMode(muzzle, shellSpeed, muzzle.Position + muzzle.Forward);
            shell.PlaySound();
        }
        Load(shotTime);
        PlayShotEffects(firingBarrel);
    }

    private void CreateShell(Node? muzzle, Vector3 target)
    {
        if (GetPooledShell(muzzle) is not { } shell) return;
        shell.Setup(this, tankController!, muzzle!, shellSpeed, target);
        shell.PlaySound();
    }

    protected Shell? GetPooledShell(Node? muzzle)
    {
        if (muzzle == null)
        {
            FWDebug.LogError("GunLauncher.CreateShell failed - jointGunBarrel is null");
            return null;
        }
        var shell = PoolManager.Instance.GetPooledShell(shellType);
        if (shell == null) FWDebug.LogError("GunLauncher.CreateShell failed - instShell is null");
        return shell;
    }

    private void FireFirstBarrel(Vector3 target, bool with_new_action)
    {
        RecordShot();
        Shoot(barrel, target, lastShotTime, with_new_action);
    }

    /// <summary>
    /// Calculates the random deviation of a shot. It grows with the distance and with the size of the reticle, and upgrades reduce it. With
    /// aim assist, the shot stays inside the reticle.
    /// </summary>
    private Vector3 GetRandomDispersion()
    {
        var sizeFactor = stretchingReticleSettings.maxDimension;
        if (tankController!.AssistedTarget != null && Reticle is { } reticle)
        {
            var metresPerUnit = reticle.IsZoomed ? SNIPER_DISPERSION_COEF : DISPERSION_COEF;
            var radius = reticle.ReticleSizeForFire / 2 * metresPerUnit * _targetDistance * reticle.actualAspect * sizeFactor;
            return GetRandomPointInSphere() * radius;
        }
        var reticleSize = Reticle?.actualAspect ?? 0;
        var dispersion = stretchingReticleSettings.shellDispersion * sizeFactor;
        if (AutoAimCamera != null) dispersion *= tankController.AutoAimShellDispersionMultiplier;
        var inaccuracy = minInaccuracyCoef + reticleSize * (1 - minInaccuracyCoef);
        return GetRandomPointInSphere() * _targetDistance * dispersion * inaccuracyCoef * inaccuracy;
    }

    /// <summary>
    /// Predicts where a moving vehicle will be when the shell arrives. Half of the shots, chosen at random, ignore the movement.
    /// </summary>
    private Vector3 GetContactPosition(float distance, Vector3 hitPoint, VehicleController? vehicle)
    {
        if (vehicle == null || vehicle.CurrentSpeed == 0 || Dice.NextInteger(0, 2) == 1) return hitPoint;
        var leadDistance = distance / shellSpeed * vehicle.CurrentSpeedOriginal * KmhToMetresPerSecond;
        return hitPoint + vehicle.Node.Forward * leadDistance;
    }

    private static Vector3 GetRandomPointInSphere()
    {
        Vector3 point;
        do point = MathUtils.RandomVector3(-1, 1);
        while (point.LengthSquared() > 1);
        return point;
    }
}
