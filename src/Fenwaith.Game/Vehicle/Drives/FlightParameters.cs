namespace Fenwaith.Game;

/// <summary>
/// The drive of flying vehicles. The vehicle hovers at a fixed height above the ground or an object below it, and banks into turns. It
/// ignores trees and pillars that vehicles can knock over.
/// </summary>
public sealed class FlightParameters : RobotParameters
{
    /// <summary>Maximum speed at which the vehicle climbs or sinks to its hover height, in metres per second.</summary>
    private const float MaxLiftSpeed = 12;
    private const float MaxRayLength = 200, RecoilImpulse = 100000, SmallTurnDegrees = 10;

    /// <summary>How quickly the vehicle starts to sink after it has flown over the roof of another vehicle, in m/s².</summary>
    private const float SinkAcceleration = 6;

    /// <summary>
    /// If the surface below the vehicle drops by more than this in one step, the vehicle has passed the edge of a roof. In metres.
    /// </summary>
    private const float RoofTolerance = 0.1f;
    private const float NoRoof = float.NegativeInfinity;

    private static readonly int _groundLayers = GameLayerUtils.GetRaycastLayerMaskWithWreck();

    /// <summary>Bank angle in degrees. Negative is to the right.</summary>
    private float actualStrafe;
    private Node? jointTurret;

    /// <summary>
    /// Height of the roof of another vehicle below this one, or <see cref="NoRoof"/>. Past the edge of the roof, the value falls gradually.
    /// Otherwise this vehicle would hop whenever another one passes below it.
    /// </summary>
    private float _roofHeight = NoRoof;
    private float _sinkSpeed;

    /// <summary>
    /// Velocity of the wind, in metres per second. The drive adds it to its own movement, because moving the vehicle's node from outside
    /// would undo a bot's last step.
    /// </summary>
    public Vector3 WindVelocity { get; set; }

    public override void OnStarted() => speed = 0;

    public override void OnFrame()
    {
        IsStrafe = false;
        if (!IsPlayerDriving || joyManager is not { } input) return;
        ReadControls(input);
        if (IsInReverse) steerG = -steerG;
        UpdateWheels(accelG, steerG);
    }

    /// <summary>
    /// Updates the drive for one step. For a remote vehicle, it only updates height, bank angle and engines, because the network moves and
    /// turns the vehicle.
    /// </summary>
    public override void UpdateWheels(float accel, float steer)
    {
        if (IsStopped)
        {
            speed = 0; // physics makes the wreck fall
            return;
        }
        if (IsBattleOver) (accel, steer) = (0, 0);
        var isDigital = JoyType == JoyTypeEnum.Digital;
        if (automaticSteer != 0) steer = automaticSteer;
        if (isDigital) accel = MathF.Sign(accel);

        if (accel != 0 || steer != 0 || speed != 0) EnableDusttrailEffect();
        else DisableDusttrailEffect();
        if (isDigital) BankVehicle(speed > 0 ? MathF.Sign(steer) : -MathF.Sign(steer));
        AnimateEngines(accel, steer);

        var heightError = HeightFromGround - MeasureHeight();
        var maxLift = MaxLiftSpeed * Clock.Delta;
        var heightChange = Math.Clamp(heightError, -maxLift, maxLift);
        // slows down until the vehicle has reached the right height
        if (heightChange != heightError) accel *= maxLift / MathF.Abs(heightError);
        Node.Rotation = Rotations.FromAngles(new(0, Node.Angles.Y, actualStrafe));
        ChangeSpeed(accel, steer, isDigital);

        var canMove = tankController is { IsLocal: true } && !LeftStrafing && !RightStrafing;
        // In front of a cliff, climb before moving forwards, to avoid hitting the rock. Above another vehicle, keep moving, so that the
        // other vehicle can't drive out from underneath.
        var speedFactor = heightChange < heightError && _roofHeight == NoRoof ? heightChange / heightError : 1;
        var movement = canMove ? (Node.Forward * (speed * speedFactor * MetresPerSecondPerKmh) + WindVelocity) * Clock.Delta : default;
        Node.Position += new Vector3(0, heightChange, 0) + movement;
        if (!canMove) return;
        if (isDigital) TurnRobot(steer * TurnRate * Clock.Delta);
        else ApplyStickInput(accel, steer);
    }

    public override void OnTouched(in Contact contact)
    {
        if (tankController is not { IsDestroyed: false } || !IsHullHittingObject(contact)) return;
        if (contact.IsFirst) rigidbody?.AddImpulse(contact.Normal * RecoilImpulse);
        SlowDownOnContact(contact);
    }

    /// <summary>
    /// Finds the shorter direction in which to turn from one heading to another: 1 for right, -1 for left, 0 if both are equally long.
    /// </summary>
    public static int GetRotateDirection(Quaternion from, Quaternion to)
    {
        var degreesToRight = ((int)Rotations.ToAngles(to).Y - (int)Rotations.ToAngles(from).Y + 360) % 360;
        return degreesToRight switch { 0 or 180 => 0, < 180 => 1, _ => -1 };
    }

    public void LeftStrafe() => actualStrafe = Math.Max(-MaxBankDegrees, actualStrafe - MaxBankStep);
    public void RightStrafe() => actualStrafe = Math.Min(MaxBankDegrees, actualStrafe + MaxBankStep);
    public void ReturnStrafe() => actualStrafe -= Math.Clamp(actualStrafe, -MaxBankStep, MaxBankStep);

    private float MaxBankStep => strafeSpeedAngle * Clock.Delta;
    private float MaxBankDegrees => MathF.Abs(maxStrafeAngle * speed / Math.Max(maxSpeed, 1));

    private void BankVehicle(int side)
    {
        if (side > 0) LeftStrafe();
        else if (side < 0) RightStrafe();
        else ReturnStrafe();
    }

    private float MeasureHeight()
    {
        var position = Node.Position;
        // Ignore the vehicle's own body. It lags behind the node of a remote vehicle, so the ray could hit it.
        if (!Rays.Raycast(position + Vector3.UnitY, -Vector3.UnitY, MaxRayLength, _groundLayers, out var hit, ignoredBody: rigidbody))
            return Terrain.Active is { } terrain ? position.Y - terrain.HeightAt(position) : HeightFromGround;

        var height = hit.Distance - 1;
        _sinkSpeed += SinkAcceleration * Clock.Delta;
        _roofHeight -= _sinkSpeed * Clock.Delta;
        var heightAboveRoof = position.Y - _roofHeight;
        var hasTeleported = heightAboveRoof < -1; // the vehicle is far below the roof that it was above
        if (height > heightAboveRoof + RoofTolerance && !hasTeleported) return heightAboveRoof;
        (_roofHeight, _sinkSpeed) = (hit.Collider.Body == null ? NoRoof : hit.Point.Y, 0);
        return height;
    }

    private void ChangeSpeed(float accel, float steer, bool isDigital)
    {
        var throttle = isDigital ? accel : Math.Min(MathF.Abs(accel) + MathF.Abs(steer), 1);
        var minSpeed = isDigital ? -maxReverseSpeed : 0;
        if (throttle == 0) SlowDown(DeccelerationSpeed / 2);
        else speed = Math.Clamp(speed + throttle * AccelerationSpeed * Clock.Delta, minSpeed, MaxSpeed);
    }

    private void ApplyStickInput(float accel, float steer)
    {
        var (oldYaw, targetRotation) = (Node.Angles.Y, Node.Rotation);
        if (steer != 0 || accel != 0)
        {
            var camera = AccelInUserControl && !IsUserControl ? Scenes.MainCamera : null;
            targetRotation = camera?.Node.Rotation ?? GetStickHeading(steer, accel);
            TurnTowards(targetRotation, TurnRate);
        }
        var isSmallTurn = Angles.ToAbsolute(Rotations.ToAngles(targetRotation).Y - Node.Angles.Y) < SmallTurnDegrees;
        BankVehicle(speed == 0 || isSmallTurn ? 0 : GetRotateDirection(Node.Rotation, targetRotation));
        var isTurretFree = tankController is { Stats.TurretYawRange: null };
        if (isTurretFree && (AccelInUserControl || IsUserControl)) KeepTurretAim(Node.Angles.Y - oldYaw);
    }

    /// <summary>Lets a freely turning turret keep its aim while the body turns below it.</summary>
    private void KeepTurretAim(float yawChange)
    {
        jointTurret ??= tankController?.Joints.Turret;
        if (jointTurret != null) jointTurret.LocalAngles -= new Vector3(0, yawChange, 0);
    }
}
