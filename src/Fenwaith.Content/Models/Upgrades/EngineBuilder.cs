namespace Fenwaith.Content;

/// <summary>
/// Builds engines on a stand: V engines for vehicles on tracks and wheels, radial engines for robots, and turbines for flying vehicles.
/// </summary>
internal sealed class EngineBuilder(VehicleDesign design, int stage) : UpgradeBuilder(design, stage)
{
    /// <summary>Colour of a small part that is golden in the last stage.</summary>
    private Color GetFinalGold(Color earlierColor) => IsLastStage ? VehiclePaints.Gold : earlierColor;

    protected override void AddParts()
    {
        switch (Design.Kind)
        {
            case VehicleKind.Tracked or VehicleKind.Wheeled: AddVEngine(); break;
            case VehicleKind.Flying: AddTurbine(); break;
            default: AddRadialEngine(); break;
        }
    }

    /// <summary>Adds the stand of an engine: two skids with cross-pieces.</summary>
    private void AddSkids(float length, float halfSpacing = 0.5f)
    {
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.WithMirroredCopy(() => Mesh.AddBox(new(halfSpacing, 0.08f, 0), new(0.16f, 0.16f, length), 0.03f));
        foreach (var end in new[] { -1, 1 }) Mesh.AddBox(new(0, 0.16f, end * length * 0.32f), new(halfSpacing * 2, 0.14f, 0.2f));
    }

    /// <summary>Adds a V engine with four to ten cylinders. Larger ones also have a row of open intake funnels.</summary>
    private void AddVEngine()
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

    /// <summary>Adds a cylinder with two cooling fins.</summary>
    private void AddCylinder(Vector3 bottomCentre, Vector3 axis, float radius, float height)
    {
        var (coreRadius, finRadius) = (radius * 0.8f, radius * 1.1f);
        Mesh.UsePaint(VehiclePaints.Gunmetal);
        Mesh.AddLathe(bottomCentre, axis, 6, ring => ring is 2 or 6 ? VehiclePaints.Gunmetal.Shade(1.5f) : null,
            new(0, coreRadius), new(height * 0.22f, coreRadius),
            new(height * 0.22f, finRadius), new(height * 0.42f, finRadius),
            new(height * 0.42f, coreRadius), new(height * 0.62f, coreRadius),
            new(height * 0.62f, finRadius), new(height * 0.82f, finRadius),
            new(height * 0.82f, coreRadius), new(height, coreRadius));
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

    private void AddBlades(Vector3 position, float radius, int count)
    {
        Mesh.UsePaint(Paints.Light);
        for (var i = 0; i < count; i++)
            Mesh.WithTransform(Matrix4x4.CreateRotationZ(i * MathF.Tau / count) * Matrix4x4.CreateTranslation(position), () =>
                Mesh.AddQuad(
                    new(-radius * 0.05f, radius, 0.03f), new(radius * 1.9f / count, radius * 0.96f, -0.03f),
                    new(radius * 0.12f, radius * 0.34f, -0.03f), new(-radius * 0.05f, radius * 0.34f, 0.03f)));
    }

    /// <summary>
    /// Adds a radial engine with five, seven or nine cylinders around a drum. The last stage has two rows of seven, and a golden ring.
    /// </summary>
    private void AddRadialEngine()
    {
        const float axleHeight = 1.1f, rowSpacing = 0.46f;
        var (cylinderCount, rowCount) = Stage switch { 1 => (5, 1), 2 => (7, 1), 3 => (9, 1), _ => (7, 2) };
        var backZ = -0.34f - rowSpacing * (rowCount - 1);
        Mesh.WithTransform(Matrix4x4.CreateTranslation(0, 0, backZ / 2), () => AddSkids(1.1f - backZ));
        UseSecondaryPaint();
        Mesh.WithMirroredCopy(() => Mesh.AddPlate(0.36f, 0.5f, 0.03f, // supports
            new(backZ - 0.3f, 0.16f), new(backZ - 0.2f, axleHeight), new(backZ, axleHeight), new(backZ + 0.1f, 0.16f)));
        AddDrum();
        for (var row = 0; row < rowCount; row++)
            for (var i = 0; i < cylinderCount; i++)
                AddRadialCylinder(new(0, axleHeight, -rowSpacing * row), (i + row * 0.5f) * MathF.Tau / cylinderCount,
                    radius: 0.25f - 0.011f * cylinderCount);
        Mesh.UsePaint(GetFinalGold(VehiclePaints.Gunmetal.Shade(1.3f))).AddLathe(new(0, axleHeight, backZ + 0.1f), Vector3.UnitZ, 16,
            new Vector2(0, 0.6f), new(0, 0.74f), new(0.18f, 0.74f), new(0.18f, 0.6f), new(0, 0.6f));

        void AddDrum() => UseMainPaint().AddLathe(new(0, axleHeight, backZ - 0.1f), Vector3.UnitZ, 12,
            ring => ring == 0 ? VehiclePaints.Gunmetal : ring >= 4 ? Paints.Accent : null,
            new(0, 0),
            new(0, 0.3f),
            new(0.06f, 0.42f),
            new(0.2f - backZ, 0.42f),
            new(0.3f - backZ, 0.3f),
            new(0.5f - backZ, 0.24f),
            new(0.6f - backZ, 0.12f));
    }

    /// <summary>Adds a cylinder with a coloured cap, which points away from the axle.</summary>
    private void AddRadialCylinder(Vector3 axleCentre, float angle, float radius)
    {
        const float height = 0.42f;
        var capColor = Stage switch { 1 => Paints.Secondary, 2 => Paints.Light, 3 => Paints.Accent, _ => VehiclePaints.Gold };
        var (sin, cos) = MathF.SinCos(angle);
        var direction = new Vector3(sin, cos, 0);
        var cylinderBase = axleCentre + direction * 0.38f;
        AddCylinder(cylinderBase, direction, radius, height);
        Mesh.UsePaint(capColor).AddLathe(cylinderBase + direction * height, direction, 6,
            new Vector2(0, radius * 1.05f), new(0.1f, radius * 1.05f), new(0.15f, radius * 0.6f));
    }

    /// <summary>
    /// Adds a turbine that gets longer and wider with each stage. Later stages add cooling ribs, boosters at the sides, and finally a
    /// golden rim.
    /// </summary>
    private void AddTurbine()
    {
        const float axleHeight = 0.9f;
        var (radius, length) = (0.42f + 0.04f * Stage, 1.5f + 0.14f * Stage);
        AddSkids(length * 0.8f, 0.4f);
        UseSecondaryPaint();
        foreach (var end in new[] { -1, 1 }) Mesh.AddBox(new(0, 0.4f, end * length * 0.24f), new(0.8f, 0.5f, 0.14f), 0.03f, 0.8f);
        AddJet(new(0, axleHeight, 0), radius, length, bladeCount: 9);
        if (Stage >= 2) AddCoolingRibs(new(0, axleHeight, -length * 0.22f), radius, length);
        if (Stage >= 3)
            Mesh.WithMirroredCopy(() => // boosters
            {
                UseSecondaryPaint().AddBox(new(radius + 0.1f, axleHeight, 0), new(0.4f, 0.16f, 0.5f), 0.03f);
                AddJet(new(radius + 0.34f, axleHeight, -0.1f), radius: 0.24f, length * 0.7f, bladeCount: 6);
            });
    }

    /// <summary>Adds ribs that cool the hot end of a turbine.</summary>
    private void AddCoolingRibs(Vector3 centre, float turbineRadius, float turbineLength)
    {
        const int count = 8;
        UsePaint(Paints.Light);
        for (var i = 0; i < count; i++)
            Mesh.WithTransform(Matrix4x4.CreateRotationZ((i + 0.5f) * MathF.Tau / count) * Matrix4x4.CreateTranslation(centre), AddRib);

        void AddRib() => Mesh.AddPlate(-0.05f, 0.05f, 0.02f,
            new(-turbineLength * 0.2f, turbineRadius * 0.6f), new(-turbineLength * 0.2f, turbineRadius * 0.86f),
            new(-turbineLength * 0.12f, turbineRadius * 1.04f), new(turbineLength * 0.08f, turbineRadius * 1.12f),
            new(turbineLength * 0.16f, turbineRadius * 0.9f));
    }

    private void AddJet(Vector3 centre, float radius, float length, int bladeCount)
    {
        var frontCentre = centre + new Vector3(0, 0, length / 2);
        Mesh.UsePaint(VehiclePaints.GapColor).AddLathe(frontCentre, -Vector3.UnitZ, 14, GetRingColor,
            new(0.2f, radius * 0.86f), new(0, radius * 0.88f), new(0.08f, radius), new(length * 0.3f, radius * 1.04f),
            new(length * 0.36f, radius * 1.04f), new(length * 0.6f, radius * 0.92f), new(length * 0.8f, radius * 0.74f),
            new(length, radius * 0.6f), new(length * 0.9f, radius * 0.5f));
        Mesh.UsePaint(VehiclePaints.GapColor).AddDisc(frontCentre - new Vector3(0, 0, 0.2f), Vector3.UnitZ, radius * 0.9f, 14);
        AddBlades(frontCentre - new Vector3(0, 0, 0.14f), radius * 0.84f, bladeCount);
        Mesh.UsePaint(Paints.Accent).AddLathe(frontCentre - new Vector3(0, 0, 0.2f), Vector3.UnitZ, 8, // hub
            new Vector2(0, radius * 0.28f), new(0.12f, radius * 0.24f), new(0.26f, 0));

        Color? GetRingColor(int ringIndex) => ringIndex switch
        {
            0 or 7 => null,
            1 => GetFinalGold(Paints.Light),
            3 => Paints.Accent,
            5 => Paints.Secondary,
            6 => VehiclePaints.Gunmetal,
            _ => Paints.Main,
        };
    }
}
