namespace Fenwaith.Content;

/// <summary>Models for the hangar, where a vehicle can carry any cannon and the floor reflects both.</summary>
internal static class HangarModels
{
    private const float FlyingHeight = 0.9f; // metres by which flying vehicles hover above their stand

    private const float TapMargin = 0.25f; // in metres. Taps this close to a model count as taps on the model

    // The beginnings of the templates' paths. The names of all vehicles begin with 0, those of all cannons with w0.
    private const string VehiclePrefix = "UNITS/0", CannonPrefix = "WEAPONS/w0";

    /// <summary>The mount for a cannon that is shown without a vehicle.</summary>
    public static readonly GunMount StandMount = new(Length: 2.6f, BarrelRadius: 0.14f);

    /// <summary>Fills the caches that building the model needs, while the game is still loading.</summary>
    [Preparation(VehiclePrefix)]
    internal static void PrepareVehicle(string path)
    {
        if (FindTank(path) is not { } tank) return;
        var shape = VehicleShape.GetShape(VehicleTemplates.GetDesign(tank));
        foreach (var mesh in new[] { shape.LowDetailMesh, shape.Cannon.LowDetailMesh }) Reflections.Create(mesh);
    }

    [Preparation(CannonPrefix)]
    internal static void PrepareWeapon(string path)
    {
        if (FindCannon(path) is { } weapon) CannonModels.GetShape(weapon, StandMount); // stays in a cache
    }

    [Resource(VehiclePrefix)]
    internal static Node? BuildVehicle(string path)
    {
        if (FindTank(path) is not { } tank) return null;
        var shape = VehicleShape.GetShape(VehicleTemplates.GetDesign(tank));
        var body = BuildBareModel(shape, tank, cannon: null);
        var (min, max) = shape.Bounds;
        body.Add(CreateTapArea(min, max));
        var vehicle = new HangarVehicle
        {
            TankId = tank.Id,
            WeaponHub = body.Find("joint_gunbarrel")!, // the node that carries the cannon
            Radius = MathF.Max(max.Length(), min.Length()),
            Height = shape.TopHeight,
        };
        return new(tank.Name) { vehicle, new VehicleReflection { Vehicle = vehicle, Tank = tank, Shape = shape }, body };
    }

    [Resource(CannonPrefix)]
    internal static Node? BuildWeapon(string path)
    {
        if (FindCannon(path) is not { } weapon) return null;
        var node = CannonTemplates.BuildCannon(weapon.TemplatePath)!;
        var reloadSpeaker = new Speaker { Sound = Library.Find<Sound>("Audio/Guns/GunLoaded_short"), Volume = 0.5f };
        var cannon = new HangarCannon { WeaponID = weapon.Id, Weapon = node.Get<Weapon>()!, GunReloading = reloadSpeaker };
        return node.With(reloadSpeaker, cannon).WithChildren(CreateTapArea(new(-0.5f, -0.25f, 0), new(0.5f, 0.25f, StandMount.Length)));
    }

    private static Node CreateTapArea(Vector3 min, Vector3 max) =>
        new HitBox((min + max) / 2, max - min + new Vector3(2 * TapMargin)).CreateCollider("Touched", "VehicleInfo");

    private static Tank? FindTank(string path) => Tanks.All.FirstOrDefault(tank => tank.TemplateIconPath == path);

    private static WeaponParameters? FindCannon(string path) =>
        Weapons.All.FirstOrDefault(weapon => !weapon.IsRocket && weapon.TemplateIconPath == path);

    public static Node BuildBareModel(VehicleShape shape, Tank tank, CannonShape? cannon)
    {
        var body = shape.BuildModel(VehiclePaints.FriendColor, cannon);
        if (tank.Kind == VehicleKind.Flying) body.LocalPosition += new Vector3(0, FlyingHeight, 0);
        return body;
    }
}
