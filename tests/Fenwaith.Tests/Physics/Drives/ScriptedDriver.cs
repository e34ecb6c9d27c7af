using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives one of the game's vehicles with input from a test, in place of a bot.</summary>
public sealed class ScriptedDriver : Component
{
    public float Accel { get; set; }
    public float Steer { get; set; }
    public VehicleController Vehicle { get; private set; } = null!;
    private TrackController _drive = null!;

    public override void Created()
    {
        Vehicle = Node.Get<VehicleController>()!;
        _drive = Node.Get<TrackController>()!;
    }

    public override void Started()
    {
        // The bot's controller would apply the brake.
        if (Node.Get<AITracksController>() is { } brain) brain.IsEnabled = false;
    }

    public override void PhysicsStep() =>
        _drive.UpdateWheels(_drive.IsStopped ? 0 : Accel, _drive.IsStopped ? 0 : Steer);

    /// <summary>Creates a vehicle that this game simulates itself, unlike a remote player's vehicle.</summary>
    public static ScriptedDriver Make(Tank model, Vector3 at, bool isTeamA)
    {
        var vehicle = model.Make(at);
        vehicle.isTeamA = isTeamA;
        vehicle.Node.Add(new AIController());
        var driver = new ScriptedDriver();
        vehicle.Node.Add(driver);
        return driver;
    }
}
