namespace Fenwaith.Platform;

/// <summary>Renders the lower right quarter of a disc, from which the corners of rounded boxes are made.</summary>
internal static class CornerMask
{
    /// <summary>Makes a blurred edge fade faster at first, as a real shadow does.</summary>
    private const float BlurExponent = 2.2f;

    /// <param name="lineWidth">If above 0, only the edge of the disc is drawn, with this width.</param>
    /// <param name="blur">Distance over which the edge fades out on each side.</param>
    /// <returns>The side of the image, and its pixels.</returns>
    public static (int Size, byte[] Pixels) Render(int radius, float lineWidth, int blur)
    {
        var size = radius + blur + 1;
        var pixels = AtlasTexture.CreateWhitePixels(size, size);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var edgeDistance = MathF.Sqrt((x + 0.5f) * (x + 0.5f) + (y + 0.5f) * (y + 0.5f)) - radius;
                var opacity = blur > 0
                    ? MathF.Pow(1 - Math.Clamp((edgeDistance + blur) / (2 * blur), 0, 1), BlurExponent)
                    : Math.Clamp(0.5f - edgeDistance, 0, 1);
                if (lineWidth > 0) opacity = MathF.Min(opacity, Math.Clamp(edgeDistance + lineWidth + 0.5f, 0, 1));
                pixels[(y * size + x) * 4 + 3] = (byte)(opacity * 255 + 0.5f);
            }
        return (size, pixels);
    }
}
