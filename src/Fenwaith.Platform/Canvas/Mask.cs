using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>A shape with many vertices: part of an icon, or of a ring. All lengths are in window pixels.</summary>
/// <param name="Width">Line width.</param>
/// <param name="From">Start of the ring segment, in turns clockwise from the top.</param>
/// <param name="Side">Side of the square that the shape fills.</param>
/// <param name="Shift">Offset of the square's corner from a whole pixel.</param>
internal readonly record struct VectorShape(IconPart? Part, float Width, float From, float To, float Side, Vector2 Shift);

/// <summary>
/// Renders a shape into a mask, which stores an opacity for each pixel. Overlapping triangles are blended as on the graphics card.
/// </summary>
internal sealed class Mask
{
    /// <summary>Vertices are rounded to this many steps per pixel, so that adjacent triangles share their edge without a gap.</summary>
    private const int StepsPerPixel = 256;

    private readonly int _side, _margin;
    private readonly float[] _opacities;
    private int _left, _top, _right, _lower;

    public Mask(in VectorShape drawing)
    {
        _margin = (int)(drawing.Side / 12) + 2; // lines extend slightly beyond their square
        _side = _left = _top = (int)MathF.Ceiling(drawing.Side) + 1 + 2 * _margin;
        _opacities = new float[_side * _side];
    }

    /// <summary>
    /// Adds a triangle. Positions are in pixels from the shape's corner. Opacities range from 0 to 255 and are interpolated.
    /// </summary>
    public void Add(Vector2 a, uint strengthA, Vector2 b, uint strengthB, Vector2 c, uint strengthC)
    {
        var margin = new Vector2(_margin);
        (a, b, c) = (a + margin, b + margin, c + margin);
        var (first, second, third) = (ToFixedPoint(a), ToFixedPoint(b), ToFixedPoint(c));
        var area = Cross(first, second, third);
        if (area == 0) return;
        if (area < 0) (second, third, strengthB, strengthC, area) = (third, second, strengthC, strengthB, -area);
        var (low, high) = (Vector2.Min(Vector2.Min(a, b), c), Vector2.Max(Vector2.Max(a, b), c));
        var (left, top) = (Math.Max((int)low.X, 0), Math.Max((int)low.Y, 0));
        var (right, lower) = (Math.Min((int)high.X + 1, _side), Math.Min((int)high.Y + 1, _side));
        if (left >= right || top >= lower) return;
        (_left, _top, _right, _lower) = (Math.Min(_left, left), Math.Min(_top, top), Math.Max(_right, right), Math.Max(_lower, lower));
        for (var y = top; y < lower; y++)
            for (var x = left; x < right; x++)
            {
                var middle = (x * (long)StepsPerPixel + StepsPerPixel / 2, y * (long)StepsPerPixel + StepsPerPixel / 2);
                var (shareA, shareB, shareC) =
                    (Cross(second, third, middle), Cross(third, first, middle), Cross(first, second, middle));
                if (!IsInside(shareA, second, third) || !IsInside(shareB, third, first) || !IsInside(shareC, first, second))
                    continue;
                ref var cover = ref _opacities[y * _side + x];
                cover += (1 - cover) * (shareA * strengthA + shareB * strengthB + shareC * strengthC) / area / 255;
            }
    }

    private static (long X, long Y) ToFixedPoint(Vector2 point) =>
        ((long)MathF.Round(point.X * StepsPerPixel), (long)MathF.Round(point.Y * StepsPerPixel));

    private static long Cross((long X, long Y) a, (long X, long Y) b, (long X, long Y) c) =>
        (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    /// <summary>
    /// Whether a pixel is on the inner side of an edge. If its centre is exactly on the edge, it belongs to only one of the two triangles
    /// that share it.
    /// </summary>
    private static bool IsInside(long share, (long X, long Y) from, (long X, long Y) to)
    {
        if (share != 0) return share > 0;
        return to.Y > from.Y || to.Y == from.Y && to.X > from.X;
    }

    /// <summary>
    /// Returns the covered part of the mask as white pixels with opacity. Most of the mask can be empty, for example if the shape is a
    /// quarter of a ring.
    /// </summary>
    /// <returns>The offset of the covered part from the shape's corner, its size and its pixels.</returns>
    public (Vector2 Offset, int Width, int Height, byte[] Pixels) Crop()
    {
        var (width, height) = (Math.Max(_right - _left, 0), Math.Max(_lower - _top, 0));
        var pixels = new byte[width * height * 4];
        Array.Fill(pixels, (byte)255);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                pixels[(y * width + x) * 4 + 3] = (byte)(_opacities[(_top + y) * _side + _left + x] * 255 + 0.5f);
        return (new(_left - _margin, _top - _margin), width, height, pixels);
    }
}
