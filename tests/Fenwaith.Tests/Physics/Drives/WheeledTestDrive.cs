namespace Fenwaith.Tests;

/// <summary>A vehicle with six driven wheels. Like a tank, it turns by driving the wheels of its two sides differently.</summary>
public sealed class WheeledTestDrive : TestDrive
{
    private const float MaxTorque = 4500;
    private readonly List<(Wheel Wheel, int Side)> _wheels = [];
    private float _motorRpm;
    private float _lastSpeed;

    public static WheeledTestDrive CreateCar(Vector3 position, float maxSpeed = 40)
    {
        var body = new Body
        {
            Mass = 1500,
            CentreOfMass = new(0, 0.5f, 0),
            Inertia = Body.GetBoxInertia(new(2.2f, 0.9f, 4)),
            Drag = 0.02f,
            AngularDrag = 3,
            IsInterpolated = true,
        };
        var drive = new WheeledTestDrive { Body = body, MaxSpeed = maxSpeed };
        var car = new Node("Car", position: position, tag: "Tank")
        {
            body,
            drive,
            new Node("Hull", layer: Layers.GetNumber("Vehicle"))
            {
                new Collider { Shape = ColliderShape.Box(2.2f, 0.9f, 4), Centre = new(0, 1, 0) },
            },
        };
        for (var i = 0; i < 6; i++)
        {
            var side = i % 2 * 2 - 1;
            var wheel = new Wheel
            {
                Mass = 60,
                Spring = 25000,
                Damper = 2500,
                ForwardFriction = new(1, 20000, 2, 10000, 0.15f),
                SideFriction = new(3, 20000, 6, 15000, 0.15f),
            };
            wheel.Centre = GetRestingCentre(body, wheel, wheelCount: 6);
            drive._wheels.Add((wheel, side));
            car.Add(new Node("Wheel", position: new(side, wheel.Radius, (i / 2 - 1) * 1.4f)) { wheel });
        }
        Scenes.Root.Add(car);
        return drive;
    }

    public override void OnPhysicsStep()
    {
        var averageRpm = MathF.Abs(_wheels.Average(static item => item.Wheel.Rpm));
        _motorRpm = Math.Clamp(averageRpm, _motorRpm - 20, _motorRpm + 10);
        var wheelTorque = Throttle * MathF.Abs(Throttle) * (1 - Math.Clamp(_motorRpm / 8000, 0, 1)) * MaxTorque / 6;
        var isAtTopSpeed = Speed >= MaxSpeed;
        foreach (var (wheel, side) in _wheels)
        {
            var isOnGround = wheel.IsOnGround(out _);
            wheel.MotorTorque = isAtTopSpeed ? 0 : isOnGround ? wheelTorque : wheelTorque * 0.1f;
            var steeringFactor = -side * Steering * (wheelTorque < 0 ? -1 : 1) * (_lastSpeed == 0 ? 2 : 1);
            if (isOnGround && !(isAtTopSpeed && wheelTorque * steeringFactor > 0)) wheel.MotorTorque += MaxTorque / 6 * steeringFactor;
            wheel.BrakeTorque = Throttle == 0 && Steering == 0 ? 2000 : 0;
        }
        _lastSpeed = Speed;
    }
}
