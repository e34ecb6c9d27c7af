using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>
/// Builds upgrade parts, which are shown without a vehicle and are about 2.6 m across. Each has four stages, and the last stage has golden
/// edges.
/// </summary>
public sealed partial class VehicleBuilder
{
    internal static readonly ImmutableArray<TankUpgradeEnum> UpgradeKinds =
        [TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range];

    internal static Mesh BuildUpgrade(TankUpgradeEnum kind, VehicleDesign design, int stage)
    {
        var paints = VehiclePaints.GetPaints(design);
        if (stage == UpgradableItem.StageCount) paints = paints with { Trim = VehiclePaints.Gold };
        var builder = new VehicleBuilder(design, isLowDetail: false, paints);
        Action<int> build = kind switch
        {
            TankUpgradeEnum.Missiles => builder.AddLauncher,
            TankUpgradeEnum.Shield => builder.AddArmourPlates,
            TankUpgradeEnum.Engine => builder.AddEngine,
            _ => builder.AddSensors,
        };
        build(stage);
        AmbientOcclusion.Bake(builder._mesh.Vertices, maxDistance: 0.7f, hasGround: true);
        builder.CentreMesh();
        return builder._mesh.ToMesh();
    }

    /// <summary>Adds a base plate for upgrade parts that stand on a mast. It leaves the secondary paint selected.</summary>
    private void AddBasePlate(float radius)
    {
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddLathe(default, Vector3.UnitY, 12,
            new Vector2(0, radius), new(0.12f, radius), new(0.18f, radius - 0.08f));
        UseSecondaryPaint();
    }

    private void CentreMesh()
    {
        var vertices = CollectionsMarshal.AsSpan(_mesh.Vertices);
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var vertex in vertices)
            (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        var centre = (min + max) / 2;
        foreach (ref var vertex in vertices) vertex.Position -= new Vector3(centre.X, min.Y, centre.Z);
    }
}
