namespace Fenwaith.Content;

public static partial class VehicleTemplates
{
    /// <summary>Mass in kilograms of a vehicle that needs no adjustment of the default torques.</summary>
    private const float ReferenceMass = 2500;

    /// <summary>Radius in metres of wheels that need no adjustment of the default torques.</summary>
    private const float ReferenceRadius = 0.4f;

    private const float SuspensionTravel = 0.3f, TrackThickness = 0.05f;

    private static void BuildTrackedVehicle(Node vehicle, Tank tank, VehicleDesign design)
    {
        var (shape, scale) = (VehicleShape.GetShape(design), design.Scale);
        var mass = ReferenceMass * scale * scale;
        var (wheels, frontWheels, links) = (shape.FindJoints(JointKind.Wheel), shape.FindJoints(JointKind.Front), shape.FindJoints(JointKind.Track));
        var radius = wheels[0].Pivot.Y + TrackThickness * scale;
        // Light vehicles accelerate a little faster than heavy ones.
        var torque = mass * radius / (ReferenceMass * ReferenceRadius) * float.Lerp(1.15f, 0.9f, design.TierFraction);

        var controller = new TankController();
        var wheel = new Wheel
        {
            Mass = 0.32f * mass,
            Radius = radius,
            SuspensionLength = SuspensionTravel,
            Spring = 10 * mass,
            Damper = 1.2f * mass,
            // places the wheel so that it matches the visible wheel while the vehicle is at rest
            Centre = new(0, SuspensionTravel - 9.81f / (10 * (wheels.Length + frontWheels.Length)), 0),
            SideFriction = new(1, 16 * mass, 2, 16 * mass, 1),
        };
        var drive = new PlayerTracksController
        {
            angularDrag_0Kmh = 4,
            angularDrag_100Kmh = 10,
            wheelsOffset = radius,
            bonesOffset = radius,
            accelerationConfiguration = new()
            {
                // torque by speed in km/h; upgrades and boosters stretch this curve
                acceleration = new((0, 750 * torque), (70, 93.75f * torque)),
                brake = new((0, 1000 * torque), (80, 1100 * torque)),
            },
            rotationOnStayConfiguration = new() { brake = new((0, 0), (80, 1000 * torque)) },
            rotationOnAccelerationConfiguration = new() { brake = new((0, 0), (80, 1000 * torque)) },
            wheelCollider = new Node("Wheel", isOn: false) { wheel },
        };
        vehicle.Add(new Body
        {
            Mass = mass,
            CentreOfMass = new(0, 0.6f * scale, 0),
            Inertia = Body.GetBoxInertia(new Vector3(3, 1.2f, 6) * scale) * new Vector3(1, 2.5f, 1),
            Drag = 0.02f,
            AngularDrag = 4,
            IsInterpolated = true,
        });
        AddCommonParts(vehicle, controller, tank, design, shape);
        vehicle.Add(drive);
        vehicle.Add(drive.wheelCollider);
        if (design.IsHalfTrack) vehicle.Add(CreateFrontAxle(vehicle, controller.IntactModel!, frontWheels, wheel, torque));
        drive.rightTrackWheels = FindNodes(wheels[..TrackBuilder.RoadWheelCount]);
        drive.leftTrackWheels = FindNodes(wheels[TrackBuilder.RoadWheelCount..]);
        drive.RightTrackLinks = FindNodes(links[..TrackBuilder.LinkPositionCount]);
        drive.LeftTrackLinks = FindNodes(links[TrackBuilder.LinkPositionCount..]);

        var lastWheelZ = wheels[^1].Pivot.Z;
        AddTrackMarks(vehicle, controller, links[0].Pivot with { Z = lastWheelZ }, 0.58f * scale);
        AddTrackMarks(vehicle, controller, links[^1].Pivot with { Z = lastWheelZ }, 0.58f * scale);
        AddColliders(vehicle, controller, design,
            hull: (new(0, 1.15f, 0), new(3.3f, 1, 5.9f)),
            side: (new(1.27f, 0.4f, 0), new(0.58f, 0.5f, 4.6f)),
            turret: (new(0, 2, -0.3f), new(2, 0.75f, 2.5f)));

        Node[] FindNodes(JointPlan[] joints) => [.. joints.Select(joint => controller.IntactModel!.Find(joint.Name)!)];
    }

    /// <summary>Creates the steered wheels of a half-track.</summary>
    /// <param name="visibleWheels">Joints of the visible wheels. The right wheel comes first.</param>
    /// <param name="trackWheel">A wheel inside the tracks, whose settings are reused.</param>
    private static PlayerFirstWheelController CreateFrontAxle(
        Node vehicle, Node body, JointPlan[] visibleWheels, Wheel trackWheel, float torque)
    {
        var wheels = visibleWheels.Select(joint =>
        {
            var wheel = new Wheel
            {
                Mass = trackWheel.Mass,
                Radius = joint.Pivot.Y,
                SuspensionLength = trackWheel.SuspensionLength,
                Spring = trackWheel.Spring,
                Damper = trackWheel.Damper,
                Centre = trackWheel.Centre,
                // these wheels steer, but don't keep the vehicle's nose from sliding
                SideFriction = new(1, trackWheel.Mass, 2, trackWheel.Mass, 1),
            };
            vehicle.Add(new Node("FrontWheel", position: joint.Pivot) { wheel });
            return wheel;
        }).ToArray();
        return new()
        {
            firstRightWheel = body.Find(visibleWheels[0].Name)!,
            firstLeftWheel = body.Find(visibleWheels[1].Name)!,
            rightCollider = wheels[0],
            leftCollider = wheels[1],
            CarSteerSpeed = 150,
            CarSteerMaxAngle = 25,
            wheelReturn = 20,
            motor_max = 1200 * torque,
            brake_max = 3000 * torque,
        };
    }
}
