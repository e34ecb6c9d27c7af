namespace Fenwaith.Content;

/// <summary>
/// Builds a vehicle of the catalogue for battles: model, colliders, weapons and drive. Derived classes add the drive
/// and the colliders. The order in which nodes are added is the order in which their components start.
/// </summary>
internal abstract class VehicleAssembler<TController> where TController : VehicleController
{
    /// <summary>Mass in kilograms of a vehicle of scale 1.</summary>
    protected const float ReferenceMass = 2500;

    private readonly Node _wreck;

    protected VehicleAssembler(Tank tank, TController controller)
    {
        Tank = tank;
        Controller = controller;
        Design = VehicleTemplates.GetDesign(tank);
        Shape = VehicleShape.GetShape(Design);
        Vehicle = new(tank.TemplateName, tag: "Tank");
        Model = BattleModels.Build(Shape);
        Model.Tag = "MeshToOutline";
        _wreck = BattleModels.BuildWreck(Shape);
    }

    /// <summary>The row of the catalogue, with the vehicle's abilities.</summary>
    protected Tank Tank { get; }

    /// <summary>The component that controls the vehicle in a battle, and connects its parts.</summary>
    protected TController Controller { get; }

    /// <summary>What the look of the vehicle depends on: its kind, nation and tier.</summary>
    protected VehicleDesign Design { get; }

    protected VehicleShape Shape { get; }
    protected float Scale => Design.Scale;

    /// <summary>The node that will contain all parts.</summary>
    protected Node Vehicle { get; }

    /// <summary>The visible part of the vehicle, until it is destroyed.</summary>
    protected Node Model { get; }

    /// <summary>Height of the point that the enemies' aim assist looks at.</summary>
    protected virtual float AimAssistHeight => Shape.Bounds.Max.Y * 0.55f;

    public Node BuildVehicle()
    {
        Vehicle.Add(CreateBody());
        AddCommonParts();
        AddDriveAndColliders();
        return Vehicle;
    }

    protected abstract Body CreateBody();
    protected abstract void AddDriveAndColliders();

    private void AddCommonParts()
    {
        var effects = new VehicleEffectNodes(Design, Shape);
        effects.ConnectTo(Controller);
        Controller.IntactModel = Model;
        Controller.Wreck.Model = _wreck;
        Controller.LocalBounds = Shape.Bounds;
        VehicleAbilities.Apply(Tank, Controller);
        Controller.Aiming.Turret.HullClearance = Shape.HullClearance;
        Vehicle.Add(new Node("EngineIdle") { effects.IdleLoop });
        Vehicle.Add(new Node("EngineBusy") { effects.BusyLoop });
        VehicleWeaponry.Add(Vehicle, Controller, Model, Shape);
        Vehicle.Add(Controller);
        Vehicle.Add(new TeamColors { Vehicle = Controller, Lamps = Model.Get<Model>()!.OwnMaterial });
        AddExhaust();
        Vehicle.Add(new Node("Model") { Model, effects.ForceField, effects.Smoke }); // hidden together
        Vehicle.Add(_wreck);
        Vehicle.Add(effects.Shield);
        Vehicle.Add(effects.Flames);
        Vehicle.Add(effects.ExtinguisherFoam);
        AddAimingPoints();
        Vehicle.Add(new Node("BlobShadow") { new BlobShadow { Radius = Shape.Bounds.Max.Z * 0.9f } });
    }

    private void AddExhaust()
    {
        var engine = Shape.EngineBox;
        var position = engine.Centre - new Vector3(0, 0, engine.Size.Z / 2) - Model.LocalPosition;
        Model.Add(new Node(VehicleNodeNames.ExhaustEmitters, position: position, rotation: new(-50, 180, 0))
        {
            VehicleEffects.CreateExhaust(),
        });
    }

    /// <summary>Adds the points that the player's camera and the enemies' aim assist look at.</summary>
    private void AddAimingPoints()
    {
        var height = Shape.Bounds.Max.Y;
        Vehicle.Add(new Node(VehicleNodeNames.CameraTarget, position: new(0, height + 0.5f + 0.7f * Scale, 0)));
        Controller.TargetLockPoint = new Node("TargetLockPoint", position: new(0, AimAssistHeight, 0));
        Vehicle.Add(Controller.TargetLockPoint);
    }

    /// <summary>Returns the node of a moving part of the model.</summary>
    protected Node FindPart(JointPlan joint) => Model.Find(joint.Name)!;

    /// <summary>Prepares the splinters that fly when the vehicle is destroyed, and its wreck's smoke.</summary>
    protected void AddWreckEffects(Vector3 smokePosition)
    {
        var paints = VehiclePaints.GetPaints(Design);
        Controller.Wreck.Debris = new(() => Explosions.CreateSplinters(2 * Scale, paints.Main, paints.Secondary, VehiclePaints.Gunmetal));
        Controller.Wreck.Smoke = new(() => FireEffects.CreateWreckSmoke(1.1f * Scale));
        Controller.Wreck.SmokeJoint = new Node("WreckSmoke", position: smokePosition);
        _wreck.Add(Controller.Wreck.SmokeJoint);
    }

    /// <summary>Adds the track that a wheel leaves on the ground. The wheel hides its growing end.</summary>
    protected void AddTrackMarks(Vector3 wheelPosition, float width)
    {
        const float forwardOffset = 0.5f;
        Vehicle.Add(new Node("Trail", position: new(wheelPosition.X, 0, wheelPosition.Z + forwardOffset))
        {
            new TrackTrail { Owner = Controller, TrackWidth = width },
        });
    }

    /// <summary>Adds dust that is thrown backwards. The drive switches it on and off.</summary>
    protected Emitter AddDust(Vector3 position)
    {
        var dust = VehicleEffects.CreateDustTrail();
        dust.IsEmitting = false;
        var nodeHiddenWithModel = Model.Parent!;
        nodeHiddenWithModel.Add(new Node("Dust", position: position, rotation: new(-20, 180, 0)) { dust });
        return dust;
    }
}
