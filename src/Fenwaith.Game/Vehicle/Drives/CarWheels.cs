namespace Fenwaith.Game;

/// <summary>All wheels of a car, including the return rollers of its tracks if it has any.</summary>
public sealed class CarWheels
{
    private readonly Node _car;
    private readonly CarWheelSettings _settings;
    private readonly float _restCompression;
    private readonly List<WheelData> _leftRollers = [], _rightRollers = [];

    /// <param name="maxSteerDegrees">Largest steering angle of the wheels.</param>
    public CarWheels(Node car, float carMass, IReadOnlyList<CarAxle> axles, CarWheelSettings settings, float maxSteerDegrees)
    {
        _car = car;
        _settings = settings;
        _restCompression = settings.GetRestCompression(carMass, wheelCount: 2 * axles.Count(static axle => !axle.IsUpper));
        List<CarWheel> wheels = [];
        foreach (var axle in axles)
        {
            if (axle is not { leftWheelJoint: { } leftJoint, rightWheelJoint: { } rightJoint })
                throw new InvalidOperationException("wheel not connected to script!");
            CanSteer |= axle.IsReverseRotateY;
            if (axle.IsUpper)
            {
                _leftRollers.Add(WheelData.CreateUpperWheel(leftJoint));
                _rightRollers.Add(WheelData.CreateUpperWheel(rightJoint));
                continue;
            }
            wheels.Add(CreateWheel(axle, leftJoint, axle.leftBone, isLeft: true, maxSteerDegrees));
            wheels.Add(CreateWheel(axle, rightJoint, axle.rightBone, isLeft: false, maxSteerDegrees));
        }
        OnGround = [.. wheels];
        DrivenCount = wheels.Count(static wheel => wheel.IsDriven);
    }

    /// <summary>The wheels on the ground. The others are return rollers, which support the tracks from above.</summary>
    public ImmutableArray<CarWheel> OnGround { get; }
    public int DrivenCount { get; }

    /// <summary>Whether the vehicle steers by the angle of its wheels.</summary>
    public bool CanSteer { get; }

    /// <summary>Average revolutions per minute of the driven wheels.</summary>
    public float DrivenRpm
    {
        get
        {
            var rpm = 0f;
            foreach (var wheel in OnGround)
                if (wheel.IsDriven) rpm += wheel.col.Rpm / DrivenCount;
            return rpm;
        }
    }

    /// <summary>Average revolutions per minute of the wheels on one side.</summary>
    public float GetAverageRpm(bool isLeft)
    {
        var rpm = 0f;
        foreach (var wheel in OnGround)
            if (wheel.IsLeft == isLeft) rpm += 2 * wheel.col.Rpm / OnGround.Length;
        return rpm;
    }

    /// <summary>Moves the visible wheels to the height of the ground.</summary>
    public void PlaceOnGround()
    {
        foreach (var wheel in OnGround) wheel.PlaceOnGround(_car.Up, _settings.Radius, _settings.Radius, _restCompression);
    }

    public void SpinReturnRollers(float leftRpm, float rightRpm)
    {
        foreach (var roller in _leftRollers) roller.Spin(Clock.Delta * leftRpm * WheelData.DegreesPerSecondPerRpm);
        foreach (var roller in _rightRollers) roller.Spin(Clock.Delta * rightRpm * WheelData.DegreesPerSecondPerRpm);
    }

    /// <summary>Switches the physics wheels off.</summary>
    public void Disable()
    {
        foreach (var wheel in OnGround) wheel.colTransform.IsOn = false;
    }

    private CarWheel CreateWheel(CarAxle axle, Node joint, Node? bone, bool isLeft, float maxSteerDegrees)
    {
        var steerDegrees = axle.IsRotateY ? maxSteerDegrees : 0;
        var wheel = _settings.CreateWheel(_restCompression);
        _car.Add(new Node("WheelCollider", position: _car.ToLocal(joint.Position)) { wheel });
        return new()
        {
            wheelTransform = joint, wheelStartPos = joint.LocalPosition,
            boneTransform = bone, boneStartPos = bone?.LocalPosition ?? default,
            col = wheel,
            IsLeft = isLeft,
            IsDriven = axle.IsMotor,
            MaxSteerDegrees = axle.IsReverseRotateY ? -maxSteerDegrees : steerDegrees,
        };
    }
}
