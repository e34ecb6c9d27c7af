/*
 * Places cylinders in rows around a drum whose axle lies along Z, with skids and side supports
 * below and a ring around the back. The stage sets the number of cylinders and rows, and both lead
 * to backZ, from which the rear parts are placed. A second row therefore lengthens the engine
 * backwards while its front stays where it is.
 */
namespace Fenwaith.Content;

/// <summary>Builds a radial engine: one row of five, seven or nine cylinders around a drum, or two rows of seven.</summary>
internal sealed class RadialEngineBuilder(VehicleDesign design, int stage) : EngineBuilder(design, stage)
{
    protected override void AddParts()
    {
        const float axleHeight = 1.1f, rowSpacing = 0.46f;
        var (cylinderCount, rowCount) = Stage switch { 1 => (5, 1), 2 => (7, 1), 3 => (9, 1), _ => (7, 2) };
        // One row gives -0.34, and two rows give -0.8.
        var backZ = -0.34f - rowSpacing * (rowCount - 1);
        // Moving the skids by half of backZ keeps their front end at z = 0.55, while their back
        // end follows at backZ - 0.55.
        Mesh.WithTransform(Matrix4x4.CreateTranslation(0, 0, backZ / 2), () => AddSkids(length: 1.1f - backZ));
        UseSecondaryPaint();
        Mesh.WithMirroredCopy(() => Mesh.AddPlate(startX: 0.36f, endX: 0.5f, chamfer: 0.03f, // supports
            new SidePoint(Z: backZ - 0.3f, Y: 0.16f), new(backZ - 0.2f, axleHeight), new(backZ, axleHeight), new(backZ + 0.1f, 0.16f)));
        AddDrum();
        // The second row is turned by half a step, so its cylinders show through the gaps of the
        // first: with seven, by about 25.7 of 51.4 degrees. More cylinders are also thinner, with
        // a radius of 0.195 for five and 0.151 for nine.
        for (var row = 0; row < rowCount; row++)
            for (var i = 0; i < cylinderCount; i++)
                AddRadialCylinder(new(0, axleHeight, -rowSpacing * row), (i + row * 0.5f) * MathF.Tau / cylinderCount,
                    radius: 0.25f - 0.011f * cylinderCount);
        // The profile ends on the ring where it began, which closes it into a solid band.
        Mesh.UsePaint(GetFinalGold(VehiclePaints.Gunmetal.Shade(1.3f)))
            .AddLathe(new(0, axleHeight, backZ + 0.1f), Vector3.UnitZ, sideCount: 16,
            new Ring(Distance: 0, Radius: 0.6f), new(0, 0.74f), new(0.18f, 0.74f), new(0.18f, 0.6f), new(0, 0.6f));

        // Distances count from backZ - 0.1, so subtracting backZ cancels it: the hub's tip is at z
        // = 0.5 for one row or two.
        void AddDrum() => UseMainPaint().AddLathe(new(0, axleHeight, backZ - 0.1f), Vector3.UnitZ, sideCount: 12,
            new Ring(0, 0, VehiclePaints.Gunmetal), // the back
            new(0, 0.3f),
            new(0.06f, 0.42f),
            new(0.2f - backZ, 0.42f),
            new(0.3f - backZ, 0.3f, Paints.Accent), // the hub in front of the drum
            new(0.5f - backZ, 0.24f, Paints.Accent),
            new(0.6f - backZ, 0.12f));
    }

    private void AddRadialCylinder(Vector3 axleCentre, float angle, float radius)
    {
        const float height = 0.42f;
        var capColor = Stage switch { 1 => Paints.Secondary, 2 => Paints.Light, 3 => Paints.Accent, _ => VehiclePaints.Gold };
        var (sin, cos) = MathF.SinCos(angle);
        var direction = new Vector3(sin, cos, 0);
        // The base lies inside the drum's radius of 0.42, so no gap shows between them.
        var cylinderBase = axleCentre + direction * 0.38f;
        AddCylinder(cylinderBase, direction, radius, height);
        Mesh.UsePaint(capColor).AddLathe(cylinderBase + direction * height, direction, sideCount: 6,
            new Ring(0, radius * 1.05f), new(0.1f, radius * 1.05f), new(0.15f, radius * 0.6f));
    }
}
