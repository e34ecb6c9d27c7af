namespace Fenwaith.Content;

/// <summary>Builds tanks and half-tracks for battles.</summary>
internal sealed class TrackedVehicleAssembler : TurretVehicleAssembler
{
    // Metres. Wheels of this radius need no adjustment of the default torques.
    private const float ReferenceRadius = 0.4f;

    private const float TrackThickness = 0.05f, TrackWidth = 0.58f;

    private readonly (JointPlan Right, JointPlan Left)[] _roadWheels, _frontWheels, _links;
    private readonly float _mass, _wheelRadius, _torqueFactor;

    public TrackedVehicleAssembler(Tank tank) : base(tank)
    {
        _roadWheels = Shape.FindPairs(JointKind.Wheel);
        _frontWheels = Shape.FindPairs(JointKind.Front);
        _links = Shape.FindPairs(JointKind.Track);
        _mass = ReferenceMass * Scale * Scale;
        _wheelRadius = _roadWheels[0].Right.Pivot.Y + TrackThickness * Scale;
        // the same acceleration for any mass and wheel, except that light vehicles accelerate a little faster than heavy ones
        _torqueFactor = _mass * _wheelRadius / (ReferenceMass * ReferenceRadius) * float.Lerp(1.15f, 0.9f, Design.TierFraction);
    }

    protected override Body CreateBody() => CreateBody(_mass, centreHeight: 0.6f, inertiaSize: new(3, 1.2f, 6), yawInertiaFactor: 2.5f);

    protected override void AddDriveAndColliders()
    {
        var wheelTemplate = new Node("Wheel", isOn: false) { CreateWheel(_wheelRadius, sideForcePerKilogram: 16) };
        Vehicle.Add(CreateDrive(wheelTemplate));
        Vehicle.Add(wheelTemplate);
        if (Design.IsHalfTrack) AddFrontAxle();
        var (rightTrackCentre, leftTrackCentre) = (_links[0].Right.Pivot, _links[0].Left.Pivot);
        var lastWheelZ = _roadWheels[^1].Right.Pivot.Z;
        AddTrackMarks(rightTrackCentre with { Z = lastWheelZ }, TrackWidth * Scale);
        AddTrackMarks(leftTrackCentre with { Z = lastWheelZ }, TrackWidth * Scale);
        AddBody(
            hull: new(Centre: new(0, 1.15f, 0), Size: new(3.3f, 1, 5.9f)),
            side: new(Centre: new(1.27f, 0.4f, 0), Size: new(TrackWidth, 0.5f, 4.6f)),
            turret: new(Centre: new(0, 2, -0.3f), Size: new(2, 0.75f, 2.5f)));
    }

    /// <param name="sideForcePerKilogram">Newtons per kilogram of the vehicle that keep the wheel from sliding sideways.</param>
    private Wheel CreateWheel(float radius, float sideForcePerKilogram)
    {
        const float gravity = 9.81f, springPerKilogram = 10;
        var wheelCount = 2 * (_roadWheels.Length + _frontWheels.Length);
        var restingCompression = gravity / (springPerKilogram * wheelCount);
        var sideForce = sideForcePerKilogram * _mass;
        return new()
        {
            Mass = 0.32f * _mass,
            Radius = radius,
            SuspensionLength = SuspensionTravel,
            Spring = springPerKilogram * _mass,
            Damper = 1.2f * _mass,
            // places the wheel so that it matches the visible wheel while the vehicle is at rest
            Centre = new(0, SuspensionTravel - restingCompression, 0),
            SideFriction = new(PeakSlip: 1, PeakForce: sideForce, TailSlip: 2, TailForce: sideForce, Stiffness: 1),
        };
    }

    private PlayerTracksController CreateDrive(Node wheelTemplate) => new()
    {
        AngularDragAtRest = 4,
        AngularDragAt100Kmh = 10,
        WheelHeights = new(Wheel: _wheelRadius, Bone: _wheelRadius, Droop: 0.05f),
        MotorSettings = new()
        {
            Driving = new()
            {
                // torque by speed in km/h; upgrades and boosters stretch this curve
                MotorTorque = new((0, 750 * _torqueFactor), (70, 93.75f * _torqueFactor)),
                BrakeTorque = new((0, 1000 * _torqueFactor), (80, 1100 * _torqueFactor)),
            },
            TurningOnSpot = new() { BrakeTorque = new((0, 0), (80, 1000 * _torqueFactor)) },
            TurningWhileDriving = new() { BrakeTorque = new((0, 0), (80, 1000 * _torqueFactor)) },
        },
        WheelTemplate = wheelTemplate,
        RightParts = new()
        {
            RoadWheels = [.. _roadWheels.Select(wheels => FindPart(wheels.Right))],
            Links = [.. _links.Select(links => FindPart(links.Right))],
        },
        LeftParts = new()
        {
            RoadWheels = [.. _roadWheels.Select(wheels => FindPart(wheels.Left))],
            Links = [.. _links.Select(links => FindPart(links.Left))],
        },
    };

    /// <summary>Adds the steered wheels of a half-track.</summary>
    private void AddFrontAxle()
    {
        Vehicle.Add(new PlayerFirstWheelController
        {
            RightWheel = AddFrontWheel(_frontWheels[0].Right),
            LeftWheel = AddFrontWheel(_frontWheels[0].Left),
            SteerSpeed = 150,
            MaxSteerDegrees = 25,
            StraighteningRate = 20,
            MotorTorque = 1200 * _torqueFactor,
            BrakeTorque = 3000 * _torqueFactor,
        });
    }

    private SteeredWheel AddFrontWheel(JointPlan visibleWheel)
    {
        // so little friction that these wheels steer, but don't keep the vehicle's nose from sliding
        var wheel = CreateWheel(radius: visibleWheel.Pivot.Y, sideForcePerKilogram: 0.32f);
        Vehicle.Add(new Node("FrontWheel", position: visibleWheel.Pivot) { wheel });
        return new(FindPart(visibleWheel), wheel);
    }
}
