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

    internal static Mesh MakeUpgrade(TankUpgradeEnum kind, VehicleDesign design, int stage)
    {
        var paints = Paints.Of(design);
        if (stage == UpgradableItem.Stages) paints = paints with { Trim = Paints.Gold };
        var shop = new VehicleBuilder(design, isFar: false, paints);
        Action<int> build = kind switch
        {
            TankUpgradeEnum.Missiles => shop.Launcher,
            TankUpgradeEnum.Shield => shop.ArmourPlates,
            TankUpgradeEnum.Engine => shop.Engine,
            _ => shop.Sensors,
        };
        build(stage);
        AmbientOcclusion.Bake(shop._mesh.Vertices, reach: 0.7f, hasGround: true);
        shop.Centre();
        return shop._mesh.ToMesh();
    }

    /// <summary>Adds the base plate of parts with a mast. Afterwards, the second paint is selected.</summary>
    private void BasePlate(float radius)
    {
        _mesh.Use(Paints.Gunmetal);
        _mesh.Lathe(default, Vector3.UnitY, 12,
            new Vector2(0, radius), new(0.12f, radius), new(0.18f, radius - 0.08f));
        Second();
    }

    private void Centre()
    {
        var corners = CollectionsMarshal.AsSpan(_mesh.Vertices);
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var corner in corners)
            (low, high) = (Vector3.Min(low, corner.Position), Vector3.Max(high, corner.Position));
        var middle = (low + high) / 2;
        foreach (ref var corner in corners) corner.Position -= new Vector3(middle.X, low.Y, middle.Z);
    }
}
