namespace Fenwaith.Game;

/// <summary>A tracked drive that the player can control.</summary>
public sealed class PlayerTracksController : TankTracksController
{
    private const float ReverseSteeringSpeedSquare = 20, CutThrottleFactor = 1e-9f, ReverseBrakeFraction = 0.75f;

    /// <summary>Angular drag at rest. If 0, the physics body's own value is used.</summary>
    public float angularDrag_0Kmh { get; set; }

    /// <summary>Angular drag at 100 km/h. If 0, the physics body's own value is used.</summary>
    public float angularDrag_100Kmh { get; set; }

    private float maxSqrReverseDriveSpeed => maxReverseSpeed * maxReverseSpeed;

    public override void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        if (rigidbody == null) Log.Error("Not RigidBoby");
        else
        {
            if (angularDrag_0Kmh == 0) angularDrag_0Kmh = rigidbody.AngularDrag;
            if (angularDrag_100Kmh == 0) angularDrag_100Kmh = rigidbody.AngularDrag;
        }
        base.SetUp(tankController, maxSpeed, maxReverseSpeed, isAI);
    }

    public override void OnPhysicsStep()
    {
        // Only the player's own vehicle reads the input. Bots have their own controls, and the network moves remote vehicles.
        if (!isSetupReady || isAI || tankController is not { isMine: true } vehicle) return;
        if (IsStopped)
        {
            UpdateWheels(accel: 0, steer: 0);
            return;
        }
        if (gameManager?.PlayerControls.AreEnabled == true)
        {
            if (joyManager == null) return;
            rigidbody?.AngularDrag = angularDrag_0Kmh + (angularDrag_100Kmh - angularDrag_0Kmh) * vehicle.CurrentSpeed / 100;
            (steerG, accelG) = vehicle.IsDestroyed ? (0, 0) : (joyManager.Steer, joyManager.Accel);
            if (accelG < 0) Reverse(vehicle);
        }
        else (steerG, accelG) = (0, 0);
        UpdateWheels(accelG, steerG);
    }

    private void Reverse(VehicleController vehicle)
    {
        if (!vehicle.isMovingBackward() && vehicle.CurrentSpeedSquare > ReverseSteeringSpeedSquare)
        {
            accelG *= ReverseBrakeFraction; // brakes first: while the vehicle still rolls forwards, its steering isn't mirrored
            return;
        }
        steerG = -steerG;
        if (vehicle.CurrentSpeedSquare > maxSqrReverseDriveSpeed) accelG *= CutThrottleFactor;
    }
}
