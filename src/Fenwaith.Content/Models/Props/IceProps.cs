namespace Fenwaith.Content;

/// <summary>Builds props of ice and snow. Each stands on the origin.</summary>
public static class IceProps
{
    /// <summary>Adds a block of ice, 2 m wide and 3 m high. It extends below the ground, so that it can lean against a wall.</summary>
    public static void AddSpire(MeshBuilder mesh, int seed, Color[] iceColors, Color topColor)
    {
        const int sideCount = 6;
        Vector3[][] rings = [CreateRing(height: -1.3f, radius: 1.1f), CreateRing(0, 1), CreateRing(0.9f, 0.82f), CreateRing(2.2f, 0.42f)];
        for (var side = 0; side < sideCount; side++)
        {
            var nextSide = (side + 1) % sideCount;
            for (var ring = 0; ring + 1 < rings.Length; ring++)
            {
                var layer = Math.Max(ring, 1); // the part below the ground looks like the one above it
                mesh.UseFlatPaint(iceColors[(side + layer + seed) % iceColors.Length].Shade(0.84f + 0.1f * layer))
                    .AddQuad(rings[ring][side], rings[ring][nextSide], rings[ring + 1][nextSide], rings[ring + 1][side]);
            }
            var isInTop = side > 0 && side + 1 < sideCount; // the top is a fan of triangles around its first corner
            if (isInTop) mesh.UseFlatPaint(topColor).AddTriangle(rings[^1][0], rings[^1][side], rings[^1][nextSide]);
        }

        // returns an uneven ring; the higher it is, the further the block leans
        Vector3[] CreateRing(float height, float radius) => [.. Enumerable.Range(0, sideCount).Select(i =>
        {
            const float lean = 0.12f;
            var (angle, pointRadius) = (-i * MathF.Tau / sideCount, radius * (0.75f + 0.5f * Noise.GetValue(i, seed)));
            var pointHeight = height + 0.5f * Noise.GetValue(i, seed, (int)(height + 3)) * MathF.Max(0, height);
            return new Vector3(MathF.Sin(angle) * pointRadius + lean * height, pointHeight, MathF.Cos(angle) * pointRadius);
        })];
    }

    /// <summary>Adds tilted plates of ice that were pushed up from below.</summary>
    public static void AddFloes(MeshBuilder mesh, int seed, Color iceColor, Color topColor)
    {
        const int count = 5;
        for (var i = 0; i < count; i++)
        {
            var positionIndex = i - count / 2; // 0 in the middle of the row
            var tilt = Matrix4x4.CreateRotationX(0.25f + 0.4f * Noise.GetValue(i, 1, seed));
            var rotation = Matrix4x4.CreateRotationY(0.5f * positionIndex);
            var translation = Matrix4x4.CreateTranslation(positionIndex * 2.3f, 0.3f, 1.4f * Noise.GetValue(i, 3, seed));
            mesh.UsePaintWithEdges(iceColor.Shade(0.9f + 0.07f * i), topColor);
            mesh.WithTransform(tilt * rotation * translation,
                () => mesh.AddBox(default, new(2.6f + Noise.GetValue(i, 2, seed), 0.9f, 3.4f), bevel: 0.12f));
        }
    }

    /// <summary>Adds a wall of snow blocks that gives shelter from the wind.</summary>
    public static void AddSnowWall(MeshBuilder mesh, int seed, float length)
    {
        const float blockLength = 2.4f, gap = 0.05f, foundationDepth = 0.8f;
        Color snowColor = 0xCFE0EE;
        var count = (int)(length / blockLength);
        for (var i = 0; i < count; i++)
        {
            var height = 1.5f + 1.3f * Noise.GetValue(i, 1, seed);
            var position = new Vector3((i + 0.5f - count / 2f) * blockLength, height / 2 - foundationDepth / 2,
                0.2f * (Noise.GetValue(i, 2, seed) - 0.5f));
            mesh.UsePaint(snowColor.Shade(0.96f + 0.06f * (i % 2)))
                .AddBox(position, new(blockLength - gap, height + foundationDepth, 1.6f), bevel: 0.18f);
        }
    }
}
