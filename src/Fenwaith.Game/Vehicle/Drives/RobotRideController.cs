namespace Fenwaith.Game;

/// <summary>Lets a chassis on sprung wheels drive with the input axes in an empty scene, for tests without a battle.</summary>
public sealed class RobotRideController : Component
{
    private const float TorquePerSpeed = 10;
    private const float CounterBrakeTorque = 1000, IdleBrakeTorque = 50; // against the movement, and without throttle
    private const float MinRpm = 0.1f; // slower wheels count as standing
    private const float MaxSteerDegrees = 30;
    private const int SteeredWheelCount = 2;
    private const float VisibleSpinFactor = 1 / 3f; // the visible wheels turn more slowly than the physics wheels

    private static readonly FrictionCurve _grip = new(PeakSlip: 1, PeakForce: 20000, TailSlip: 2, TailForce: 10000, Stiffness: 1);
    private static readonly WheelHeights _wheelHeights = new(Wheel: 0.5f, Bone: 0, Droop: 0.1f);

    private WheelDataExt[] _wheels = [];
    private Body? _body;

    public float maxSpeed { get; set; } = 50;

    /// <summary>Intended speed, which determines the torque of the wheels. The robot's real speed may differ.</summary>
    public float speed { get; set; }

    /// <summary>Change of <see cref="speed"/> per second at full throttle. Without throttle, it falls half as fast.</summary>
    public float acceleration { get; set; }

    /// <summary>The physics wheels. The first two steer.</summary>
    public required IReadOnlyList<Wheel> wheelColliders { get; init; }

    /// <summary>The visible wheels, in the same order as the physics wheels.</summary>
    public required IReadOnlyList<Node> wheels { get; init; }

    public Node? COM { get; set; } // marks the centre of mass

    public override void OnCreated()
    {
        _body = Node.Get<Body>();
        if (_body != null && COM != null) _body.CentreOfMass = COM.LocalPosition;
        _wheels = [.. wheels.Zip(wheelColliders, static (model, physics) =>
            new WheelDataExt(model, bone: null, physics, _wheelHeights, WheelsAxisSettings.Default))];
    }

    public override void OnFrame()
    {
        foreach (var wheel in _wheels)
        {
            wheel.PlaceOnGround(Node.Up);
            wheel.Animate(wheel.Physics.Rpm * VisibleSpinFactor);
        }
    }

    public override void OnPhysicsStep()
    {
        if (_body == null) return;
        var (steering, throttle) = (Controls.GetAxis("Horizontal"), Controls.GetAxis("Vertical"));
        var isStanding = throttle == 0 && speed == 0;
        _body.IsKinematic = isStanding;
        if (isStanding) HoldWheels();
        else Drive(throttle, steering);
    }

    private void HoldWheels()
    {
        foreach (var wheel in wheelColliders)
            if (MathF.Abs(wheel.Rpm) > MinRpm) wheel.BrakeTorque = float.PositiveInfinity;
    }

    private void Drive(float throttle, float steering)
    {
        var brakeTorque = GetBrakeTorque(throttle); // depends on the speed before this step

        var speedChange = acceleration * Clock.Delta;
        if (throttle == 0) speed -= Math.Clamp(speed, -speedChange / 2, speedChange / 2); // approaches 0
        else speed = Math.Clamp(speed + throttle * speedChange, -maxSpeed, maxSpeed);

        foreach (var wheel in wheelColliders)
        {
            wheel.ForwardFriction = _grip;
            wheel.BrakeTorque = brakeTorque;
            wheel.MotorTorque = throttle == 0 ? 0 : speed * TorquePerSpeed;
        }

        var steeredCount = Math.Min(SteeredWheelCount, wheelColliders.Count);
        for (var i = 0; i < steeredCount; i++) wheelColliders[i].SteeringAngle = steering * MaxSteerDegrees;
    }

    private float GetBrakeTorque(float throttle)
    {
        if (throttle == 0) return IdleBrakeTorque;
        var isMovingAgainstThrottle = throttle * speed < 0;
        return isMovingAgainstThrottle ? CounterBrakeTorque : 0;
    }
}
