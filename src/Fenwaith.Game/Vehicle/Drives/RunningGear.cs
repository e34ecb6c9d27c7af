namespace Fenwaith.Game;

/// <summary>The visible wheels and tracks of a robot.</summary>
public sealed class RunningGear
{
    private const float SuspensionSpeed = 3;

    private readonly Node _robot;
    private readonly SprungWheel[] _wheels;
    private readonly TrackTexture _leftTrack, _rightTrack;

    public RunningGear(Node robot, IReadOnlyList<CarAxle> axles, Node? leftTrack, Node? rightTrack)
    {
        List<SprungWheel> wheels = [];
        foreach (var axle in axles)
        {
            if (axle.LeftWheel is { } left) wheels.Add(new(axle, left, axle.LeftBone, robot));
            if (axle.RightWheel is { } right) wheels.Add(new(axle, right, axle.RightBone, robot));
        }
        _robot = robot;
        _wheels = [.. wheels];
        _leftTrack = new(leftTrack);
        _rightTrack = new(rightTrack);
    }

    /// <param name="distance">How far the robot has driven, in metres.</param>
    /// <param name="yawChange">How far the robot has turned, in radians.</param>
    public void RollWheels(float distance, float yawChange)
    {
        foreach (var wheel in _wheels) wheel.Roll(distance, yawChange);
    }

    /// <summary>Moves each track by some lengths of its texture.</summary>
    public void RunTracks(float left, float right)
    {
        _leftTrack.Run(left);
        _rightTrack.Run(right);
    }

    /// <summary>Lowers each wheel to the ground below it.</summary>
    /// <returns>The sum of the ground's normals.</returns>
    public Vector3 PlaceOnGround(RobotGround ground)
    {
        var up = _robot.Up;
        var normalSum = Vector3.UnitY;
        foreach (var wheel in _wheels)
        {
            if (wheel.Axle.IsReturnRoller) continue;
            // ignores the suspension, which moves only the visible wheel
            var restPosition = wheel.Joint.Position - up * wheel.HeightOffset;
            if (ground.FindGroundBelow(restPosition, startHeight: 1, -up, RobotGround.GroundLayers) is { } found)
            {
                wheel.GroundDistance = found.Depth;
                normalSum += found.Normal;
            }
            wheel.UpdateSuspension(Clock.Delta * SuspensionSpeed);
        }
        return normalSum;
    }
}

/// <summary>A wheel of a robot. It has a spring of its own to follow the ground, and turns as fast as the ground passes below it.</summary>
public sealed class SprungWheel(CarAxle axle, Node joint, Node? bone, Node robot)
{
    private const float MaxSteerAngle = 0.7f, SteerSpeed = 3;

    private readonly Vector3 _positionOnRobot = robot.ToLocal(joint.Position);
    private readonly float _restHeight = joint.LocalPosition.Y;
    private float _rollAngle; // rotation of the wheel about its axle, in radians
    private float _steerAngle; // steering angle of the wheel, in radians

    public CarAxle Axle => axle;
    public Node Joint => joint;

    /// <summary>Height of the wheel above its position at rest, in metres.</summary>
    public float HeightOffset { get; private set; }

    /// <summary>Distance from the wheel's centre at rest down to the ground, in metres.</summary>
    public float GroundDistance { get; set; } = axle.WheelRadius;

    public void UpdateSuspension(float maxChange)
    {
        if (axle.SuspensionTravel == 0) return;
        var targetOffset = Math.Clamp(axle.WheelRadius - GroundDistance, -axle.SuspensionTravel, axle.SuspensionTravel);
        HeightOffset += Math.Clamp(targetOffset - HeightOffset, -maxChange, maxChange);
        joint.LocalPosition = joint.LocalPosition with { Y = _restHeight + HeightOffset };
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
