namespace Fenwaith.Game;

/// <summary>A tracked drive that the player can control.</summary>
public sealed partial class PlayerTracksController : TankTracksController
{
    private const float ReverseSteeringSpeedSquare = 20, CutThrottleFactor = 1e-9f, ReverseBrakeFraction = 0.75f;

    /// <summary>Angular drag at rest. If 0, the physics body's own value is used.</summary>
    public float AngularDragAtRest { get; set; }

    /// <summary>Angular drag at 100 km/h. If 0, the physics body's own value is used.</summary>
    public float AngularDragAt100Kmh { get; set; }

    public override void SetUp(VehicleController vehicle, int maxSpeed, int maxReverseSpeed, bool isBot)
    {
        if (rigidbody == null) Log.Error("Not RigidBoby");
        else
        {
            if (AngularDragAtRest == 0) AngularDragAtRest = rigidbody.AngularDrag;
            if (AngularDragAt100Kmh == 0) AngularDragAt100Kmh = rigidbody.AngularDrag;
        }
        base.SetUp(vehicle, maxSpeed, maxReverseSpeed, isBot);
    }

    public override void OnPhysicsStep()
    {
        // Only the player's own vehicle reads the input. Bots have their own controls, and the network moves remote vehicles.
        if (PlayerInput == null || Vehicle == null) return;
        if (IsShutDown)
        {
            Drive(default);
            return;
        }
        Input = Battle is { PlayerControls.AreEnabled: true } ? ReadInput(PlayerInput, Vehicle) : default;
        Drive(Input);
    }

    private DriveInput ReadInput(DrivingInput controls, VehicleController vehicle)
    {
        rigidbody?.AngularDrag = AngularDragAtRest + (AngularDragAt100Kmh - AngularDragAtRest) * vehicle.CurrentSpeed / 100;
        if (vehicle.IsDestroyed) return default;
        var (throttle, steering) = (controls.Throttle, controls.Steering);
        if (throttle >= 0) return new(throttle, steering);
        var isBraking = !vehicle.IsMovingBackward && vehicle.CurrentSpeedSquare > ReverseSteeringSpeedSquare;
        if (isBraking) return new(throttle * ReverseBrakeFraction, steering); // the vehicle still rolls forwards
        if (vehicle.CurrentSpeedSquare > MaxReverseSpeed * MaxReverseSpeed) throttle *= CutThrottleFactor;
        return new(throttle, -steering);
    }
}
