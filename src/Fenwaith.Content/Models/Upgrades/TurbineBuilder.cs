/*
 * Lays a turbine on skids with its intake towards +Z, and scales it by the stage. AddTurbine makes
 * the main turbine and the boosters alike, so a change to its profile affects both. All its depths
 * are measured backwards from the front end, which lets the backplate, blades and hub line up
 * inside the intake.
 */
namespace Fenwaith.Content;

/// <summary>Builds a turbine that grows with each stage. Later stages add cooling ribs, boosters and a golden rim.</summary>
internal sealed class TurbineBuilder(VehicleDesign design, int stage) : EngineBuilder(design, stage)
{
    protected override void AddParts()
    {
        const float axleHeight = 0.9f;
        // Stage 1 gives a radius of 0.46 and a length of 1.64, and stage 4 gives 0.58 and 2.06.
        var (radius, length) = (0.42f + 0.04f * Stage, 1.5f + 0.14f * Stage);
        AddSkids(length * 0.8f, halfSpacing: 0.4f);
        UseSecondaryPaint();
        // The supports reach up to y = 0.65, above the turbine's underside, so it appears to rest
        // in them.
        foreach (var end in new[] { -1, 1 })
            Mesh.AddBox(new(0, 0.4f, end * length * 0.24f), new(0.8f, 0.5f, 0.14f), bevel: 0.03f, taper: 0.8f);
        AddTurbine(new(0, axleHeight, 0), radius, length, bladeCount: 9);
        if (Stage >= 2) AddCoolingRibs(new(0, axleHeight, -length * 0.22f), radius, length);
        if (Stage >= 3)
            Mesh.WithMirroredCopy(() => // boosters
            {
                // This arm spans from 0.1 inside the turbine's radius to 0.3 outside it, which
                // joins the booster to the turbine.
                UseSecondaryPaint().AddBox(new(radius + 0.1f, axleHeight, 0), new(0.4f, 0.16f, 0.5f), bevel: 0.03f);
                AddTurbine(new(radius + 0.34f, axleHeight, -0.1f), radius: 0.24f, length * 0.7f, bladeCount: 6);
            });
    }

    private void AddCoolingRibs(Vector3 centre, float turbineRadius, float turbineLength)
    {
        const int count = 8;
        UseTrimmedPaint(Paints.Light);
        // The half step keeps ribs away from the very top, bottom and sides: the first is at 22.5
        // degrees.
        for (var i = 0; i < count; i++)
            Mesh.WithTransform(Matrix4x4.CreateRotationZ((i + 0.5f) * MathF.Tau / count) * Matrix4x4.CreateTranslation(centre), AddRib);

        // The ribs start at 0.6 of the radius, well inside the hull, so their lower edges stay
        // hidden where the hull narrows.
        void AddRib() => Mesh.AddPlate(startX: -0.05f, endX: 0.05f, chamfer: 0.02f,
            new SidePoint(Z: -turbineLength * 0.2f, Y: turbineRadius * 0.6f), new(-turbineLength * 0.2f, turbineRadius * 0.86f),
            new(-turbineLength * 0.12f, turbineRadius * 1.04f), new(turbineLength * 0.08f, turbineRadius * 1.12f),
            new(turbineLength * 0.16f, turbineRadius * 0.9f));
    }

    /// <summary>Adds a turbine with its blades. Its rings lead from the intake in front to the nozzle.</summary>
    private void AddTurbine(Vector3 centre, float radius, float length, int bladeCount)
    {
        const float bladeDepth = 0.14f, backplateDepth = 0.2f; // behind the front end
        var frontCentre = centre + new Vector3(0, 0, length / 2);
        // The profile starts at the backplate inside the intake, comes forwards to the rim, runs
        // back along the outside and finally turns into the nozzle.
        Mesh.UsePaint(VehiclePaints.GapColor).AddLathe(frontCentre, -Vector3.UnitZ, sideCount: 14,
            new Ring(Distance: backplateDepth, Radius: radius * 0.86f),
            new(0, radius * 0.88f, GetFinalGold(Paints.Light)), // the rim of the intake
            new(0.08f, radius, Paints.Main),
            new(length * 0.3f, radius * 1.04f, Paints.Accent),
            new(length * 0.36f, radius * 1.04f, Paints.Main),
            new(length * 0.6f, radius * 0.92f, Paints.Secondary),
            new(length * 0.8f, radius * 0.74f, VehiclePaints.Gunmetal),
            new(length, radius * 0.6f),
            new(length * 0.9f, radius * 0.5f)); // the inside of the nozzle
        // The disc closes the intake. It is slightly wider than the intake's wall there, 0.9
        // against 0.86 of the radius, so no gap is left at its edge.
        Mesh.UsePaint(VehiclePaints.GapColor)
            .AddDisc(frontCentre - new Vector3(0, 0, backplateDepth), Vector3.UnitZ, radius * 0.9f, sideCount: 14);
        // The blades are tilted by 0.03 either way and so lie between depths 0.11 and 0.17, clear
        // of the backplate at 0.2. Their radius keeps them inside the wall.
        AddBlades(frontCentre - new Vector3(0, 0, bladeDepth), radius * 0.84f, bladeCount);
        // The hub grows forwards from the backplate, and its tip ends 0.06 in front of the intake.
        Mesh.UsePaint(Paints.Accent).AddLathe(frontCentre - new Vector3(0, 0, backplateDepth), Vector3.UnitZ, sideCount: 8, // hub
            new Ring(0, radius * 0.28f), new(0.12f, radius * 0.24f), new(0.26f, 0));
    }
}
