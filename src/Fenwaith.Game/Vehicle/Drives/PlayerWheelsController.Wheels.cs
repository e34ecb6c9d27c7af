namespace Fenwaith.Game;

// The physics wheels, and the visible wheels and tracks.
public partial class PlayerWheelsController
{
    private const float Gravity = 9.81f, MinDustSpeed = 8;

    private readonly List<CarWheel> _wheels = [];
    private readonly List<(WheelData Wheel, bool IsLeft)> _upperWheels = [];
    private TrackTexture _leftTexture = new(track: null), _rightTexture = new(track: null);
    private FrictionCurve _sideGrip;
    private Vector3 _lastPosition;
    private float _restCompression;
    private int _drivenWheelCount;

    public IReadOnlyList<CarAxle> VehicleAxles { get; set; } = [];
    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }

    /// <summary>How far the track's texture scrolls in one revolution of the wheels, in texture lengths.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    /// <summary>Node that marks the centre of mass.</summary>
    public Node? COM { get; set; }

    // Dimensions and physics of each wheel, in SI units
    public float wheelRadius { get; set; } = 0.4f;
    public float suspensionDistance { get; set; } = 0.3f;
    public float springs { get; set; } = 25000;
    public float dampers { get; set; } = 2500;
    public float wheelWeight { get; set; } = 60;

    /// <summary>Grip of the wheels in the direction in which they roll, as a fraction of the default.</summary>
    public float fwdStiffness { get; set; } = 0.15f;

    /// <summary>Sideways grip of the wheels, as a fraction of the default.</summary>
    public float swyStiffness { get; set; } = 0.3f;

    /// <summary>Whether the vehicle steers by the angle of its wheels.</summary>
    protected bool IsRotateAxles { get; private set; }

    /// <summary>Switches the physics wheels off. Called when a robot is destroyed, because its wreck doesn't move.</summary>
    public void DisableWheelColliders()
    {
        foreach (var wheel in _wheels) wheel.colTransform.IsOn = false;
    }

    private void SetUpWheels()
    {
        if (_body != null && COM != null) _body.CentreOfMass = COM.LocalPosition;
        var wheelCount = 2 * VehicleAxles.Count(static axle => !axle.IsUpper);
        // How far the vehicle's weight compresses the springs. At rest, the wheels have to be where the model shows them.
        _restCompression = (_body?.Mass ?? 0) * Gravity / (springs * Math.Max(1, wheelCount));
        var maxSteer = maxSteerAngle;
        foreach (var axle in VehicleAxles)
        {
            if (axle.IsReverseRotateY)
            {
                maxSteer = -maxSteer;
                IsRotateAxles = true;
            }
            SetWheelParams(axle, isLeft: true, maxSteer);
            SetWheelParams(axle, isLeft: false, maxSteer);
        }
        _drivenWheelCount = _wheels.Count(static wheel => wheel.IsDriven);
        _leftTexture = new(leftTrack);
        _rightTexture = new(rightTrack);
        _lastPosition = Node.Position;
    }

    private void SetWheelParams(CarAxle axle, bool isLeft, float maxSteer)
    {
        var wheelNode = isLeft ? axle.leftWheelJoint : axle.rightWheelJoint;
        if (wheelNode == null) throw new InvalidOperationException("wheel not connected to script!");
        if (axle.IsUpper)
        {
            _upperWheels.Add((WheelData.CreateUpperWheel(wheelNode), isLeft));
            return;
        }
        var wheel = new Wheel
        {
            Mass = wheelWeight, Radius = wheelRadius,
            SuspensionLength = suspensionDistance, Spring = springs, Damper = dampers,
            Centre = new(0, suspensionDistance - _restCompression, 0),
        };
        wheel.ForwardFriction = wheel.ForwardFriction with { Stiffness = fwdStiffness };
        wheel.SideFriction = _sideGrip = wheel.SideFriction with { Stiffness = swyStiffness };
        Node.Add(new Node("WheelCollider", position: Node.ToLocal(wheelNode.Position)) { wheel });
        var bone = isLeft ? axle.leftBone : axle.rightBone;
        _wheels.Add(new()
        {
            wheelTransform = wheelNode, wheelStartPos = wheelNode.LocalPosition,
            boneTransform = bone, boneStartPos = bone?.LocalPosition ?? default,
            col = wheel,
            IsLeft = isLeft,
            IsDriven = axle.IsMotor,
            MaxSteerDegrees = axle.IsRotateY || axle.IsReverseRotateY ? maxSteer : 0,
        });
    }

    public override void OnFrame()
    {
        if (!IsAnimatedEachFrame) return;
        foreach (var wheel in _wheels) Spin(wheel, wheel.col.Rpm);
        AnimateTracks();
    }

    /// <summary>Puts the visible wheels on the ground, and records the average speed of the wheels on each side.</summary>
    private void PlaceWheelsOnGround()
    {
        var (leftRpm, rightRpm) = (0f, 0f);
        foreach (var wheel in _wheels)
        {
            if (wheel.IsLeft) leftRpm += 2 * wheel.col.Rpm / _wheels.Count;
            else rightRpm += 2 * wheel.col.Rpm / _wheels.Count;
            PlaceOnGround(wheel);
        }
        (leftTrackRpm, rightTrackRpm) = (leftRpm, rightRpm);
    }

    /// <summary>Animates a remote vehicle. The network moves it, so its wheels turn as fast as the ground passes below them.</summary>
    private void AnimateRemoteVehicle(float steer)
    {
        if (Clock.Delta <= 0) return;
        var distance = Vector3.Dot(Node.Position - _lastPosition, Node.Forward);
        _lastPosition = Node.Position;
        var rpm = distance / Clock.Delta / (MathF.Tau * wheelRadius) * 60;
        speed = MathF.Abs(distance) / Clock.Delta * KmhPerMetrePerSecond;
        foreach (var wheel in _wheels)
        {
            if (IsRotateAxles) wheel.col.SteeringAngle = GetSteerAngle(wheel, steer);
            Spin(wheel, rpm);
            PlaceOnGround(wheel);
        }
        leftTrackRpm = rightTrackRpm = rpm;
        AnimateTracks();
    }

    private static void Spin(CarWheel wheel, float rpm)
    {
        wheel.wheelRotationAngles = wheel.wheelRotationAngles with { Y = wheel.col.SteeringAngle };
        wheel.Spin(Clock.Delta * rpm * 6);
    }

    private void PlaceOnGround(CarWheel wheel) => wheel.PlaceOnGround(Node.Up, wheelRadius, wheelRadius, _restCompression);

    private void AnimateTracks()
    {
        foreach (var (wheel, isLeft) in _upperWheels) wheel.Spin(Clock.Delta * (isLeft ? leftTrackRpm : rightTrackRpm) * 6);
        if (leftTrack != null) _leftTexture.Run(leftTrackRpm * Clock.Delta * trackTextureSpeed / 60);
        if (rightTrack != null) _rightTexture.Run(rightTrackRpm * Clock.Delta * trackTextureSpeed / 60);
    }

    private void UpdateDust(float accel) =>
        dusttrail?.IsEmitting = !IsStopped && accel != 0 && speed > MinDustSpeed && _wheels[^1].col.IsOnGround(out _);

    private sealed class CarWheel : WheelDataExt
    {
        public bool IsLeft { get; init; }
        public bool IsDriven { get; init; }

        /// <summary>
        /// Steering angle at full steering to the right, in degrees. Negative for wheels that steer opposite to the front ones.
        /// </summary>
        public float MaxSteerDegrees { get; init; }
    }
}
