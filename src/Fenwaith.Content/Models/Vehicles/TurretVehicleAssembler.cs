namespace Fenwaith.Content;

/// <summary>The base class that builds tanks and armoured cars, which have a turret and drive through water.</summary>
internal abstract class TurretVehicleAssembler(Tank tank, TankController controller) : VehicleAssembler(tank, controller)
{
    // measures in metres at scale 1
    private static readonly HitBox _clashBox = new(new(0, 1.3f, 0), new(3.2f, 1.4f, 6.2f));
    private static readonly HitBox _bottomBox = new(new(0, 0.4f, 0), new(2, 0.4f, 4));
    private static readonly Vector3 _wreckSmokePosition = new(0, 1.5f, -1.6f);

    protected const float SuspensionTravel = 0.3f;

    private readonly TankController _tankController = controller;

    /// <param name="mass">Mass in kilograms.</param>
    /// <param name="inertiaSize">Size in metres, at scale 1, of a box that is as hard to turn as the vehicle.</param>
    protected static Body CreateBody(float mass, float scale, float centreHeight, Vector3 inertiaSize, float yawInertiaFactor = 1) => new()
    {
        Mass = mass,
        CentreOfMass = new(0, centreHeight * scale, 0),
        Inertia = Body.GetBoxInertia(inertiaSize * scale) * new Vector3(1, yawInertiaFactor, 1),
        Drag = 0.02f,
        AngularDrag = 4,
        IsInterpolated = true,
    };

    /// <summary>Adds the colliders and the spray, and sets up the wreck. Sizes are in metres at scale 1.</summary>
    /// <param name="side">One of the vehicle's tracks or rows of wheels, without the part that touches the ground.</param>
    protected void AddColliders(HitBox hull, HitBox side, HitBox turret)
    {
        VehicleEffectsAssembler.AddWreckEffects(Controller, Design, _wreckSmokePosition * Scale);
        var hullNode = (hull * Scale).CreateHull(Controller.NodeNames.Colliders, new(Shape.EngineBox.Centre, Shape.EngineBox.Size));
        hullNode.Add((side * Scale).CreateCollider("Part", "Vehicle", hullNode));
        hullNode.Add((side.Mirror() * Scale).CreateCollider("Part", "Vehicle", hullNode));
        Vehicle.Add(hullNode);
        _tankController.Joints.TurretColliders = (turret * Scale).CreateCollider("Turret", "Vehicle");
        Vehicle.Add(_tankController.Joints.TurretColliders);
        var (clashBox, bottomBox) = (_clashBox * Scale, _bottomBox * Scale);
        Vehicle.Add(clashBox.CreateCollider("TankClashCollider", "TankClashCollider"));
        Vehicle.Add(clashBox.CreateCollider("ClashCollider", "Ignore Raycast")); // mines and lava detect vehicles by this name
        Vehicle.Add(clashBox.CreateCollider("TankCulledCollider", "Vehicle"));
        Vehicle.Add(bottomBox.CreateCollider("TankWaterCollider", "Ignore Raycast")); // water detects vehicles by this name
        _tankController.Spray.FrontEffect = CreateSpray("WaterFront", forwardSign: 1);
        _tankController.Spray.BackEffect = CreateSpray("WaterBack", forwardSign: -1);
        Vehicle.Add(_tankController.Spray.FrontEffect);
        Vehicle.Add(_tankController.Spray.BackEffect);
    }

    private Node CreateSpray(string name, int forwardSign) => new(
        name, position: new Vector3(0, 0.5f, 3.2f * forwardSign) * Scale, rotation: new(-40, forwardSign > 0 ? 0 : 180, 0))
    {
        new Emitter
        {
            Shape = ParticleShape.Dust, EmissionRate = 55, Loops = true, Lifetime = 0.8f,
            StartSpeed = 11 * Scale, SpreadAngle = 50, Gravity = 12,
            StartRadius = 1.7f * Scale, StartSize = 0.7f * Scale,
            StartColor = ((Color)0xF2FAFF).Fade(0.7f), EndColor = ((Color)0xCFE6F2).Fade(0),
        },
    };
}
