namespace Fenwaith.Game;

/// <summary>The tracked drive with the player at the controls.</summary>
public sealed class PlayerTracksController : TankTracksController
{
    private const float ReverseSteeringSpeedSquare = 20, NoDrive = 1e-9f, BrakingReverse = 0.75f;

    /// <summary>Drag on turning at rest and at 100 km/h; 0 takes the body's own.</summary>
    public float angularDrag_0Kmh { get; set; }
    public float angularDrag_100Kmh { get; set; }

    public override void SetUp(VehicleController tankController, int maxSpeed, int maxReverseSpeed, bool isAI)
    {
        if (rigidbody == null) FWDebug.LogError("Not RigidBoby");
        else
        {
            if (angularDrag_0Kmh == 0) angularDrag_0Kmh = rigidbody.TurnDrag;
            if (angularDrag_100Kmh == 0) angularDrag_100Kmh = rigidbody.TurnDrag;
        }
        base.SetUp(tankController, maxSpeed, maxReverseSpeed, isAI);
    }

    public override void PhysicsStep()
    {
        // Bots drive themselves, and the network moves copies.
        if (!isSetupReady || isAI || tankController is not { isMine: true } vehicle) return;
        if (IsStopped)
        {
            UpdateWheels(accel: 0, steer: 0);
            return;
        }
        if (gameManager?.IsEnabledMyTankControll == true)
        {
            if (joyManager == null) return;
            rigidbody?.TurnDrag = angularDrag_0Kmh + (angularDrag_100Kmh - angularDrag_0Kmh) * vehicle.CurrentSpeed / 100;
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
            accelG *= BrakingReverse; // it still rolls ahead, and goes on turning to the same side
            return;
        }
        steerG = -steerG;
        if (vehicle.CurrentSpeedSquare > maxSqrReverseDriveSpeed) accelG *= NoDrive;
    }
}
