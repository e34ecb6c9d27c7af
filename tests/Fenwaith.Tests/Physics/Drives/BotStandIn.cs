using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives a vehicle of the game as a bot's driver does, with the input that it is given.</summary>
public sealed class BotStandIn : Component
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
        if (Node.Get<AITracksController>() is { } brain) brain.IsEnabled = false; // it would brake
    }

    public override void PhysicsStep() => _drive.UpdateWheels(_drive.IsStopped ? 0 : Accel, _drive.IsStopped ? 0 : Steer);

    /// <summary>Makes a vehicle that this machine simulates.</summary>
    public static BotStandIn Make(Tank model, Vector3 at, bool isTeamA)
    {
        var vehicle = model.Make(at);
        vehicle.isTeamA = isTeamA;
        vehicle.Node.Add(new AIController());
        var driver = new BotStandIn();
        vehicle.Node.Add(driver);
        return driver;
    }
}
