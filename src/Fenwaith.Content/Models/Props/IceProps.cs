namespace Fenwaith.Content;

/// <summary>Builds props of ice and snow. Each is centred on the origin and stands at y = 0.</summary>
public static class IceProps
{
    /// <summary>
    /// Adds an upright block of ice, about 2 metres wide and 3 metres high. It extends below the ground, so that it can be tilted against a
    /// wall without showing its base.
    /// </summary>
    public static void AddSpire(MeshBuilder mesh, int seed, Color[] iceColors, Color topColor)
    {
        const int sideCount = 6;
        Vector3[][] rings = [CreateRing(-1.3f, 1.1f), CreateRing(0, 1), CreateRing(0.9f, 0.82f), CreateRing(2.2f, 0.42f)];
        for (var i = 0; i < sideCount; i++)
        {
            var nextIndex = (i + 1) % sideCount;
            for (var ring = 0; ring + 1 < rings.Length; ring++)
            {
                var colorStep = Math.Max(ring, 1);
                mesh.UseFlatPaint(iceColors[(i + colorStep + seed) % iceColors.Length].Shade(0.84f + 0.1f * colorStep))
                    .AddQuad(rings[ring][i], rings[ring][nextIndex], rings[ring + 1][nextIndex], rings[ring + 1][i]);
            }
            if (i > 0 && i + 1 < sideCount) mesh.UseFlatPaint(topColor).AddTriangle(rings[^1][0], rings[^1][i], rings[^1][nextIndex]);
        }

        Vector3[] CreateRing(float y, float radius) => [.. Enumerable.Range(0, sideCount).Select(i =>
        {
            var (angle, pointRadius) = (-i * MathF.Tau / sideCount, radius * (0.75f + 0.5f * Noise.GetValue(i, seed)));
            var pointHeight = y + 0.5f * Noise.GetValue(i, seed, (int)(y + 3)) * MathF.Max(0, y);
            return new Vector3(MathF.Sin(angle) * pointRadius + 0.12f * y, pointHeight, MathF.Cos(angle) * pointRadius);
        })];
    }

    /// <summary>Adds tilted plates of ice that were pushed up from below.</summary>
    public static void AddFloes(MeshBuilder mesh, int seed, Color iceColor, Color topColor)
    {
        const int count = 5;
        for (var i = 0; i < count; i++)
        {
            var positionIndex = i - count / 2;
            var tilt = Matrix4x4.CreateRotationX(0.25f + 0.4f * Noise.GetValue(i, 1, seed));
            var rotation = Matrix4x4.CreateRotationY(0.5f * positionIndex);
            var translation = Matrix4x4.CreateTranslation(positionIndex * 2.3f, 0.3f, 1.4f * Noise.GetValue(i, 3, seed));
            mesh.UsePaint(iceColor.Shade(0.9f + 0.07f * i));
            mesh.EdgeColor = topColor;
            mesh.WithTransform(tilt * rotation * translation,
                () => mesh.AddBox(default, new(2.6f + Noise.GetValue(i, 2, seed), 0.9f, 3.4f), 0.12f));
        }
    }

    /// <summary>Adds a wall of snow blocks that gives shelter from the wind.</summary>
    public static void AddSnowWall(MeshBuilder mesh, int seed, float length)
    {
        const float blockLength = 2.4f, gap = 0.05f, foundationDepth = 0.8f;
        var count = (int)(length / blockLength);
        for (var i = 0; i < count; i++)
        {
            var height = 1.5f + 1.3f * Noise.GetValue(i, 1, seed);
            var position = new Vector3((i + 0.5f - count / 2f) * blockLength, height / 2 - foundationDepth / 2,
                0.2f * (Noise.GetValue(i, 2, seed) - 0.5f));
            mesh.UsePaint(((Color)0xCFE0EE).Shade(0.96f + 0.06f * (i % 2)))
                .AddBox(position, new(blockLength - gap, height + foundationDepth, 1.6f), 0.18f);
        }
    }
}
