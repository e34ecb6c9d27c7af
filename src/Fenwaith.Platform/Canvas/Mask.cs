using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>A shape with many corners: a part of a sketch, or of a ring. All lengths are real pixels.</summary>
/// <param name="Width">Of the line.</param>
/// <param name="From">Of the ring, in turns, clockwise from above.</param>
/// <param name="Side">Of the square that it fills.</param>
internal readonly record struct Drawing(SketchPart? Part, float Width, float From, float To, float Side);

/// <summary>How much of each pixel a drawing covers. Triangles come to lie over each other as the graphics card would lay them.</summary>
internal sealed class Mask
{
    /// <summary>Corners sit on such parts of a pixel, so that neighbours share their edge without a gap.</summary>
    private const int Parts = 256;

    private readonly int _side;
    private readonly float[] _cover;
    private int _left, _top, _right, _lower;

    /// <param name="side">Of a square around the drawing.</param>
    public Mask(int side) => (_side, _cover, _left, _top) = (side, new float[side * side], side, side);

    /// <summary>Nothing lies outside of it; a quarter of a ring leaves most of its square empty.</summary>
    public (int Left, int Top, int Width, int Height) Covered => _right == 0 ? default : (_left, _top, _right - _left, _lower - _top);

    /// <summary>Strengths go from 0 to 255 and blend into each other.</summary>
    public void Add(Vector2 a, uint strengthA, Vector2 b, uint strengthB, Vector2 c, uint strengthC)
    {
        var (first, second, third) = (At(a), At(b), At(c));
        var area = Cross(first, second, third);
        if (area == 0) return;
        if (area < 0) (second, third, strengthB, strengthC, area) = (third, second, strengthC, strengthB, -area);
        var (low, high) = (Vector2.Min(Vector2.Min(a, b), c), Vector2.Max(Vector2.Max(a, b), c));
        var (left, top, right, lower) = (Math.Max((int)low.X, 0), Math.Max((int)low.Y, 0), Math.Min((int)high.X + 1, _side), Math.Min((int)high.Y + 1, _side));
        if (left >= right || top >= lower) return;
        (_left, _top, _right, _lower) = (Math.Min(_left, left), Math.Min(_top, top), Math.Max(_right, right), Math.Max(_lower, lower));
        for (var y = top; y < lower; y++)
            for (var x = left; x < right; x++)
            {
                var middle = (x * (long)Parts + Parts / 2, y * (long)Parts + Parts / 2);
                var (shareA, shareB, shareC) = (Cross(second, third, middle), Cross(third, first, middle), Cross(first, second, middle));
                if (!IsInside(shareA, second, third) || !IsInside(shareB, third, first) || !IsInside(shareC, first, second)) continue;
                ref var cover = ref _cover[y * _side + x];
                cover += (1 - cover) * (shareA * strengthA + shareB * strengthB + shareC * strengthC) / area / 255;
            }
    }

    private static (long X, long Y) At(Vector2 point) => ((long)MathF.Round(point.X * Parts), (long)MathF.Round(point.Y * Parts));

    private static long Cross((long X, long Y) a, (long X, long Y) b, (long X, long Y) c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    /// <summary>A pixel whose middle lies on an edge belongs to one of the two triangles there.</summary>
    private static bool IsInside(long share, (long X, long Y) from, (long X, long Y) to) => share > 0 || share == 0 && (to.Y > from.Y || to.Y == from.Y && to.X > from.X);

    /// <summary>White, as strong as it is covered.</summary>
    public byte[] Pixels(int left, int top, int width, int height)
    {
        var pixels = new byte[width * height * 4];
        Array.Fill(pixels, (byte)255);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++) pixels[(y * width + x) * 4 + 3] = (byte)(_cover[(top + y) * _side + left + x] * 255 + 0.5f);
        return pixels;
    }
}
