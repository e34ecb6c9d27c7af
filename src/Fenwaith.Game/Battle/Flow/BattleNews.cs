namespace Fenwaith.Game;

/// <summary>Notifies all listeners of events in the battle, in the order of <see cref="BattleTurn"/>. Allocates no memory.</summary>
public static class BattleNews
{
    private static ReadOnlySpan<IBattleListener> Listeners => Known<IBattleListener>.All;

    public static void VehiclesChanged(List<VehicleController> vehicles)
    {
        foreach (var listener in Listeners) listener.VehiclesChanged(vehicles);
    }

    public static void VehicleJoined(VehicleController vehicle)
    {
        foreach (var listener in Listeners) listener.VehicleJoined(vehicle);
    }

    public static void VehicleHarmed(in Harm harm)
    {
        foreach (var listener in Listeners) listener.VehicleHarmed(harm);
    }

    public static void VehicleDestroyed(VehicleController vehicle)
    {
        foreach (var listener in Listeners) listener.VehicleDestroyed(vehicle);
    }

    public static void KillDecided(VehicleController vehicle, VehicleController? shooter)
    {
        foreach (var listener in Listeners) listener.KillDecided(vehicle, shooter);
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
