namespace Fenwaith.Game;

/// <summary>
/// Rides on wheels. Each of them follows the ground on a spring of its own, and rolls as fast as the ground passes below it.
/// </summary>
public class DriveParameters : TrackStrafeController
{
    private const float WheelMetresPerSecond = 3, DegreesPerRadian = 180 / MathF.PI;

    /// <summary>Speed and steering of a copy run out little by little.</summary>
    private const float Still = 0.1f;

    private readonly List<RidingWheel> _wheels = [];
    private TrackPicture _leftPicture = new(track: null), _rightPicture = new(track: null);

    public IReadOnlyList<CarAxle> axles { get; set; } = [];
    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }

    /// <summary>Lengths of the track's picture in a minute, for each km/h.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    public override void Created()
    {
        base.Created();
        _leftPicture = new(leftTrack);
        _rightPicture = new(rightTrack);
        foreach (var axle in axles)
        {
            if (axle.leftWheelJoint is { } left) _wheels.Add(new(axle, left, axle.leftBone, Node));
            if (axle.rightWheelJoint is { } right) _wheels.Add(new(axle, right, axle.rightBone, Node));
        }
    }

    public override void Frame()
    {
        if (isAI && RunsInFrames) UpdateWheelsVisualOnly(Clock.Delta, leftTrackRpm, rightTrackRpm);
        if (!IsPlayerDriving) return;
        ObeyStrafing(joyManager!);
        ReadControls(joyManager!);
        if (IsInReverse) steerG = -steerG;
        UpdateWheels(accelG, steerG);
    }

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel)
    {
        var normal = Smooth(Vector3.Normalize(StandOnGround()));
        Show(steer);
        return IsDynamicHighMin ? Vector3.UnitY : normal;
    }

    public override Vector3 GetDynamicHeight()
    {
        var height = HeightAtCorners(Ground, out var standing);
        IsDynamicHighMin = standing == 1;
        return StepTo(height);
    }

    /// <summary>Rolls wheels and tracks at a speed in km/h, and with a turn to the right: 1 is the full one.</summary>
    public override void UpdateWheelsVisualOnly(float deltaTime, float speed, float steer)
    {
        if (tankController is { IsLocal: false })
        {
            this.speed = speed;
            StandOnGround();
        }
        if (MathF.Abs(speed) + MathF.Abs(steer) > Still) EnableDusttrailEffect();
        else DisableDusttrailEffect();
        var way = speed * MetresPerSecond * deltaTime;
        var turn = steer * VehicleRotationSpeed * deltaTime / DegreesPerRadian;
        foreach (var wheel in _wheels) wheel.Roll(way, turn);
        var turning = speed == 0 ? steer * maxSpeed / 2 : 0;
        if (leftTrack != null) _leftPicture.Run(deltaTime * (speed + turning) * trackTextureSpeed / 60);
        if (rightTrack != null) _rightPicture.Run(deltaTime * (speed - turning) * trackTextureSpeed / 60);
    }

    /// <summary>Moves what is seen, here and, by way of the network, on the copies. What a bot drives rolls in frames.</summary>
    protected void Show(float steer)
    {
        leftTrackRpm = speed;
        rightTrackRpm = steer;
        if (!isAI) UpdateWheelsVisualOnly(Clock.Delta, speed, steer);
    }

    /// <summary>Lets each wheel down onto the ground below it.</summary>
    /// <returns>The sum of the normals there.</returns>
    private Vector3 StandOnGround()
    {
        var sum = Vector3.UnitY;
        foreach (var wheel in _wheels)
        {
            if (wheel.Axle.IsUpper) continue;
            var hubAtRest = wheel.Joint.Position - Node.Up * wheel.Rise; // the spring moves only what is seen
            if (Below(hubAtRest, above: 1, -Node.Up, Ground, out var ground, out var depth))
            {
                wheel.Depth = depth;
                sum += ground.Normal;
            }
            wheel.Spring(Clock.Delta * WheelMetresPerSecond);
        }
        return sum;
    }

    /// <param name="robot">The node whose drive this is.</param>
    private sealed class RidingWheel(CarAxle axle, Node joint, Node? bone, Node robot)
    {
        private const float MostSwivel = 0.7f, SwivelSpeed = 3;

        private readonly Vector3 _place = robot.ToLocal(joint.Position);
        private readonly float _restHeight = joint.LocalPosition.Y;

        /// <summary>Radians.</summary>
        private float _roll, _swivel;

        public CarAxle Axle => axle;
        public Node Joint => joint;

        /// <summary>Metres above its place at rest.</summary>
        public float Rise { get; private set; }

        /// <summary>Metres from the hub at rest to the ground.</summary>
        public float Depth { get; set; } = axle.WhellRadius;

        public void Spring(float most)
        {
            if (axle.SuspensionDistance == 0) return;
            var wanted = Math.Clamp(axle.WhellRadius - Depth, -axle.SuspensionDistance, axle.SuspensionDistance);
            Rise += Math.Clamp(wanted - Rise, -most, most);
            joint.LocalPosition = joint.LocalPosition with { Y = _restHeight + Rise };
            if (bone != null) bone.Position = joint.Position;
        }

        /// <summary>The ground below it passes as the robot drives on and turns. A steered wheel points along.</summary>
        /// <param name="way">Metres.</param>
        /// <param name="turn">Radians to the right.</param>
        public void Roll(float way, float turn)
        {
            var (ahead, aside) = (way - turn * _place.X, turn * _place.Z);
            if (axle.IsRotateY)
            {
                var wanted = ahead == 0 ? 0 : Math.Clamp(MathF.Atan(aside / ahead), -MostSwivel, MostSwivel);
                _swivel += Math.Clamp(wanted - _swivel, -SwivelSpeed * Clock.Delta, SwivelSpeed * Clock.Delta);
            }
            if (axle.IsRotateX)
            {
                var alongWheel = ahead * MathF.Cos(_swivel) + aside * MathF.Sin(_swivel);
                _roll = (_roll + alongWheel / axle.WhellRadius) % MathF.Tau;
            }
            joint.LocalRotation = Quaternion.CreateFromYawPitchRoll(_swivel, _roll, 0);
        }
    }
}
