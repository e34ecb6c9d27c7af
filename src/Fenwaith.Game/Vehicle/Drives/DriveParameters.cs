namespace Fenwaith.Game;

/// <summary>
/// A drive on wheels. Each wheel has a spring of its own to follow the ground, and turns as fast as the ground passes below it.
/// </summary>
public class DriveParameters : TrackStrafeController
{
    private const float SuspensionSpeed = 3, DegreesPerRadian = 180 / MathF.PI;

    /// <summary>
    /// Sum of speed and steering below which a vehicle counts as standing still. The values of a remote vehicle only fade out gradually.
    /// </summary>
    private const float StandingThreshold = 0.1f;

    private readonly List<RidingWheel> _wheels = [];
    private TrackTexture _leftTexture = new(track: null), _rightTexture = new(track: null);

    public IReadOnlyList<CarAxle> axles { get; set; } = [];
    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }

    /// <summary>How far the track's texture scrolls in a minute for each km/h, in texture lengths.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    public override void Created()
    {
        base.Created();
        _leftTexture = new(leftTrack);
        _rightTexture = new(rightTrack);
        foreach (var axle in axles)
        {
            if (axle.leftWheelJoint is { } left) _wheels.Add(new(axle, left, axle.leftBone, Node));
            if (axle.rightWheelJoint is { } right) _wheels.Add(new(axle, right, axle.rightBone, Node));
        }
    }

    public override void Frame()
    {
        if (isAI && AnimatesEachFrame) UpdateWheelsVisualOnly(Clock.Delta, leftTrackRpm, rightTrackRpm);
        if (!IsPlayerDriving) return;
        UpdateStrafing(joyManager!);
        ReadControls(joyManager!);
        if (IsInReverse) steerG = -steerG;
        UpdateWheels(accelG, steerG);
    }

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel)
    {
        var normal = SmoothNormal(Vector3.Normalize(PlaceWheelsOnGround()));
        Show(steer);
        return IsDynamicHighMin ? Vector3.UnitY : normal;
    }

    public override Vector3 GetDynamicHeight()
    {
        var height = HeightAtCorners(GroundLayers, out var standing);
        IsDynamicHighMin = standing == 1;
        return GetStepTo(height);
    }

    /// <summary>Animates wheels and tracks for a speed in km/h and a steering value from -1 (left) to 1 (right).</summary>
    public override void UpdateWheelsVisualOnly(float deltaTime, float speed, float steer)
    {
        if (tankController is { IsLocal: false })
        {
            this.speed = speed;
            PlaceWheelsOnGround();
        }
        if (MathF.Abs(speed) + MathF.Abs(steer) > StandingThreshold) EnableDusttrailEffect();
        else DisableDusttrailEffect();
        var way = speed * MetresPerSecond * deltaTime;
        var turn = steer * VehicleRotationSpeed * deltaTime / DegreesPerRadian;
        foreach (var wheel in _wheels) wheel.Roll(way, turn);
        var turning = speed == 0 ? steer * maxSpeed / 2 : 0;
        if (leftTrack != null) _leftTexture.Run(deltaTime * (speed + turning) * trackTextureSpeed / 60);
        if (rightTrack != null) _rightTexture.Run(deltaTime * (speed - turning) * trackTextureSpeed / 60);
    }

    /// <summary>
    /// Animates the drive, and stores the values that other clients need to do the same. The drive of a bot is animated in
    /// <see cref="Frame"/> instead.
    /// </summary>
    protected void Show(float steer)
    {
        leftTrackRpm = speed;
        rightTrackRpm = steer;
        if (!isAI) UpdateWheelsVisualOnly(Clock.Delta, speed, steer);
    }

    /// <summary>Lowers each wheel to the ground below it.</summary>
    /// <returns>The sum of the ground's normals.</returns>
    private Vector3 PlaceWheelsOnGround()
    {
        var sum = Vector3.UnitY;
        foreach (var wheel in _wheels)
        {
            if (wheel.Axle.IsUpper) continue;
            var hubAtRest = wheel.Joint.Position - Node.Up * wheel.Rise; // the suspension only moves the visible wheel
            if (FindGroundBelow(hubAtRest, above: 1, -Node.Up, GroundLayers, out var ground, out var depth))
            {
                wheel.Depth = depth;
                sum += ground.Normal;
            }
            wheel.UpdateSuspension(Clock.Delta * SuspensionSpeed);
        }
        return sum;
    }

    /// <param name="robot">The node of the robot to which the wheel belongs.</param>
    private sealed class RidingWheel(CarAxle axle, Node joint, Node? bone, Node robot)
    {
        private const float MaxSwivel = 0.7f, SwivelSpeed = 3;

        private readonly Vector3 _place = robot.ToLocal(joint.Position);
        private readonly float _restHeight = joint.LocalPosition.Y;

        /// <summary>Rotation of the wheel about its axle, in radians.</summary>
        private float _roll;

        /// <summary>Steering angle of the wheel, in radians.</summary>
        private float _swivel;

        public CarAxle Axle => axle;
        public Node Joint => joint;

        /// <summary>Height of the wheel above its position at rest, in metres.</summary>
        public float Rise { get; private set; }

        /// <summary>Distance from the wheel's centre at rest down to the ground, in metres.</summary>
        public float Depth { get; set; } = axle.WhellRadius;

        public void UpdateSuspension(float most)
        {
            if (axle.SuspensionDistance == 0) return;
            var wanted = Math.Clamp(axle.WhellRadius - Depth, -axle.SuspensionDistance, axle.SuspensionDistance);
            Rise += Math.Clamp(wanted - Rise, -most, most);
            joint.LocalPosition = joint.LocalPosition with { Y = _restHeight + Rise };
            if (bone != null) bone.Position = joint.Position;
        }

        /// <summary>
        /// Turns the wheel as fast as the ground passes below it. A steered wheel also points in the direction of its movement.
        /// </summary>
        /// <param name="way">How far the robot has moved forwards, in metres.</param>
        /// <param name="turn">How far the robot has turned to the right, in radians.</param>
        public void Roll(float way, float turn)
        {
            var (ahead, aside) = (way - turn * _place.X, turn * _place.Z);
            if (axle.IsRotateY)
            {
                var wanted = ahead == 0
                    ? 0
                    : Math.Clamp(MathF.Atan(aside / ahead), -MaxSwivel, MaxSwivel);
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
