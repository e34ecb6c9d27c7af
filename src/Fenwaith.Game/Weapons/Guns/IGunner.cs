namespace Fenwaith.Game;

/// <summary>The point at which a shot is aimed.</summary>
/// <param name="DispersionDistance">Metres from the gun, with which the dispersion grows. 0 for a point that is hit exactly.</param>
public readonly record struct ShotTarget(Vector3 Point, float DispersionDistance = 0);

/// <summary>Fires a weapon: decides whether it may fire, where its shells go, and what they do.</summary>
internal interface IGunner
{
    /// <summary>Whether the weapon may fire if it's loaded.</summary>
    bool MayFire { get; }

    /// <summary>Whether the weapon is fired on this machine. Shots from other machines are only replayed.</summary>
    bool IsLocal { get; }

    /// <returns>False if there is nothing to aim at, because the gun points at the open sky.</returns>
    bool TryAim(out ShotTarget target);

    void FireShells(Barrel barrel, ShotTarget target);

    /// <summary>Counts a shot, and sends it to the other clients if it was fired on this machine.</summary>
    void ReportShot(Barrel barrel, Vector3 target);
}

/// <summary>Lets the player test a cannon in the garage. Its shells fly straight ahead and hit nothing.</summary>
internal sealed class GarageGunner(Weapon weapon) : IGunner
{
    public bool MayFire => true;
    public bool IsLocal => true;

    public bool TryAim(out ShotTarget target)
    {
        target = default;
        return true;
    }

    public void FireShells(Barrel barrel, ShotTarget target)
    {
        if (barrel.TakeShell(weapon.ShellType) is not { } shell) return;
        shell.FireInGarage(barrel.Muzzle!, weapon.ShellSpeed);
        shell.PlaySound();
    }

    public void ReportShot(Barrel barrel, Vector3 target) { }
}

/// <summary>Fires a weapon of a vehicle in a battle. The player or bot may be at another machine, whose shots are replayed here.</summary>
internal sealed class VehicleGunner(VehicleController vehicle, Weapon weapon) : IGunner
{
    private const int ShellsPerBotShot = 2; // to the same point, and each does its own damage

    private readonly ShotAim _aim = new(vehicle, weapon);

    public bool MayFire => !vehicle.IsDestroyed && vehicle.Battle?.IsGameOver != true;
    public bool IsLocal => vehicle.IsLocal;

    public bool TryAim(out ShotTarget target) => _aim.TryAim(out target);

    /// <summary>All clients fire from the same barrel to the same point. Only the player's own client adds the dispersion.</summary>
    public void FireShells(Barrel barrel, ShotTarget target)
    {
        var dispersion = vehicle.IsMine ? _aim.ChooseDispersion(target.DispersionDistance) : Vector3.Zero;
        var shellCount = vehicle.IsLocalBot ? ShellsPerBotShot : 1;
        for (var i = 0; i < shellCount; i++)
        {
            if (barrel.TakeShell(weapon.ShellType) is not { } shell) continue;
            shell.Fire(vehicle, barrel.Muzzle!, weapon.ShellSpeed, target.Point + dispersion, weapon);
            shell.PlaySound();
        }
    }

    public void ReportShot(Barrel barrel, Vector3 target)
    {
        GameStats.Instance.GetPlayerStats(vehicle.PlayerId).Shots++;
        if (IsLocal) vehicle.Network?.Calls?.SendShell(target, barrel.Index);
    }
}
