namespace Fenwaith.Content;

/// <summary>
/// Builds the parts of vehicles that players can upgrade, as shown on a turntable. Their paths are "UPGRADES/KIND/VEHICLE/STAGE".
/// </summary>
public static class UpgradeTemplates
{
    private static readonly LazyCache<(TankUpgradeEnum, VehicleDesign, int), Mesh> _meshes = new();

    [Prepares("UPGRADES/")]
    internal static void Prepare(string path) => FindMesh(path);

    [Resource("UPGRADES/")]
    internal static Node? Build(string path)
    {
        if (Read(path) is not var (kind, tank, stage) || FindMesh(path) is not { } mesh) return null;
        var look =
            new Model { Mesh = mesh, CastsShadow = true, Materials = { new Material(MaterialKind.Solid, Paints.Friend) } };
        var part = new Node("Upgrade") { look };
        return CreateValueComparison(kind, tank, stage) is { } ranges ? part.With(ranges) : part;
    }

    /// <summary>Creates a component with the vehicle's values before and after an upgrade stage.</summary>
    private static Component? CreateValueComparison(TankUpgradeEnum kind, Tank tank, int stage)
    {
        return kind switch
        {
            TankUpgradeEnum.Shield => new ArmorUpgrade
            {
                MinDurability = Before(static can => can.shieldHP),
                MaxDurability = After(static can => can.shieldHP),
                MinHitAbsorption = Before(static can => can.shieldHitAbsorption),
                MaxHitAbsorption = After(static can => can.shieldHitAbsorption),
                MinRicochet = Before(static can => can.shieldRicochet),
                MaxRicochet = After(static can => can.shieldRicochet),
            },
            TankUpgradeEnum.Engine => new EngineUpgrade
            {
                MinSpeed = Before(static can => can.engineSpeed),
                MaxSpeed = After(static can => can.engineSpeed),
                MinFlammability = Before(static can => can.engineFlammability),
                MaxFlammability = After(static can => can.engineFlammability),
                MinCannonTurretRotation = Before(static can => can.engineCannonTurretRotation),
                MaxCannonTurretRotation = After(static can => can.engineCannonTurretRotation),
            },
            TankUpgradeEnum.Range => new RangeUpgrade
            {
                MinRange = Before(static can => can.rangeRange),
                MaxRange = After(static can => can.rangeRange),
                MinZoom = Before(static can => can.rangeZoom),
                MaxZoom = After(static can => can.rangeZoom),
            },
            _ => null,
        };

        int Before(Func<TankSettings, int> value) => At(stage - 1, value);
        int After(Func<TankSettings, int> value) => At(stage, value);
        int At(int done, Func<TankSettings, int> value) =>
            MathUtils.Lerp(value(tank.StartSettings), value(tank.MaxSettings), (float)done / UpgradableItem.Stages);
    }

    private static Mesh? FindMesh(string path)
    {
        if (Read(path) is not var (kind, tank, stage)) return null;
        var design = VehicleTemplates.GetDesign(tank);
        return _meshes.Get((kind, design, stage), () => VehicleBuilder.MakeUpgrade(kind, design, stage));
    }

    private static (TankUpgradeEnum Kind, Tank Tank, int Stage)? Read(string path)
    {
        if (path.Split('/') is not [_, var name, var id, [var digit]]) return null;
        var kind = VehicleBuilder.UpgradeKinds.FirstOrDefault(kind => kind.ToString() == name, TankUpgradeEnum.None);
        var stage = digit - '0';
        if (kind == TankUpgradeEnum.None || stage is < 1 or > UpgradableItem.Stages) return null;
        var tank = Tanks.All.FirstOrDefault(tank => tank.GetTankID().ToString(CultureInfo.InvariantCulture) == id);
        return tank == null ? null : (kind, tank, stage);
    }
}
