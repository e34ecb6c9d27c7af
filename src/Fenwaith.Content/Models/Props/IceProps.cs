namespace Fenwaith.Content;

/// <summary>Builds props of ice and snow. Their origin is at ground level; most reach below it.</summary>
public static class IceProps
{
    /// <summary>Adds an upright, pointed block of ice, which leans to one side.</summary>
    public static void AddSpire(MeshBuilder mesh, int seed, Color[] iceColors, Color topColor)
    {
        const int sideCount = 6;
        Vector3[][] rings =
        [
            CreateRing(height: -1.3f, radius: 1.1f), CreateRing(height: 0, radius: 1),
            CreateRing(height: 0.9f, radius: 0.82f, heightNoiseRow: 3), CreateRing(height: 2.2f, radius: 0.42f, heightNoiseRow: 5),
        ];
        for (var side = 0; side < sideCount; side++)
        {
            var nextSide = (side + 1) % sideCount;
            for (var band = 0; band + 1 < rings.Length; band++)
            {
                var (lowerRing, upperRing) = (rings[band], rings[band + 1]);
                var colorBand = Math.Max(band, 1); // the part below the ground looks like the one above it
                var color = iceColors[(side + colorBand + seed) % iceColors.Length];
                var brightness = 0.84f + 0.1f * colorBand; // the upper parts are brighter
                mesh.UseFlatPaint(color.Shade(brightness));
                mesh.AddQuad(lowerRing[side], lowerRing[nextSide], upperRing[nextSide], upperRing[side]);
            }
            // the top is a fan of triangles around its first corner
            var hasTopTriangle = side > 0 && side + 1 < sideCount;
            if (hasTopTriangle) mesh.UseFlatPaint(topColor).AddTriangle(rings[^1][0], rings[^1][side], rings[^1][nextSide]);
        }

        // returns an uneven ring, counter-clockwise as seen from above; only rings above the ground have uneven heights
        Vector3[] CreateRing(float height, float radius, int heightNoiseRow = 0) => [.. Enumerable.Range(0, sideCount).Select(i =>
        {
            const float lean = 0.12f; // metres to the side for each metre of height
            var angle = -i * MathF.Tau / sideCount;
            var pointRadius = radius * (0.75f + 0.5f * Noise.GetValue(i, seed));
            var pointHeight = height + 0.5f * Noise.GetValue(i, seed, heightNoiseRow) * MathF.Max(0, height);
            return new Vector3(MathF.Sin(angle) * pointRadius + lean * height, pointHeight, MathF.Cos(angle) * pointRadius);
        })];
    }

    /// <summary>Adds a row of tilted plates of ice that were pushed up from below.</summary>
    public static void AddFloes(MeshBuilder mesh, int seed, Color iceColor, Color topColor)
    {
        const int count = 5;
        const float spacing = 2.3f;
        for (var i = 0; i < count; i++)
        {
            var positionIndex = i - count / 2; // 0 in the middle of the row
            var tilt = Matrix4x4.CreateRotationX(0.25f + 0.4f * Noise.GetValue(i, 1, seed));
            var rotation = Matrix4x4.CreateRotationY(0.5f * positionIndex); // the outer floes are turned farthest
            var translation = Matrix4x4.CreateTranslation(positionIndex * spacing, 0.3f, 1.4f * Noise.GetValue(i, 3, seed));
            mesh.UsePaintWithEdges(iceColor.Shade(0.9f + 0.07f * i), topColor);
            mesh.WithTransform(tilt * rotation * translation,
                () => mesh.AddBox(default, new(2.6f + Noise.GetValue(i, 2, seed), 0.9f, 3.4f), bevel: 0.12f));
        }
    }

    /// <summary>Adds a ridge of snow shaped by the wind: long, low, and steep on the lee side.</summary>
    /// <param name="variant">0 or 1. The highest point is more to the left or to the right.</param>
    public static void AddSnowRidge(MeshBuilder mesh, int variant, Color snowColor)
    {
        Vector3 leftEnd = new(-2.4f, 0, 0.2f), rightEnd = new(2.2f, 0, -0.1f);
        Vector3 leePoint = new(0.2f, 0, 0.5f), windwardPoint = new(-0.2f, 0, -1.5f);
        var top = new Vector3(-0.5f + 0.8f * variant, 0.42f, 0.14f);
        mesh.UseFlatPaint(snowColor);
        mesh.AddTriangle(leftEnd, windwardPoint, top);
        mesh.AddTriangle(windwardPoint, rightEnd, top);
        mesh.AddTriangle(top, rightEnd, leePoint);
        mesh.AddTriangle(top, leePoint, leftEnd);
    }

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
