namespace Fenwaith.Content;

public static partial class VehicleTemplates
{
    /// <summary>Acceleration of the lightest vehicles at full throttle, in m/s².</summary>
    private const float LightVehicleAcceleration = 7.5f;

    /// <summary>Acceleration of the heaviest vehicles at full throttle, in m/s².</summary>
    private const float HeavyVehicleAcceleration = 6.3f;

    /// <summary>Deceleration of a braking vehicle, in m/s².</summary>
    private const float BrakingDeceleration = 8;

    private const float MaxSteeringAngle = 15;

    private static void BuildWheeledVehicle(Node vehicle, Tank tank, VehicleDesign design)
    {
        var (shape, scale) = (VehicleShape.GetShape(design), design.Scale);
        var mass = 2000 * scale * scale;
        var wheels = shape.FindJoints(JointKind.Wheel); // the front wheels come first
        var (axleCount, radius, massPerWheel) = (wheels.Length / 2, wheels[0].Pivot.Y, mass / wheels.Length);

        var controller = new TankController();
        vehicle.Add(new Body
        {
            Mass = mass,
            CentreOfMass = new(0, 0.7f * scale, 0),
            Inertia = Body.GetBoxInertia(new Vector3(2.8f, 1.2f, 5.4f) * scale),
            Drag = 0.02f,
            AngularDrag = 4,
            IsInterpolated = true,
        });
        AddCommonParts(vehicle, controller, tank, design, shape);
        var body = controller.IntactModel!;
        var dust = VehicleEffects.CreateDustTrail();
        dust.IsEmitting = false;
        dust.EmissionRate = 24;
        dust.Lifetime = 1.3f;
        dust.StartSize = 0.9f * scale;
        dust.StartRadius = 1.1f * scale;
        dust.StartColor = Color.White.Fade(0.5f);
        // The dust has the same parent as the model, so that both are hidden together.
        body.Parent!.Add(new Node("Dust", position: new(0, 0.6f * scale, shape.Bounds.Min.Z), rotation: new(-20, 180, 0)) { dust });
        vehicle.Add(new PlayerWheelsController
        {
            VehicleAxles = [.. Enumerable.Range(0, axleCount).Select(axle => new CarAxle
            {
                rightWheelJoint = body.Find(wheels[axle].Name),
                leftWheelJoint = body.Find(wheels[axleCount + axle].Name),
                IsMotor = true,
                IsRotateY = axle == 0,
                IsReverseRotateY = axle == axleCount - 1,
            })],
            wheelRadius = radius,
            wheelWeight = 0.24f * massPerWheel,
            suspensionDistance = SuspensionTravel,
            springs = 100 * massPerWheel,
            dampers = 11 * massPerWheel,
            Motor = { Torque = mass * radius * float.Lerp(LightVehicleAcceleration, HeavyVehicleAcceleration, design.TierFraction) },
            brakeTorque = massPerWheel * radius * BrakingDeceleration,
            fwdStiffness = massPerWheel * 0.0006f,
            swyStiffness = massPerWheel * 0.0012f,
            maxSteerAngle = MaxSteeringAngle,
            wheelReturn = 8,
            dusttrail = dust,
        });
        AddTrackMarks(vehicle, controller, wheels[axleCount - 1].Pivot, 0.45f * scale);
        AddTrackMarks(vehicle, controller, wheels[^1].Pivot, 0.45f * scale);
        AddColliders(vehicle, controller, design,
            hull: (new(0, 1.35f, 0), new(3, 1.4f, 5.9f)),
            side: (new(1.27f, 0.5f, 0), new(0.4f, 0.3f, 4.6f)),
            turret: (new(0, 2.4f, 0), new(1.6f, 0.6f, 1.9f)));
    }
}
