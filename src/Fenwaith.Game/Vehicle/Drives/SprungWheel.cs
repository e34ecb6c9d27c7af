namespace Fenwaith.Game;

/// <summary>A wheel of a robot. It has a spring of its own to follow the ground, and turns as fast as the ground passes below it.</summary>
/// <param name="robot">The node of the robot to which the wheel belongs.</param>
public sealed class SprungWheel(CarAxle axle, Node joint, Node? bone, Node robot)
{
    private const float MaxSteerAngle = 0.7f, SteerSpeed = 3;

    private readonly Vector3 _positionOnRobot = robot.ToLocal(joint.Position);
    private readonly float _restHeight = joint.LocalPosition.Y;

    /// <summary>Rotation of the wheel about its axle, in radians.</summary>
    private float _rollAngle;

    /// <summary>Steering angle of the wheel, in radians.</summary>
    private float _steerAngle;

    public CarAxle Axle => axle;
    public Node Joint => joint;

    /// <summary>Height of the wheel above its position at rest, in metres.</summary>
    public float HeightOffset { get; private set; }

    /// <summary>Distance from the wheel's centre at rest down to the ground, in metres.</summary>
    public float GroundDistance { get; set; } = axle.WhellRadius;

    public void UpdateSuspension(float maxChange)
    {
        if (axle.SuspensionDistance == 0) return;
        var targetOffset = Math.Clamp(axle.WhellRadius - GroundDistance, -axle.SuspensionDistance, axle.SuspensionDistance);
        HeightOffset += Math.Clamp(targetOffset - HeightOffset, -maxChange, maxChange);
        joint.LocalPosition = joint.LocalPosition with { Y = _restHeight + HeightOffset };
        if (bone != null) bone.Position = joint.Position;
    }

    /// <summary>
    /// Turns the wheel as fast as the ground passes below it. A steered wheel also points in the direction of its movement.
    /// </summary>
    /// <param name="distance">How far the robot has moved forwards, in metres.</param>
    /// <param name="yawChange">How far the robot has turned to the right, in radians.</param>
    public void Roll(float distance, float yawChange)
    {
        var (forwardDistance, sideDistance) = (distance - yawChange * _positionOnRobot.X, yawChange * _positionOnRobot.Z);
        if (axle.IsRotateY)
        {
            var targetAngle = forwardDistance == 0
                ? 0
                : Math.Clamp(MathF.Atan(sideDistance / forwardDistance), -MaxSteerAngle, MaxSteerAngle);
            _steerAngle += Math.Clamp(targetAngle - _steerAngle, -SteerSpeed * Clock.Delta, SteerSpeed * Clock.Delta);
        }
        if (axle.IsRotateX)
        {
            var rollDistance = forwardDistance * MathF.Cos(_steerAngle) + sideDistance * MathF.Sin(_steerAngle);
            _rollAngle = (_rollAngle + rollDistance / axle.WhellRadius) % MathF.Tau;
        }
        joint.LocalRotation = Quaternion.CreateFromYawPitchRoll(_steerAngle, _rollAngle, 0);
    }
}
