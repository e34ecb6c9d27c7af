namespace Fenwaith.Game;

/// <summary>Notifies all listeners of events in the battle, in the order of <see cref="ListenerOrder"/>. Allocates no memory.</summary>
public static class BattleEvents
{
    private static ReadOnlySpan<IBattleListener> Listeners => Registry<IBattleListener>.All;

    public static void VehiclesChanged(List<VehicleController> vehicles)
    {
        foreach (var listener in Listeners) listener.VehiclesChanged(vehicles);
    }

    public static void VehicleJoined(VehicleController vehicle)
    {
        foreach (var listener in Listeners) listener.VehicleJoined(vehicle);
    }

    public static void VehicleDamaged(in DamageInfo damage)
    {
        foreach (var listener in Listeners) listener.VehicleDamaged(damage);
    }

    public static void VehicleDestroyed(VehicleController vehicle)
    {
        foreach (var listener in Listeners) listener.VehicleDestroyed(vehicle);
    }

    public static void KillConfirmed(VehicleController vehicle, VehicleController? shooter)
    {
        foreach (var listener in Listeners) listener.KillConfirmed(vehicle, shooter);
    }

    public static void ScoreChanged(GameScore score)
    {
        foreach (var listener in Listeners) listener.ScoreChanged(score);
    }

    public static void BattleStarted()
    {
        foreach (var listener in Listeners) listener.BattleStarted();
    }

    public static void BattleEnded(GameResultEnum result)
    {
        foreach (var listener in Listeners) listener.BattleEnded(result);
    }
}
