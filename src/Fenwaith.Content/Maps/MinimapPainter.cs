namespace Fenwaith.Content;

/// <summary>Draws the image of the minimap, with north at the top: ground colours, shadows and large props.</summary>
internal sealed class MinimapPainter(Ground ground, GroundColoring getGroundColor, ShadowMap shadows)
{
    private const int PixelsPerSide = 224;
    private const float PixelsPerMetre = PixelsPerSide / Ground.Size;
    private const float PadRadius = 8; // metres; larger than the real radius of teleport pads
    private const float PadRimWidth = 2;

    /// <summary>The highest part of a prop at one pixel.</summary>
    private readonly record struct PropTop(float Height, Color Color);

    public Picture Paint(IEnumerable<List<Vertex>> largeProps, ImmutableArray<Vector2> teleportPads)
    {
        var propTops = FindPropTops(largeProps);
        var bytes = new byte[PixelsPerSide * PixelsPerSide * 4];
        Workers.RunParallel(PixelsPerSide, y =>
        {
            for (var x = 0; x < PixelsPerSide; x++)
            {
                var pixel = y * PixelsPerSide + x;
                var position = new Vector2((x + 0.5f) / PixelsPerMetre, Ground.Size - (y + 0.5f) / PixelsPerMetre);
                var color = GetColor(position, propTops[pixel], teleportPads);
                bytes[pixel * 4] = (byte)(color.R * 255);
                bytes[pixel * 4 + 1] = (byte)(color.G * 255);
                bytes[pixel * 4 + 2] = (byte)(color.B * 255);
                bytes[pixel * 4 + 3] = 255;
            }
        });
        return new Picture("map", PixelsPerSide, PixelsPerSide, bytes);
    }

    private PropTop?[] FindPropTops(IEnumerable<List<Vertex>> largeProps)
    {
        const float minHeightAboveGround = 2;
        const float minNormalY = 0.15f; // leaves out walls and undersides
        var propTops = new PropTop?[PixelsPerSide * PixelsPerSide];
        foreach (var vertices in largeProps)
            for (var i = 0; i + 2 < vertices.Count; i += 3)
            {
                var (a, b, c) = (vertices[i], vertices[i + 1], vertices[i + 2]);
                if (a.Normal.Y <= minNormalY) continue; // the three normals are the same
                var height = (a.Position.Y + b.Position.Y + c.Position.Y) / 3;
                if (height < ground.GetHeight(a.Position.X, a.Position.Z) + minHeightAboveGround) continue;
                TriangleRasterizer.FillTriangle(ToPixel(a.Position), ToPixel(b.Position), ToPixel(c.Position), PixelsPerSide, pixel =>
                {
                    if (propTops[pixel] is not { } top || top.Height < height) propTops[pixel] = new(height, a.Color);
                });
            }
        return propTops;
    }

    private static Vector2 ToPixel(Vector3 point) => new(point.X * PixelsPerMetre, (Ground.Size - point.Z) * PixelsPerMetre);

    private Color GetColor(Vector2 position, PropTop? propTop, ImmutableArray<Vector2> teleportPads)
    {
        const float propBrightness = 0.85f;
        foreach (var pad in teleportPads)
            if (GetPadColor(Vector2.Distance(pad, position)) is { } padColor) return padColor;
        return propTop?.Color.Shade(propBrightness) ?? GetLandColor(position.X, position.Z);
    }

    /// <summary>Returns the colour of a teleport pad at a distance from its centre, or null outside it.</summary>
    private static Color? GetPadColor(float distance) => distance switch
    {
        < PadRadius - PadRimWidth => TeleportPad.LightColor,
        < PadRadius => TeleportPad.LightColor.Shade(0.3f),
        _ => null,
    };

    /// <summary>Returns the colour of the ground in sun or shadow, softened by the colour a few metres away.</summary>
    private Color GetLandColor(float x, float z)
    {
        const float sampleOffset = 5;
        const float shadowBrightness = 0.46f, sunBonus = 0.2f;
        var neighbourColor = getGroundColor(ground.GetPoint(x + sampleOffset, z + sampleOffset), Vector3.UnitY);
        var groundColor = getGroundColor(ground.GetPoint(x, z), ground.GetNormal(x, z)).Mix(neighbourColor, 0.5f);
        return groundColor.Shade(shadowBrightness + sunBonus * shadows.GetSunlight(x, z));
    }
}
