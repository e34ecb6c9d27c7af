namespace Fenwaith.Game;

// Where a shot goes, how its shell is made, and what others are told of it.
public partial class Weapon
{
    private const float inaccuracyCoef = 0.025f, minInaccuracyCoef = 0.07f;

    /// <summary>Metres aside for each metre ahead that a unit of the screen stands for, and the same through the scope.</summary>
    private const float DISPERSION_COEF = 0.001f, SNIPER_DISPERSION_COEF = 0.00022f;
    private const float ExactScatter = 3, NearestMiss = 4, WidestMiss = 15, KmhToMetresPerSecond = 0.2777778f;

    /// <summary>Metres to what the vehicle's gun pointed at with the last shot.</summary>
    private float _targetDistance;

    /// <summary>The player's, while aim help holds the reticle on an enemy.</summary>
    private PlayerCamera? HelpingCamera
    {
        get
        {
            if (Reticle?.IsTargetColor() != true) return null;
            return GameManager.Instance?.playerCamera is { IsAutoAim: true } camera ? camera : null;
        }
    }

    /// <summary>The trigger's own shot. At the open sky there is nothing to fire at, and nothing is kept for later.</summary>
    public virtual void FireShell(bool with_new_action) => TryFire(with_new_action);

    /// <summary>Fires the first barrel at a point, if it is loaded.</summary>
    public void FireShell(Vector3 toTarget, bool with_new_action)
    {
        if (IsLoaded) FireFirstBarrel(toTarget, with_new_action);
    }

    /// <summary>Repeats a shot that another machine has judged and fired; only the barrel of that number fires.</summary>
    public virtual void FireShell(int barrelInd, Vector3 toTarget, bool with_new_action)
    {
        if (barrelInd == barrel.barrelIndex) FireFirstBarrel(toTarget, with_new_action);
    }

    // Only launchers fire rockets.
    public virtual void FireRocketShell(Vector3 toTarget, bool with_new_action) { }
    public virtual void FireRocketShell(int barrelInd, Vector3 toTarget, int indexRoute, bool with_new_action) { }
    public virtual void FireRocketShell(int barrelInd, VehicleController toTarget, int indexRoute, bool with_new_action) { }
    public virtual void AiFireShell(Vector3 targetPoint, bool with_new_action) { }

    /// <returns>Whether a shell has left.</returns>
    protected bool TryFire(bool with_new_action)
    {
        if (!IsLoaded || !TryAim(out var target)) return false;
        FireFirstBarrel(target, with_new_action);
        return true;
    }

    /// <summary>The point that the vehicle's gun looks at, led or missed on purpose.</summary>
    protected virtual bool TryAim(out Vector3 target)
    {
        target = default;
        if (_isOnBench) return true; // each barrel fires straight on
        if (tankController is not { } vehicle || vehicle.GetJointGunBarrel() is not { } gun) return false;
        if (vehicle.AssistedTarget is { } helped)
        {
            target = helped;
            _targetDistance = Vector3.Distance(gun.Position, helped);
            return true;
        }
        var (reach, layers) = (vehicle.MaxRaycastDistance, vehicle.RaycastLayers);
        // Downhill a bot's gun looks through its own hull.
        if (!Rays.First(gun.Position, gun.Forward, reach, layers, out var hit, ignored: vehicle.rigidbody)) return false;
        target = hit.Point;
        _targetDistance = hit.Distance;
        if (vehicle.IsAI && vehicle.aiController?.ScatteringOfShotting > ExactScatter)
        {
            var missed = AIManager.GenerateRandomPositionAround(target, NearestMiss, WidestMiss);
            if (Vector3.Dot(missed - gun.Position, gun.Forward) > 0) target = missed; // no shell leaves backwards
        }
        if (HelpingCamera is { } camera) target = GetContactPosition(_targetDistance, target, camera.SelectedAutoAimTank);
        return true;
    }

    /// <summary>
    /// One shell from one barrel. Everybody sees it leave the same barrel for the same point; only the shooter's own strays.
    /// </summary>
    /// <param name="shotTime">From which its loading counts.</param>
    protected void Shoot(Barrel from, Vector3 toTarget, double shotTime, bool with_new_action)
    {
        if (_isOnBench) FireOnBench(from, shotTime);
        if (tankController is not { } vehicle) return;
        CreateShell(from.shellLauncher, vehicle is { isMine: true, IsAI: false } ? toTarget + Scatter() : toTarget);
        if (vehicle.IsAI) CreateShell(from.shellLauncher, toTarget); // bots fire two at a time
        Load(shotTime);
        ShowShot(from);
        GameStats.Instance.PlayerFireShell(vehicle.PlayerId);
        if (!vehicle.IsLocal) return;
        var hasNumber = gunLauncher?.Gun != this; // among the vehicle's barrels
        if (hasNumber) vehicle.tankNetwork?.SendEventShellIsFiredFromGunBarrel(toTarget, from.barrelIndex, with_new_action);
        else vehicle.tankNetwork?.SendEventShellIsFired(toTarget);
    }

    private void FireOnBench(Barrel from, double shotTime)
    {
        if (TakeShell(from.shellLauncher) is { } shell)
        {
            var muzzle = from.shellLauncher!;
            shell.SetupAsTestMode(muzzle, shellSpeed, muzzle.Position + muzzle.Forward);
            shell.PlaySound();
        }
        Load(shotTime);
        ShowShot(from);
    }

    private void CreateShell(Node? muzzle, Vector3 toTarget)
    {
        if (TakeShell(muzzle) is not { } shell) return;
        shell.Setup(this, tankController!, muzzle!, shellSpeed, toTarget);
        shell.PlaySound();
    }

    protected Shell? TakeShell(Node? muzzle)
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

    private void FireFirstBarrel(Vector3 toTarget, bool with_new_action)
    {
        NoteShot();
        Shoot(barrel, toTarget, lastShotTime, with_new_action);
    }

    /// <summary>
    /// Grows with the distance and with how far the reticle is open; upgrades narrow it. A helped shot stays within what the reticle shows.
    /// </summary>
    private Vector3 Scatter()
    {
        var share = stretchingReticleSettings.maxDimension;
        if (tankController!.AssistedTarget != null && Reticle is { } shown)
        {
            var metresForUnit = shown.IsZoomed ? SNIPER_DISPERSION_COEF : DISPERSION_COEF;
            return RandomInSphere() * (shown.ReticleSizeForFire / 2 * metresForUnit * _targetDistance * shown.actualAspect * share);
        }
        var open = Reticle?.actualAspect ?? 0;
        var dispersion = stretchingReticleSettings.shellDispersion * share;
        if (HelpingCamera != null) dispersion *= tankController.AutoAimShellDispersionMultiplier;
        var inaccuracy = minInaccuracyCoef + open * (1 - minInaccuracyCoef);
        return RandomInSphere() * _targetDistance * dispersion * inaccuracyCoef * inaccuracy;
    }

    /// <summary>Where a driving vehicle will be when the shell arrives. Every second shot, by chance, does without.</summary>
    private Vector3 GetContactPosition(float distanc, Vector3 RayContactPoint, VehicleController? vehicleCtr)
    {
        if (vehicleCtr == null || vehicleCtr.CurrentSpeed == 0 || Dice.Whole(0, 2) == 1) return RayContactPoint;
        var way = distanc / shellSpeed * vehicleCtr.CurrentSpeedOriginal * KmhToMetresPerSecond;
        return RayContactPoint + vehicleCtr.Node.Forward * way;
    }

    private static Vector3 RandomInSphere()
    {
        Vector3 point;
        do point = MathUtils.RandomVector3(-1, 1);
        while (point.LengthSquared() > 1);
        return point;
    }
}
