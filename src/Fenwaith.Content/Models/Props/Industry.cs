namespace Fenwaith.Content;

/// <summary>Builds parts of industrial plants and mines. Each is centred on the origin and stands at y = 0.</summary>
public static class Industry
{
    // dimensions that a model shares with its collider
    private const float CoolingTowerDepth = 1.5f, CoolingTowerHeight = 17, CoolingTowerTopRadius = 5;
    private const float GangwayHeight = 8.4f, GangwayWidth = 4, GangwayThickness = 0.7f;

    /// <summary>Adds a bar from one point to another. Three sides are enough for a thin bar.</summary>
    public static void AddBeam(MeshBuilder mesh, Vector3 start, Vector3 end, float width, int sideCount = 4) =>
        mesh.AddLathe(start, end - start, sideCount, new Vector2(0, width * 0.7f), new(Vector3.Distance(start, end), width * 0.7f));

    /// <summary>Adds a piece of pipe on three supports, which vehicles can use as cover.</summary>
    public static void AddPipe(MeshBuilder mesh, Color color, Color accentColor)
    {
        const float length = 12, radius = 0.85f, innerRadius = 0.7f, axisHeight = 1.5f;
        mesh.UsePaint(color).AddLathe(new(0, axisHeight, -length / 2), Vector3.UnitZ, 8,
            ring => ring switch { 0 or 6 => PropColors.Rubber, 3 => accentColor, _ => null },
            new(0, 0), new(0, innerRadius), new(0, radius), new(5.2f, radius),
            new(6.8f, radius), new(length, radius), new(length, innerRadius), new(length, 0));
        mesh.UsePaint(PropColors.Iron);
        foreach (var z in new[] { -4.8f, 0, 4.8f }) mesh.AddBox(new(0, 0.4f, z), new(1.5f, 1.6f, 0.7f));
        mesh.AddToWall(0, 0, AddCollars, footHeight: axisHeight);
        foreach (var side in new[] { -1, 1 }) mesh.AddToWall(side * 90, 0.785f, () => AddArrows(side), footHeight: axisHeight);

        void AddCollars()
        {
            const float collarRadius = 0.92f, width = 0.24f;
            mesh.UsePaint(color.Shade(0.72f));
            foreach (var z in new[] { -2.5f, 2.3f })
                mesh.AddLathe(new(0, 0, z), Vector3.UnitZ, 8, new Vector2(0, collarRadius), new(width, collarRadius));
        }

        // adds arrows that show the direction of the flow
        void AddArrows(int directionSign)
        {
            const float halfHeight = 0.24f, protrusion = 0.06f;
            mesh.UsePaint(accentColor);
            foreach (var x in new[] { -3.4f, 3.4f })
            {
                float neckX = x + directionSign * 0.4f, tipX = neckX + directionSign * 0.45f;
                mesh.AddRectangle(x, 0, 0.8f, 0.14f);
                mesh.AddTriangle(new(tipX, 0, protrusion), new(neckX, -halfHeight * directionSign, protrusion),
                    new(neckX, halfHeight * directionSign, protrusion));
            }
        }
    }

    /// <summary>Adds a cooling tower with its steam.</summary>
    public static void AddCoolingTower(MeshBuilder mesh, Color wallColor, Color accentColor, Color steamColor)
    {
        const int sideCount = 14;
        const float baseHeight = 1.2f;
        mesh.UsePaint(PropColors.Iron)
            .AddLathe(default, Vector3.UnitY, sideCount, new Vector2(-CoolingTowerDepth, 7.6f), new(baseHeight, 7.2f));
        mesh.UsePaint(wallColor).AddLathe(new(0, baseHeight, 0), Vector3.UnitY, sideCount, ring => ring == 3 ? accentColor : null,
            new(0, 6.9f), new(6, 5.3f), new(12, 4.6f), new(15.5f, 4.8f), new(CoolingTowerHeight, CoolingTowerTopRadius),
            new(CoolingTowerHeight, 4.1f), new(15, 4));
        for (var i = 0; i < sideCount; i++) // openings for air all around, except behind the two ladders
            if (i % (sideCount / 2) != 0)
                mesh.AddToWall(i * 360f / sideCount, 6.73f, AddOpening, footHeight: baseHeight, lean: 0.27f, isLarge: true);
        foreach (var degrees in new[] { 0, 180 }) AddLadders(degrees);
        AddSteam();

        void AddOpening() => mesh.UsePaint(PropColors.Rubber).AddRectangle(0, 1, 2.2f, 1.4f, 0.1f);

        // adds one ladder for each part of the wall, because each leans differently
        void AddLadders(int degrees)
        {
            mesh.AddToWall(degrees, 6.73f, () => AddLadder(-0.2f, 6.1f), footHeight: baseHeight, lean: 0.27f);
            mesh.AddToWall(degrees, 5.17f, () => AddLadder(-0.1f, 6), footHeight: baseHeight + 6, lean: 0.12f);
            mesh.AddToWall(degrees, 4.48f, () => AddLadder(0, 3.5f), footHeight: baseHeight + 12, lean: -0.06f);
        }

        void AddLadder(float bottom, float top) => mesh.AddLadder(0, bottom, top, PropColors.Iron);

        void AddSteam()
        {
            mesh.UsePaint(steamColor, 1).Glow = 0.3f;
            foreach (var (x, y, size) in new[] { (0.3f, 18.5f, 4), (2.2f, 22.5f, 4.9f), (6, 26.5f, 5.4f), (11, 30, 4.2f) })
                mesh.AddBall(new(x, y, 0.2f * x), new(size, size * 0.8f, size), 1, direction => GetLumpScale(direction, (int)x));
        }

        static float GetLumpScale(Vector3 direction, int seed) =>
            0.92f + 0.16f * Noise.GetValue((int)(direction.X * 9), (int)(direction.Y * 9), seed);
    }

    /// <summary>Adds the part of a cooling tower that stops vehicles.</summary>
    public static void AddCoolingTowerCollider(MeshBuilder mesh) => mesh.AddLathe(default, Vector3.UnitY, 10,
        new Vector2(-CoolingTowerDepth, 7.4f), new(CoolingTowerHeight, CoolingTowerTopRadius));

    /// <summary>Adds a lattice tower on four leaning legs, with its load in the middle.</summary>
    public static void AddDerrick(MeshBuilder mesh, Color frameColor, Color accentColor, float height = 26)
    {
        const int floorCount = 4;
        const float bottomHalfWidth = 5, topHalfWidth = 1.3f;
        mesh.UsePaint(frameColor);
        for (var side = 0; side < 4; side++)
        {
            Beam.Add(mesh, GetCorner(side, -0.04f), GetCorner(side, 1), 0.5f);
            for (var floor = 0; floor < floorCount; floor++) AddBraces(side, floor);
        }
        mesh.UsePaint(accentColor).AddBox(new(0, height + 0.7f, 0), new(4, 1.6f, 4), 0.3f); // head
        mesh.UsePaint(PropColors.Rubber);
        Beam.Add(mesh, new(0, 1, 0), new(0, height, 0), 0.4f);
        mesh.UsePaint(accentColor).AddBox(new(0, height * 0.45f, 0), new(1.6f, 2.4f, 1.6f), 0.2f); // load
        mesh.UseGlow(0xFFD05A).AddBall(new(0, height + 2.1f, 0), new(0.5f), 0);

        // adds a horizontal bar at the top of a floor, and a diagonal one below it
        void AddBraces(int side, int floor)
        {
            var nextSide = (side + 1) % 4;
            var (lowerFraction, upperFraction) = (floor / (float)floorCount, (floor + 1f) / floorCount);
            var (startSide, endSide) = floor % 2 == 0 ? (side, nextSide) : (nextSide, side);
            Beam.Add(mesh, GetCorner(side, upperFraction), GetCorner(nextSide, upperFraction), 0.3f);
            Beam.Add(mesh, GetCorner(startSide, lowerFraction), GetCorner(endSide, upperFraction), 0.22f);
        }

        Vector3 GetCorner(int side, float fraction)
        {
            var halfWidth = float.Lerp(bottomHalfWidth, topHalfWidth, fraction);
            return new(side is 0 or 1 ? halfWidth : -halfWidth, fraction * height, side is 1 or 2 ? halfWidth : -halfWidth);
        }
    }

    /// <summary>Adds a lamp on a post, which shows drivers the way at dusk.</summary>
    public static void AddBeacon(MeshBuilder mesh, Color lightColor)
    {
        const float lampTop = 4.25f;
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, 0.2f, 0), new(0.9f, 1, 0.9f), 0.1f);
        Beam.Add(mesh, new(0, 0.5f, 0), new(0, lampTop - 0.65f, 0), 0.16f);
        mesh.UseGlow(lightColor, 0.95f).AddBox(new(0, lampTop - 0.35f, 0), new(0.5f, 0.7f, 0.5f));
        mesh.UsePaint(PropColors.Rubber).AddBox(new(0, lampTop + 0.1f, 0), new(0.8f, 0.2f, 0.8f));
    }

    /// <summary>Adds a marked circle on level ground, too thin to affect wheels.</summary>
    public static void AddPad(MeshBuilder mesh, Color plateColor, Color accentColor)
    {
        const float radius = 9, height = 0.09f;
        const int sideCount = 20;
        mesh.UsePaint(plateColor, 1).AddLathe(default, Vector3.UnitY, sideCount, ring => ring == 2 ? accentColor : null,
            new(-0.4f, radius), new(height, radius), new(height, radius - 0.8f), new(height, radius - 1.6f));
    }

    /// <summary>Adds a steel bridge from one wall of a trench to the other, high enough to drive below.</summary>
    public static void AddGangway(MeshBuilder mesh, Color frameColor, Color accentColor, float length)
    {
        const float railX = 1.9f, railHeight = GangwayHeight + 2, panelLength = 4.5f;
        mesh.UsePaint(frameColor).AddBox(new(0, GangwayHeight, 0), new(GangwayWidth, GangwayThickness, length), 0.1f);
        mesh.WithMirroredCopy(() =>
        {
            mesh.UsePaint(accentColor).AddBox(new(railX, railHeight, 0), new(0.3f, 0.3f, length));
            mesh.UsePaint(frameColor);
            for (var z = -length / 2; z < length / 2 - 1; z += panelLength)
                Beam.Add(mesh, new(railX, GangwayHeight, z), new(railX, railHeight, z + panelLength), 0.2f);
        });
    }

    /// <summary>Adds the part of a steel bridge that stops shells, and vehicles that fall onto it.</summary>
    public static void AddGangwayCollider(MeshBuilder mesh, float length) =>
        mesh.AddBox(new(0, GangwayHeight, 0), new(GangwayWidth, GangwayThickness, length));

    /// <summary>Adds a striped barrier across a road, seven metres long.</summary>
    public static void AddBarrier(MeshBuilder mesh, Color accentColor)
    {
        const int stripeCount = 5;
        const float stripeWidth = 1.4f;
        mesh.UsePaint(PropColors.Rubber);
        foreach (var x in new[] { -2.6f, 2.6f }) mesh.AddBox(new(x, 0.5f, 0), new(0.5f, 1.6f, 1.1f));
        mesh.WithUndersides(() =>
        {
            for (var i = 0; i < stripeCount; i++)
                mesh.UsePaint(i % 2 == 0 ? accentColor : PropColors.WhiteMarking)
                    .AddBox(new((i - stripeCount / 2) * stripeWidth, 1.3f, 0), new(stripeWidth, 0.7f, 0.3f));
        });
    }

    /// <summary>Adds a pole that marks the edge of a pit.</summary>
    public static void AddMarker(MeshBuilder mesh, Color accentColor)
    {
        const float tipBottom = 1.9f;
        mesh.UsePaint(PropColors.WhiteMarking);
        Beam.Add(mesh, new(0, -0.4f, 0), new(0, tipBottom, 0), 0.13f);
        mesh.UsePaint(accentColor);
        Beam.Add(mesh, new(0, tipBottom, 0), new(0, tipBottom + 0.8f, 0), 0.16f);
    }
}
