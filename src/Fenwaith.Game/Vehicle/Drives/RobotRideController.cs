namespace Fenwaith.Game;

/// <summary>
/// Test component that lets a chassis on sprung wheels drive in an empty scene, without a vehicle or a battle. It is controlled with the
/// input axes.
/// </summary>
public sealed class RobotRideController : Component
{
    private const float TorquePerSpeed = 10, CounterBrakeTorque = 1000, IdleBrakeTorque = 50, MinRpm = 0.1f, MaxSteerAngle = 30;
    private const float WheelRadius = 0.5f, DroopDistance = 0.1f, SpinFactor = 1 / 3f, DegreesPerSecondPerRpm = 360 / 60f;

    private static readonly FrictionCurve _grip = new(PeakSlip: 1, PeakForce: 20000, TailSlip: 2, TailForce: 10000, Stiffness: 1);

    private WheelData[] wheelsData = [];
    private Body? _body;

    public float maxSpeed { get; set; } = 50;

    /// <summary>Intended speed, which determines the torque of the wheels. The robot's real speed may differ.</summary>
    public float speed { get; set; }

    /// <summary>Change of <see cref="speed"/> per second.</summary>
    public float acceleration { get; set; }

    /// <summary>The physics wheels. The first two steer.</summary>
    public required IReadOnlyList<Wheel> wheelColliders { get; init; }

    /// <summary>The visible wheels, in the same order as the physics wheels.</summary>
    public required IReadOnlyList<Node> wheels { get; init; }

    /// <summary>Node that marks the centre of mass.</summary>
    public Node? COM { get; set; }

    public override void OnCreated()
    {
        _body = Node.Get<Body>();
        if (_body != null && COM != null) _body.CentreOfMass = COM.LocalPosition;
        wheelsData = [.. wheels.Select((wheel, i) => new WheelData(wheel, wheelColliders[i], wheel.LocalPosition))];
    }

    public override void OnFrame()
    {
        foreach (var wheel in wheelsData) wheel.Show(Node.Up);
    }

    public override void OnPhysicsStep()
    {
        if (_body == null) return;
        var (steer, accel) = (Controls.GetAxis("Horizontal"), Controls.GetAxis("Vertical"));
        _body.IsKinematic = accel == 0 && speed == 0;
        if (_body.IsKinematic)
        {
            HoldWheels();
            return;
        }
        var brakeTorque = GetBrakeTorque(accel);
        UpdateSpeed(accel);
        foreach (var wheel in wheelColliders)
        {
            wheel.ForwardFriction = _grip;
            wheel.BrakeTorque = brakeTorque;
            wheel.MotorTorque = accel == 0 ? 0 : speed * TorquePerSpeed;
        }
        for (var i = 0; i < Math.Min(2, wheelColliders.Count); i++) wheelColliders[i].SteeringAngle = steer * MaxSteerAngle;
    }

    private void HoldWheels()
    {
        foreach (var wheel in wheelColliders)
            if (MathF.Abs(wheel.Rpm) > MinRpm) wheel.BrakeTorque = float.PositiveInfinity;
    }

    private float GetBrakeTorque(float accel)
    {
        if (accel == 0) return IdleBrakeTorque;
        return accel * speed < 0 ? CounterBrakeTorque : 0;
    }

    private void UpdateSpeed(float accel)
    {
        var speedChange = acceleration * Clock.Delta;
        if (accel == 0) speed -= Math.Clamp(speed, -speedChange / 2, speedChange / 2);
        else speed = Math.Clamp(speed + accel * speedChange, -maxSpeed, maxSpeed);
    }

    private sealed class WheelData(Node wheelTransform, Wheel wheel, Vector3 wheelStartPos)
    {
        private float rotation;

        /// <summary>Puts the wheel on the ground, or a little lower than at rest if it is in the air.</summary>
        public void Show(Vector3 up)
        {
            var localPosition = wheelTransform.LocalPosition;
            if (wheel.IsOnGround(out var ground)) localPosition.Y += WheelRadius - Vector3.Dot(wheelTransform.Position - ground, up);
            else localPosition.Y = wheelStartPos.Y - DroopDistance;
            wheelTransform.LocalPosition = localPosition;
            rotation += Clock.Delta * wheel.Rpm * DegreesPerSecondPerRpm * SpinFactor;
            rotation -= MathF.Floor(rotation / 360) * 360;
            wheelTransform.LocalAngles = new(rotation, wheel.SteeringAngle, 0);
        }
    }
}
