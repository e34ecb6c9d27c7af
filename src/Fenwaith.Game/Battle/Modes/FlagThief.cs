namespace Fenwaith.Game;

/// <summary>Finds the enemy vehicle that is taking a flag from its home position.</summary>
internal static class FlagThief
{
    /// <summary>Returns one that this client drives, if possible: a teammate whose game hangs could block it.</summary>
    public static VehicleController? Find(CtfFlag flag, List<VehicleController> vehicles) =>
        FindAmong(vehicles, flag, areLocal: true) ?? FindAmong(vehicles, flag, areLocal: false);

    /// <summary>Prefers the vehicle that has already begun to take the flag.</summary>
    private static VehicleController? FindAmong(List<VehicleController> vehicles, CtfFlag flag, bool areLocal)
    {
        var currentThief = flag.Countdown.Vehicle;
        if (currentThief?.IsLocal == areLocal && IsTaking(flag, currentThief)) return currentThief;
        foreach (var vehicle in vehicles)
            if (vehicle.IsLocal == areLocal && IsTaking(flag, vehicle)) return vehicle;
        return null;
    }

    private static bool IsTaking(CtfFlag flag, VehicleController vehicle)
    {
        var isEnemy = vehicle.Owner.IsTeamA != flag.IsTeamA;
        if (!isEnemy || vehicle.IsDestroyed) return false;
        var isDriverAway = vehicle.Network is { IsDriverAway: true };
        return !isDriverAway && flag.Contains(vehicle);
    }
}
