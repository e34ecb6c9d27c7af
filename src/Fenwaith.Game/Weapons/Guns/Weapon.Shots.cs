namespace Fenwaith.Game;

// The ways to fire the weapon, how a shell is created, and what is sent to the other clients.
public partial class Weapon
{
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

    /// <summary>Finds the point to fire at. In the garage, each barrel fires straight ahead instead.</summary>
    protected virtual bool TryFindTargetPoint(out Vector3 target)
    {
        target = default;
        return _isInGarage || (tankController is { } vehicle && _aim.TryAim(vehicle, out target));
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
        var isPlayer = vehicle is { isMine: true, IsAI: false };
        CreateShell(firingBarrel.shellLauncher, isPlayer ? target + _aim.GetRandomDispersion(vehicle) : target);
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
            Log.Error("GunLauncher.CreateShell failed - jointGunBarrel is null");
            return null;
        }
        var shell = PoolManager.Instance.GetPooledShell(shellType);
        if (shell == null) Log.Error("GunLauncher.CreateShell failed - instShell is null");
        return shell;
    }

    private void FireFirstBarrel(Vector3 target, bool with_new_action)
    {
        RecordShot();
        Shoot(barrel, target, lastShotTime, with_new_action);
    }
}
