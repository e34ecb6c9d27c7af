namespace Fenwaith.Content;

/// <summary>Draws the image of the minimap, with north at the top: ground colours, shadows and large props.</summary>
internal static class MinimapPainter
{
    private const int Pixels = 224;
    private const float PixelsPerMetre = Pixels / Ground.Size;

    /// <summary>Radius in metres with which teleport pads are drawn. It is larger than their real one.</summary>
    private const float PadRadius = 8;

    /// <summary>Width in metres of the dark rim around teleport pads.</summary>
    private const float PadRimWidth = 2;

    public static Picture Make(
        Ground ground, Func<Vector3, Vector3, Color> paint, IEnumerable<List<Vertex>> large, ShadowMap shade,
        ImmutableArray<Vector2> pads)
    {
        var tops = new (float Height, Color Color)[Pixels * Pixels];
        foreach (var corners in large)
            for (var i = 0; i + 2 < corners.Count; i += 3)
            {
                var (a, b, c) = (corners[i], corners[i + 1], corners[i + 2]);
                var height = (a.Position.Y + b.Position.Y + c.Position.Y) / 3;
                if (a.Normal.Y <= 0.15f || height < ground.Height(a.Position.X, a.Position.Z) + 2) continue;
                Raster.Fill(ToPixel(a.Position), ToPixel(b.Position), ToPixel(c.Position), Pixels, pixel =>
                {
                    if (tops[pixel].Height < height) tops[pixel] = (height, a.Color);
                });
            }
        var bytes = new byte[Pixels * Pixels * 4];
        Workers.Each(Pixels, y =>
        {
            for (var x = 0; x < Pixels; x++)
            {
                var (atX, atZ, pixel) = ((x + 0.5f) / PixelsPerMetre, Ground.Size - (y + 0.5f) / PixelsPerMetre,
                    y * Pixels + x);
                var beside = paint(ground.GetPoint(atX + 5, atZ + 5), Vector3.UnitY);
                var land = paint(ground.GetPoint(atX, atZ), ground.Normal(atX, atZ)).Mix(beside, 0.5f);
                var isCovered = tops[pixel].Height > 0;
                var color = isCovered ? tops[pixel].Color.Shade(0.85f)
                    : land.Shade(0.46f + 0.2f * shade.GetSunlight(atX, atZ));
                foreach (var pad in pads)
                {
                    var away = Vector2.Distance(pad, new(atX, atZ));
                    if (away < PadRadius)
                        color = away < PadRadius - PadRimWidth ? TeleportPad.Light : TeleportPad.Light.Shade(0.3f);
                }
                bytes[pixel * 4] = (byte)(color.R * 255);
                bytes[pixel * 4 + 1] = (byte)(color.G * 255);
                bytes[pixel * 4 + 2] = (byte)(color.B * 255);
                bytes[pixel * 4 + 3] = 255;
            }
        });
        return new Picture("map", Pixels, Pixels, bytes);
    }

    private static Vector2 ToPixel(Vector3 point) => new(point.X * PixelsPerMetre, (Ground.Size - point.Z) * PixelsPerMetre);
}
