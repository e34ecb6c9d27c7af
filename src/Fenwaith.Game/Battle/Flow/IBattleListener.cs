namespace Fenwaith.Game;

/// <summary>
/// The order in which listeners are notified of an event in the battle. Hit points, the room's properties and the statistics are up to date
/// before the first listener is called.
/// </summary>
public enum ListenerOrder
{
    // Listeners that apply the rules of the battle
    Flags, Bots, Spotting,

    // The camera and the HUD, which show the state after the rules have been applied
    Camera, Screen, Buttons, Labels, MiniMap, ChatBoard,
}

public enum DamageKind { Shot, Mine, Magma, Fire }

/// <summary>Damage that a vehicle has just taken.</summary>
/// <param name="LostHP">Hit points that the vehicle has lost. 0 if a shot did no damage.</param>
public readonly record struct DamageInfo(VehicleController Vehicle, int LostHP, DamageKind Kind, VehicleController? Shooter = null);

/// <summary>
/// Implemented by components that are notified of events in the battle for as long as they exist. They only implement the methods that they
/// need, explicitly.
/// </summary>
public interface IBattleListener : IRegistered
{
    ListenerOrder EventOrder { get; }
    int IRegistered.SortOrder => (int)EventOrder;

    /// <summary>Called with all current vehicles after one has joined or been removed.</summary>
    void OnVehiclesChanged(List<VehicleController> vehicles) { }
    void OnVehicleJoined(VehicleController vehicle) { }

    /// <summary>Called for every hit and all other damage, including the damage that destroys the vehicle.</summary>
    void OnVehicleDamaged(in DamageInfo damage) { }

    void OnVehicleDestroyed(VehicleController vehicle) { }

    /// <summary>Called after <see cref="OnVehicleDestroyed"/>, once all clients agree on who gets the kill.</summary>
    /// <param name="shooter">The vehicle that gets the kill. Null if there is none.</param>
    void OnKillConfirmed(VehicleController vehicle, VehicleController? shooter) { }

    void OnScoreChanged(GameScore score) { }
    void OnBattleStarted() { }
    void OnBattleEnded(GameResultEnum result) { }
}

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
