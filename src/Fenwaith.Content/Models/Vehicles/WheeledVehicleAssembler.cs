namespace Fenwaith.Content;

/// <summary>Builds armoured cars for battles.</summary>
internal sealed class WheeledVehicleAssembler(Tank tank) : TurretVehicleAssembler(tank)
{
    private const float CarMass = 2000;

    // in m/s², for the lightest and the heaviest vehicles at full throttle, and for all vehicles while they brake
    private const float LightVehicleAcceleration = 7.5f, HeavyVehicleAcceleration = 6.3f, BrakingDeceleration = 8;

    private float Mass => CarMass * Scale * Scale;

    protected override Body CreateBody() => CreateBody(Mass, centreHeight: 0.7f, inertiaSize: new(2.8f, 1.2f, 5.4f));

    protected override void AddDriveAndColliders()
    {
        var axles = Shape.FindPairs(JointKind.Wheel); // from front to back
        var rearAxle = axles[^1];
        Vehicle.Add(CreateDrive(axles, AddThickDust()));
        AddTrackMarks(rearAxle.Right.Pivot, width: 0.45f * Scale);
        AddTrackMarks(rearAxle.Left.Pivot, width: 0.45f * Scale);
        AddBody(
            hull: new(Centre: new(0, 1.35f, 0), Size: new(3, 1.4f, 5.9f)),
            side: new(Centre: new(1.27f, 0.5f, 0), Size: new(0.4f, 0.3f, 4.6f)),
            turret: new(Centre: new(0, 2.4f, 0), Size: new(1.6f, 0.6f, 1.9f)));
    }

    /// <summary>Creates the drive. All settings of the wheels grow with the mass that each of them carries.</summary>
    private PlayerWheelsController CreateDrive((JointPlan Right, JointPlan Left)[] axles, Emitter dust)
    {
        var massPerWheel = Mass / (2 * axles.Length);
        var wheelRadius = axles[0].Right.Pivot.Y; // the wheels stand at y = 0
        var acceleration = float.Lerp(LightVehicleAcceleration, HeavyVehicleAcceleration, Design.TierFraction);
        return new()
        {
            Axles = [.. axles.Select((wheels, i) => new CarAxle
            {
                RightWheel = FindPart(wheels.Right),
                LeftWheel = FindPart(wheels.Left),
                IsDriven = true,
                IsSteered = i == 0,
                IsSteeredOpposite = i == axles.Length - 1,
            })],
            WheelSettings = new(
                Mass: 0.24f * massPerWheel, Radius: wheelRadius, SuspensionLength: SuspensionTravel,
                Spring: 100 * massPerWheel, Damper: 11 * massPerWheel,
                ForwardGrip: massPerWheel * 0.0006f, SideGrip: massPerWheel * 0.0012f),
            Motor = { Torque = Mass * wheelRadius * acceleration }, // of all wheels together
            Steering = { StraighteningSpeed = 8 },
            BrakeTorque = massPerWheel * wheelRadius * BrakingDeceleration, // of each wheel
            MaxSteerDegrees = 15,
            Dust = dust,
        };
    }

    private Emitter AddThickDust()
    {
        var dust = AddDust(new(0, 0.6f * Scale, Shape.Bounds.Min.Z));
        dust.EmissionRate = 24;
        dust.Lifetime = 1.3f;
        dust.StartSize = 0.9f * Scale;
        dust.StartRadius = 1.1f * Scale;
        dust.StartColor = Color.White.Fade(0.5f);
        return dust;
    }
}
