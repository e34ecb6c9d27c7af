/*
 * Picks the engine builder that fits the vehicle's kind and supplies shapes that those builders
 * share. The inherited build runs the chosen builder's AddParts, which calls the helpers here.
 * They append to the one shared Mesh and leave their own paint selected, so a caller has to choose
 * its paint again afterwards.
 */
namespace Fenwaith.Content;

/// <summary>The base class of the engines' builders, with the parts that several kinds of engines have.</summary>
internal abstract class EngineBuilder(VehicleDesign design, int stage) : UpgradeBuilder(design, stage)
{
    public static EngineBuilder Create(VehicleDesign design, int stage) => design.Kind switch
    {
        VehicleKind.Tracked or VehicleKind.Wheeled => new VEngineBuilder(design, stage),
        VehicleKind.Flying => new TurbineBuilder(design, stage),
        _ => new RadialEngineBuilder(design, stage),
    };

    protected Color GetFinalGold(Color earlierColor) => IsLastStage ? VehiclePaints.Gold : earlierColor;

    /// <summary>
    /// The runners are 0.16 high and centred at 0.08, so they rest on y = 0. The two cross bars lie
    /// at 0.32 of the length from the middle: a length of 1.5 puts them at z = -0.48 and 0.48.
    /// </summary>
    protected void AddSkids(float length, float halfSpacing = 0.5f)
    {
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.WithMirroredCopy(() => Mesh.AddBox(new(halfSpacing, 0.08f, 0), new(0.16f, 0.16f, length), bevel: 0.03f));
        foreach (var end in new[] { -1, 1 }) Mesh.AddBox(new(0, 0.16f, end * length * 0.32f), new(halfSpacing * 2, 0.14f, 0.2f));
    }

    /// <summary>
    /// Two rings at the same distance but with different radii make the flat face of a cooling fin.
    /// A radius of 0.25 gives a core of 0.2 and two fins of 0.275.
    /// </summary>
    protected void AddCylinder(Vector3 bottomCentre, Vector3 axis, float radius, float height)
    {
        var (coreRadius, finRadius, finColor) = (radius * 0.8f, radius * 1.1f, VehiclePaints.Gunmetal.Shade(1.5f));
        Mesh.UsePaint(VehiclePaints.Gunmetal).AddLathe(bottomCentre, axis, sideCount: 6,
            new Ring(Distance: 0, Radius: coreRadius), new(height * 0.22f, coreRadius),
            new(height * 0.22f, finRadius, finColor), new(height * 0.42f, finRadius),
            new(height * 0.42f, coreRadius), new(height * 0.62f, coreRadius),
            new(height * 0.62f, finRadius, finColor), new(height * 0.82f, finRadius),
            new(height * 0.82f, coreRadius), new(height, coreRadius));
    }

    protected void AddBlades(Vector3 position, float radius, int count)
    {
        Mesh.UsePaint(Paints.Light);
        // The rotation has to come before the translation, or the blades would circle the model's
        // origin instead of the given position. The z values of 0.03 and -0.03 tilt each blade.
        for (var i = 0; i < count; i++)
            Mesh.WithTransform(Matrix4x4.CreateRotationZ(i * MathF.Tau / count) * Matrix4x4.CreateTranslation(position), () =>
                Mesh.AddQuad(
                    new(-radius * 0.05f, radius, 0.03f), new(radius * 1.9f / count, radius * 0.96f, -0.03f),
                    new(radius * 0.12f, radius * 0.34f, -0.03f), new(-radius * 0.05f, radius * 0.34f, 0.03f)));
    }
}
