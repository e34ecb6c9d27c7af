namespace Fenwaith.Game;

/// <summary>
/// The order in which all hear what happens in a battle. The battle itself comes before them: hit points, the room's properties
/// and the statistics hold the new state when the first one is told.
/// </summary>
public enum BattleTurn
{
    // Rules
    Flags, Bots, Spotting,

    // Screens, which show what holds by then
    Camera, Screen, Buttons, Labels, Map, Board,
}

public enum HarmKind { Shot, Mine, Magma, Fire }

/// <summary>What a vehicle has just lost.</summary>
/// <param name="Lost">Hit points; 0 when a shot glanced off.</param>
public readonly record struct Harm(VehicleController Vehicle, int Lost, HarmKind Kind, VehicleController? Shooter = null);

/// <summary>
/// A component that lists this interface hears what happens in the battle, for as long as it exists. It writes the methods that it
/// needs, with the interface's name before them.
/// </summary>
public interface IBattleListener : IKnown
{
    BattleTurn Turn { get; }
    int IKnown.Place => (int)Turn;

    /// <summary>Vehicles have come or gone: these are all.</summary>
    void VehiclesChanged(List<VehicleController> vehicles) { }
    void VehicleJoined(VehicleController vehicle) { }

    /// <summary>Comes for every hit, also for the one that destroys.</summary>
    void VehicleHarmed(in Harm harm) { }

    void VehicleDestroyed(VehicleController vehicle) { }

    /// <summary>Comes after it, as soon as all players' machines agree whose kill it was.</summary>
    /// <param name="shooter">None when it was nobody's.</param>
    void KillDecided(VehicleController vehicle, VehicleController? shooter) { }

    void ScoreChanged(GameScore score) { }
    void BattleStarted() { }
    void BattleEnded(GameResultEnum result) { }
}
