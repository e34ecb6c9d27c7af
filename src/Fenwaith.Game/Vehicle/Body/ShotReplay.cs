namespace Fenwaith.Game;

/// <summary>
/// Replays the shots of a vehicle that were fired on another client. Each weapon only reacts to the indices of its own barrels.
/// </summary>
public sealed class ShotReplay(VehicleController vehicle)
{
    public void FireShell(Vector3 target, int barrelIndex)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in vehicle.Weapons.Hubs)
            if (hub.weapon is { } weapon && CanReplay(weapon)) weapon.ReplayShell(barrelIndex, target);
    }

    /// <param name="enemy">The vehicle that the rocket follows, if any.</param>
    public void FireRocket(Vector3 target, int routeIndex, int tubeIndex, VehicleController? enemy = null)
    {
        if (vehicle.IsDestroyed) return;
        foreach (var hub in vehicle.Weapons.Hubs)
            if (hub.weapon is RocketWeapon rockets && CanReplay(rockets)) rockets.ReplayRocket(tubeIndex, target, enemy, routeIndex);
    }

    public void Reload()
    {
        if (vehicle.IsDestroyed || vehicle.isMine) return;
        foreach (var hub in vehicle.Weapons.Hubs) hub.weapon?.Reloading();
    }

    private bool CanReplay(Weapon weapon) => !vehicle.isMine || weapon.CanFire();
}
