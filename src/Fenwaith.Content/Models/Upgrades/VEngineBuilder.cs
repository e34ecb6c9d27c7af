/*
 * Assembles a V engine along the Z axis, with the fan at the positive end and the gearbox at the
 * negative end. AddParts is the entry point and calls the methods that add the parts. Stage sets
 * CylindersPerBank, which sets Length, and these two values place the parts along the axis. The
 * Add methods share the current paint of Mesh, so each chooses its paint before it adds a shape.
 */
namespace Fenwaith.Content;

/// <summary>Builds a V engine with four cylinders, and two more in each stage.</summary>
internal sealed class VEngineBuilder(VehicleDesign design, int stage) : EngineBuilder(design, stage)
{
    private const float Spacing = 0.4f; // metres from one cylinder to the next
    private const float BankAngle = 0.62f; // radians by which each of the two rows of cylinders is tilted
    private const float CrankshaftHeight = 0.62f;

    /// <summary>
    /// Stage 3 gives 4 cylinders in each bank, 8 in all, and a Length of 4 * 0.4 + 0.2 = 1.8.
    /// </summary>
    private int CylindersPerBank => Stage + 1;
    private float Length => CylindersPerBank * Spacing + 0.2f;

    private bool HasIntakeFunnels => Stage >= 3;

    protected override void AddParts()
    {
        AddSkids(Length + 0.3f);
        AddCrankcase();
        foreach (var side in new[] { -1, 1 })
        {
            // The rotation comes first, so a bank tilts about the crankshaft and is then lifted to
            // its height. In the reverse order it would swing about the floor.
            var transform = Matrix4x4.CreateRotationZ(side * BankAngle) * Matrix4x4.CreateTranslation(0, CrankshaftHeight, 0);
            Mesh.WithTransform(transform, AddBank);
        }
        Mesh.WithMirroredCopy(AddExhaust);
        AddGearbox(new(0, CrankshaftHeight, -Length / 2));
        AddFan(new(0, CrankshaftHeight + 0.02f, Length / 2), radius: 0.36f);
        if (HasIntakeFunnels) AddIntakeFunnels();
    }

    /// <summary>Returns the position of one of several parts in a row, relative to the row's middle.</summary>
    private static float GetRowZ(int index, int count) => (index - (count - 1) / 2f) * Spacing;

    private void AddCrankcase()
    {
        const float halfWidth = 0.34f, bottom = 0.24f, top = 0.94f, bevel = 0.12f;
        UseMainPaint().AddHull(new(-Length / 2, halfWidth, bottom, top, bevel), new(Length / 2, halfWidth, bottom, top, bevel));
    }

    /// <summary>Adds a bank (a row of cylinders) with its cover. It is built upright, and tilted afterwards.</summary>
    private void AddBank()
    {
        // The cylinders end at 0.2 + 0.52 = 0.72, and the cover reaches down to 0.79 - 0.09 = 0.7,
        // so the two overlap without a gap.
        const float bottom = 0.2f, height = 0.52f;
        for (var i = 0; i < CylindersPerBank; i++)
            AddCylinder(new(0, bottom, GetRowZ(i, CylindersPerBank)), Vector3.UnitY, radius: 0.17f, height);
        // the cover lies on the cylinders
        UseTrimmedPaint(Stage >= 2 ? Paints.Accent : Paints.Light).AddBox(new(0, 0.79f, 0), new(0.34f, 0.18f, Length), bevel: 0.05f);
    }

    private void AddExhaust()
    {
        // A branch runs 0.42 diagonally, about 0.3 outwards and 0.3 down. From (0.46, 0.9) it thus
        // ends at (0.76, 0.6), the axis of the long pipe below.
        const float branchRadius = 0.07f, branchLength = 0.42f, pipeRadius = 0.1f, tipRadius = 0.14f;
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        for (var i = 0; i < CylindersPerBank; i++)
            Mesh.AddLathe(new(0.46f, 0.9f, GetRowZ(i, CylindersPerBank)), new(1, -1, 0), sideCount: 5,
                new Ring(Distance: 0, Radius: branchRadius), new(branchLength, branchRadius));
        Mesh.UsePaint(GetFinalGold(VehiclePaints.Gunmetal.Shade(1.3f))).AddLathe(new(0.76f, 0.6f, Length / 2), -Vector3.UnitZ, sideCount: 8,
            new Ring(0, 0), new(0, pipeRadius), new(Length + 0.1f, pipeRadius), // begins with a closed end
            new(Length + 0.12f, tipRadius), new(Length + 0.3f, tipRadius));
    }

    private void AddGearbox(Vector3 frontCentre)
    {
        const float flangeRadius = 0.36f;
        Mesh.UsePaint(VehiclePaints.Gunmetal).AddLathe(frontCentre, -Vector3.UnitZ, sideCount: 10,
            new Ring(0, flangeRadius, Paints.Secondary), new(0.12f, flangeRadius), new(0.12f, 0.2f), new(0.26f, 0.16f));
    }

    private void AddIntakeFunnels()
    {
        const float centreZ = -0.1f, bottomRadius = 0.12f, rimRadius = 0.18f, innerRimRadius = 0.13f, throatRadius = 0.1f;
        // Two funnels at stage 3, and one more at the next. GetRowZ centres them on centreZ: two
        // stand at -0.3 and 0.1.
        var count = Stage - 1;
        UseSecondaryPaint().AddBox(new(0, 1.24f, centreZ), new(0.34f, 0.4f, Length * 0.6f), bevel: 0.05f);
        Mesh.UsePaint(GetFinalGold(Paints.Light));
        for (var i = 0; i < count; i++)
            Mesh.AddLathe(new(0, 1.42f, centreZ + GetRowZ(i, count)), Vector3.UnitY, sideCount: 8,
                new Ring(0, bottomRadius), new(0.26f, rimRadius), // the outside, and then the inside
                new(0.26f, innerRimRadius, VehiclePaints.GapColor), new(0.1f, throatRadius));
    }

    private void AddFan(Vector3 position, float radius)
    {
        const float ringLength = 0.18f, backplateZ = 0.06f;
        var innerRadius = radius * 0.88f;
        Mesh.UsePaint(VehiclePaints.GapColor);
        Mesh.AddLathe(position, Vector3.UnitZ, sideCount: 12,
            new Ring(0, radius, Paints.Secondary), new(ringLength, radius, Paints.Secondary), new(ringLength, innerRadius),
            new(backplateZ, innerRadius));
        // The blades sit at 0.13, between the end of the inner wall at 0.06 and the front of the
        // ring at 0.18. Their radius factor of 0.86 is just below the ring's 0.88.
        AddBlades(position + new Vector3(0, 0, 0.13f), radius * 0.86f, count: 6);
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.AddLathe(position, Vector3.UnitZ, sideCount: 8, new Ring(0, radius * 0.26f), new(0.22f, radius * 0.22f));
    }
}
