namespace Fenwaith.Platform;

/// <summary>A shape with many vertices inside a square: part of an icon, or of a ring. All lengths are in window pixels.</summary>
internal readonly record struct VectorShape
{
    /// <summary>The part of an icon, or null for a ring.</summary>
    public IconPart? IconPart { get; private init; }

    /// <summary>For a ring, the part that is drawn, clockwise from the top; 1 is a full turn.</summary>
    public (float Start, float End) Arc { get; private init; }
    public float LineWidth { get; private init; }

    /// <summary>The side of the square.</summary>
    public float Side { get; private init; }

    /// <summary>Offset of the square's corner from a whole pixel. Shapes with other offsets need other masks.</summary>
    public Vector2 SubpixelOffset { get; init; }

    public static VectorShape FromIcon(IconPart part, float side) =>
        new() { IconPart = part, LineWidth = part.Width * side / VectorIcon.GridSize, Side = side };

    public static VectorShape Ring(float start, float end, float lineWidth, float side) =>
        new() { Arc = (start, end), LineWidth = lineWidth, Side = side };
}

/// <summary>Renders a shape into an opacity for each pixel. Triangles are blended as on the graphics card.</summary>
internal sealed class Mask
{
    /// <summary>Vertices are rounded to this many steps per pixel, so that adjacent triangles share their edge without a gap.</summary>
    private const int StepsPerPixel = 256;

    private readonly int _size, _margin;
    private readonly float[] _opacities;

    /// <summary>The part that is covered by triangles.</summary>
    private int _left, _top, _right, _bottom;

    public Mask(in VectorShape shape)
    {
        _margin = (int)(shape.Side / 12) + 2; // room for lines that extend slightly beyond the shape's square
        _size = (int)MathF.Ceiling(shape.Side) + 1 + 2 * _margin;
        _left = _top = _size; // with the right and lower border at 0, this means that nothing is covered yet
        _opacities = new float[_size * _size];
    }

    /// <summary>Adds a triangle. Positions are in pixels from the shape's corner. Of the colours, only the opacities matter.</summary>
    public void Add(in ColorPoint pointA, in ColorPoint pointB, in ColorPoint pointC)
    {
        var margin = new Vector2(_margin);
        var (a, b, c) = (pointA.Position + margin, pointB.Position + margin, pointC.Position + margin);
        var (opacityA, opacityB, opacityC) = (GetOpacity(pointA), GetOpacity(pointB), GetOpacity(pointC));
        var (vertexA, vertexB, vertexC) = (ToFixedPoint(a), ToFixedPoint(b), ToFixedPoint(c));
        var area = Cross(vertexA, vertexB, vertexC);
        if (area == 0) return;
        if (area < 0)
        {
            (vertexB, vertexC) = (vertexC, vertexB);
            (opacityB, opacityC) = (opacityC, opacityB);
            area = -area;
        }
        var min = Vector2.Min(Vector2.Min(a, b), c);
        var max = Vector2.Max(Vector2.Max(a, b), c);
        var (left, top) = (Math.Max((int)min.X, 0), Math.Max((int)min.Y, 0));
        var (right, bottom) = (Math.Min((int)max.X + 1, _size), Math.Min((int)max.Y + 1, _size));
        if (left >= right || top >= bottom) return;
        (_left, _top) = (Math.Min(_left, left), Math.Min(_top, top));
        (_right, _bottom) = (Math.Max(_right, right), Math.Max(_bottom, bottom));
        for (var y = top; y < bottom; y++)
            for (var x = left; x < right; x++)
            {
                var pixelCentre = (x * (long)StepsPerPixel + StepsPerPixel / 2, y * (long)StepsPerPixel + StepsPerPixel / 2);
                // The nearer the pixel is to a vertex, the larger is the weight of that vertex. All three add up to the area.
                var weightA = Cross(vertexB, vertexC, pixelCentre);
                var weightB = Cross(vertexC, vertexA, pixelCentre);
                var weightC = Cross(vertexA, vertexB, pixelCentre);
                if (!IsInside(weightA, vertexB, vertexC) || !IsInside(weightB, vertexC, vertexA) || !IsInside(weightC, vertexA, vertexB))
                    continue;
                ref var opacity = ref _opacities[y * _size + x];
                opacity += (1 - opacity) * (weightA * opacityA + weightB * opacityB + weightC * opacityC) / area / 255;
            }
    }

    /// <summary>Returns the opacity of a packed colour, from 0 to 255.</summary>
    private static uint GetOpacity(in ColorPoint point) => point.Color >> 24;

    private static (long X, long Y) ToFixedPoint(Vector2 point) =>
        ((long)MathF.Round(point.X * StepsPerPixel), (long)MathF.Round(point.Y * StepsPerPixel));

    /// <summary>Returns twice the area of a triangle; negative if its corners are given in the opposite direction.</summary>
    private static long Cross((long X, long Y) a, (long X, long Y) b, (long X, long Y) c) =>
        (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    /// <summary>Whether a pixel is on the inner side of an edge. On the edge itself, it belongs to only one of two triangles.</summary>
    private static bool IsInside(long crossProduct, (long X, long Y) edgeStart, (long X, long Y) edgeEnd)
    {
        if (crossProduct != 0) return crossProduct > 0;
        return edgeEnd.Y > edgeStart.Y || edgeEnd.Y == edgeStart.Y && edgeEnd.X > edgeStart.X;
    }

    /// <summary>Returns the covered part of the mask as white pixels with opacity. The rest can be large, as for part of a ring.</summary>
    /// <returns>The offset of the covered part from the shape's corner, its size and its pixels.</returns>
    public (Vector2 Offset, int Width, int Height, byte[] Pixels) Crop()
    {
        var (width, height) = (Math.Max(_right - _left, 0), Math.Max(_bottom - _top, 0));
        var pixels = AtlasTexture.CreateWhitePixels(width, height);
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                pixels[(y * width + x) * 4 + 3] = (byte)(_opacities[(_top + y) * _size + _left + x] * 255 + 0.5f);
        return (new(_left - _margin, _top - _margin), width, height, pixels);
    }
}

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
