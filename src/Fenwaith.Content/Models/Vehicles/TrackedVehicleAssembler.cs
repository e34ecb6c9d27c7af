namespace Fenwaith.Content;

/// <summary>Builds tanks and half-tracks for battles.</summary>
internal sealed class TrackedVehicleAssembler : TurretVehicleAssembler
{
    /// <summary>Radius in metres of wheels that need no adjustment of the default torques.</summary>
    private const float ReferenceRadius = 0.4f;

    private const float TrackThickness = 0.05f, TrackWidth = 0.58f;

    private readonly JointPlan[] _wheels, _frontWheels, _links;
    private readonly float _mass, _radius;

    /// <summary>Factor for the default torques.</summary>
    private readonly float _torque;

    public TrackedVehicleAssembler(Tank tank) : base(tank, new TankController())
    {
        _wheels = Shape.FindJoints(JointKind.Wheel);
        _frontWheels = Shape.FindJoints(JointKind.Front);
        _links = Shape.FindJoints(JointKind.Track);
        _mass = ReferenceMass * Scale * Scale;
        _radius = _wheels[0].Pivot.Y + TrackThickness * Scale;
        // light vehicles accelerate a little faster than heavy ones
        _torque = _mass * _radius / (ReferenceMass * ReferenceRadius) * float.Lerp(1.15f, 0.9f, Design.TierFraction);
    }

    protected override void AddParts()
    {
        var wheel = CreateWheel();
        var drive = CreateDrive(wheel);
        Vehicle.Add(CreateBody(_mass, Scale, centreHeight: 0.6f, inertiaSize: new(3, 1.2f, 6), yawInertiaFactor: 2.5f));
        AddCommonParts();
        Vehicle.Add(drive);
        Vehicle.Add(drive.WheelTemplate!);
        if (Design.IsHalfTrack) AddFrontAxle(wheel);
        drive.RightParts = new()
        {
            RoadWheels = FindParts(_wheels[..TrackBuilder.RoadWheelCount]),
            Links = FindParts(_links[..TrackBuilder.AnimationStepCount]),
        };
        drive.LeftParts = new()
        {
            RoadWheels = FindParts(_wheels[TrackBuilder.RoadWheelCount..]),
            Links = FindParts(_links[TrackBuilder.AnimationStepCount..]),
        };

        var lastWheelZ = _wheels[^1].Pivot.Z;
        AddTrackMarks(_links[0].Pivot with { Z = lastWheelZ }, TrackWidth * Scale);
        AddTrackMarks(_links[^1].Pivot with { Z = lastWheelZ }, TrackWidth * Scale);
        AddColliders(
            hull: new(new(0, 1.15f, 0), new(3.3f, 1, 5.9f)),
            side: new(new(1.27f, 0.4f, 0), new(TrackWidth, 0.5f, 4.6f)),
            turret: new(new(0, 2, -0.3f), new(2, 0.75f, 2.5f)));
    }

    private Node[] FindParts(JointPlan[] joints) => [.. joints.Select(FindPart)];

    /// <summary>Creates a wheel inside the tracks. The drive copies it for all other wheels.</summary>
    private Wheel CreateWheel()
    {
        const float gravity = 9.81f, springPerKilogram = 10;
        var restingCompression = gravity / (springPerKilogram * (_wheels.Length + _frontWheels.Length));
        return new()
        {
            Mass = 0.32f * _mass,
            Radius = _radius,
            SuspensionLength = SuspensionTravel,
            Spring = springPerKilogram * _mass,
            Damper = 1.2f * _mass,
            // places the wheel so that it matches the visible wheel while the vehicle is at rest
            Centre = new(0, SuspensionTravel - restingCompression, 0),
            SideFriction = new(1, 16 * _mass, 2, 16 * _mass, 1),
        };
    }

    private PlayerTracksController CreateDrive(Wheel wheel) => new()
    {
        angularDrag_0Kmh = 4,
        angularDrag_100Kmh = 10,
        WheelHeights = new(Wheel: _radius, Bone: _radius, Droop: 0.05f),
        MotorSettings = new()
        {
            Driving = new()
            {
                // torque by speed in km/h; upgrades and boosters stretch this curve
                acceleration = new((0, 750 * _torque), (70, 93.75f * _torque)),
                brake = new((0, 1000 * _torque), (80, 1100 * _torque)),
            },
            TurningOnSpot = new() { brake = new((0, 0), (80, 1000 * _torque)) },
            TurningWhileDriving = new() { brake = new((0, 0), (80, 1000 * _torque)) },
        },
        WheelTemplate = new Node("Wheel", isOn: false) { wheel },
    };

    /// <summary>Adds the steered wheels of a half-track.</summary>
    /// <param name="trackWheel">A wheel inside the tracks, whose settings are reused.</param>
    private void AddFrontAxle(Wheel trackWheel)
    {
        Vehicle.Add(new PlayerFirstWheelController
        {
            RightWheel = AddFrontWheel(_frontWheels[0], trackWheel),
            LeftWheel = AddFrontWheel(_frontWheels[1], trackWheel),
            SteerSpeed = 150,
            MaxSteerDegrees = 25,
            StraighteningRate = 20,
            MotorTorque = 1200 * _torque,
            BrakeTorque = 3000 * _torque,
        });
    }

    private SteeredWheel AddFrontWheel(JointPlan visibleWheel, Wheel trackWheel)
    {
        var wheel = new Wheel
        {
            Mass = trackWheel.Mass,
            Radius = visibleWheel.Pivot.Y,
            SuspensionLength = trackWheel.SuspensionLength,
            Spring = trackWheel.Spring,
            Damper = trackWheel.Damper,
            Centre = trackWheel.Centre,
            // these wheels steer, but don't keep the vehicle's nose from sliding
            SideFriction = new(1, trackWheel.Mass, 2, trackWheel.Mass, 1),
        };
        Vehicle.Add(new Node("FrontWheel", position: visibleWheel.Pivot) { wheel });
        return new(FindPart(visibleWheel), wheel);
    }
}
