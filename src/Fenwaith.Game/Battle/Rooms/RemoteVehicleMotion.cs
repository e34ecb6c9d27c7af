namespace Fenwaith.Game;

/// <summary>Moves a remote vehicle. Extrapolates from the last update, to show the vehicle where its driver sees it now.</summary>
/// <remarks>Also tracks the motion of a vehicle driven by this client, because another client may take over driving it.</remarks>
internal sealed class RemoteVehicleMotion
{
    /// <summary>Differences in rotation below this angle are ignored, in radians.</summary>
    private const float sameAnglesDeviation = 0.3f * MathF.PI / 180;

    /// <summary>Differences in position below this distance are ignored, in metres.</summary>
    private const float samePosDeviation = 0.01f;

    /// <summary>Smoothing rate: a remote vehicle lags behind its target position by one second divided by this.</summary>
    private const float SmoothingRate = 5;

    /// <summary>Number of updates that a vehicle's owner sends per second.</summary>
    private const float UpdatesPerSecond = 5;

    /// <summary>A velocity is only calculated from two updates if their sequence numbers differ by at most this.</summary>
    private const float MaxUpdateGap = 3;

    /// <summary>Converts metres per second to km/h.</summary>
    private const float MpsToKmh = 3.6f;

    /// <summary>
    /// A vehicle that moves more metres than this between two updates has teleported. It is then moved instantly, instead of sliding across
    /// the map.
    /// </summary>
    private const float MinTeleportMetres = 40;

    /// <summary>
    /// How far measured and reported speed may differ and still count as matching, as a fraction. The measurement is imprecise, because
    /// updates are sent at slightly uneven intervals.
    /// </summary>
    private const float MaxSpeedError = 0.55f;

    /// <summary>The turn rate of a remote vehicle is multiplied by this when its driver releases or reverses the steering.</summary>
    private const float KeptTurnFraction = 0.3f;

    /// <summary>
    /// Upper limit of the turn rate with which the aim is extrapolated, in radians per second. Aim assist turns a turret instantly, and
    /// extrapolating such a turn would overshoot the target.
    /// </summary>
    private const float MaxAimTurnRate = 1.2f;

    /// <summary>
    /// Maximum angle by which a turn is extrapolated, in radians. For fast turns, <see cref="MaxExtrapolatedTurnSeconds"/> sets a higher
    /// limit.
    /// </summary>
    private const float MaxExtrapolatedTurn = 0.5f;

    /// <summary>Maximum time for which a fast turn is extrapolated, in seconds. Fast turns are usually short.</summary>
    private const float MaxExtrapolatedTurnSeconds = 0.3f;

    /// <summary>Distance from a vehicle's centre to its front, in metres.</summary>
    private const float HalfVehicleLength = 2.5f;

    /// <summary>Vehicles can climb a surface if the Y of its normal is at least this.</summary>
    private const float MinClimbableNormalY = 0.6f;

    /// <summary>
    /// A vehicle up to this many metres above the terrain counts as driving on it. If it is higher, it is in the air or on a bridge.
    /// </summary>
    private const float MaxHeightOnGround = 0.7f;

    /// <summary>
    /// Half the gravitational acceleration, in metres per second squared. It applies to vehicles that drive over an edge.
    /// </summary>
    private const float HalfGravity = 4.9f;

    /// <summary>A remote vehicle may push others at its own speed plus this, in metres per second.</summary>
    private const float ExtraPushSpeed = 1;

    private static readonly float _sameRotationCosine = MathF.Cos(sameAnglesDeviation / 2);
    private static readonly int _obstacleLayerMask = 1 << GameLayerUtils.GetDefaultLayer();

    /// <summary>Sequence number of the last update that was processed.</summary>
    private int _lastUpdateNumber;

    // Values received in the last update
    private Vector3 correctPlayerPos;
    private Quaternion correctPlayerRot = Quaternion.Identity;
    private Quaternion correctPlayerTurretLocalRot = Quaternion.Identity, correctPlayerGunLocalRot = Quaternion.Identity;

    /// <summary>Turn rate of the vehicle in radians per second, positive to the right.</summary>
    private float _turnRate;

    /// <summary>Turn rate of the player's aim in radians per second, positive to the right.</summary>
    private float _aimTurnRate;

    /// <summary>
    /// Offset from the remote vehicle to a point that moves smoothly towards the target position. The vehicle follows this point, so that
    /// its speed doesn't change abruptly with each update.
    /// </summary>
    private Vector3 _leadOffset;
    private Quaternion _leadRotation = Quaternion.Identity;

    /// <summary>The position in the last update, whether it was received or sent.</summary>
    public Vector3 LastPosition => correctPlayerPos;

    /// <summary>
    /// Velocity of the vehicle in metres per second. Also tracked for vehicles driven by this client, because it is used to correct other
    /// players' shots at them.
    /// </summary>
    public Vector3 Velocity { get; private set; }

    private bool IsOnGround => GetHeightAboveGround(correctPlayerPos) <= MaxHeightOnGround;

    public void SetPose(Vector3 position, Quaternion rotation) => (correctPlayerPos, correctPlayerRot) = (position, rotation);

    /// <summary>Records the motion of a vehicle driven by this client, each time an update is sent.</summary>
    public void RecordLocalMotion(Vector3 position, Quaternion rotation)
    {
        Velocity = HasTeleportedTo(position) ? default : (position - correctPlayerPos) * UpdatesPerSecond;
        SetPose(position, rotation);
    }

    public void ResetVelocity() => Velocity = default;

    /// <summary>Processes a received update.</summary>
    /// <param name="updateNumber">Sequence number that the update got when it was sent. A poor connection delivers several updates at once,
    /// so their time of arrival says little about their age.</param>
    /// <param name="speed">Speed in km/h from the previous update. 0 after a long silence.</param>
    /// <param name="steer">Steering input from the previous update. 0 after a long silence.</param>
    /// <returns>Whether the vehicle has teleported.</returns>
    public bool ReceiveUpdate(TankMessage update, int updateNumber, float speed, float steer)
    {
        var updateCount = updateNumber - _lastUpdateNumber;
        _lastUpdateNumber = updateNumber;
        var hasTeleported = HasTeleportedTo(update.Position);
        UpdateMotionEstimate(
            update, speed, steer, updateRate: updateCount <= MaxUpdateGap && !hasTeleported ? UpdatesPerSecond / updateCount : 0);
        SetPose(update.Position, update.Rotation);
        (correctPlayerTurretLocalRot, correctPlayerGunLocalRot) = (update.TurretLocalRotation, update.GunLocalRotation);
        return hasTeleported;
    }

    /// <summary>Moves the vehicle by one frame.</summary>
    /// <param name="secondsSinceUpdate">Seconds since the last update arrived.</param>
    /// <param name="delaySeconds">Seconds that the update took to arrive.</param>
    public void MoveVehicle(VehicleController vehicle, float secondsSinceUpdate, float delaySeconds)
    {
        // Compensates for the smoothing, which would show a fast vehicle metres behind its actual position.
        secondsSinceUpdate += 1 / SmoothingRate;
        var extrapolationSeconds = secondsSinceUpdate + delaySeconds;
        var turnAngle = ExtrapolateTurn(extrapolationSeconds);
        var targetPosition = ExtrapolatePosition(extrapolationSeconds, turnAngle);
        var node = vehicle.Node;
        var isOffTarget = Vector3.DistanceSquared(node.Position, targetPosition) > samePosDeviation * samePosDeviation;
        var mustMove = isOffTarget && !vehicle.Visibility.HasJustTeleported;
        var position = mustMove ? GetNextPosition(node.Position, targetPosition) : node.Position;
        var rotation = GetNextRotation(node.Rotation, Yaw(turnAngle) * correctPlayerRot);
        TurnTurret(vehicle, rotation, secondsSinceUpdate);
        if (vehicle.rigidbody is { } body) body.MoveTo(position, rotation, Velocity.Length() + ExtraPushSpeed);
        else node.Place(position, rotation);
    }

    /// <summary>Moves a wreck by one frame towards its resting position, which is the same for all players.</summary>
    public static void MoveWreckTowards(Node wreck, Vector3 position, Quaternion rotation)
    {
        if (Vector3.DistanceSquared(wreck.Position, position) < samePosDeviation * samePosDeviation) return;
        var fraction = Math.Min(SmoothingRate * Clock.Delta, 1);
        wreck.Place(Vector3.Lerp(wreck.Position, position, fraction), Rotations.Nlerp(wreck.Rotation, rotation, fraction));
    }

    /// <summary>
    /// Calculates velocity and turn rates from the new update and the previous one. Must be called before the new update is stored.
    /// </summary>
    private void UpdateMotionEstimate(TankMessage update, float speed, float steer, float updateRate)
    {
        var measuredVelocity = (update.Position - correctPlayerPos) * updateRate;
        var accelerationFactor = GetAccelerationFactor(
            measuredVelocity.Length(), speed / MpsToKmh, MathF.Sqrt(update.CurrentSpeedSquare) / MpsToKmh);
        Velocity = measuredVelocity * accelerationFactor;
        _turnRate = GetHeadingChange(correctPlayerRot, update.Rotation) * updateRate;
        if (update.SteerG == 0 || update.SteerG * steer < 0) _turnRate *= KeptTurnFraction;
        var previousAim = correctPlayerRot * correctPlayerTurretLocalRot;
        var measuredAimTurnRate = GetHeadingChange(previousAim, update.Rotation * update.TurretLocalRotation) * updateRate;
        _aimTurnRate = Math.Clamp(measuredAimTurnRate, -MaxAimTurnRate, MaxAimTurnRate);
    }

    /// <summary>
    /// Estimates how the vehicle's current speed compares to its average speed since the previous update. If the reported speed doesn't
    /// match the measured one, the vehicle may be sliding or being pushed, so the lower of two estimates is used.
    /// </summary>
    private static float GetAccelerationFactor(float measuredSpeed, float previousSpeed, float reportedSpeed)
    {
        if (measuredSpeed == 0 || previousSpeed + reportedSpeed == 0) return 1;
        var averageSpeed = (previousSpeed + reportedSpeed) / 2;
        if (MathF.Abs(measuredSpeed - averageSpeed) < MaxSpeedError * averageSpeed) return reportedSpeed / measuredSpeed;
        return MathF.Min(reportedSpeed / averageSpeed, MathF.Max(reportedSpeed / measuredSpeed, 1));
    }

    private bool HasTeleportedTo(Vector3 position) =>
        Vector3.DistanceSquared(position, correctPlayerPos) > MinTeleportMetres * MinTeleportMetres;

    /// <summary>The angle by which the vehicle is expected to turn within some seconds after the last update, in radians.</summary>
    private float ExtrapolateTurn(float seconds)
    {
        var maxAngle = MathF.Max(MaxExtrapolatedTurn, MathF.Abs(_turnRate) * MaxExtrapolatedTurnSeconds);
        return Math.Clamp(_turnRate * seconds, -maxAngle, maxAngle);
    }

    private Vector3 ExtrapolatePosition(float seconds, float turnAngle)
    {
        // The velocity is an average between two updates, so its direction is half an interval old.
        var velocityRotation = Yaw((turnAngle + _turnRate / UpdatesPerSecond) / 2);
        var targetPosition = ClampBeforeWall(correctPlayerPos + Vector3.Transform(Velocity, velocityRotation) * seconds);
        var groundHeight = GetGroundHeight(targetPosition);
        // A vehicle extrapolated downhill could end up below the terrain, where nobody could hit it while its player's game hangs.
        if (!IsOnGround) return targetPosition with { Y = MathF.Max(targetPosition.Y, MathF.Min(groundHeight, correctPlayerPos.Y)) };
        var fallHeight = MathF.Min(targetPosition.Y, correctPlayerPos.Y) - HalfGravity * seconds * seconds;
        return targetPosition with { Y = MathF.Max(groundHeight + GetHeightAboveGround(correctPlayerPos), fallHeight) };
    }

    /// <summary>
    /// Stops the extrapolated position in front of walls. Otherwise the vehicle would appear to drive into the wall and back out.
    /// </summary>
    private Vector3 ClampBeforeWall(Vector3 targetPosition)
    {
        var movement = targetPosition - correctPlayerPos;
        var distance = movement.Length();
        if (distance < samePosDeviation) return targetPosition;
        if (!Rays.Raycast(correctPlayerPos + Vector3.UnitY, movement, distance + HalfVehicleLength, _obstacleLayerMask, out var hit))
            return targetPosition;
        if (hit.Collider is not { IsVolume: false, Body: null } || hit.Normal.Y > MinClimbableNormalY) return targetPosition;
        return targetPosition - movement * MathF.Min((distance + HalfVehicleLength - hit.Distance) / distance, 1);
    }

    /// <summary>The vehicle's next position on the way to its target. A vehicle on the ground follows the terrain.</summary>
    private Vector3 GetNextPosition(Vector3 position, Vector3 targetPosition)
    {
        var leadPosition = Vector3.Lerp(position + _leadOffset, targetPosition, GetSmoothingFraction(2 * SmoothingRate));
        var nextPosition = Vector3.Lerp(position, leadPosition, GetSmoothingFraction(2 * SmoothingRate));
        _leadOffset = leadPosition - nextPosition;
        if (IsOnGround)
        {
            nextPosition.Y = GetGroundHeight(nextPosition)
                + float.Lerp(GetHeightAboveGround(position), GetHeightAboveGround(targetPosition), GetSmoothingFraction(SmoothingRate));
        }
        return nextPosition;
    }

    private Quaternion GetNextRotation(Quaternion rotation, Quaternion targetRotation)
    {
        var leadRotation = RotateTowards(_leadRotation * rotation, targetRotation, GetSmoothingFraction(2 * SmoothingRate));
        var nextRotation = RotateTowards(rotation, leadRotation, GetSmoothingFraction(2 * SmoothingRate));
        _leadRotation = leadRotation * Quaternion.Inverse(nextRotation);
        return nextRotation;
    }

    /// <summary>
    /// Turns the turret and the gun towards the player's aim, which doesn't change when the vehicle turns. The network delay isn't
    /// extrapolated here, because shots arrive with the same delay, and the gun would swing past its target.
    /// </summary>
    private void TurnTurret(VehicleController vehicle, Quaternion rotation, float secondsSinceUpdate)
    {
        var fraction = GetSmoothingFraction(SmoothingRate);
        var turretRotation = Yaw(GetHeadingChange(rotation, vehicle.Node.Rotation)) * vehicle.Joints.TurretRotation;
        var aimHeading = GetHeadingChange(rotation, correctPlayerRot) + _aimTurnRate * secondsSinceUpdate;
        var targetTurretRotation = Yaw(aimHeading) * correctPlayerTurretLocalRot;
        vehicle.Joints.RotateTurret(RotateTowards(turretRotation, targetTurretRotation, fraction));
        vehicle.Joints.RotateGun(RotateTowards(vehicle.Joints.GunRotation, correctPlayerGunLocalRot, fraction));
    }

    private static float GetHeightAboveGround(Vector3 position) => position.Y - GetGroundHeight(position);
    private static float GetGroundHeight(Vector3 position) => Terrain.Active?.HeightAt(position) ?? position.Y;

    /// <summary>
    /// Fraction of the remaining distance that a smoothed value covers in this frame. At any frame rate, the value lags behind by 1 / rate
    /// seconds.
    /// </summary>
    private static float GetSmoothingFraction(float rate) => rate * Clock.Delta / (1 + rate * Clock.Delta);

    /// <summary>The change of heading in radians, positive to the right.</summary>
    private static float GetHeadingChange(Quaternion from, Quaternion to) =>
        Angles.ToSigned(Rotations.ToAngles(to).Y - Rotations.ToAngles(from).Y) * (MathF.PI / 180);

    private static Quaternion Yaw(float radians) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, radians);

    private static Quaternion RotateTowards(Quaternion from, Quaternion to, float fraction) =>
        MathF.Abs(Quaternion.Dot(from, to)) < _sameRotationCosine ? Rotations.Nlerp(from, to, fraction) : from;
}
