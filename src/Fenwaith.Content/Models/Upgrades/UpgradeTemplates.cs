namespace Fenwaith.Content;

/// <summary>
/// Builds the parts of vehicles that players can upgrade, as shown on a turntable. Their paths are "UPGRADES/KIND/VEHICLE/STAGE".
/// </summary>
public static class UpgradeTemplates
{
    private static readonly LazyCache<(TankUpgradeEnum, VehicleDesign, int), Mesh> _meshes = new();

    [Preparation("UPGRADES/")]
    internal static void PrepareUpgrade(string path) => FindMesh(path);

    [Resource("UPGRADES/")]
    internal static Node? BuildUpgrade(string path)
    {
        if (ParsePath(path) is not var (kind, tank, stage) || FindMesh(path) is not { } mesh) return null;
        var model =
            new Model { Mesh = mesh, CastsShadow = true, Materials = { new Material(MaterialKind.Solid, VehiclePaints.FriendColor) } };
        var upgradeNode = new Node("Upgrade") { model };
        return CreateValueComparison(kind, tank, stage) is { } comparison ? upgradeNode.With(comparison) : upgradeNode;
    }

    /// <summary>Creates a component with the vehicle's values before and after an upgrade stage.</summary>
    private static Component? CreateValueComparison(TankUpgradeEnum kind, Tank tank, int stage)
    {
        return kind switch
        {
            TankUpgradeEnum.Shield => new ArmorUpgrade
            {
                MinDurability = GetValueBefore(static settings => settings.shieldHP),
                MaxDurability = GetValueAfter(static settings => settings.shieldHP),
                MinHitAbsorption = GetValueBefore(static settings => settings.shieldHitAbsorption),
                MaxHitAbsorption = GetValueAfter(static settings => settings.shieldHitAbsorption),
                MinRicochet = GetValueBefore(static settings => settings.shieldRicochet),
                MaxRicochet = GetValueAfter(static settings => settings.shieldRicochet),
            },
            TankUpgradeEnum.Engine => new EngineUpgrade
            {
                MinSpeed = GetValueBefore(static settings => settings.engineSpeed),
                MaxSpeed = GetValueAfter(static settings => settings.engineSpeed),
                MinFlammability = GetValueBefore(static settings => settings.engineFlammability),
                MaxFlammability = GetValueAfter(static settings => settings.engineFlammability),
                MinCannonTurretRotation = GetValueBefore(static settings => settings.engineCannonTurretRotation),
                MaxCannonTurretRotation = GetValueAfter(static settings => settings.engineCannonTurretRotation),
            },
            TankUpgradeEnum.Range => new RangeUpgrade
            {
                MinRange = GetValueBefore(static settings => settings.rangeRange),
                MaxRange = GetValueAfter(static settings => settings.rangeRange),
                MinZoom = GetValueBefore(static settings => settings.rangeZoom),
                MaxZoom = GetValueAfter(static settings => settings.rangeZoom),
            },
            _ => null,
        };

        int GetValueBefore(Func<TankSettings, int> getValue) => GetValue(stage - 1, getValue);
        int GetValueAfter(Func<TankSettings, int> getValue) => GetValue(stage, getValue);
        int GetValue(int completedStages, Func<TankSettings, int> getValue) =>
            MathUtils.Lerp(getValue(tank.StartSettings), getValue(tank.MaxSettings), (float)completedStages / UpgradableItem.StageCount);
    }

    private static Mesh? FindMesh(string path)
    {
        if (ParsePath(path) is not var (kind, tank, stage)) return null;
        var design = VehicleTemplates.GetDesign(tank);
        return _meshes.Get((kind, design, stage), () => UpgradeBuilder.BuildUpgrade(kind, design, stage));
    }

    private static (TankUpgradeEnum Kind, Tank Tank, int Stage)? ParsePath(string path)
    {
        if (path.Split('/') is not [_, var name, var id, [var digit]]) return null;
        var kind = UpgradeBuilder.Kinds.FirstOrDefault(kind => kind.ToString() == name, TankUpgradeEnum.None);
        var stage = digit - '0';
        if (kind == TankUpgradeEnum.None || stage is < 1 or > UpgradableItem.StageCount) return null;
        var tank = Tanks.All.FirstOrDefault(tank => tank.GetTankID().ToString(CultureInfo.InvariantCulture) == id);
        return tank == null ? null : (kind, tank, stage);
    }
}
