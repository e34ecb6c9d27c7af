namespace Fenwaith.Tests;

public sealed class TrackedTestDrive : TestDrive
{
    private const float MaxReverseSpeed = 10;
    private const float WheelOffset = 1.3f;
    private static readonly FrictionCurve _sideGrip = new(1, 40000, 2, 40000, 1);
    private readonly List<Wheel> _leftWheels = [];
    private readonly List<Wheel> _rightWheels = [];

    public static TrackedTestDrive CreateTank(Vector3 position, float heading = 0, float maxSpeed = 40)
    {
        var body = new Body
        {
            Mass = 2500,
            CentreOfMass = new(0, 0.6f, 0),
            Inertia = Body.GetBoxInertia(new(3, 1.2f, 6)) * new Vector3(1, 2.5f, 1),
            Drag = 0.02f,
            AngularDrag = 4,
            IsInterpolated = true,
        };
        var drive = new TrackedTestDrive { Body = body, MaxSpeed = maxSpeed };
        var tank = new Node("Tank", position: position, rotation: new(0, heading, 0), tag: "Tank")
        {
            body,
            drive,
            new Node("Armour", layer: Layers.GetNumber("Vehicle"))
            {
                new Collider { Shape = ColliderShape.Box(3, 1.2f, 6), Centre = new(0, 1.2f, 0) },
            },
            new Node("Clash", layer: Layers.GetNumber("TankClashCollider"))
            {
                new Collider { Shape = ColliderShape.Box(3.2f, 1.4f, 6.2f), Centre = new(0, 1.3f, 0) },
            },
        };
        for (var i = 0; i < 10; i++)
        {
            var wheel = new Wheel { Mass = 800, Spring = 25000, ForwardFriction = new(2.5f, 10000, 3, 9000, 1), SideFriction = _sideGrip };
            wheel.Centre = GetRestingCentre(body, wheel, wheelCount: 10);
            (i % 2 == 0 ? drive._leftWheels : drive._rightWheels).Add(wheel);
            tank.Add(new Node("Wheel", position: new(i % 2 == 0 ? -WheelOffset : WheelOffset, wheel.Radius, (i / 2 - 2) * 1.2f)) { wheel });
        }
        Scenes.Root.Add(tank);
        return drive;
    }

    public override void OnPhysicsStep()
    {
        Body.AngularDrag = 4 + 6 * Speed / 100;
        var (throttle, steering) = (Throttle, Steering);
        if (throttle < 0)
        {
            steering = -steering;
            if (IsMovingBackward) throttle *= Speed > MaxReverseSpeed ? 1e-9f : 1;
            else if (Speed > 4.5f) throttle *= 0.75f;
        }
        var torque = Vector2.Zero;
        foreach (var wheel in _leftWheels) torque += UpdateWheel(wheel, 2.2f * throttle, steering);
        foreach (var wheel in _rightWheels) torque += UpdateWheel(wheel, 2.2f * throttle, -steering);
        if (steering != 0) Body.AddAngularAcceleration(new(0, steering * torque.X, -steering * torque.Y));
    }

    /// <returns>The wheel's torque: X turns the tank, and Y keeps it level.</returns>
    private Vector2 UpdateWheel(Wheel wheel, float throttle, float steering)
    {
        var speed = MathF.Abs(wheel.Radius * MathF.Tau * wheel.Rpm * 0.06f);
        var isOnGround = wheel.IsOnGround(out _);
        if (speed > MaxSpeed + 4) throttle = 0;
        if (speed > 40) steering *= 0.7f;
        wheel.SideFriction = steering != 0 && isOnGround ? _sideGrip with { PeakForce = 4000, TailForce = 3200 } : _sideGrip;
        var motorTorque = 0f;
        var brakeTorque = steering == 0 ? InterpolateBySpeed(speed, 1000, 1100) : InterpolateBySpeed(speed, 0, 1000);
        if (throttle != 0)
        {
            var pitch = -MathF.Asin(Math.Clamp(Node.Forward.Y, -1, 1)) * (180 / MathF.PI);
            // This check has to come before the throttle is limited. On slopes above 50 degrees, the limit is 0, and the tank would roll
            // back without braking.
            if (throttle * wheel.Rpm < 0) brakeTorque = InterpolateBySpeed(speed, 1000, 1100);
            else brakeTorque = steering != 0 ? InterpolateBySpeed(speed, 0, 1000) : 0;
            if (MathF.Abs(pitch) >= 28 && pitch * throttle < 0) throttle *= Math.Clamp((50 - MathF.Abs(pitch)) / 22, 0, 1);
            motorTorque = InterpolateBySpeed(speed, 750, 0) * throttle;
        }
        wheel.MotorTorque = motorTorque;
        wheel.BrakeTorque = brakeTorque * 2.2f * (speed > MaxSpeed + 4 ? 1.5f : 1);
        return steering != 0 && isOnGround
            ? new Vector2(InterpolateBySpeed(speed, 6.5f, 5.5f), InterpolateBySpeed(speed, 0, 20)) / 10
            : default;
    }
}
