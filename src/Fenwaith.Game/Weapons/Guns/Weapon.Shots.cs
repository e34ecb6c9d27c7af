namespace Fenwaith.Game;

// The shots of a weapon: where they go, how they are created, and what the other clients are sent.
public partial class Weapon
{
    /// <summary>Fires a shot if the weapon is loaded. Does nothing if the gun points at the open sky.</summary>
    public virtual void FireShell() => TryFire();

    /// <summary>Fires the first barrel at a point, if the weapon is loaded.</summary>
    public void FireAt(Vector3 target)
    {
        if (IsLoaded) FireFirstBarrel(new(target));
    }

    /// <summary>Replays a shot that another client has already checked and fired. Only the barrel with the given index fires.</summary>
    public virtual void ReplayShell(int barrelIndex, Vector3 target)
    {
        if (barrelIndex == barrel.barrelIndex) FireFirstBarrel(new(target));
    }

    /// <returns>Whether a shell was fired.</returns>
    protected bool TryFire()
    {
        if (!IsLoaded || !TryFindTarget(out var target)) return false;
        FireFirstBarrel(target);
        return true;
    }

    /// <summary>Finds the point to fire at. In the garage, each barrel fires straight ahead instead.</summary>
    protected virtual bool TryFindTarget(out ShotTarget target)
    {
        target = default;
        return _isInGarage || _aim?.TryAim(out target) == true;
    }

    private void FireFirstBarrel(ShotTarget target)
    {
        RecordShot();
        Shoot(barrel, target, Reload.LastShotTime);
    }

    /// <summary>Fires one barrel.</summary>
    /// <param name="shotTime">Time at which the weapon starts to reload.</param>
    protected void Shoot(Barrel firingBarrel, ShotTarget target, double shotTime)
    {
        if (tankController == null && !_isInGarage) return; // another client's shot can arrive before the weapon is set up
        if (tankController is { } vehicle) CreateShells(vehicle, firingBarrel, target);
        else CreateDemonstrationShell(firingBarrel);
        Load(shotTime);
        PlayShotEffects(firingBarrel);
        if (tankController != null) ReportShot(tankController, firingBarrel, target.Point);
    }

    /// <summary>
    /// Creates the shells of one shot. On all clients they leave the same barrel towards the same point. Only the client that fired the
    /// shot adds the dispersion.
    /// </summary>
    private void CreateShells(VehicleController shooter, Barrel firingBarrel, ShotTarget target)
    {
        var isPlayer = shooter is { isMine: true, IsAI: false };
        var dispersion = isPlayer && _aim != null ? _aim.ChooseDispersion(target.Distance) : Vector3.Zero;
        var shellCount = shooter.IsAI ? 2 : 1; // bots fire two shells at a time
        for (var i = 0; i < shellCount; i++)
        {
            if (firingBarrel.TakeShell(shellType) is not { } shell) continue;
            shell.Setup(shooter, firingBarrel.shellLauncher!, shellSpeed, target.Point + dispersion, this);
            shell.PlaySound();
        }
    }

    private void CreateDemonstrationShell(Barrel firingBarrel)
    {
        if (firingBarrel.TakeShell(shellType) is not { } shell) return;
        shell.SetupAsTestMode(firingBarrel.shellLauncher!, shellSpeed);
        shell.PlaySound();
    }

    /// <summary>Counts a shot, and sends it to the other clients if the vehicle is simulated here.</summary>
    private void ReportShot(VehicleController shooter, Barrel firingBarrel, Vector3 target)
    {
        GameStats.Instance.GetPlayerStats(shooter.PlayerId).Shots++;
        if (!shooter.IsLocal) return;
        if (gunLauncher?.Gun == this) shooter.tankNetwork?.SendEventShellIsFired(target); // the barrel of a single gun isn't numbered
        else shooter.tankNetwork?.SendEventShellIsFiredFromGunBarrel(target, firingBarrel.barrelIndex, with_new_action: true);
    }
}
