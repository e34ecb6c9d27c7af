/*
 * Adds the engine that suits the kind of vehicle, starting from AddEngine, which hands the stage
 * to one of three builders. These share AddSkids for the stand, and AddCylinder, AddFan and
 * AddBlades for smaller parts. The shapes go into _mesh and take its current paint, which the
 * helpers change, so a caller has to choose its paint again after calling one. Where a lathe gets
 * a colour function, index i colours the band between ring i and ring i + 1, and null keeps the
 * current paint. The front of an engine points along positive Z.
 */
namespace Fenwaith.Content;

/// <summary>
/// Builds engines on a stand: V engines for vehicles on tracks and wheels, radial engines for robots, and turbines for flying vehicles.
/// </summary>
public sealed partial class VehicleBuilder
{
    private void AddEngine(int stage)
    {
        // Kinds that are not named here fall through to the radial engine, so a new kind gets one
        // without an error.
        Action<int> build = _design.Kind switch
        {
            VehicleKind.Tracked or VehicleKind.Wheeled => AddVEngine,
            VehicleKind.Flying => AddTurbine,
            _ => AddRadialEngine,
        };
        build(stage);
    }

    /// <summary>Adds the stand of an engine: two skids with cross-pieces.</summary>
    private void AddSkids(float length, float halfSpacing = 0.5f)
    {
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.WithMirroredCopy(() => _mesh.AddBox(new(halfSpacing, 0.08f, 0), new(0.16f, 0.16f, length), 0.03f));
        // The cross-pieces lie at 0.32 of the length on either side of the middle, and reach from
        // the centre line of one skid to that of the other.
        foreach (var end in new[] { -1, 1 }) _mesh.AddBox(new(0, 0.16f, end * length * 0.32f), new(halfSpacing * 2, 0.14f, 0.2f));
    }

    /// <summary>Adds a V engine with four to ten cylinders. Larger ones also have a row of open intake funnels.</summary>
    private void AddVEngine(int stage)
    {
        const float cylinderSpacing = 0.4f, bankAngle = 0.62f, axleHeight = 0.62f;
        // Stage 3 has 4 pairs and a length of 1.8. Its outer cylinders are centred at 0.6 from the
        // middle, which leaves 0.3 up to each end of the crankcase.
        var (pairCount, length) = (stage + 1, (stage + 1) * cylinderSpacing + 0.2f);
        AddSkids(length + 0.3f);
        UseMainPaint();
        _mesh.AddHull(new(-length / 2, 0.34f, 0.24f, 0.94f, 0.12f), new(length / 2, 0.34f, 0.24f, 0.94f, 0.12f));
        // Each bank is built upright around the origin, tilted about the axle, and then lifted to
        // axleHeight. The order of the two matrices matters, since the tilt must happen before the
        // lift.
        foreach (var side in new[] { -1, 1 })
            _mesh.WithTransform(Matrix4x4.CreateRotationZ(side * bankAngle) * Matrix4x4.CreateTranslation(0, axleHeight, 0), () =>
            {
                for (var i = 0; i < pairCount; i++) AddCylinder(new(0, 0.2f, GetPairZ(i)), Vector3.UnitY, 0.17f, 0.52f);
                // This must follow the loop, because AddCylinder leaves gunmetal as the current
                // paint.
                UsePaint(stage >= 2 ? _paints.Accent : _paints.Light);
                _mesh.AddBox(new(0, 0.79f, 0), new(0.34f, 0.18f, length), 0.05f);
            });
        _mesh.WithMirroredCopy(() => // exhaust pipes
        {
            _mesh.UsePaint(VehiclePaints.Gunmetal);
            // Each branch goes outwards and down by about 0.3, from (0.46, 0.9) to (0.76, 0.6),
            // where it meets the axis of the long pipe.
            for (var i = 0; i < pairCount; i++)
                _mesh.AddLathe(new(0.46f, 0.9f, GetPairZ(i)), new(1, -1, 0), 5, new Vector2(0, 0.07f), new(0.42f, 0.07f));
            _mesh.UsePaint(stage == UpgradableItem.StageCount ? VehiclePaints.Gold : VehiclePaints.Gunmetal.Shade(1.3f));
            // The pipe starts at the front of the crankcase and runs backwards for length + 0.3,
            // so it ends 0.3 behind the crankcase, a little beyond the gearbox, which ends at
            // 0.26.
            _mesh.AddLathe(new(0.76f, 0.6f, length / 2), -Vector3.UnitZ, 8,
                new Vector2(0, 0), new(0, 0.1f), new(length + 0.1f, 0.1f), new(length + 0.12f, 0.14f), new(length + 0.3f, 0.14f));
        });
        _mesh.UsePaint(VehiclePaints.Gunmetal); // the gearbox behind the engine
        _mesh.AddLathe(new(0, axleHeight, -length / 2), -Vector3.UnitZ, 10, ring => ring == 0 ? _paints.Secondary : null,
            new(0, 0.36f), new(0.12f, 0.36f), new(0.12f, 0.2f), new(0.26f, 0.16f));
        AddFan(new(0, axleHeight + 0.02f, length / 2), 0.36f);
        if (stage >= 3) AddIntakeFunnels(stage, length);

        // Centres the pairs on zero. Dividing by 2f keeps the half steps of an even count: 4 pairs
        // stand at -0.6, -0.2, 0.2 and 0.6.
        float GetPairZ(int pairIndex) => (pairIndex - (pairCount - 1) / 2f) * cylinderSpacing;
    }

    /// <summary>Adds a row of intake funnels on an airbox. Each stage has one more than the stage before it.</summary>
    private void AddIntakeFunnels(int stage, float length)
    {
        UseSecondaryPaint();
        _mesh.AddBox(new(0, 1.24f, -0.1f), new(0.34f, 0.4f, length * 0.6f), 0.05f);
        _mesh.UsePaint(stage == UpgradableItem.StageCount ? VehiclePaints.Gold : _paints.Light);
        // The count is stage - 1, so the middle index is (stage - 2) / 2. At stage 4 the funnels
        // stand at -0.5, -0.1 and 0.3. The step of 0.4 equals cylinderSpacing in AddVEngine but is
        // written separately.
        for (var i = 0; i < stage - 1; i++)
        {
            // The airbox reaches up to 1.24 + 0.2 = 1.44, so funnels that start at 1.42 are sunk
            // into it slightly.
            var position = new Vector3(0, 1.42f, -0.1f + (i - (stage - 2) / 2f) * 0.4f);
            _mesh.AddLathe(position, Vector3.UnitY, 8, static ring => ring >= 2 ? VehiclePaints.GapColor : null,
                new(0, 0.12f), new(0.26f, 0.18f), new(0.26f, 0.13f), new(0.1f, 0.1f));
        }
    }

    /// <summary>Adds a cylinder with two cooling fins.</summary>
    private void AddCylinder(Vector3 bottomCentre, Vector3 axis, float radius, float height)
    {
        var (coreRadius, finRadius) = (radius * 0.8f, radius * 1.1f);
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        // Two rings at the same distance with different radii make a sharp step, which forms the
        // flat faces of a fin. Bands 2 and 6 are the outer edges of the fins and get a different
        // shade.
        _mesh.AddLathe(bottomCentre, axis, 6, ring => ring is 2 or 6 ? VehiclePaints.Gunmetal.Shade(1.5f) : null,
            new(0, coreRadius), new(height * 0.22f, coreRadius),
            new(height * 0.22f, finRadius), new(height * 0.42f, finRadius),
            new(height * 0.42f, coreRadius), new(height * 0.62f, coreRadius),
            new(height * 0.62f, finRadius), new(height * 0.82f, finRadius),
            new(height * 0.82f, coreRadius), new(height, coreRadius));
    }

    private void AddFan(Vector3 position, float radius)
    {
        _mesh.UsePaint(VehiclePaints.GapColor);
        _mesh.AddLathe(position, Vector3.UnitZ, 12, ring => ring <= 1 ? _paints.Secondary : null,
            new(0, radius), new(0.18f, radius), new(0.18f, radius * 0.88f), new(0.06f, radius * 0.88f));
        // The blades stand inside the ring, whose inner wall runs from 0.18 back to 0.06.
        // AddBlades changes the paint, so the hub needs its own choice afterwards.
        AddBlades(position + new Vector3(0, 0, 0.13f), radius * 0.86f, 6);
        _mesh.UsePaint(VehiclePaints.Gunmetal);
        _mesh.AddLathe(position, Vector3.UnitZ, 8, new Vector2(0, radius * 0.26f), new(0.22f, radius * 0.22f));
    }

    private void AddBlades(Vector3 position, float radius, int count)
    {
        _mesh.UsePaint(_paints.Light);
        // Each blade is modelled pointing up, turned to its share of the circle and then moved
        // into place. Its width is divided by count, so more blades are narrower: about 0.32 of
        // the radius for six, and 0.21 for nine. One long edge lies 0.06 further forward than the
        // other, which gives the blade its pitch.
        for (var i = 0; i < count; i++)
            _mesh.WithTransform(Matrix4x4.CreateRotationZ(i * MathF.Tau / count) * Matrix4x4.CreateTranslation(position), () =>
                _mesh.AddQuad(
                    new(-radius * 0.05f, radius, 0.03f), new(radius * 1.9f / count, radius * 0.96f, -0.03f),
                    new(radius * 0.12f, radius * 0.34f, -0.03f), new(-radius * 0.05f, radius * 0.34f, 0.03f)));
    }

    /// <summary>
    /// Adds a radial engine with five, seven or nine cylinders around a drum. The last stage has two rows of seven, and a golden ring.
    /// </summary>
    private void AddRadialEngine(int stage)
    {
        const float axleHeight = 1.1f, rowSpacing = 0.46f;
        var (count, rowCount) = stage switch { 1 => (5, 1), 2 => (7, 1), 3 => (9, 1), _ => (7, 2) };
        var capColor = stage switch { 1 => _paints.Secondary, 2 => _paints.Light, 3 => _paints.Accent, _ => VehiclePaints.Gold };
        // More cylinders are thinner so that they fit around the same drum: the radius is 0.195
        // for five and 0.151 for nine. backZ lies 0.34 behind the last row, at -0.34 for one row
        // and -0.8 for two.
        var (radius, backZ) = (0.25f - 0.011f * count, -0.34f - rowSpacing * (rowCount - 1));
        // With this shift and length, the front of the skids stays at 0.55 while the rear moves
        // back with backZ, to backZ - 0.55.
        _mesh.WithTransform(Matrix4x4.CreateTranslation(0, 0, backZ / 2), () => AddSkids(1.1f - backZ));
        UseSecondaryPaint();
        _mesh.WithMirroredCopy(() => _mesh.AddPlate(0.36f, 0.5f, 0.03f,
            new(backZ - 0.3f, 0.16f), new(backZ - 0.2f, axleHeight), new(backZ, axleHeight), new(backZ + 0.1f, 0.16f)));
        UseMainPaint();
        // The lathe starts at backZ - 0.1, and the later distances subtract backZ again. The nose
        // therefore stays in place, ending at 0.5, and a second row lengthens the drum backwards.
        _mesh.AddLathe(new(0, axleHeight, backZ - 0.1f), Vector3.UnitZ, 12,
            ring => ring == 0 ? VehiclePaints.Gunmetal : ring >= 4 ? _paints.Accent : null,
            new(0, 0),
            new(0, 0.3f),
            new(0.06f, 0.42f),
            new(0.2f - backZ, 0.42f),
            new(0.3f - backZ, 0.3f),
            new(0.5f - backZ, 0.24f),
            new(0.6f - backZ, 0.12f));
        for (var row = 0; row < rowCount; row++)
            for (var i = 0; i < count; i++)
            {
                // The second row is turned by half a step, about 26 degrees for seven cylinders,
                // so its cylinders show in the gaps of the first.
                var (sin, cos) = MathF.SinCos((i + row * 0.5f) * MathF.Tau / count);
                var direction = new Vector3(sin, cos, 0);
                // The base lies at 0.38 from the axle, inside the drum's radius of 0.42, so the
                // foot of the cylinder is hidden.
                var cylinderBase = new Vector3(0, axleHeight, -rowSpacing * row) + direction * 0.38f;
                AddCylinder(cylinderBase, direction, radius, 0.42f);
                _mesh.UsePaint(capColor);
                _mesh.AddLathe(cylinderBase + direction * 0.42f, direction, 6,
                    new Vector2(0, radius * 1.05f), new(0.1f, radius * 1.05f), new(0.15f, radius * 0.6f));
            }
        _mesh.UsePaint(stage == UpgradableItem.StageCount ? VehiclePaints.Gold : VehiclePaints.Gunmetal.Shade(1.3f));
        // The profile returns to its first point, which closes the ring on all four sides.
        _mesh.AddLathe(new(0, axleHeight, backZ + 0.1f), Vector3.UnitZ, 16,
            new Vector2(0, 0.6f), new(0, 0.74f), new(0.18f, 0.74f), new(0.18f, 0.6f), new(0, 0.6f));
    }

    /// <summary>
    /// Adds a turbine that gets longer and wider with each stage. Later stages add cooling ribs, boosters at the sides, and finally a
    /// golden rim.
    /// </summary>
    private void AddTurbine(int stage)
    {
        var (radius, length, axleHeight) = (0.42f + 0.04f * stage, 1.5f + 0.14f * stage, 0.9f);
        AddSkids(length * 0.8f, 0.4f);
        UseSecondaryPaint();
        foreach (var end in new[] { -1, 1 }) _mesh.AddBox(new(0, 0.4f, end * length * 0.24f), new(0.8f, 0.5f, 0.14f), 0.03f, 0.8f);
        AddJet(new(0, axleHeight, 0), radius, length, 9, stage);
        if (stage >= 2) // ribs that cool the hot end of the turbine
        {
            var translation = Matrix4x4.CreateTranslation(0, axleHeight, -length * 0.22f);
            // The half step keeps the ribs away from the top, the bottom and the sides, where the
            // boosters are attached from stage 3.
            for (var i = 0; i < 8; i++) _mesh.WithTransform(Matrix4x4.CreateRotationZ((i + 0.5f) * MathF.Tau / 8) * translation, AddRib);
        }
        if (stage >= 3)
            _mesh.WithMirroredCopy(() =>
            {
                UseSecondaryPaint();
                // The strut reaches from 0.1 inside the turbine's radius to 0.3 outside it. The
                // booster begins at about 0.1 outside, so both ends are buried.
                _mesh.AddBox(new(radius + 0.1f, axleHeight, 0), new(0.4f, 0.16f, 0.5f), 0.03f);
                AddJet(new(radius + 0.34f, axleHeight, -0.1f), 0.24f, length * 0.7f, 6, stage);
            });

        void AddRib()
        {
            UsePaint(_paints.Light);
            // The points are pairs of Z and height. The inner edge, from 0.6 to 0.9 of the radius,
            // follows the narrowing hull just below its surface.
            _mesh.AddPlate(-0.05f, 0.05f, 0.02f,
                new(-length * 0.2f, radius * 0.6f), new(-length * 0.2f, radius * 0.86f),
                new(-length * 0.12f, radius * 1.04f), new(length * 0.08f, radius * 1.12f), new(length * 0.16f, radius * 0.9f));
        }
    }

    private void AddJet(Vector3 centre, float radius, float length, int bladeCount, int stage)
    {
        var frontCentre = centre + new Vector3(0, 0, length / 2);
        var lipColor = stage == UpgradableItem.StageCount ? VehiclePaints.Gold : _paints.Light;
        _mesh.UsePaint(VehiclePaints.GapColor);
        // The profile begins 0.2 inside the intake, comes forward to the lip, follows the outside
        // to the rear, and turns back into the nozzle.
        _mesh.AddLathe(frontCentre, -Vector3.UnitZ, 14, GetRingColor,
            new(0.2f, radius * 0.86f), new(0, radius * 0.88f), new(0.08f, radius), new(length * 0.3f, radius * 1.04f),
            new(length * 0.36f, radius * 1.04f), new(length * 0.6f, radius * 0.92f), new(length * 0.8f, radius * 0.74f),
            new(length, radius * 0.6f), new(length * 0.9f, radius * 0.5f));
        _mesh.UsePaint(VehiclePaints.GapColor);
        // Closes the intake behind the blades. At 0.9 of the radius, the disc reaches past the
        // inner wall at 0.86, so its edge is hidden in the shell.
        _mesh.AddDisc(frontCentre - new Vector3(0, 0, 0.2f), Vector3.UnitZ, radius * 0.9f, 14);
        AddBlades(frontCentre - new Vector3(0, 0, 0.14f), radius * 0.84f, bladeCount);
        _mesh.UsePaint(_paints.Accent);
        _mesh.AddLathe(frontCentre - new Vector3(0, 0, 0.2f), Vector3.UnitZ, 8,
            new Vector2(0, radius * 0.28f), new(0.12f, radius * 0.24f), new(0.26f, 0));

        Color? GetRingColor(int ringIndex) => ringIndex switch
        {
            0 or 7 => null,
            1 => lipColor,
            3 => _paints.Accent,
            5 => _paints.Secondary,
            6 => VehiclePaints.Gunmetal,
            _ => _paints.Main,
        };
    }
}
