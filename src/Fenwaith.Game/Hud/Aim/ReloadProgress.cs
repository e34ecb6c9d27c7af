namespace Fenwaith.Game;

/// <summary>How far the weapons of a vehicle have reloaded, from 0 to 1.</summary>
internal static class ReloadProgress
{
    /// <summary>Returns the progress of the rocket launcher or other weapon that's ready first. Null without any.</summary>
    public static float? GetHighest(VehicleController vehicle, bool isRocketLauncher)
    {
        float? highest = null;
        foreach (var mount in vehicle.Weapons.Mounts)
        {
            if (mount.Weapon is not { } weapon || mount.WeaponType == WeaponType.rocket != isRocketLauncher) continue;
            highest = Math.Max(highest ?? 0, Get(weapon));
        }
        return highest;
    }

    /// <summary>Returns a weapon's progress or, while it fires a burst, the fraction of the burst that's left.</summary>
    public static float Get(Weapon weapon)
    {
        var remainingTime = weapon.GetReloadTimeRemaining();
        var reloadTime = weapon.GetReloadTime();
        if (remainingTime > 0 && reloadTime > 0) return 1 - remainingTime / reloadTime;
        var remainingBurstTime = weapon.GetRemainingTimeToContinuousFire();
        return remainingBurstTime < 0 || weapon.Burst.MaxSeconds <= 0 ? 1 : remainingBurstTime / weapon.Burst.MaxSeconds;
    }
}
