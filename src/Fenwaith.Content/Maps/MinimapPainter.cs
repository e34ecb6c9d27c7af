namespace Fenwaith.Content;

/// <summary>Draws the image of the minimap, with north at the top: ground colours, shadows and large props.</summary>
internal static class MinimapPainter
{
    private const int PixelsPerSide = 224;
    private const float PixelsPerMetre = PixelsPerSide / Ground.Size;

    /// <summary>Radius in metres with which teleport pads are drawn. It is larger than their real one.</summary>
    private const float PadRadius = 8;

    /// <summary>Width in metres of the dark rim around teleport pads.</summary>
    private const float PadRimWidth = 2;

    public static Picture PaintMinimap(
        Ground ground, Func<Vector3, Vector3, Color> getGroundColor, IEnumerable<List<Vertex>> largeMeshes, ShadowMap shadows,
        ImmutableArray<Vector2> teleportPads)
    {
        var propTops = new (float Height, Color Color)[PixelsPerSide * PixelsPerSide];
        foreach (var vertices in largeMeshes)
            for (var i = 0; i + 2 < vertices.Count; i += 3)
            {
                var (a, b, c) = (vertices[i], vertices[i + 1], vertices[i + 2]);
                var height = (a.Position.Y + b.Position.Y + c.Position.Y) / 3;
                if (a.Normal.Y <= 0.15f || height < ground.GetHeight(a.Position.X, a.Position.Z) + 2) continue;
                TriangleRasterizer.FillTriangle(ToPixel(a.Position), ToPixel(b.Position), ToPixel(c.Position), PixelsPerSide, pixel =>
                {
                    if (propTops[pixel].Height < height) propTops[pixel] = (height, a.Color);
                });
            }
        var bytes = new byte[PixelsPerSide * PixelsPerSide * 4];
        Workers.RunParallel(PixelsPerSide, y =>
        {
            for (var x = 0; x < PixelsPerSide; x++)
            {
                var (worldX, worldZ, pixel) = ((x + 0.5f) / PixelsPerMetre, Ground.Size - (y + 0.5f) / PixelsPerMetre,
                    y * PixelsPerSide + x);
                var neighbourColor = getGroundColor(ground.GetPoint(worldX + 5, worldZ + 5), Vector3.UnitY);
                var groundColor = getGroundColor(ground.GetPoint(worldX, worldZ), ground.GetNormal(worldX, worldZ))
                    .Mix(neighbourColor, 0.5f);
                var isProp = propTops[pixel].Height > 0;
                var color = isProp ? propTops[pixel].Color.Shade(0.85f)
                    : groundColor.Shade(0.46f + 0.2f * shadows.GetSunlight(worldX, worldZ));
                foreach (var pad in teleportPads)
                {
                    var distance = Vector2.Distance(pad, new(worldX, worldZ));
                    if (distance < PadRadius)
                        color = distance < PadRadius - PadRimWidth ? TeleportPad.LightColor : TeleportPad.LightColor.Shade(0.3f);
                }
                bytes[pixel * 4] = (byte)(color.R * 255);
                bytes[pixel * 4 + 1] = (byte)(color.G * 255);
                bytes[pixel * 4 + 2] = (byte)(color.B * 255);
                bytes[pixel * 4 + 3] = 255;
            }
        });
        return new Picture("map", PixelsPerSide, PixelsPerSide, bytes);
    }

    private static Vector2 ToPixel(Vector3 point) => new(point.X * PixelsPerMetre, (Ground.Size - point.Z) * PixelsPerMetre);
}
