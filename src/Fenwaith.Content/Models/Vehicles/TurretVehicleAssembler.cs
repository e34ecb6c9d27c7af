namespace Fenwaith.Content;

/// <summary>The base class that builds tanks and armoured cars. Its measures are in metres at scale 1.</summary>
internal abstract class TurretVehicleAssembler(Tank tank) : VehicleAssembler<TankController>(tank, new())
{
    protected const float SuspensionTravel = 0.3f;

    /// <summary>The box with which the vehicle touches other objects. Shots hit smaller boxes.</summary>
    private static readonly HitBox _clashBox = new(Centre: new(0, 1.3f, 0), Size: new(3.2f, 1.4f, 6.2f));

    /// <summary>The box that triggers spray when it is in water.</summary>
    private static readonly HitBox _waterBox = new(Centre: new(0, 0.4f, 0), Size: new(2, 0.4f, 4));

    /// <param name="inertiaSize">Size of a solid box that is as hard to turn as the vehicle.</param>
    /// <param name="yawInertiaFactor">How many times harder than that it is to turn the vehicle to the left or right.</param>
    protected Body CreateBody(float mass, float centreHeight, Vector3 inertiaSize, float yawInertiaFactor = 1) => new()
    {
        Mass = mass,
        CentreOfMass = new(0, centreHeight * Scale, 0),
        Inertia = Body.GetBoxInertia(inertiaSize * Scale) * new Vector3(1, yawInertiaFactor, 1),
        Drag = 0.02f,
        AngularDrag = 4,
        IsInterpolated = true,
    };

    /// <summary>Adds the colliders, the spray that the vehicle throws up in water, and the smoke of its wreck.</summary>
    /// <param name="hull">One of the boxes that shots hit, like the other two.</param>
    /// <param name="side">One of the vehicle's tracks or rows of wheels, without the part that touches the ground.</param>
    protected void AddBody(HitBox hull, HitBox side, HitBox turret)
    {
        AddWreckEffects(smokePosition: new Vector3(0, 1.5f, -1.6f) * Scale);
        AddTargets(hull, side, turret);
        var clashBox = _clashBox * Scale;
        Vehicle.Add(clashBox.CreateCollider(Controller.NodeNames.HullCollider, HitBox.ClashLayer));
        // mines and lava detect vehicles by this name
        Vehicle.Add(clashBox.CreateCollider("ClashCollider", HitBox.DetectionLayer));
        // takes the hits while the vehicle isn't shown
        Vehicle.Add(clashBox.CreateCollider(Controller.NodeNames.SimpleCollider, HitBox.TargetLayer));
        // water detects vehicles by this name
        Vehicle.Add((_waterBox * Scale).CreateCollider("TankWaterCollider", HitBox.DetectionLayer));
        Controller.Spray.FrontEffect = AddSpray("WaterFront", z: 3.2f, yaw: 0);
        Controller.Spray.BackEffect = AddSpray("WaterBack", z: -3.2f, yaw: 180);
    }

    /// <summary>Adds the boxes that shots hit.</summary>
    private void AddTargets(HitBox hull, HitBox side, HitBox turret)
    {
        var hullNode = (hull * Scale).CreateHull(Controller.NodeNames.Colliders, Shape.EngineBox);
        hullNode.Add((side * Scale).CreateCollider("Part", HitBox.TargetLayer, parent: hullNode));
        hullNode.Add((side.Mirror() * Scale).CreateCollider("Part", HitBox.TargetLayer, parent: hullNode));
        Vehicle.Add(hullNode);
        Controller.Joints.TurretColliders = (turret * Scale).CreateCollider("Turret", HitBox.TargetLayer);
        Vehicle.Add(Controller.Joints.TurretColliders);
    }

    private Node AddSpray(string name, float z, float yaw)
    {
        var spray = new Node(name, position: new Vector3(0, 0.5f, z) * Scale, rotation: new(-40, yaw, 0))
        {
            new Emitter
            {
                Shape = ParticleShape.Dust, EmissionRate = 55, Loops = true, Lifetime = 0.8f,
                StartSpeed = 11 * Scale, SpreadAngle = 50, Gravity = 12,
                StartRadius = 1.7f * Scale, StartSize = 0.7f * Scale,
                StartColor = ((Color)0xF2FAFF).Fade(0.7f), EndColor = ((Color)0xCFE6F2).Fade(0),
            },
        };
        Vehicle.Add(spray);
        return spray;
    }
}
