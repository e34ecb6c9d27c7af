namespace Fenwaith.Engine;

/// <summary>A vertex with its final colour, as linear light.</summary>
internal readonly record struct LitVertex(Vector3 Position, Vector3 Color);

/// <summary>Draws triangles into an image with a transparent background, using only the CPU.</summary>
internal sealed class Rasterizer
{
    /// <summary>Anti-aliasing: each pixel is the average of this many samples across and down.</summary>
    public const int SamplesPerAxis = 4;

    private readonly int _width, _height;
    private readonly float[] _depths; // of the nearest triangle at each sample; infinite where there is none
    private readonly Vector3[] _colors; // its colour there, as linear light

    public Rasterizer(int width, int height)
    {
        (_width, _height) = (width, height);
        (Columns, Rows) = (width * SamplesPerAxis, height * SamplesPerAxis);
        _depths = new float[Columns * Rows];
        _colors = new Vector3[Columns * Rows];
        Clear();
    }

    // The size of the image in samples.
    public int Columns { get; }
    public int Rows { get; }

    private void Clear() => Array.Fill(_depths, float.PositiveInfinity);

    /// <summary>Draws a triangle. Positions are in samples; y points down, and z away from the camera.</summary>
    public void Draw(in LitVertex a, in LitVertex b, in LitVertex c)
    {
        var (ab, ac) = (b.Position - a.Position, c.Position - a.Position);
        var doubleArea = ab.X * ac.Y - ab.Y * ac.X;
        var isSeenFromBehind = doubleArea >= 0; // it is negative from the front, because y points down
        if (isSeenFromBehind) return;

        var min = Vector3.Min(a.Position, Vector3.Min(b.Position, c.Position));
        var max = Vector3.Max(a.Position, Vector3.Max(b.Position, c.Position));
        var (left, right) = (Math.Max((int)min.X, 0), Math.Min((int)max.X, Columns - 1));
        var (top, bottom) = (Math.Max((int)min.Y, 0), Math.Min((int)max.Y, Rows - 1));

        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                var (dx, dy) = (x + 0.5f - a.Position.X, y + 0.5f - a.Position.Y);
                // Barycentric coordinates: the position is a + u * ab + v * ac.
                var (u, v) = ((dx * ac.Y - dy * ac.X) / doubleArea, (dy * ab.X - dx * ab.Y) / doubleArea);
                var isOutside = u < 0 || v < 0 || u + v > 1;
                if (isOutside) continue;

                var index = y * Columns + x;
                var depth = a.Position.Z + u * ab.Z + v * ac.Z;
                if (depth >= _depths[index]) continue; // hidden behind another triangle
                _depths[index] = depth;
                _colors[index] = a.Color + u * (b.Color - a.Color) + v * (c.Color - a.Color);
            }
    }

    /// <summary>Returns the image as red, green, blue and opacity of each pixel, and starts a new one.</summary>
    public byte[] TakePixels()
    {
        var pixels = new byte[_width * _height * 4];
        for (var y = 0; y < _height; y++)
            for (var x = 0; x < _width; x++)
                AverageSamples(x, y, pixels.AsSpan((y * _width + x) * 4, 4));
        Clear();
        return pixels;
    }

    /// <summary>Sets a pixel to the average of its samples, or leaves it transparent if it shows nothing.</summary>
    private void AverageSamples(int x, int y, Span<byte> pixel)
    {
        var (sum, coveredSamples) = (Vector3.Zero, 0);
        for (var row = y * SamplesPerAxis; row < (y + 1) * SamplesPerAxis; row++)
            for (var column = x * SamplesPerAxis; column < (x + 1) * SamplesPerAxis; column++)
            {
                var index = row * Columns + column;
                if (float.IsPositiveInfinity(_depths[index])) continue;
                sum += ToneMap(_colors[index]);
                coveredSamples++;
            }
        if (coveredSamples == 0) return;
        for (var channel = 0; channel < 3; channel++)
            pixel[channel] = (byte)(255 * Math.Clamp(sum[channel] / coveredSamples, 0, 1));
        pixel[3] = (byte)(255 * coveredSamples / (SamplesPerAxis * SamplesPerAxis));
    }

    /// <summary>Converts linear light to a screen colour, with soft highlights like scene.glsl.</summary>
    private static Vector3 ToneMap(Vector3 light)
    {
        const float highlightStart = 0.8f, compression = 2.2f;
        var screenColor = Vector3.SquareRoot(light);
        var highlight = Vector3.Max(screenColor - new Vector3(highlightStart), Vector3.Zero);
        return Vector3.Min(screenColor, new(highlightStart)) + highlight / (Vector3.One + compression * highlight);
    }
}
