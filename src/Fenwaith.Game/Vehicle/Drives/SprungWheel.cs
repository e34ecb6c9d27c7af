namespace Fenwaith.Game;

/// <summary>A wheel of a robot. It has a spring of its own to follow the ground, and turns as fast as the ground passes below it.</summary>
/// <param name="joint">The wheel in the robot's model.</param>
/// <param name="bone">Shapes the track below the wheel. Null for wheels without a track.</param>
public sealed class SprungWheel(CarAxle axle, Node joint, Node? bone, Node robot)
{
    private const float SuspensionSpeed = 3; // in metres per second
    private const float MaxSteerAngle = 0.7f, SteerSpeed = 3; // in radians, and in radians per second

    private readonly Vector3 _positionOnRobot = robot.ToLocal(joint.Position);
    private readonly float _restHeight = joint.LocalPosition.Y;
    private float _rollAngle, _steerAngle; // in radians
    private float _heightOffset; // height of the wheel above its position at rest, in metres
    private float _groundDistance = axle.WheelRadius; // last measured from the wheel's centre at rest

    /// <returns>The normal of the ground below the wheel. Zero if there is none, or if the wheel never touches the ground.</returns>
    public Vector3 FollowGround(GroundProbe probe, Vector3 up)
    {
        if (axle.IsReturnRoller) return default;
        var restPosition = joint.Position - up * _heightOffset;
        var groundBelow = probe.Find(restPosition, startHeight: 1, -up, RobotGround.GroundLayers);
        _groundDistance = groundBelow?.Depth ?? _groundDistance;
        if (axle.SuspensionTravel != 0) UpdateSuspension(maxChange: Clock.Delta * SuspensionSpeed);
        return groundBelow?.Normal ?? default;
    }

    private void UpdateSuspension(float maxChange)
    {
        var targetOffset = Math.Clamp(axle.WheelRadius - _groundDistance, -axle.SuspensionTravel, axle.SuspensionTravel);
        _heightOffset += Math.Clamp(targetOffset - _heightOffset, -maxChange, maxChange);
        joint.LocalPosition = joint.LocalPosition with { Y = _restHeight + _heightOffset };
        if (bone != null) bone.Position = joint.Position;
    }

    /// <summary>Turns the wheel as fast as the ground passes below it. A steered wheel points in the direction of its movement.</summary>
    /// <param name="distance">How far the robot has moved forwards, in metres.</param>
    /// <param name="yawChange">How far the robot has turned to the right, in radians.</param>
    public void Roll(float distance, float yawChange)
    {
        var forwardDistance = distance - yawChange * _positionOnRobot.X;
        var sideDistance = yawChange * _positionOnRobot.Z;
        if (axle.IsSteered) Steer(forwardDistance, sideDistance);
        if (axle.IsRolling)
        {
            var rollDistance = forwardDistance * MathF.Cos(_steerAngle) + sideDistance * MathF.Sin(_steerAngle);
            _rollAngle = (_rollAngle + rollDistance / axle.WheelRadius) % MathF.Tau;
        }
        joint.LocalRotation = Quaternion.CreateFromYawPitchRoll(_steerAngle, _rollAngle, 0);
    }

    private void Steer(float forwardDistance, float sideDistance)
    {
        var movementAngle = forwardDistance == 0 ? 0 : MathF.Atan(sideDistance / forwardDistance);
        var targetAngle = Math.Clamp(movementAngle, -MaxSteerAngle, MaxSteerAngle);
        _steerAngle += Math.Clamp(targetAngle - _steerAngle, -SteerSpeed * Clock.Delta, SteerSpeed * Clock.Delta);
    }
}
