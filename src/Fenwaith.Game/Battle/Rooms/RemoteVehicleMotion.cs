namespace Fenwaith.Game;

/// <summary>Moves a remote vehicle. Extrapolates from the last update, to show the vehicle where its driver sees it now.</summary>
/// <remarks>Also tracks the motion of a vehicle driven by this client, because another client may take over driving it.</remarks>
internal sealed class RemoteVehicleMotion
{
    /// <summary>Shorter movements are ignored, in metres.</summary>
    public const float MinMovement = 0.01f;
    public const float UpdatesPerSecond = 5;

    /// <summary>A velocity is only calculated from two updates if their sequence numbers differ by at most this.</summary>
    private const int MaxUpdateGap = 3;

    /// <summary>A vehicle that moves more metres than this between two updates has teleported, and is moved instantly.</summary>
    private const float MinTeleportMetres = 40;

    /// <summary>A remote vehicle may push others at its own speed plus this, in metres per second.</summary>
    private const float ExtraPushSpeed = 1;

    private readonly SmoothPursuit _pursuit = new();
    private int _lastUpdateNumber;

    /// <summary>The vehicle's pose in the last update, whether it was received or sent.</summary>
    private VehiclePose _lastPose = VehiclePose.Identity;

    private MotionEstimate _estimate;

    public Vector3 LastPosition => _lastPose.Position;

    /// <summary>Velocity in metres per second. Also tracked for local vehicles, to correct other players' shots at them.</summary>
    public Vector3 Velocity => _estimate.Velocity;

    public void SetLastPose(Vector3 position, Quaternion rotation) =>
        _lastPose = _lastPose with { Position = position, Rotation = rotation };

    /// <summary>Records the motion of a vehicle driven by this client, each time an update is sent.</summary>
    public void RecordLocalMotion(Vector3 position, Quaternion rotation)
    {
        var velocity = HasTeleportedTo(position) ? default : (position - LastPosition) * UpdatesPerSecond;
        _estimate = _estimate with { Velocity = velocity };
        SetLastPose(position, rotation);
    }

    public void ResetVelocity() => _estimate = _estimate with { Velocity = default };

    /// <summary>Estimates how the vehicle is moving, from the difference between this update and the previous one.</summary>
    /// <param name="updateNumber">Sequence number that the update got when it was sent. A poor connection delivers several updates at once,
    /// so their time of arrival says little about their age.</param>
    /// <param name="previousKmh">Speed from the previous update. 0 after a long silence.</param>
    /// <param name="previousSteering">Steering input from the previous update. 0 after a long silence.</param>
    /// <returns>Whether the vehicle has teleported.</returns>
    public bool ReceiveUpdate(TankMessage update, int updateNumber, float previousKmh, float previousSteering)
    {
        var updateGap = updateNumber - _lastUpdateNumber;
        _lastUpdateNumber = updateNumber;

        var hasTeleported = HasTeleportedTo(update.Position);
        var isComparable = updateGap > 0 && updateGap <= MaxUpdateGap && !hasTeleported;
        var updateRate = isComparable ? UpdatesPerSecond / updateGap : 0; // otherwise, the vehicle seems to stand still
        _estimate = MotionEstimate.Calculate(_lastPose, update, previousKmh, previousSteering, updateRate);
        _lastPose = new(update.Position, update.Rotation, update.TurretLocalRotation, update.GunLocalRotation);
        return hasTeleported;
    }

    /// <summary>Moves the vehicle by one frame towards the position where its driver sees it.</summary>
    /// <param name="delaySeconds">Seconds that the update took to arrive.</param>
    public void MoveVehicle(VehicleController vehicle, float secondsSinceUpdate, float delaySeconds)
    {
        // Smoothing makes the vehicle reach its target late, so the target is where the vehicle will be by then.
        const float smoothingLagSeconds = 1 / SmoothPursuit.Rate;
        var ageWhenShown = secondsSinceUpdate + smoothingLagSeconds;
        var secondsSinceSent = ageWhenShown + delaySeconds;
        var (targetPosition, targetRotation) = new MotionForecast(_lastPose, _estimate).Predict(secondsSinceSent);

        var node = vehicle.Node;
        var isOffTarget = Vector3.DistanceSquared(node.Position, targetPosition) > MinMovement * MinMovement;
        var mustMove = isOffTarget && !vehicle.Visibility.HasJustArrived;
        var position = mustMove ? GetNextPosition(node.Position, targetPosition) : node.Position;
        var rotation = _pursuit.GetNextRotation(node.Rotation, targetRotation);

        TurnTurret(vehicle, rotation, ageWhenShown);
        if (vehicle.rigidbody is { } body) body.MoveTo(position, rotation, Velocity.Length() + ExtraPushSpeed);
        else node.Place(position, rotation);
    }

    private bool HasTeleportedTo(Vector3 position) =>
        Vector3.DistanceSquared(position, LastPosition) > MinTeleportMetres * MinTeleportMetres;

    /// <summary>The vehicle's next position on the way to its target. A vehicle on the ground follows the terrain.</summary>
    private Vector3 GetNextPosition(Vector3 position, Vector3 targetPosition)
    {
        var nextPosition = _pursuit.GetNextPosition(position, targetPosition);
        if (!MapLimits.IsOnGround(LastPosition)) return nextPosition;
        var height = MapLimits.GetHeightAboveGround(position);
        var targetHeight = MapLimits.GetHeightAboveGround(targetPosition);
        var nextHeight = float.Lerp(height, targetHeight, SmoothPursuit.FrameFraction);
        return nextPosition with { Y = MapLimits.GetGroundHeight(nextPosition) + nextHeight };
    }

    /// <summary>Turns turret and gun towards the driver's aim.</summary>
    /// <remarks>The network delay isn't compensated, because shots arrive with the same delay.</remarks>
    /// <param name="nextRotation">Rotation that the vehicle is about to get. Its turret keeps pointing in the same direction.</param>
    private void TurnTurret(VehicleController vehicle, Quaternion nextRotation, float secondsSinceUpdate)
    {
        // Both rotations are relative to the vehicle's next rotation.
        var turnBack = Headings.GetChange(from: nextRotation, to: vehicle.Node.Rotation);
        var currentRotation = Headings.CreateRotation(turnBack) * vehicle.Joints.TurretRotation;

        var turnToLastPose = Headings.GetChange(from: nextRotation, to: _lastPose.Rotation);
        var turnToAim = turnToLastPose + _estimate.AimTurnRate * secondsSinceUpdate;
        var targetRotation = Headings.CreateRotation(turnToAim) * _lastPose.TurretRotation;

        var fraction = SmoothPursuit.FrameFraction;
        vehicle.Joints.RotateTurret(SmoothPursuit.RotateTowards(currentRotation, targetRotation, fraction));
        vehicle.Joints.RotateGun(SmoothPursuit.RotateTowards(vehicle.Joints.GunRotation, _lastPose.GunRotation, fraction));
    }
}
