namespace Fenwaith.Content;

/// <summary>Creates images in a single colour with varying opacity.</summary>
internal static class Gradients
{
    /// <param name="getOpacity">Returns the opacity, from 0 to 255, for a column and a row.</param>
    public static Picture CreateGradient(string name, int width, int height, Color color, Func<int, int, float> getOpacity)
    {
        var pixels = new byte[width * height * 4];
        for (var i = 0; i < width * height; i++)
        {
            pixels[i * 4] = ToByte(color.R);
            pixels[i * 4 + 1] = ToByte(color.G);
            pixels[i * 4 + 2] = ToByte(color.B);
            pixels[i * 4 + 3] = (byte)getOpacity(i % width, i / width);
        }
        return new(name, width, height, pixels);

        static byte ToByte(float value) => (byte)MathF.Round(value * 255);
    }
}
