namespace Fenwaith.Content;

/// <summary>The base class that builds a vehicle of the catalogue for battles: model, colliders, weapons and drive.</summary>
internal abstract class VehicleAssembler(Tank tank, VehicleController controller)
{
    /// <summary>Mass in kilograms of a vehicle of scale 1.</summary>
    protected const float ReferenceMass = 2500;

    protected Tank Tank { get; } = tank;
    protected VehicleController Controller { get; } = controller;
    protected VehicleDesign Design { get; } = VehicleTemplates.GetDesign(tank);
    protected VehicleShape Shape { get; } = VehicleShape.GetShape(VehicleTemplates.GetDesign(tank));
    protected float Scale => Design.Scale;

    /// <summary>The finished vehicle.</summary>
    protected Node Vehicle { get; } = new(tank.TemplatePath[(tank.TemplatePath.LastIndexOf('/') + 1)..], tag: "Tank");

    /// <summary>The vehicle's model. It exists once the common parts have been added.</summary>
    protected Node Model => Controller.IntactModel!;

    protected Node FindPart(JointPlan joint) => Model.Find(joint.Name)!;

    public Node BuildVehicle()
    {
        AddParts();
        return Vehicle;
    }

    protected abstract void AddParts();

    /// <summary>Adds the components that all kinds of vehicles have in common.</summary>
    protected void AddCommonParts()
    {
        var (model, wreck) = (CreateModel(), CreateWreck());
        model.Tag = "MeshToOutline";
        Controller.IntactModel = model;
        Controller.Wreck.Model = wreck;
        Controller.LocalBounds = Shape.Bounds;
        SetAbilities();
        new VehicleEffectsAssembler(Design, Shape).AddTo(Controller);
        Vehicle.Add(new Node("EngineIdle") { Controller.EngineSound.IdleLoop! });
        Vehicle.Add(new Node("EngineBusy") { Controller.EngineSound.BusyLoop! });
        AddWeapons();
        Vehicle.Add(Controller);
        Vehicle.Add(new TeamLamps { Vehicle = Controller, Lamps = model.Get<Model>()!.OwnMaterial });
        AddExhaust();
        // hiding the model also hides its force field and its smoke
        Vehicle.Add(new Node("Model") { model, Controller.Health.ForceField.Effect!, Controller.Health.Smoke! });
        Vehicle.Add(wreck);
        Vehicle.Add(Controller.EnergyShield.Bubble!);
        Vehicle.Add(Controller.EngineFire.Flames!);
        Vehicle.Add(Controller.EngineFire.ExtinguishEffect!);
        AddAimingPoints();
        Vehicle.Add(new Node("BlobShadow") { new BlobShadow { Radius = Shape.Bounds.Max.Z * 0.9f } });
    }

    private void SetAbilities()
    {
        var (settings, (maxElevation, maxDepression)) = (Tank.StartSettings, GetGunPitchRange(Design.Kind));
        Controller.HP = settings.HitPoints;
        Controller.Stats.MaxSpeed = settings.MaxSpeed;
        Controller.Stats.MaxReverseSpeed = settings.MaxReverseSpeed;
        Controller.Stats.ViewRange = settings.UnboostedViewRange;
        Controller.Stats.TurretTurnSeconds = settings.TurretTurnSeconds;
        Controller.TurretAim.HighestPitch = -maxElevation;
        Controller.TurretAim.LowestPitch = maxDepression;
        Controller.TurretAim.HullClearance = Shape.GunClearance;
    }

    /// <summary>
    /// Returns how far guns can be raised and lowered, in degrees, unless the hull is in the way. Low guns can aim up at flying vehicles
    /// nearby, high ones down at vehicles on the ground.
    /// </summary>
    private static (float Up, float Down) GetGunPitchRange(VehicleKind kind) => kind switch
    {
        VehicleKind.Tracked or VehicleKind.Wheeled => (30, 15),
        VehicleKind.Flying => (15, 60), // the gun of a flying vehicle hangs below the hull
        _ => (25, 40),
    };

    private void AddWeapons()
    {
        Controller.Weapons.Hubs =
        [
            new() { IsPrimary = true, IsReplaceable = true, jointPoint = Model.Find("joint_gunbarrel") },
            WeaponTemplates.BuildLauncher(Model, Shape),
        ];
        Vehicle.Add(new ShootingControl());
        Vehicle.Add(new TankNetwork());
        // only the driver hears the sounds for locking on to a target
        var lockingSpeaker = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Locking"), Volume = 0.5f };
        var lockedSpeaker = new Speaker { Sound = Library.Find<Sound>("SOUNDS/Locked"), Volume = 0.5f };
        Vehicle.Add(new Node("LockingSound") { lockingSpeaker });
        Vehicle.Add(new Node("LockedSound") { lockedSpeaker });
        Vehicle.Add(new RocketLocking { LockingSound = lockingSpeaker, LockedSound = lockedSpeaker });
    }

    private void AddExhaust()
    {
        var (engineCentre, engineSize) = Shape.EngineBox;
        var position = engineCentre - new Vector3(0, 0, engineSize.Z / 2) - Model.LocalPosition;
        Model.Add(new Node(VehicleNodeNames.ExhaustEmitters, position: position, rotation: new(-50, 180, 0))
        {
            VehicleEffects.CreateExhaust(),
        });
    }

    /// <summary>Adds the points that the player's camera and the enemies' aim assist look at, and sets the player's reticles.</summary>
    private void AddAimingPoints()
    {
        var height = Shape.Bounds.Max.Y;
        Vehicle.Add(new Node("CameraTarget", position: new(0, height + 0.5f + 0.7f * Scale, 0)));
        Controller.TargetLockPoint = new Node("TargetLockPoint", position: new(0, height * 0.55f, 0));
        Vehicle.Add(Controller.TargetLockPoint);
        Controller.PlayerAim.Crosshair = Library.Find<Template>("2DUI/GunSight");
        Controller.PlayerAim.SniperCrosshair = Library.Find<Template>("2DUI/GunSightSniper");
    }

    /// <summary>
    /// Adds the track that a wheel leaves on the ground. It grows piece by piece, and begins slightly in front of the wheel, which hides
    /// the growing end.
    /// </summary>
    protected void AddTrackMarks(Vector3 wheelPosition, float width)
    {
        const float forwardOffset = 0.5f;
        Vehicle.Add(new Node("Trail", position: new(wheelPosition.X, 0, wheelPosition.Z + forwardOffset))
        {
            new TrackTrail { Owner = Controller, TrackWidth = width },
        });
    }

    private Node CreateModel()
    {
        var model = Shape.BuildModel(VehiclePaints.FriendColor);
        var (turret, gun) = (model.Find("Turret")!, model.Find("Gun")!);
        turret.Name = "joint_turret";
        gun.Name = "joint_gunmantlet";
        return model;
    }

    /// <summary>Creates the burnt-out version of the vehicle's model.</summary>
    private Node CreateWreck()
    {
        var wreck = CreateModel();
        List<Model> models = [];
        wreck.GetBelow(models);
        foreach (var model in models) model.OwnMaterial.SetNumber("_Burnt", 1);
        wreck.IsOn = false;
        return wreck;
    }
}
