namespace Fenwaith.Content;

/// <summary>Builds all vehicles of the catalogue for battles: model, colliders, weapons and drive.</summary>
public static partial class VehicleTemplates
{
    /// <summary>Fraction of a hull's length, measured from the back, that has thin armour.</summary>
    private const float RearArmourShare = 0.35f;

    /// <summary>Returns the design of a vehicle in the catalogue.</summary>
    public static VehicleDesign GetDesign(Tank tank) => new(tank.Kind, Armament.Of(tank), tank.IsAceTank);

    private static Tank? FindTank(string path) => Tanks.All.FirstOrDefault(tank => tank.TemplatePath == path);

    [Prepares("UNITS/0")]
    internal static void Prepare(string path)
    {
        if (FindTank(path) is { } model) VehicleShape.Of(GetDesign(model)).Prepare();
    }

    [Resource("UNITS/0")]
    internal static Node? Build(string path)
    {
        if (FindTank(path) is not { } model) return null;
        var design = GetDesign(model);
        var vehicle = new Node(path[(path.LastIndexOf('/') + 1)..], tag: "Tank");
        Action<Node, Tank, VehicleDesign> equip = design.Kind switch
        {
            VehicleKind.Tracked => Tracked,
            VehicleKind.Wheeled => Wheeled,
            VehicleKind.Walking => Walking,
            VehicleKind.Riding => Riding,
            VehicleKind.Rolling => Rolling,
            _ => Flying,
        };
        equip(vehicle, model, design);
        return vehicle;
    }

    /// <summary>Adds the components that all kinds of vehicles have in common.</summary>
    private static void Equip(Node vehicle, VehicleController controller, Tank model, VehicleDesign design, VehicleShape shape)
    {
        var (body, wreck, high) = (Model(shape), Wreck(shape), shape.Bounds.High);
        body.Tag = "MeshToOutline";
        controller.lod0_tank = body;
        controller.lod0_wreck = wreck;
        controller.Extent = shape.Bounds;
        SetAbilities(controller, model.StartSettings, design, shape);
        SetEffects(controller, design, shape);
        controller.engineIdle = Engine(design.Kind, pitch: 0.7f, volume: 0.25f);
        controller.engineBusy = Engine(design.Kind, pitch: 1, volume: 0.5f);
        vehicle.Add(new Node("EngineIdle") { controller.engineIdle });
        vehicle.Add(new Node("EngineBusy") { controller.engineBusy });
        controller.WeaponHubs =
        [
            new() { IsPrimary = true, IsReplaceable = true, jointPoint = body.Find("joint_gunbarrel") },
            WeaponTemplates.Launcher(body, shape),
        ];
        vehicle.Add(new ShootingControl());
        vehicle.Add(new TankNetwork());
        vehicle.Add(Locking("LockingSound", "SOUNDS/Locking", out var locking));
        vehicle.Add(Locking("LockedSound", "SOUNDS/Locked", out var locked));
        vehicle.Add(new RocketLocking { lockingAudio = locking, lockedAudio = locked });
        vehicle.Add(controller);
        vehicle.Add(new TeamLamps { Vehicle = controller, Lamps = body.Get<Model>()!.OwnMaterial });
        var exhaust = shape.Engine.Centre - new Vector3(0, 0, shape.Engine.Size.Z / 2) - body.LocalPosition;
        body.Add(new Node(controller.ExhaustEmitorsSceneNodeName, at: exhaust, turn: new(-50, 180, 0))
        {
            Effects.Exhaust(),
        });
        vehicle.Add(new Node("Model") { body, controller.forceField!, controller.criticalHP_Emmiter! }); // all of these are hidden together
        vehicle.Add(wreck);
        vehicle.Add(controller.Shield!);
        vehicle.Add(controller.BurningEffect!);
        vehicle.Add(controller.BurningResistEffect!);
        vehicle.Add(new Node("CameraTarget", at: new(0, high.Y + 0.5f + 0.7f * design.Scale, 0)));
        controller.TargetLockPoint = new Node("TargetLockPoint", at: new(0, high.Y * 0.55f, 0));
        vehicle.Add(controller.TargetLockPoint);
        controller.templateGunSight = Library.Find<Template>("2DUI/GunSight");
        controller.templateGunSightSniper = Library.Find<Template>("2DUI/GunSightSniper");
        vehicle.Add(new Node("BlobShadow") { new BlobShadow { Radius = high.Z * 0.9f } });
    }

    private static void SetAbilities(VehicleController controller, TankSettings settings, VehicleDesign design, VehicleShape shape)
    {
        var (up, down) = GetGunPitchRange(design.Kind);
        controller.HP = settings.shieldHP;
        controller.maxSpeed = settings.MaxSpeed;
        controller.maxReverseSpeed = settings.MaxReverseSpeed;
        controller.viewRange = settings.rangeRange;
        controller.WeaponRotationSpeedInSecs = settings.engineCannonTurretRotation;
        controller.WeaponElevationAngleUp = -up;
        controller.WeaponElevationAngleDown = down;
        controller.GunClearance = shape.GunClearance;
    }

    /// <summary>Adds shields, fire and smoke, all switched off.</summary>
    private static void SetEffects(VehicleController controller, VehicleDesign design, VehicleShape shape)
    {
        var (low, high) = shape.Bounds;
        var half = new Vector3(high.X, high.Y / 2, -low.Z) * 1.12f; // half the size of the shield; the gun sticks out
        controller.Shield = Effects.Shield(half, Paints.Friend);
        controller.forceField = new Node("ForceField", on: false) { Effects.Bubble(half * 0.95f, 0xFFD9A0) };
        controller.Shield.LocalPosition = controller.forceField.LocalPosition = new(0, high.Y / 2, 0);
        controller.ForceFieldOnscreenTime = 0.15f;

        // On walking and rolling robots, the fire of the engine is only visible on the back.
        var isOnBack = design.Kind is VehicleKind.Walking or VehicleKind.Rolling;
        var engine = new Vector3(0, high.Y * 0.6f, low.Z * (isOnBack ? 1 : 0.6f));
        var flames = MathF.Max(0.9f, high.Y * 0.45f); // the flames rise above the turret, to be visible from the front too
        controller.BurningEffect = new Node("Burning", at: engine, on: false)
        {
            Effects.Burning(flames),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/Fire"), AutoPlay = true, Loops = true, Reach = 100 },
        };
        controller.BurningResistEffect = new Node("PuttingOut", at: engine, on: false)
        {
            Effects.ExtinguisherFoam(0.9f),
            new Speaker { Sound = Library.Find<Sound>("SOUNDS/PuttingOut"), AutoPlay = true, Reach = 100, Volume = 0.7f },
        };
        controller.criticalHP_Emmiter = new Node(
            "Smoke", at: new(0, high.Y * 0.7f, low.Z * 0.5f), turn: new(-90, 0, 0), on: false)
        {
            Effects.EngineSmoke(),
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
    private static void Armour(
        Node vehicle, TankController controller, VehicleDesign design,
        (Vector3 Centre, Vector3 Size) hull, (Vector3 Centre, Vector3 Size) side, (Vector3 Centre, Vector3 Size) turret)
    {
        var scale = design.Scale;
        SetUpWreck(controller, design, new Vector3(0, 1.5f, -1.6f) * scale);

        var armour = Hull(controller, hull.Centre * scale, hull.Size * scale, VehicleShape.Of(design));
        foreach (var mirror in new Vector3[] { new(1, 1, 1), new(-1, 1, 1) })
            armour.Add(CreateCollider("Part", "Vehicle", side.Centre * mirror * scale - armour.LocalPosition, side.Size * scale));
        vehicle.Add(armour);
        controller.turret_colliders = CreateCollider("Turret", "Vehicle", turret.Centre * scale, turret.Size * scale);
        vehicle.Add(controller.turret_colliders);
        var (centre, size) = (new Vector3(0, 1.3f, 0) * scale, new Vector3(3.2f, 1.4f, 6.2f) * scale);
        vehicle.Add(CreateCollider("TankClashCollider", "TankClashCollider", centre, size));
        vehicle.Add(CreateCollider("ClashCollider", "Ignore Raycast", centre, size)); // mines and lava detect vehicles by this name
        vehicle.Add(CreateCollider("TankCulledCollider", "Vehicle", centre, size));
        var (keel, bottom) = (new Vector3(0, 0.4f, 0) * scale, new Vector3(2, 0.4f, 4) * scale);
        vehicle.Add(CreateCollider("TankWaterCollider", "Ignore Raycast", keel, bottom)); // water detects vehicles by this name
        controller.front_TankInTheWater_effect = Spray("WaterFront", forward: 1);
        controller.back_TankInTheWater_effect = Spray("WaterBack", forward: -1);
        vehicle.Add(controller.front_TankInTheWater_effect);
        vehicle.Add(controller.back_TankInTheWater_effect);

        Node Spray(string name, int forward) => new(
            name, at: new Vector3(0, 0.5f, 3.2f * forward) * scale, turn: new(-40, forward > 0 ? 0 : 180, 0))
        {
            new Emitter
            {
                Shape = ParticleForm.Dust, Rate = 55, Loops = true, Lifetime = 0.8f,
                StartSpeed = 11 * scale, Spread = 50, Gravity = 12,
                StartRadius = 1.7f * scale, StartSize = 0.7f * scale,
                StartColor = ((Color)0xF2FAFF).Fade(0.7f), EndColor = ((Color)0xCFE6F2).Fade(0),
            },
        };
    }

    /// <summary>Sets up the effects of a destroyed vehicle: flying plates in its paint, and the smoke of its wreck.</summary>
    private static void SetUpWreck(VehicleController controller, VehicleDesign design, Vector3 smoke)
    {
        var (scale, paints) = (design.Scale, Paints.Of(design));
        controller.templateWreckExploParts =
            new(() => Effects.Splinters(2 * scale, paints.Main, paints.Second, Paints.Gunmetal));
        controller.templateWreckSmokeEffect = new(() => Effects.WreckSmoke(1.1f * scale));
        controller.jointWreckSmokeEffect = new Node("WreckSmoke", at: smoke);
        controller.lod0_wreck!.Add(controller.jointWreckSmokeEffect);
    }

    /// <summary>
    /// Adds the track that a wheel leaves on the ground. It grows piece by piece, and begins slightly in front of the wheel, which hides
    /// the growing end.
    /// </summary>
    private static void AddTrackMarks(Node vehicle, VehicleController controller, Vector3 wheel, float width)
    {
        const float ahead = 0.5f;
        vehicle.Add(new Node("Trail", at: new(wheel.X, 0, wheel.Z + ahead))
        {
            new TrackTrail { Owner = controller, TrackWidth = width },
        });
    }

    private static Speaker Engine(VehicleKind kind, float pitch, float volume)
    {
        var name = kind switch { VehicleKind.Flying => "Rotor", VehicleKind.Walking => "Robot", _ => kind.ToString() };
        return new() { Sound = Library.Find<Sound>("SOUNDS/Engine" + name), Loops = true, Reach = 120, Pitch = pitch, Volume = volume };
    }

    /// <summary>Adds a sound for locking on to a target. Only the driver hears it.</summary>
    private static Node Locking(string name, string sound, out Speaker speaker)
    {
        speaker = new Speaker { Sound = Library.Find<Sound>(sound), Volume = 0.5f };
        return new(name) { speaker };
    }

    private static Node Model(VehicleShape shape)
    {
        var model = shape.Build(Paints.Friend);
        var (turret, gun) = (model.Find("Turret")!, model.Find("Gun")!);
        turret.Name = "joint_turret";
        gun.Name = "joint_gunmantlet";
        return model;
    }

    /// <summary>Builds the burnt-out version of a vehicle's model.</summary>
    private static Node Wreck(VehicleShape shape)
    {
        var wreck = Model(shape);
        List<Model> burnt = [];
        wreck.GetBelow(burnt);
        foreach (var part in burnt) part.OwnMaterial.SetNumber("_Burnt", 1);
        wreck.IsOn = false;
        return wreck;
    }

    /// <summary>
    /// Builds the hit boxes of a hull: the front, the thinly armoured rear, where shots do far more damage, and the engine, which shots can
    /// set on fire.
    /// </summary>
    private static Node Hull(VehicleController controller, Vector3 centre, Vector3 size, VehicleShape shape)
    {
        var back = size with { Z = size.Z * RearArmourShare };
        var front = CreateCollider(
            controller.CollidersName, "Vehicle", centre + new Vector3(0, 0, back.Z / 2), size with { Z = size.Z - back.Z });
        front.Add(CreateCollider("Back_0.4x", "Vehicle", new(0, 0, -size.Z / 2), back));
        front.Add(CreateCollider("EngineCollider", "Vehicle", shape.Engine.Centre - front.LocalPosition, shape.Engine.Size));
        return front;
    }

    internal static Node CreateCollider(string name, string layer, Vector3 centre, Vector3 size) =>
        new(name, at: centre, layer: Layers.GetNumber(layer)) { new Collider { Shape = ColliderShape.Box(size.X, size.Y, size.Z) } };

    /// <summary>Sets the colour of the vehicle's lamps once the vehicle's team is known.</summary>
    private sealed class TeamLamps : Component
    {
        public required VehicleController Vehicle { get; init; }
        public required Material Lamps { get; init; }

        public override void Frame()
        {
            if (!GameManager.IsReady || GameManager.Instance!.GetMyTankController() == null) return; // the player's team isn't known yet
            Lamps.Color = Vehicle.IsEnemy ? Paints.Enemy : Paints.Friend;
            if (Vehicle.Shield?.Get<ShieldController>() is { } shield) Effects.PaintShield(shield, Lamps.Color);
            IsEnabled = false;
        }
    }
}
