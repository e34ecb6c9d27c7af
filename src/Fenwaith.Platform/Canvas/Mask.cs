namespace Fenwaith.Platform;

/// <summary>Renders a shape into an opacity for each pixel. Triangles are blended as on the graphics card.</summary>
internal sealed class Mask
{
    /// <summary>Vertices are rounded to this fraction of a pixel, so that triangles leave no gaps.</summary>
    private const int StepsPerPixel = 256;

    private readonly int _size, _margin;
    private readonly float[] _opacities;
    private int _left, _top, _right, _bottom; // the part that is covered by triangles

    public Mask(in VectorShape shape)
    {
        _margin = (int)(shape.Side / 12) + 2; // room for lines that extend slightly beyond the shape's square
        _size = (int)MathF.Ceiling(shape.Side) + 1 + 2 * _margin;
        _left = _top = _size; // with the right and lower border at 0, this means that nothing is covered yet
        _opacities = new float[_size * _size];
    }

    /// <summary>Adds a triangle. Positions are in pixels from the shape's corner. Only opacities matter.</summary>
    public void Add(in ColorPoint a, in ColorPoint b, in ColorPoint c)
    {
        var (vertexA, vertexB, vertexC) = (ToVertex(a), ToVertex(b), ToVertex(c));
        var doubleArea = GetDoubleArea(vertexA.Position, vertexB.Position, vertexC.Position);
        if (doubleArea == 0) return;
        if (doubleArea < 0)
        {
            // Let the corners of all triangles run clockwise.
            (vertexB, vertexC) = (vertexC, vertexB);
            doubleArea = -doubleArea;
        }

        var margin = new Vector2(_margin);
        var min = Vector2.Min(Vector2.Min(a.Position, b.Position), c.Position) + margin;
        var max = Vector2.Max(Vector2.Max(a.Position, b.Position), c.Position) + margin;
        var (left, top) = (Math.Max((int)min.X, 0), Math.Max((int)min.Y, 0));
        var (right, bottom) = (Math.Min((int)max.X + 1, _size), Math.Min((int)max.Y + 1, _size));
        if (left >= right || top >= bottom) return;

        (_left, _top) = (Math.Min(_left, left), Math.Min(_top, top));
        (_right, _bottom) = (Math.Max(_right, right), Math.Max(_bottom, bottom));
        for (var y = top; y < bottom; y++)
            for (var x = left; x < right; x++) BlendPixel(x, y, vertexA, vertexB, vertexC, doubleArea);
    }

    /// <summary>Returns the covered part of the mask. The rest can be large, as for part of a ring.</summary>
    public (MaskImage Image, Vector2 Offset) Crop()
    {
        var image = new MaskImage(width: Math.Max(_right - _left, 0), height: Math.Max(_bottom - _top, 0));
        for (var y = 0; y < image.Height; y++)
            for (var x = 0; x < image.Width; x++) image.SetOpacity(x, y, _opacities[(_top + y) * _size + _left + x]);
        return (image, new(_left - _margin, _top - _margin));
    }

    private Vertex ToVertex(in ColorPoint point)
    {
        var position = point.Position + new Vector2(_margin);
        var (x, y) = ((long)MathF.Round(position.X * StepsPerPixel), (long)MathF.Round(position.Y * StepsPerPixel));
        return new(new(x, y), Opacity: point.Color >> 24); // the highest byte of a packed colour
    }

    private void BlendPixel(int x, int y, in Vertex a, in Vertex b, in Vertex c, long doubleArea)
    {
        const int halfPixel = StepsPerPixel / 2;
        var pixelCentre = new Point(x * (long)StepsPerPixel + halfPixel, y * (long)StepsPerPixel + halfPixel);
        // The nearer the pixel is to a vertex, the larger is the weight of that vertex. All three add up to the area.
        var weightA = GetDoubleArea(b.Position, c.Position, pixelCentre);
        var weightB = GetDoubleArea(c.Position, a.Position, pixelCentre);
        var weightC = GetDoubleArea(a.Position, b.Position, pixelCentre);
        var isInside = IsInside(weightA, b.Position, c.Position)
            && IsInside(weightB, c.Position, a.Position)
            && IsInside(weightC, a.Position, b.Position);
        if (!isInside) return;
        ref var opacity = ref _opacities[y * _size + x];
        opacity += (1 - opacity) * (weightA * a.Opacity + weightB * b.Opacity + weightC * c.Opacity) / doubleArea / 255;
    }

    /// <param name="weight">The weight of the vertex opposite the edge, which is negative outside.</param>
    private static bool IsInside(long weight, Point edgeStart, Point edgeEnd)
    {
        if (weight != 0) return weight > 0;
        // A pixel exactly on the edge of two triangles belongs to the one for which this edge runs down or, if it is
        // level, to the right.
        return edgeEnd.Y > edgeStart.Y || (edgeEnd.Y == edgeStart.Y && edgeEnd.X > edgeStart.X);
    }

    /// <summary>Returns twice the area of a triangle; negative if its corners run counter-clockwise.</summary>
    private static long GetDoubleArea(Point a, Point b, Point c) =>
        (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

    /// <summary>A position in steps from the upper left corner of the mask.</summary>
    private readonly record struct Point(long X, long Y);

    private readonly record struct Vertex(Point Position, uint Opacity);
}
