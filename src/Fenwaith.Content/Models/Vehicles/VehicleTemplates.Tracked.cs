namespace Fenwaith.Content;

public static partial class VehicleTemplates
{
    /// <summary>The default torques drive this much mass on wheels of this radius well.</summary>
    private const float UsualMass = 2500, UsualRadius = 0.4f;
    private const float Travel = 0.3f, TrackThickness = 0.05f;

    private static void Tracked(Node vehicle, Tank model, Design design)
    {
        var (shape, scale) = (VehicleShape.Of(design), design.Scale);
        var mass = UsualMass * scale * scale;
        var wheels = shape.Joints.Where(static joint => joint.Name.StartsWith("Wheel", StringComparison.Ordinal)).ToArray();
        var radius = wheels[0].Pivot.Y + TrackThickness * scale;
        // Light ones are a little quicker off the mark than heavy ones.
        var torque = mass * radius / (UsualMass * UsualRadius) * float.Lerp(1.15f, 0.9f, design.Grade);

        var controller = new TankController();
        var drive = new PlayerTracksController
        {
            angularDrag_0Kmh = 4, angularDrag_100Kmh = 10,
            wheelsOffset = radius, bonesOffset = radius,
            accelerationConfiguration = new() { acceleration = new((0, 750 * torque), (80, 0)), brake = new((0, 1000 * torque), (80, 1100 * torque)) },
            rotationOnStayConfiguration = new() { brake = new((0, 0), (80, 1000 * torque)) },
            rotationOnAccelerationConfiguration = new() { brake = new((0, 0), (80, 1000 * torque)) },
            wheelCollider = new Node("Wheel", on: false)
            {
                new Wheel
                {
                    Mass = 0.32f * mass, Radius = radius, Travel = Travel, Spring = 10 * mass, Damper = 1.2f * mass,
                    Centre = new(0, Travel - 9.81f / (10 * wheels.Length), 0), // at rest it stands where it is drawn
                    SideGrip = new(1, 16 * mass, 2, 16 * mass, 1),
                },
            },
        };
        vehicle.Add(new Body { Mass = mass, CentreOfMass = new(0, 0.6f * scale, 0), Inertia = Body.InertiaOfBox(new Vector3(3, 1.2f, 6) * scale) * new Vector3(1, 2.5f, 1), Drag = 0.02f, TurnDrag = 4, IsSmooth = true });
        Equip(vehicle, controller, model, design, shape);
        vehicle.Add(drive);
        vehicle.Add(drive.wheelCollider);
        (drive.rightTrackWheels, drive.leftTrackWheels) = (Seen(wheels[..Workshop.RoadWheels]), Seen(wheels[Workshop.RoadWheels..]));

        drive.RightTrackLinks = [controller.lod0_tank!.Find("Track1")!, controller.lod0_tank.Find("Track2")!];
        drive.LeftTrackLinks = [controller.lod0_tank.Find("Track3")!, controller.lod0_tank.Find("Track4")!];
        controller.templateWreckExploParts = new(() => Effects.Explosion(2.4f * scale, 0xB09A80));
        controller.templateWreckSmokeEffect = new(() => Effects.WreckSmoke(1.1f * scale));
        controller.jointWreckSmokeEffect = new Node("WreckSmoke", at: new Vector3(0, 1.5f, -1.6f) * scale);
        controller.lod0_wreck!.Add(controller.jointWreckSmokeEffect);

        vehicle.Add(new Node("colliders")
        {
            Solid("Front", "Vehicle", new Vector3(0, 1.15f, 1.9f) * scale, new Vector3(3.3f, 1, 2.1f) * scale),
            Solid("Side", "Vehicle", new Vector3(0, 1.15f, 0) * scale, new Vector3(3.3f, 1, 1.7f) * scale),
            Solid("EngineCollider", "Vehicle", new Vector3(0, 1.15f, -1.9f) * scale, new Vector3(3.3f, 1, 2.1f) * scale),
        });
        controller.turret_colliders = Solid("Turret", "Vehicle", new Vector3(0, 2, -0.3f) * scale, new Vector3(2, 0.75f, 2.5f) * scale);
        vehicle.Add(controller.turret_colliders);
        var (centre, size) = (new Vector3(0, 1.3f, 0) * scale, new Vector3(3.2f, 1.4f, 6.2f) * scale);
        vehicle.Add(Solid("TankClashCollider", "TankClashCollider", centre, size));
        vehicle.Add(Solid("ClashCollider", "Ignore Raycast", centre, size)); // mines and magma look for this name
        vehicle.Add(Solid("TankCulledCollider", "Vehicle", centre, size));

        Node[] Seen(JointPlan[] joints) => [.. joints.Select(joint => controller.lod0_tank!.Find(joint.Name)!)];
    }
}
