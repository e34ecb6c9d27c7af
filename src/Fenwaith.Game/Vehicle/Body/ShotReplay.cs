namespace Fenwaith.Game;

/// <summary>Replays shots that were fired on another client. Each weapon only reacts to the indices of its own barrels.</summary>
public sealed class ShotReplay(VehicleController vehicle)
{
    public void FireShell(Vector3 target, int barrelIndex)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var mount in vehicle.Weapons.Mounts)
            if (mount.Weapon is { } weapon && CanReplay(weapon)) weapon.ReplayShell(barrelIndex, target);
    }

    public void FireRocket(Vector3 target, int routeIndex, int tubeIndex, VehicleController? enemy = null)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var mount in vehicle.Weapons.Mounts)
            if (mount.Weapon is RocketWeapon rockets && CanReplay(rockets))
                rockets.ReplayRocket(tubeIndex, target, enemy, routeIndex);
    }

    public void Reload()
    {
        if (vehicle.IsDestroyed || vehicle.IsMine) return;
        foreach (var mount in vehicle.Weapons.Mounts) mount.Weapon?.OnRemoteReload();
    }

    private bool CanReplay(Weapon weapon) => !vehicle.IsMine || weapon.CanStartBurst;
}
