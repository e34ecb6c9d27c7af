namespace Fenwaith.Platform;

/// <summary>Renders the lower right quarter of a disc, from which the corners of rounded boxes are made.</summary>
internal static class CornerMask
{
    private const float BlurExponent = 2.2f; // makes a blurred edge fade faster at first, as a real shadow does

    /// <param name="lineWidth">If above 0, only the edge of the disc is drawn, with this width.</param>
    public static MaskImage Render(int radius, float lineWidth, int blur)
    {
        var size = radius + blur + 1;
        var image = new MaskImage(size, size);
        for (var y = 0; y < size; y++)
            for (var x = 0; x < size; x++)
            {
                var edgeDistance = MathF.Sqrt((x + 0.5f) * (x + 0.5f) + (y + 0.5f) * (y + 0.5f)) - radius;
                var opacity = blur > 0 ? GetBlurredOpacity(edgeDistance, blur) : Math.Clamp(0.5f - edgeDistance, 0, 1);
                if (lineWidth > 0) opacity = MathF.Min(opacity, Math.Clamp(edgeDistance + lineWidth + 0.5f, 0, 1));
                image.SetOpacity(x, y, opacity);
            }
        return image;
    }

    private static float GetBlurredOpacity(float edgeDistance, int blur) =>
        MathF.Pow(1 - Math.Clamp((edgeDistance + blur) / (2 * blur), 0, 1), BlurExponent);
}
