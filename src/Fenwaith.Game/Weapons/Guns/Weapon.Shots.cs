namespace Fenwaith.Game;

// The shots of a weapon: where they go, how they are created, and what the other clients are sent.
public partial class Weapon
{
    /// <summary>Fires a shot if the weapon is loaded. Does nothing if the gun points at the open sky.</summary>
    public virtual void FireShell() => TryFire();

    /// <summary>Fires the first barrel at a point, if the weapon is loaded.</summary>
    public void FireAt(Vector3 target)
    {
        if (IsLoaded) FireFirstBarrel(target);
    }

    /// <summary>Replays a shot that another client has already checked and fired. Only the barrel with the given index fires.</summary>
    public virtual void ReplayShell(int barrelIndex, Vector3 target)
    {
        if (barrelIndex == barrel.barrelIndex) FireFirstBarrel(target);
    }

    // Only rocket launchers implement these two.
    public virtual void FireRocketShell(Vector3 target) { }
    public virtual void AiFireShell(Vector3 target) { }

    /// <returns>Whether a shell was fired.</returns>
    protected bool TryFire()
    {
        if (!IsLoaded || !TryFindTargetPoint(out var target)) return false;
        FireFirstBarrel(target);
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
    protected void Shoot(Barrel firingBarrel, Vector3 target, double shotTime)
    {
        if (_isInGarage) FireInGarage(firingBarrel, shotTime);
        if (tankController is not { } vehicle) return;
        var isPlayer = vehicle is { isMine: true, IsAI: false };
        CreateShell(vehicle, firingBarrel, isPlayer ? target + _aim.GetRandomDispersion(vehicle) : target);
        if (vehicle.IsAI) CreateShell(vehicle, firingBarrel, target); // bots fire two shells at a time
        Load(shotTime);
        PlayShotEffects(firingBarrel);
        GameStats.Instance.GetPlayerStats(vehicle.PlayerId).Shots++;
        if (!vehicle.IsLocal) return;
        if (gunLauncher?.Gun == this) vehicle.tankNetwork?.SendEventShellIsFired(target); // the barrel of a single gun isn't numbered
        else vehicle.tankNetwork?.SendEventShellIsFiredFromGunBarrel(target, firingBarrel.barrelIndex, with_new_action: true);
    }

    private void FireFirstBarrel(Vector3 target)
    {
        RecordShot();
        Shoot(barrel, target, lastShotTime);
    }

    private void CreateShell(VehicleController shooter, Barrel firingBarrel, Vector3 target)
    {
        if (firingBarrel.TakeShell(shellType) is not { } shell) return;
        shell.Setup(shooter, firingBarrel.shellLauncher!, shellSpeed, target, this);
        shell.PlaySound();
    }

    private void FireInGarage(Barrel firingBarrel, double shotTime)
    {
        if (firingBarrel.TakeShell(shellType) is { } shell)
        {
            shell.SetupAsTestMode(firingBarrel.shellLauncher!, shellSpeed);
            shell.PlaySound();
        }
        Load(shotTime);
        PlayShotEffects(firingBarrel);
    }
}
