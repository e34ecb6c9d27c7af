namespace Fenwaith.Game;

/// <summary>
/// A drive on wheels. Each wheel has a spring of its own to follow the ground, and turns as fast as the ground passes below it.
/// </summary>
public class DriveParameters : TrackStrafeController
{
    private const float SuspensionSpeed = 3, DegreesPerRadian = 180 / MathF.PI;

    /// <summary>
    /// A vehicle counts as standing still if the sum of its speed and steering is below this. The threshold isn't 0, because the values of
    /// a remote vehicle fade out gradually.
    /// </summary>
    private const float StandingThreshold = 0.1f;

    private readonly List<SprungWheel> _wheels = [];
    private TrackTexture _leftTexture = new(track: null), _rightTexture = new(track: null);

    public IReadOnlyList<CarAxle> axles { get; set; } = [];
    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }

    /// <summary>How far the track's texture scrolls in a minute for each km/h, in texture lengths.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    public override void OnCreated()
    {
        base.OnCreated();
        _leftTexture = new(leftTrack);
        _rightTexture = new(rightTrack);
        foreach (var axle in axles)
        {
            if (axle.leftWheelJoint is { } left) _wheels.Add(new(axle, left, axle.leftBone, Node));
            if (axle.rightWheelJoint is { } right) _wheels.Add(new(axle, right, axle.rightBone, Node));
        }
    }

    public override void OnFrame()
    {
        if (isAI && IsAnimatedEachFrame) UpdateWheelsVisualOnly(Clock.Delta, leftTrackRpm, rightTrackRpm);
        if (!IsPlayerDriving) return;
        UpdateStrafing(joyManager!);
        ReadControls(joyManager!);
        if (IsInReverse) steerG = -steerG;
        UpdateWheels(accelG, steerG);
    }

    public override Vector3 UpdateWheelsPositionRotation(float steer, float accel)
    {
        var normal = Suspension.SmoothNormal(Vector3.Normalize(PlaceWheelsOnGround()));
        Show(steer);
        return IsDynamicHighMin ? Vector3.UnitY : normal;
    }

    public override Vector3 GetDynamicHeight()
    {
        var height = Ground.GetHeightAtCorners(RobotGround.GroundLayers, out var standingCornerCount);
        IsDynamicHighMin = standingCornerCount == 1;
        return Suspension.GetStepToGround(height);
    }

    /// <summary>Animates wheels and tracks for a speed in km/h and a steering value from -1 (left) to 1 (right).</summary>
    public override void UpdateWheelsVisualOnly(float deltaTime, float speed, float steer)
    {
        if (tankController is { IsLocal: false })
        {
            this.speed = speed;
            PlaceWheelsOnGround();
        }
        Engines.SetDust(MathF.Abs(speed) + MathF.Abs(steer) > StandingThreshold);
        var distance = speed * MetresPerSecondPerKmh * deltaTime;
        var yawChange = steer * VehicleRotationSpeed * deltaTime / DegreesPerRadian;
        foreach (var wheel in _wheels) wheel.Roll(distance, yawChange);
        var turnSpeed = speed == 0 ? steer * maxSpeed / 2 : 0;
        if (leftTrack != null) _leftTexture.Run(deltaTime * (speed + turnSpeed) * trackTextureSpeed / 60);
        if (rightTrack != null) _rightTexture.Run(deltaTime * (speed - turnSpeed) * trackTextureSpeed / 60);
    }

    /// <summary>
    /// Animates the drive, and stores the values that other clients need for the same animation. A bot's drive is animated in <see
    /// cref="OnFrame"/> instead.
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
        var normalSum = Vector3.UnitY;
        foreach (var wheel in _wheels)
        {
            if (wheel.Axle.IsUpper) continue;
            // ignores the suspension, which moves only the visible wheel
            var restPosition = wheel.Joint.Position - Node.Up * wheel.HeightOffset;
            if (Ground.FindGroundBelow(restPosition, startHeight: 1, -Node.Up, RobotGround.GroundLayers, out var ground, out var depth))
            {
                wheel.GroundDistance = depth;
                normalSum += ground.Normal;
            }
            wheel.UpdateSuspension(Clock.Delta * SuspensionSpeed);
        }
        return normalSum;
    }
}
