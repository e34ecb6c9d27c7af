namespace Fenwaith.Content;

/// <summary>Builds a V engine with four to ten cylinders. Larger ones also have a row of open intake funnels.</summary>
internal sealed class VEngineBuilder(VehicleDesign design, int stage) : EngineBuilder(design, stage)
{
    protected override void AddParts()
    {
        const float cylinderSpacing = 0.4f, bankAngle = 0.62f, axleHeight = 0.62f;
        var pairCount = Stage + 1;
        var length = pairCount * cylinderSpacing + 0.2f;
        AddSkids(length + 0.3f);
        UseMainPaint().AddHull(new(-length / 2, 0.34f, 0.24f, 0.94f, 0.12f), new(length / 2, 0.34f, 0.24f, 0.94f, 0.12f));
        foreach (var side in new[] { -1, 1 })
            Mesh.WithTransform(Matrix4x4.CreateRotationZ(side * bankAngle) * Matrix4x4.CreateTranslation(0, axleHeight, 0), AddBank);
        Mesh.WithMirroredCopy(AddExhaust);
        AddGearbox(new(0, axleHeight, -length / 2));
        AddFan(new(0, axleHeight + 0.02f, length / 2), 0.36f);
        if (Stage >= 3) AddIntakeFunnels(length);

        // adds a row of cylinders with their cover
        void AddBank()
        {
            for (var i = 0; i < pairCount; i++) AddCylinder(new(0, 0.2f, GetPairZ(i)), Vector3.UnitY, 0.17f, 0.52f);
            UsePaint(Stage >= 2 ? Paints.Accent : Paints.Light).AddBox(new(0, 0.79f, 0), new(0.34f, 0.18f, length), 0.05f);
        }

        // adds a pipe from each cylinder to the exhaust at the side
        void AddExhaust()
        {
            Mesh.UsePaint(VehiclePaints.Gunmetal);
            for (var i = 0; i < pairCount; i++)
                Mesh.AddLathe(new(0.46f, 0.9f, GetPairZ(i)), new(1, -1, 0), 5, new Vector2(0, 0.07f), new(0.42f, 0.07f));
            Mesh.UsePaint(GetFinalGold(VehiclePaints.Gunmetal.Shade(1.3f))).AddLathe(new(0.76f, 0.6f, length / 2), -Vector3.UnitZ, 8,
                new Vector2(0, 0), new(0, 0.1f), new(length + 0.1f, 0.1f), new(length + 0.12f, 0.14f), new(length + 0.3f, 0.14f));
        }

        float GetPairZ(int pairIndex) => (pairIndex - (pairCount - 1) / 2f) * cylinderSpacing;
    }

    private void AddGearbox(Vector3 frontCentre) => Mesh.UsePaint(VehiclePaints.Gunmetal)
        .AddLathe(frontCentre, -Vector3.UnitZ, 10, ring => ring == 0 ? Paints.Secondary : null,
            new(0, 0.36f), new(0.12f, 0.36f), new(0.12f, 0.2f), new(0.26f, 0.16f));

    /// <summary>Adds a row of intake funnels on an airbox. Each stage has one more than the stage before it.</summary>
    private void AddIntakeFunnels(float engineLength)
    {
        const float centreZ = -0.1f, spacing = 0.4f;
        var count = Stage - 1;
        UseSecondaryPaint().AddBox(new(0, 1.24f, centreZ), new(0.34f, 0.4f, engineLength * 0.6f), 0.05f);
        Mesh.UsePaint(GetFinalGold(Paints.Light));
        for (var i = 0; i < count; i++)
            Mesh.AddLathe(new(0, 1.42f, centreZ + (i - (count - 1) / 2f) * spacing), Vector3.UnitY, 8,
                static ring => ring >= 2 ? VehiclePaints.GapColor : null,
                new(0, 0.12f), new(0.26f, 0.18f), new(0.26f, 0.13f), new(0.1f, 0.1f));
    }

    private void AddFan(Vector3 position, float radius)
    {
        Mesh.UsePaint(VehiclePaints.GapColor);
        Mesh.AddLathe(position, Vector3.UnitZ, 12, ring => ring <= 1 ? Paints.Secondary : null,
            new(0, radius), new(0.18f, radius), new(0.18f, radius * 0.88f), new(0.06f, radius * 0.88f));
        AddBlades(position + new Vector3(0, 0, 0.13f), radius * 0.86f, 6);
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.AddLathe(position, Vector3.UnitZ, 8, new Vector2(0, radius * 0.26f), new(0.22f, radius * 0.22f));
    }
}
