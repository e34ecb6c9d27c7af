namespace Fenwaith.Game;

// The physics wheels, and the visible wheels and tracks.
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

    /// <summary>Texture lengths by which a track moves in one revolution of the wheels.</summary>
    public float trackTextureSpeed { get; set; } = 1;

    /// <summary>Marks the centre of mass.</summary>
    public Node? COM { get; set; }

    // For each wheel: metres, newtons per metre, newton seconds per metre, kilograms
    public float wheelRadius { get; set; } = 0.4f;
    public float suspensionDistance { get; set; } = 0.3f;
    public float springs { get; set; } = 25000;
    public float dampers { get; set; } = 2500;
    public float wheelWeight { get; set; } = 60;

    /// <summary>Grip of the wheels in the direction in which they roll, as a share of the default.</summary>
    public float fwdStiffness { get; set; } = 0.15f;

    /// <summary>Sideways grip of the wheels, as a share of the default.</summary>
    public float swyStiffness { get; set; } = 0.3f;

    /// <summary>Whether the vehicle steers by the angle of its wheels.</summary>
    protected bool IsRotateAxles { get; private set; }

    /// <summary>Called when a robot is destroyed, because its wreck doesn't move.</summary>
    public void DisableWheelColliders()
    {
        foreach (var wheel in _wheels) wheel.colTransform.IsOn = false;
    }

    private void SetUpWheels()
    {
        if (_body != null && COM != null) _body.CentreOfMass = COM.LocalPosition;
        var count = 2 * VehicleAxles.Count(static axle => !axle.IsUpper);
        // How far the vehicle's weight presses the springs together. It is needed to have the wheels at rest where the model shows them.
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

    public override void Frame()
    {
        if (!RunsInFrames) return;
        foreach (var wheel in _wheels) Spin(wheel, wheel.col.Rpm);
        RunTracks();
    }

    /// <summary>Puts the visible wheels on the ground, and records how fast those of each side turn.</summary>
    private void StandOnGround()
    {
        var (left, right) = (0f, 0f);
        foreach (var wheel in _wheels)
        {
            if (wheel.IsLeft) left += 2 * wheel.col.Rpm / _wheels.Count;
            else right += 2 * wheel.col.Rpm / _wheels.Count;
            Stand(wheel);
        }
        (leftTrackRpm, rightTrackRpm) = (left, right);
    }

    /// <summary>Animates a remote vehicle. The network moves it, so its wheels turn as fast as the ground passes below them.</summary>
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
            Spin(wheel, rpm);
            Stand(wheel);
        }
        leftTrackRpm = rightTrackRpm = rpm;
        RunTracks();
    }

    private static void Spin(CarWheel wheel, float rpm)
    {
        wheel.wheelRotationAngles = wheel.wheelRotationAngles with { Y = wheel.col.Steer };
        wheel.Spin(Clock.Delta * rpm * 6);
    }

    private void Stand(CarWheel wheel) => wheel.Stand(Node.Up, wheelRadius, wheelRadius, _hang);

    private void RunTracks()
    {
        foreach (var (wheel, isLeft) in _upperWheels) wheel.Spin(Clock.Delta * (isLeft ? leftTrackRpm : rightTrackRpm) * 6);
        if (leftTrack != null) _leftPicture.Run(leftTrackRpm * Clock.Delta * trackTextureSpeed / 60);
        if (rightTrack != null) _rightPicture.Run(rightTrackRpm * Clock.Delta * trackTextureSpeed / 60);
    }

    private void ShowDust(float accel) =>
        dusttrail?.IsEmitting = !IsStopped && accel != 0 && speed > DustFrom && _wheels[^1].col.OnGround(out _);

    private sealed class CarWheel : WheelDataExt
    {
        public bool IsLeft { get; init; }
        public bool IsDriven { get; init; }

        /// <summary>Degrees to the right at full steering. Negative for wheels that steer against the front ones.</summary>
        public float MaxSteer { get; init; }
    }
}
