namespace Fenwaith.Game;

/// <summary>The order in which listeners are notified of an event, after the battle's own state has been updated.</summary>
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

/// <summary>Implemented by components that are notified of events in the battle. They only implement what they need, explicitly.</summary>
public interface IBattleListener : IRegistered
{
    /// <summary>The listeners to notify of an event, in the order of <see cref="ListenerOrder"/>.</summary>
    static ReadOnlySpan<IBattleListener> All => Registry<IBattleListener>.All;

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
