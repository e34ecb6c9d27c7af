namespace Fenwaith.Game;

/// <summary>Notifies all listeners of events in the battle, in the order of <see cref="ListenerOrder"/>. Allocates no memory.</summary>
public static class BattleEvents
{
    private static ReadOnlySpan<IBattleListener> Listeners => Registry<IBattleListener>.All;

    public static void NotifyVehiclesChanged(List<VehicleController> vehicles)
    {
        foreach (var listener in Listeners) listener.OnVehiclesChanged(vehicles);
    }

    public static void NotifyVehicleJoined(VehicleController vehicle)
    {
        foreach (var listener in Listeners) listener.OnVehicleJoined(vehicle);
    }

    public static void NotifyVehicleDamaged(in DamageInfo damage)
    {
        foreach (var listener in Listeners) listener.OnVehicleDamaged(damage);
    }

    public static void NotifyVehicleDestroyed(VehicleController vehicle)
    {
        foreach (var listener in Listeners) listener.OnVehicleDestroyed(vehicle);
    }

    public static void NotifyKillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        foreach (var listener in Listeners) listener.OnKillConfirmed(vehicle, shooter);
    }

    public static void NotifyScoreChanged(GameScore score)
    {
        foreach (var listener in Listeners) listener.OnScoreChanged(score);
    }

    public static void NotifyBattleStarted()
    {
        foreach (var listener in Listeners) listener.OnBattleStarted();
    }

    public static void NotifyBattleEnded(GameResultEnum result)
    {
        foreach (var listener in Listeners) listener.OnBattleEnded(result);
    }
}
