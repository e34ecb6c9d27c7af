/*
 * Turns an upgrade kind, a vehicle design and a stage into a finished mesh. BuildUpgrade picks the
 * builder, whose AddParts fills the shared Mesh; then the shading is baked and the model is
 * centred. Subclasses only add parts, and should build upwards from y = 0, where the base plate
 * stands.
 */
using System.Runtime.InteropServices;

namespace Fenwaith.Content;

/// <summary>The base class of the builders for upgrade parts. The last of four stages has golden edges.</summary>
internal abstract class UpgradeBuilder(VehicleDesign design, int stage) : ModelBuilder(design, GetPaints(design, stage), isLowDetail: false)
{
    public static readonly ImmutableArray<UpgradeKind> Kinds =
        [UpgradeKind.Missiles, UpgradeKind.Shield, UpgradeKind.Engine, UpgradeKind.Range];

    protected int Stage { get; } = stage;
    protected bool IsLastStage => Stage == UpgradableItem.StageCount;

    public static Mesh BuildUpgrade(UpgradeKind kind, VehicleDesign design, int stage)
    {
        // The last arm takes every other kind, so callers should check the kind against Kinds
        // first.
        UpgradeBuilder builder = kind switch
        {
            UpgradeKind.Missiles => new LauncherBuilder(design, stage),
            UpgradeKind.Shield => new ArmourBuilder(design, stage),
            UpgradeKind.Engine => EngineBuilder.Create(design, stage),
            _ => new SensorBuilder(design, stage),
        };
        return builder.BuildMesh();
    }

    protected abstract void AddParts();

    protected void AddBasePlate(float radius) => Mesh.UsePaint(VehiclePaints.Gunmetal).AddLathe(default, Vector3.UnitY, sideCount: 12,
        new Ring(Distance: 0, Radius: radius), new(0.12f, radius), new(0.18f, radius - 0.08f));

    /// <summary>
    /// This is static because it runs for the base constructor's arguments, before Stage is set.
    /// </summary>
    private static VehiclePaints GetPaints(VehicleDesign design, int stage)
    {
        var paints = VehiclePaints.GetPaints(design);
        return stage == UpgradableItem.StageCount ? paints with { Trim = VehiclePaints.Gold } : paints;
    }

    private Mesh BuildMesh()
    {
        AddParts();
        AmbientOcclusion.Bake(Mesh.Vertices, maxDistance: 0.7f, hasGround: true);
        CentreMesh();
        return Mesh.ToMesh();
    }

    private void CentreMesh()
    {
        // The span gives direct access to the list's items, so that the loop below can move them
        // in place. No vertex may be added while it is in use.
        var vertices = CollectionsMarshal.AsSpan(Mesh.Vertices);
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var vertex in vertices) (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        var centre = (min + max) / 2;
        // Subtracting min.Y instead of the centre's height puts the lowest vertex at y = 0. A
        // model from x = -1 to 3 shifts by 1 and then spans -2 to 2.
        foreach (ref var vertex in vertices) vertex.Position -= new Vector3(centre.X, min.Y, centre.Z);
    }
}
