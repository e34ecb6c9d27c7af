namespace Fenwaith.Content;

/// <summary>The parts of a vehicle that the player improves, as they stand on a turntable: "UPGRADES/KIND/VEHICLE/STAGE".</summary>
public static class UpgradeTemplates
{
    private static readonly Kept<(TankUpgradeEnum, Design, int), Mesh> _made = new();

    [Prepares("UPGRADES/")]
    internal static void Prepare(string path) => MeshAt(path);

    [Resource("UPGRADES/")]
    internal static Node? Build(string path) => MeshAt(path) is not { } mesh ? null : new("Upgrade")
    {
        new Model { Mesh = mesh, CastsShadow = true, Materials = { new Material(MaterialKind.Solid, Paints.Friend) } },
    };

    private static Mesh? MeshAt(string path)
    {
        if (path.Split('/') is not [_, var name, var id, [var digit]]) return null;
        var (kind, stage) = (Workshop.UpgradeKinds.FirstOrDefault(kind => kind.ToString() == name, TankUpgradeEnum.None), digit - '0');
        if (kind == TankUpgradeEnum.None || stage is < 1 or > UpgradeSubject.Stages) return null;
        if (Tanks.All.FirstOrDefault(tank => tank.GetTankID().ToString(CultureInfo.InvariantCulture) == id) is not { } tank) return null;
        var design = VehicleTemplates.DesignOf(tank);
        return _made.Get((kind, design, stage), () => Workshop.MakeUpgrade(kind, design, stage));
    }
}
