namespace Fenwaith.Content;

/// <summary>Builds all vehicles of the catalogue for battles: model, colliders, weapons and drive.</summary>
public static partial class VehicleTemplates
{
    /// <summary>Fraction of a hull's length, measured from the back, that has thin armour.</summary>
    private const float RearArmourFraction = 0.35f;

    /// <summary>Returns the design of a vehicle in the catalogue.</summary>
    public static VehicleDesign GetDesign(Tank tank) => new(tank.Kind, Armament.GetArmament(tank), tank.IsAceTank);

    private static Tank? FindTank(string path) => Tanks.All.FirstOrDefault(tank => tank.TemplatePath == path);

    [Preparation("UNITS/0")]
    internal static void PrepareVehicle(string path)
    {
        if (FindTank(path) is { } tank) VehicleShape.GetShape(GetDesign(tank)).PrepareData();
    }

    [Resource("UNITS/0")]
    internal static Node? BuildVehicle(string path)
    {
        if (FindTank(path) is not { } tank) return null;
        var design = GetDesign(tank);
        var vehicle = new Node(path[(path.LastIndexOf('/') + 1)..], tag: "Tank");
        Action<Node, Tank, VehicleDesign> addParts = design.Kind switch
        {
            VehicleKind.Tracked => BuildTrackedVehicle,
            VehicleKind.Wheeled => BuildWheeledVehicle,
            VehicleKind.Walking => BuildWalkingRobot,
            VehicleKind.Riding => BuildRidingRobot,
            VehicleKind.Rolling => BuildRollingRobot,
            _ => BuildFlyingVehicle,
        };
        addParts(vehicle, tank, design);
        return vehicle;
    }

    /// <summary>Adds the components that all kinds of vehicles have in common.</summary>
    private static void AddCommonParts(Node vehicle, VehicleController controller, Tank tank, VehicleDesign design, VehicleShape shape)
    {
        var (body, wreck, maxBounds) = (BuildModel(shape), BuildWreck(shape), shape.Bounds.Max);
        body.Tag = "MeshToOutline";
        controller.IntactModel = body;
        controller.Wreck.Model = wreck;
        controller.LocalBounds = shape.Bounds;
        SetAbilities(controller, tank.StartSettings, design, shape);
        SetEffects(controller, design, shape);
        controller.EngineSound.IdleLoop = CreateEngineSpeaker(design.Kind, pitch: 0.7f, volume: 0.25f);
        controller.EngineSound.BusyLoop = CreateEngineSpeaker(design.Kind, pitch: 1, volume: 0.5f);
        vehicle.Add(new Node("EngineIdle") { controller.EngineSound.IdleLoop });
        vehicle.Add(new Node("EngineBusy") { controller.EngineSound.BusyLoop });
        controller.Weapons.Hubs =
        [
            new() { IsPrimary = true, IsReplaceable = true, jointPoint = body.Find("joint_gunbarrel") },
            WeaponTemplates.BuildLauncher(body, shape),
        ];
        vehicle.Add(new ShootingControl());
        vehicle.Add(new TankNetwork());
        vehicle.Add(CreateLockingSpeaker("LockingSound", "SOUNDS/Locking", out var lockingSpeaker));
        vehicle.Add(CreateLockingSpeaker("LockedSound", "SOUNDS/Locked", out var lockedSpeaker));
        vehicle.Add(new RocketLocking { lockingAudio = lockingSpeaker, lockedAudio = lockedSpeaker });
        vehicle.Add(controller);
        vehicle.Add(new TeamLamps { Vehicle = controller, Lamps = body.Get<Model>()!.OwnMaterial });
        var exhaustPosition = shape.EngineBox.Centre - new Vector3(0, 0, shape.EngineBox.Size.Z / 2) - body.LocalPosition;
        body.Add(new Node(controller.ExhaustEmitorsSceneNodeName, position: exhaustPosition, rotation: new(-50, 180, 0))
        {
            VehicleEffects.CreateExhaust(),
        });
        // hiding the model also hides its force field and its smoke
        vehicle.Add(new Node("Model") { body, controller.Health.ForceField.Effect!, controller.Health.Smoke! });
        vehicle.Add(wreck);
        vehicle.Add(controller.EnergyShield.Bubble!);
        vehicle.Add(controller.EngineFire.Flames!);
        vehicle.Add(controller.EngineFire.ExtinguishEffect!);
        vehicle.Add(new Node("CameraTarget", position: new(0, maxBounds.Y + 0.5f + 0.7f * design.Scale, 0)));
        controller.TargetLockPoint = new Node("TargetLockPoint", position: new(0, maxBounds.Y * 0.55f, 0));
        vehicle.Add(controller.TargetLockPoint);
        controller.PlayerAim.Crosshair = Library.Find<Template>("2DUI/GunSight");
        controller.PlayerAim.SniperCrosshair = Library.Find<Template>("2DUI/GunSightSniper");
        vehicle.Add(new Node("BlobShadow") { new BlobShadow { Radius = maxBounds.Z * 0.9f } });
    }

    private static void SetAbilities(VehicleController controller, TankSettings settings, VehicleDesign design, VehicleShape shape)
    {
        var (maxElevation, maxDepression) = GetGunPitchRange(design.Kind);
        controller.HP = settings.shieldHP;
        controller.Stats.MaxSpeed = settings.MaxSpeed;
        controller.Stats.MaxReverseSpeed = settings.MaxReverseSpeed;
        controller.Stats.ViewRange = settings.rangeRange;
        controller.Stats.TurretTurnSeconds = settings.engineCannonTurretRotation;
        controller.TurretAim.HighestPitch = -maxElevation;
        controller.TurretAim.LowestPitch = maxDepression;
        controller.TurretAim.HullClearance = shape.GunClearance;
    }

    /// <summary>Adds shields, fire and smoke, all switched off.</summary>
    private static void SetEffects(VehicleController controller, VehicleDesign design, VehicleShape shape)
    {
        var (min, max) = shape.Bounds;
        // the shield doesn't cover the gun, which sticks out
        var shieldHalfSize = new Vector3(max.X, max.Y / 2, -min.Z) * 1.12f;
        controller.EnergyShield.Bubble = ShieldVisuals.CreateShield(shieldHalfSize, VehiclePaints.FriendColor);
        controller.Health.ForceField.Effect = new Node("ForceField", isOn: false)
        {
            ShieldVisuals.CreateBubble(shieldHalfSize * 0.95f, 0xFFD9A0),
        };
        controller.EnergyShield.Bubble.LocalPosition = controller.Health.ForceField.Effect.LocalPosition = new(0, max.Y / 2, 0);
        controller.Health.ForceField.FlashSeconds = 0.15f;

        // On walking and rolling robots, flames are only visible if they are on the back.
        var isFireOnBack = design.Kind is VehicleKind.Walking or VehicleKind.Rolling;
        var firePosition = new Vector3(0, max.Y * 0.6f, min.Z * (isFireOnBack ? 1 : 0.6f));
        var flameSize = MathF.Max(0.9f, max.Y * 0.45f); // the flames rise above the turret, to be visible from the front too
        controller.EngineFire.Flames = new Node("Burning", position: firePosition, isOn: false)
        {
            VehicleEffects.CreateFire(flameSize),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/Fire"), AutoPlay = true, Loops = true, Reach = 100 },
        };
        controller.EngineFire.ExtinguishEffect = new Node("PuttingOut", position: firePosition, isOn: false)
        {
            VehicleEffects.CreateExtinguisherFoam(0.9f),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/PuttingOut"), AutoPlay = true, Reach = 100, Volume = 0.7f },
        };
        controller.Health.Smoke = new Node(
            "Smoke", position: new(0, max.Y * 0.7f, min.Z * 0.5f), rotation: new(-90, 0, 0), isOn: false)
        {
            VehicleEffects.CreateEngineSmoke(),
        };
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

    /// <summary>Adds the colliders of a vehicle with a turret, and sets up its wreck. Sizes are in metres at scale 1.</summary>
    /// <param name="side">One of the vehicle's tracks or rows of wheels, without the part that touches the ground.</param>
    private static void AddColliders(
        Node vehicle, TankController controller, VehicleDesign design,
        (Vector3 Centre, Vector3 Size) hull, (Vector3 Centre, Vector3 Size) side, (Vector3 Centre, Vector3 Size) turret)
    {
        var scale = design.Scale;
        SetUpWreck(controller, design, new Vector3(0, 1.5f, -1.6f) * scale);

        var hullNode = BuildHull(controller, hull.Centre * scale, hull.Size * scale, VehicleShape.GetShape(design));
        foreach (var mirrorScale in new Vector3[] { new(1, 1, 1), new(-1, 1, 1) })
            hullNode.Add(CreateCollider("Part", "Vehicle", side.Centre * mirrorScale * scale - hullNode.LocalPosition, side.Size * scale));
        vehicle.Add(hullNode);
        controller.Joints.TurretColliders = CreateCollider("Turret", "Vehicle", turret.Centre * scale, turret.Size * scale);
        vehicle.Add(controller.Joints.TurretColliders);
        var (centre, size) = (new Vector3(0, 1.3f, 0) * scale, new Vector3(3.2f, 1.4f, 6.2f) * scale);
        vehicle.Add(CreateCollider("TankClashCollider", "TankClashCollider", centre, size));
        vehicle.Add(CreateCollider("ClashCollider", "Ignore Raycast", centre, size)); // mines and lava detect vehicles by this name
        vehicle.Add(CreateCollider("TankCulledCollider", "Vehicle", centre, size));
        var (bottomCentre, bottomSize) = (new Vector3(0, 0.4f, 0) * scale, new Vector3(2, 0.4f, 4) * scale);
        vehicle.Add(CreateCollider("TankWaterCollider", "Ignore Raycast", bottomCentre, bottomSize)); // water detects vehicles by this name
        controller.Spray.FrontEffect = CreateSpray("WaterFront", forwardSign: 1);
        controller.Spray.BackEffect = CreateSpray("WaterBack", forwardSign: -1);
        vehicle.Add(controller.Spray.FrontEffect);
        vehicle.Add(controller.Spray.BackEffect);

        Node CreateSpray(string name, int forwardSign) => new(
            name, position: new Vector3(0, 0.5f, 3.2f * forwardSign) * scale, rotation: new(-40, forwardSign > 0 ? 0 : 180, 0))
        {
            new Emitter
            {
                Shape = ParticleShape.Dust, EmissionRate = 55, Loops = true, Lifetime = 0.8f,
                StartSpeed = 11 * scale, SpreadAngle = 50, Gravity = 12,
                StartRadius = 1.7f * scale, StartSize = 0.7f * scale,
                StartColor = ((Color)0xF2FAFF).Fade(0.7f), EndColor = ((Color)0xCFE6F2).Fade(0),
            },
        };
    }

    /// <summary>Sets up the effects of a destroyed vehicle: flying plates in its paint, and the smoke of its wreck.</summary>
    private static void SetUpWreck(VehicleController controller, VehicleDesign design, Vector3 smokePosition)
    {
        var (scale, paints) = (design.Scale, VehiclePaints.GetPaints(design));
        controller.Wreck.Debris =
            new(() => Effects.CreateSplinters(2 * scale, paints.Main, paints.Secondary, VehiclePaints.Gunmetal));
        controller.Wreck.Smoke = new(() => VehicleEffects.CreateWreckSmoke(1.1f * scale));
        controller.Wreck.SmokeJoint = new Node("WreckSmoke", position: smokePosition);
        controller.Wreck.Model!.Add(controller.Wreck.SmokeJoint);
    }

    /// <summary>
    /// Adds the track that a wheel leaves on the ground. It grows piece by piece, and begins slightly in front of the wheel, which hides
    /// the growing end.
    /// </summary>
    private static void AddTrackMarks(Node vehicle, VehicleController controller, Vector3 wheelPosition, float width)
    {
        const float forwardOffset = 0.5f;
        vehicle.Add(new Node("Trail", position: new(wheelPosition.X, 0, wheelPosition.Z + forwardOffset))
        {
            new TrackTrail { Owner = controller, TrackWidth = width },
        });
    }

    private static Speaker CreateEngineSpeaker(VehicleKind kind, float pitch, float volume)
    {
        var name = kind switch { VehicleKind.Flying => "Rotor", VehicleKind.Walking => "Robot", _ => kind.ToString() };
        return new() { Sound = Library.Find<Sound>("SOUNDS/Engine" + name), Loops = true, Reach = 120, Pitch = pitch, Volume = volume };
    }

    /// <summary>Adds a sound for locking on to a target. Only the driver hears it.</summary>
    private static Node CreateLockingSpeaker(string name, string soundPath, out Speaker speaker)
    {
        speaker = new Speaker { Sound = Library.Find<Sound>(soundPath), Volume = 0.5f };
        return new(name) { speaker };
    }

    private static Node BuildModel(VehicleShape shape)
    {
        var model = shape.BuildModel(VehiclePaints.FriendColor);
        var (turret, gun) = (model.Find("Turret")!, model.Find("Gun")!);
        turret.Name = "joint_turret";
        gun.Name = "joint_gunmantlet";
        return model;
    }

    /// <summary>Builds the burnt-out version of a vehicle's model.</summary>
    private static Node BuildWreck(VehicleShape shape)
    {
        var wreck = BuildModel(shape);
        List<Model> models = [];
        wreck.GetBelow(models);
        foreach (var model in models) model.OwnMaterial.SetNumber("_Burnt", 1);
        wreck.IsOn = false;
        return wreck;
    }

    /// <summary>
    /// Builds the hit boxes of a hull: the front, the thinly armoured rear, where shots do far more damage, and the engine, which shots can
    /// set on fire.
    /// </summary>
    private static Node BuildHull(VehicleController controller, Vector3 centre, Vector3 size, VehicleShape shape)
    {
        var rearSize = size with { Z = size.Z * RearArmourFraction };
        var frontNode = CreateCollider(
            controller.CollidersName, "Vehicle", centre + new Vector3(0, 0, rearSize.Z / 2), size with { Z = size.Z - rearSize.Z });
        frontNode.Add(CreateCollider("Back_0.4x", "Vehicle", new(0, 0, -size.Z / 2), rearSize));
        frontNode.Add(CreateCollider("EngineCollider", "Vehicle", shape.EngineBox.Centre - frontNode.LocalPosition, shape.EngineBox.Size));
        return frontNode;
    }

    internal static Node CreateCollider(string name, string layer, Vector3 centre, Vector3 size) =>
        new(name, position: centre, layer: Layers.GetNumber(layer)) { new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z) } };

    /// <summary>Sets the colour of the vehicle's lamps once the vehicle's team is known.</summary>
    private sealed class TeamLamps : Component
    {
        public required VehicleController Vehicle { get; init; }
        public required Material Lamps { get; init; }

        public override void OnFrame()
        {
            if (!GameManager.IsReady || GameManager.Instance!.Vehicles.Own == null) return; // the player's team isn't known yet
            Lamps.Color = Vehicle.IsEnemy ? VehiclePaints.EnemyColor : VehiclePaints.FriendColor;
            if (Vehicle.EnergyShield.Bubble?.Get<ShieldController>() is { } shield) ShieldVisuals.SetShieldColor(shield, Lamps.Color);
            IsEnabled = false;
        }
    }
}
