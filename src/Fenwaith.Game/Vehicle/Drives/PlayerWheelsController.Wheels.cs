namespace Fenwaith.Game;

// The wheels: of the physics, and what is seen of them.
public partial class PlayerWheelsController
{
    private const float Gravity = 9.81f, DustFrom = 8;

    private readonly List<CarWheel> _wheels = [];
    private readonly List<(WheelData Wheel, bool IsLeft)> _upperWheels = [];
    private TrackPicture _leftPicture = new(track: null), _rightPicture = new(track: null);
    private Grip _sideGrip;
    private Vector3 _lastPlace;
    private float _hang;
    private int _driven;

    public IReadOnlyList<CarAxle> VehicleAxles { get; set; } = [];
    public Node? leftTrack { get; set; }
    public Node? rightTrack { get; set; }

    /// <summary>Lengths of the track's picture for a turn of the wheels.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    /// <summary>Marks the centre of mass.</summary>
    public Node? COM { get; set; }

    // Of each wheel: metres, newtons a metre and its seconds, kilograms
    public float wheelRadius { get; set; } = 0.4f;
    public float suspensionDistance { get; set; } = 0.3f;
    public float springs { get; set; } = 25000;
    public float dampers { get; set; } = 2500;
    public float wheelWeight { get; set; } = 60;

    /// <summary>Shares of a wheel's usual grip.</summary>
    public float fwdStiffness { get; set; } = 0.15f;
    public float swyStiffness { get; set; } = 0.3f;

    /// <summary>Whether the vehicle steers by the angle of its wheels.</summary>
    protected bool IsRotateAxles { get; private set; }

    /// <summary>For robots, whose wreck stands still.</summary>
    public void DisableWheelColliders()
    {
        foreach (var wheel in _wheels) wheel.colTransform.IsOn = false;
    }

    private void SetUpWheels()
    {
        if (_body != null && COM != null) _body.CentreOfMass = COM.LocalPosition;
        var count = 2 * VehicleAxles.Count(static axle => !axle.IsUpper);
        // At rest each wheel stands where it is drawn.
        _hang = (_body?.Mass ?? 0) * Gravity / (springs * Math.Max(1, count));
        var angle = maxSteerAngle;
        foreach (var axle in VehicleAxles)
        {
            if (axle.IsReverseRotateY)
            {
                angle = -angle;
                IsRotateAxles = true;
            }
            SetWheelParams(axle, isLeft: true, angle);
            SetWheelParams(axle, isLeft: false, angle);
        }
        _driven = _wheels.Count(static wheel => wheel.IsDriven);
        _leftPicture = new(leftTrack);
        _rightPicture = new(rightTrack);
        _lastPlace = Node.Position;
    }

    private void SetWheelParams(CarAxle axle, bool isLeft, float angle)
    {
        var seen = isLeft ? axle.leftWheelJoint : axle.rightWheelJoint;
        if (seen == null) throw new InvalidOperationException("wheel not connected to script!");
        if (axle.IsUpper)
        {
            _upperWheels.Add((WheelData.Upper(seen), isLeft));
            return;
        }
        var col = new Wheel
        {
            Mass = wheelWeight, Radius = wheelRadius,
            Travel = suspensionDistance, Spring = springs, Damper = dampers,
            Centre = new(0, suspensionDistance - _hang, 0),
        };
        col.ForwardGrip = col.ForwardGrip with { Stiffness = fwdStiffness };
        col.SideGrip = _sideGrip = col.SideGrip with { Stiffness = swyStiffness };
        Node.Add(new Node("WheelCollider", at: Node.ToLocal(seen.Position)) { col });
        var bone = isLeft ? axle.leftBone : axle.rightBone;
        _wheels.Add(new()
        {
            wheelTransform = seen, wheelStartPos = seen.LocalPosition,
            boneTransform = bone, boneStartPos = bone?.LocalPosition ?? default,
            col = col,
            IsLeft = isLeft,
            IsDriven = axle.IsMotor,
            MaxSteer = axle.IsRotateY || axle.IsReverseRotateY ? angle : 0,
        });
    }

    private void Show()
    {
        var (left, right) = (0f, 0f);
        foreach (var wheel in _wheels)
        {
            if (wheel.IsLeft) left += 2 * wheel.col.Rpm / _wheels.Count;
            else right += 2 * wheel.col.Rpm / _wheels.Count;
            Show(wheel, rpm: 0);
        }
        leftTrackRpm = left;
        rightTrackRpm = right;
    }

    /// <summary>What is driven here runs in frames: in steps it would stand still now and then.</summary>
    public override void Frame()
    {
        if (tankController is { IsLocal: false } or { IsDestroyed: true }) return;
        foreach (var wheel in _wheels) wheel.Spin(Clock.Delta * wheel.col.Rpm * 6);
        ShowTracks(leftTrackRpm, rightTrackRpm);
    }

    /// <summary>The network moves a copy: its wheels turn as fast as the ground passes below them.</summary>
    private void ShowCopy(float steer)
    {
        if (Clock.Delta <= 0) return;
        var way = Vector3.Dot(Node.Position - _lastPlace, Node.Forward);
        _lastPlace = Node.Position;
        var rpm = way / Clock.Delta / (MathF.Tau * wheelRadius) * 60;
        speed = MathF.Abs(way) / Clock.Delta * Kmh;
        foreach (var wheel in _wheels)
        {
            if (IsRotateAxles) wheel.col.Steer = Steered(wheel, steer);
            Show(wheel, rpm);
        }
        ShowTracks(rpm, rpm);
    }

    private void Show(CarWheel wheel, float rpm)
    {
        wheel.wheelRotationAngles = wheel.wheelRotationAngles with { Y = wheel.col.Steer };
        wheel.Spin(Clock.Delta * rpm * 6);
        wheel.Stand(Node.Up, wheelRadius, wheelRadius, _hang);
    }

    private void ShowTracks(float leftRpm, float rightRpm)
    {
        leftTrackRpm = leftRpm;
        rightTrackRpm = rightRpm;
        foreach (var (wheel, isLeft) in _upperWheels) wheel.Spin(Clock.Delta * (isLeft ? leftRpm : rightRpm) * 6);
        if (leftTrack != null) _leftPicture.Run(leftRpm * Clock.Delta * trackTextureSpeed / 60);
        if (rightTrack != null) _rightPicture.Run(rightRpm * Clock.Delta * trackTextureSpeed / 60);
    }

    private void ShowDust(float accel) =>
        dusttrail?.IsEmitting = !IsStopped && accel != 0 && speed > DustFrom && _wheels[^1].col.OnGround(out _);

    private sealed class CarWheel : WheelDataExt
    {
        public bool IsLeft { get; init; }
        public bool IsDriven { get; init; }

        /// <summary>Degrees to the right at full steering; negative behind.</summary>
        public float MaxSteer { get; init; }
    }
}
