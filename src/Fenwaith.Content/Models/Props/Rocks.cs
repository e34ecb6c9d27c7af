namespace Fenwaith.Content;

/// <summary>Builds rocks. Each is centred on the origin and stands at y = 0.</summary>
public static class Rocks
{
    /// <summary>
    /// Adds rock that has weathered in layers: uneven rings, narrower above each ledge. Mesas, pillars, basalt and ice only differ in
    /// colours and proportions.
    /// </summary>
    /// <param name="hasBays">Whether layers above the first one have recesses. Small rocks with recesses look like broken boxes.</param>
    public static void AddLayeredRock(
        MeshBuilder mesh, int seed, float radius, float height, int layerCount, float taper, float roughness,
        Color[] colors, Color topColor, int sideCount = 9, Color? ledgeColor = null, bool hasBays = true)
    {
        const int firstSeed = 20; // seed for the outline that all rings of the first layer share
        float lowerHeight = GetBottomHeight(radius), lowerRadius = radius;
        float[] maxRadii = [.. Enumerable.Repeat(float.MaxValue, sideCount)];
        for (var layer = 0; layer < layerCount; layer++)
        {
            float upperHeight = height * MathF.Pow((layer + 1f) / layerCount, 0.9f),
                upperRadius = radius * (1 - taper * (layer + 1f) / layerCount);
            var (ledgeFactor, outlineSeed) = layer == 0 ? (1.12f, firstSeed) : (1, firstSeed + layer + 1);
            mesh.UsePaint(colors[layer % colors.Length]);
            if (ledgeColor is { } edgeColor) mesh.EdgeColor = edgeColor;
            Vector3[] bottomRing = CreateRing(lowerHeight, lowerRadius * ledgeFactor, firstSeed + layer),
                rimRing = CreateRing(upperHeight - (upperHeight - lowerHeight) * 0.12f, upperRadius * 1.03f, outlineSeed);
            // The lowest ring of a layer is hidden in the layer below, so it is dark. An extra ring right above the ledge keeps the rest of
            // the wall from getting darker too.
            Vector3[][] extraRings = layer == 0
                ? []
                : [[.. bottomRing.Zip(rimRing, static (lower, upper) => Vector3.Lerp(lower, upper, 0.1f))]];
            Vector3[][] rings =
            [
                bottomRing,
                .. extraRings,
                rimRing,
                CreateRing(upperHeight, upperRadius * 0.98f, outlineSeed),
                // the top is a fan of triangles around the centre, which doesn't cover the recesses
                [.. Enumerable.Repeat(upperHeight * Vector3.UnitY, sideCount)],
            ];
            var firstVertex = mesh.Vertices.Count;
            mesh.AddLoft(rings, (band, _) => band == extraRings.Length + 1, hasFirstCap: false);
            // paints only the flat top; ledges are steeper
            if (layer == layerCount - 1) mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.999f ? topColor : null);
            lowerHeight = upperHeight - 0.02f;
            lowerRadius = upperRadius * (0.94f - 0.05f * Noise.GetValue(layer, 9, seed));
        }

        Vector3[] CreateRing(float y, float ringRadius, int outlineSeed)
        {
            var ring = new Vector3[sideCount];
            for (var i = 0; i < sideCount; i++)
            {
                var angle = (i + 0.35f * (Noise.GetValue(i, 7, seed) - 0.5f)) * MathF.Tau / sideCount;
                // no ring may be wider than the foot of the rock
                var pointRadius = MathF.Min(GetPointRadius(i, ringRadius, outlineSeed), maxRadii[i]);
                if (outlineSeed == firstSeed) maxRadii[i] = pointRadius;
                ring[i] = new(MathF.Sin(angle) * pointRadius, y, MathF.Cos(angle) * pointRadius);
            }
            return hasBays && outlineSeed != firstSeed ? ring : FillConcavities(ring);
        }

        float GetPointRadius(int i, float ringRadius, int outlineSeed)
        {
            var outline = roughness * (Noise.GetValue(i, 0, seed) - 0.5f) * 1.6f;
            var unevenness = roughness * 0.35f * (Noise.GetValue(i, outlineSeed, seed) - 0.5f);
            return ringRadius * (1 + outline + unevenness);
        }
    }

    /// <summary>
    /// Fills the recesses of an outline, until it is convex. The collider is convex too, so vehicles would otherwise hit an invisible wall
    /// in front of each recess.
    /// </summary>
    private static Vector3[] FillConcavities(Vector3[] ring)
    {
        return [.. ring.Select((corner, i) =>
        {
            var maxScale = 1f;
            for (var stepsBack = 1; stepsBack < ring.Length / 2; stepsBack++)
                for (var stepsForward = 1; stepsBack + stepsForward < ring.Length / 2f; stepsForward++)
                    maxScale = MathF.Max(maxScale, GetScaleToLine(corner, GetCorner(i - stepsBack), GetCorner(i + stepsForward)));
            return corner * new Vector3(maxScale, 1, maxScale);
        })];

        Vector3 GetCorner(int i) => ring[(i + ring.Length) % ring.Length];
    }

    /// <summary>
    /// Returns the factor by which a corner has to move away from the centre to lie on the line between two other points.
    /// </summary>
    private static float GetScaleToLine(Vector3 corner, Vector3 start, Vector3 end)
    {
        var line = end - start;
        return (line.X * start.Z - line.Z * start.X) / (line.X * corner.Z - line.Z * corner.X);
    }

    /// <summary>
    /// Returns the height of a rock's lower end. It is deep enough to reach the ground all around, even on a slope, because vehicles get
    /// stuck below rocks that hang in the air.
    /// </summary>
    private static float GetBottomHeight(float radius) => -1.5f - 0.6f * radius;

    /// <summary>
    /// Adds a mountain of irregular triangles. Steep triangles show rock; flat and high ones show the snow, sand or ash on it.
    /// </summary>
    public static void AddMountain(
        MeshBuilder mesh, int seed, float radius, float height,
        Color[] rockColors, Color coverColor, float coverThreshold = 0.62f, int sideCount = 11)
    {
        const int ringCount = 6, convexRingCount = 2;
        Vector3[][] points = [.. Enumerable.Range(0, ringCount + 1).Select(CreateRing)];
        // These corners must not overhang the edge below them, because a black gap would be visible there.
        for (var i = 0; i < sideCount; i++)
        {
            var scale = MathF.Min(GetScaleToLine(points[convexRingCount][i], GetPoint(convexRingCount - 1, i + sideCount - 1),
                GetPoint(convexRingCount - 1, i)), 1);
            points[convexRingCount][i] *= new Vector3(scale, 1, scale);
        }
        for (var ringIndex = 0; ringIndex < ringCount; ringIndex++)
            for (var i = 0; i < sideCount; i++)
            {
                Vector3 a = GetPoint(ringIndex, i), b = GetPoint(ringIndex, i + 1), c = GetPoint(ringIndex + 1, i),
                    d = GetPoint(ringIndex + 1, i + 1);
                if (ringIndex % 2 == 0)
                {
                    AddTriangle(a, c, b);
                    AddTriangle(b, c, d);
                }
                else
                {
                    AddTriangle(a, d, b);
                    AddTriangle(a, c, d);
                }
            }

        Vector3 GetPoint(int ringIndex, int i) => points[ringIndex][i % sideCount];

        Vector3[] CreateRing(int ringIndex)
        {
            var progress = ringIndex / (float)ringCount;
            var offset = new Vector3(Noise.GetValue(1, 1, seed) - 0.5f, 0, Noise.GetValue(2, 1, seed) - 0.5f) * radius * 0.7f * progress;
            Vector3[] ringPoints = [.. Enumerable.Range(0, sideCount).Select(i => GetUprightPoint(ringIndex, i, progress))];
            if (ringIndex <= convexRingCount) ringPoints = FillConcavities(ringPoints);
            return [.. ringPoints.Select(point => point + offset)];
        }

        Vector3 GetUprightPoint(int ringIndex, int i, float progress)
        {
            var radiusFactor = MathF.Pow(1 - progress, 1.25f);
            var angle = (i + 0.5f * (ringIndex % 2) + 0.5f * (Noise.GetValue(i, ringIndex, seed) - 0.5f)) * MathF.Tau / sideCount;
            var ridgeFactor = 1 + 0.5f * (Noise.GetValue(i / 2, 40, seed) - 0.5f);
            var pointRadius = radius * radiusFactor * ridgeFactor * (0.86f + 0.28f * Noise.GetValue(i, ringIndex + 10, seed));
            var y = ringIndex switch
            {
                0 => GetBottomHeight(radius),
                ringCount => height,
                _ => height * (progress + 0.09f * (Noise.GetValue(i, ringIndex + 20, seed) - 0.5f)),
            };
            return new Vector3(MathF.Sin(angle) * pointRadius, y, MathF.Cos(angle) * pointRadius);
        }

        void AddTriangle(Vector3 a, Vector3 b, Vector3 c)
        {
            // Skips triangles without an area. The limit is tiny, because heaps are built one metre wide and enlarged later.
            if (Vector3.Cross(c - a, b - a).LengthSquared() < 1e-10f) return;
            var normal = Vector3.Normalize(Vector3.Cross(c - a, b - a));
            float relativeHeight = (a.Y + b.Y + c.Y) / 3 / height, random = Noise.GetValue((int)(a.X * 7 + b.Z * 3), (int)(c.Y * 11), seed);
            var isCovered = normal.Y * 0.7f + relativeHeight * 0.75f + 0.25f * (random - 0.5f) > coverThreshold;
            mesh.UsePaint(isCovered ? coverColor : rockColors[(int)(random * 0.999f * rockColors.Length)], 1);
            mesh.AddTriangle(a, b, c);
        }
    }

    public static void AddBoulder(MeshBuilder mesh, int seed, Color color, Color topColor)
    {
        var firstVertex = mesh.Vertices.Count;
        mesh.UsePaint(color, 1);
        mesh.AddBall(new(0, 0.35f, 0), new(1, 0.8f, 0.85f), 1, GetLumpScale);
        // the upper faces are bleached, dusty or covered with snow
        mesh.Repaint(firstVertex, vertex => vertex.Normal.Y > 0.55f ? topColor : null);

        float GetLumpScale(Vector3 direction) =>
            1 + 0.34f * (Noise.GetValue((int)(direction.X * 50), (int)(direction.Y * 50 + direction.Z * 77), seed) - 0.5f);
    }

    /// <summary>Adds a rock for vehicles to take cover behind. At scale 1, it is about 2.5 metres wide and 0.6 metres high.</summary>
    public static void AddCoverRock(MeshBuilder mesh, int seed, Color[] colors, Color topColor, Color? ledgeColor = null)
    {
        AddLayeredRock(mesh, seed, 1, 0.62f, 2, 0.42f, 0.75f, colors, topColor, 7, ledgeColor, hasBays: false);
        var sideTransform = Matrix4x4.CreateScale(0.45f, 0.5f, 0.45f) * Matrix4x4.CreateTranslation(0.95f, 0, 0.5f - 0.4f * (seed % 3));
        mesh.WithTransform(sideTransform, () => AddLayeredRock(mesh, seed + 5, 1, 0.7f, 1, 0.45f, 0.7f, colors, topColor, 6, ledgeColor));
    }

    /// <summary>Adds six-sided columns of cooled lava, which are highest in the middle.</summary>
    /// <param name="heightDrop">How much lower the outermost columns are, from 0 to 1.</param>
    public static void AddColumns(
        MeshBuilder mesh, int seed, Color color, Color topColor, int ringCount = 2, float height = 5, float heightDrop = 0.8f)
    {
        for (var q = -ringCount; q <= ringCount; q++)
            for (var r = -ringCount; r <= ringCount; r++)
            {
                if (Math.Abs(q + r) > ringCount) continue;
                var relativeDistance = MathF.Max(Math.Abs(q), MathF.Max(Math.Abs(r), Math.Abs(q + r))) / (ringCount + 0.5f);
                var columnHeight = height * (1 - relativeDistance * heightDrop) * (0.75f + 0.5f * Noise.GetValue(q + 9, r + 9, seed));
                var sideColor = color.Shade(0.86f + 0.28f * Noise.GetValue(q + 9, r + 9, seed + 1));
                mesh.UsePaint(topColor, 1);
                var position = new Vector3((q + r * 0.5f) * 1.04f, 0, r * 0.9f);
                mesh.AddLathe(position, Vector3.UnitY, 6, ring => ring == 0 ? sideColor : null,
                    new(-1, 0.6f), new(columnHeight - 0.12f, 0.6f), new(columnHeight, 0.5f));
            }
    }

    /// <summary>Adds a glowing crack: a zigzag of thin quads just above the ground.</summary>
    public static void AddCrack(MeshBuilder mesh, int seed, Color color)
    {
        Vector3 position = new(-3, 0, 0);
        for (var i = 0; i < 6; i++)
        {
            var nextPosition = position
                + new Vector3(0.8f + 0.5f * Noise.GetValue(i, 1, seed), 0, (Noise.GetValue(i, 2, seed) - 0.5f) * 2.2f);
            float halfWidth = GetHalfWidth(i + 0.2f), nextHalfWidth = GetHalfWidth(MathF.Min(i + 1.2f, 6.2f));
            mesh.UseGlow(color, 0.85f);
            mesh.AddQuad(GetSidePoint(position, -halfWidth), GetSidePoint(nextPosition, -nextHalfWidth),
                GetSidePoint(nextPosition, nextHalfWidth), GetSidePoint(position, halfWidth));
            position = nextPosition;
        }

        static float GetHalfWidth(float progress) => 0.17f * MathF.Sin(MathF.PI * progress / 6.2f);
        static Vector3 GetSidePoint(Vector3 position, float offset) => position + new Vector3(0, 0.05f, offset);
    }

    /// <summary>Adds a small volcanic cone with fire in its crater.</summary>
    public static void AddVent(MeshBuilder mesh, int seed, Color[] colors, Color lavaColor)
    {
        AddLayeredRock(mesh, seed, 1, 0.85f, 3, 0.62f, 0.3f, colors, lavaColor, 9);
        mesh.UseGlow(lavaColor, 0.95f);
        mesh.AddLathe(new(0, 0.86f, 0), Vector3.UnitY, 7, new Vector2(-0.1f, 0.3f), new(0.03f, 0.24f));
    }

    /// <summary>Adds lava that flows over a cliff. It falls along z, and the foot of the cliff is at the origin.</summary>
    public static void AddLavaFall(MeshBuilder mesh, Color[] colors, Color topColor, Color lavaColor, Color hotLavaColor)
    {
        const int strandCount = 4;
        const float backZ = -34, bottomHeight = -5, ledgeHeight = 9.5f, topHeight = 19;
        mesh.UsePaint(colors[0]);
        mesh.AddLoft([CreateRing(bottomHeight, 17, 6), CreateRing(ledgeHeight - 1, 14, 1), CreateRing(ledgeHeight, 13, 0)],
            static (band, _) => band == 1, hasFirstCap: false);
        mesh.UsePaint(colors[1]);
        mesh.AddLoft([CreateRing(ledgeHeight, 12, -1), CreateRing(topHeight - 1, 10, -4), CreateRing(topHeight, 9, -5)],
            static (band, _) => band == 1, hasFirstCap: false);
        mesh.Repaint(0, vertex => vertex.Normal.Y > 0.9f ? topColor : null);

        (float Z, float Y, float HalfWidth)[] sections =
            [(backZ, topHeight + 0.3f, 4), (-4.4f, topHeight + 0.3f, 4.5f), (1.5f, ledgeHeight, 5.5f), (7.4f, bottomHeight, 8)];
        for (var sectionIndex = 0; sectionIndex + 1 < sections.Length; sectionIndex++)
            for (var strandIndex = 0; strandIndex < strandCount; strandIndex++)
            {
                mesh.UseGlow(lavaColor.Mix(hotLavaColor,
                    0.45f * (strandIndex % 2) + 0.4f * Noise.GetValue(sectionIndex, strandIndex)), 0.9f);
                mesh.AddQuad(GetPoint(sectionIndex, strandIndex + 1), GetPoint(sectionIndex + 1, strandIndex + 1),
                    GetPoint(sectionIndex + 1, strandIndex),
                    GetPoint(sectionIndex, strandIndex));
            }
        mesh.UseGlow(lavaColor, 0.7f);
        mesh.WithMirroredCopy(() => // the edges of the lava reach into the rock, so that no gap shows
        {
            for (var sectionIndex = 0; sectionIndex + 1 < sections.Length; sectionIndex++)
                mesh.AddQuad(GetHiddenPoint(sectionIndex), GetHiddenPoint(sectionIndex + 1), GetPoint(sectionIndex + 1, strandCount),
                    GetPoint(sectionIndex, strandCount));
        });

        Vector3 GetHiddenPoint(int sectionIndex) => GetPoint(sectionIndex, strandCount) - new Vector3(0, 0.6f, sectionIndex == 0 ? 0 : 6);

        Vector3 GetPoint(int sectionIndex, int strandIndex)
        {
            var (z, y, halfWidth) = sections[sectionIndex];
            return new((strandIndex * 2f / strandCount - 1) * halfWidth, y, z);
        }

        static Vector3[] CreateRing(float y, float ringHalfWidth, float frontZ) =>
        [
            new(ringHalfWidth, y, backZ), new(ringHalfWidth, y, frontZ - 6), new(ringHalfWidth * 0.6f, y, frontZ),
            new(-ringHalfWidth * 0.6f, y, frontZ), new(-ringHalfWidth, y, frontZ - 6), new(-ringHalfWidth, y, backZ),
        ];
    }
}
