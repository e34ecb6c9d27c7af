using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Drives one of the game's vehicles with input from a test, in place of a bot.</summary>
public sealed class ScriptedDriver : Component
{
    public float Throttle { get; set; }
    public float Steering { get; set; }
    public VehicleController Vehicle { get; private set; } = null!;
    private TrackController _trackController = null!;

    public override void OnCreated()
    {
        Vehicle = Node.Get<VehicleController>()!;
        _trackController = Node.Get<TrackController>()!;
    }

    public override void OnStarted()
    {
        // Disables the bot's controller, which would apply the brake.
        if (Node.Get<AITracksController>() is { } botController) botController.IsEnabled = false;
    }

    public override void OnPhysicsStep() =>
        _trackController.UpdateWheels(_trackController.IsStopped ? 0 : Throttle, _trackController.IsStopped ? 0 : Steering);

    /// <summary>Creates a local vehicle, which this game simulates itself.</summary>
    public static ScriptedDriver CreateVehicle(Tank vehicleModel, Vector3 position, bool isTeamA)
    {
        var vehicle = vehicleModel.CreateVehicle(position);
        vehicle.isTeamA = isTeamA;
        vehicle.Node.Add(new AIController());
        var driver = new ScriptedDriver();
        vehicle.Node.Add(driver);
        return driver;
    }
}
