namespace Fenwaith.Platform;

/// <summary>The outline of a shape, to be filled or drawn as a line with soft edges. Reused for all shapes.</summary>
internal sealed class Outline
{
    private const float HalfEdgeWidth = 0.5f; // an edge fades out over this many pixels on each side
    private const int MaxPoints = 130; // more points than any icon or ring has

    private readonly OutlinePoint[] _points = new OutlinePoint[MaxPoints];
    private int _length;
    private bool _isClosed;

    public void SetPoints(ReadOnlySpan<Vector2> points, bool isClosed)
    {
        _length = 0;
        _isClosed = isClosed;
        var signedArea = 0f; // its sign tells in which direction the points run
        for (var i = 0; i < points.Length; i++)
            signedArea += Geometry2D.Cross(points[i], points[(i + 1) % points.Length]);
        var orientation = signedArea >= 0 ? 1 : -1;

        for (var i = 0; i < points.Length; i++)
        {
            var previousEdge = GetEdge(points, i - 1, isClosed);
            var nextEdge = GetEdge(points, i, isClosed);
            _points[_length++] = OutlinePoint.CreateCorner(points[i], previousEdge, nextEdge, orientation);
        }
    }

    public void SetRing(in VectorShape ring, in Matrix3x2 transform)
    {
        // Larger rings need more steps to look round.
        const float stepsPerRadius = 1.1f, minStepsPerTurn = 14, maxStepsPerTurn = 96;
        var radius = (ring.Side - ring.LineWidth) / 2;
        var arcFraction = ring.Arc.End - ring.Arc.Start;
        var stepsPerTurn = Math.Clamp(radius * stepsPerRadius, minStepsPerTurn, maxStepsPerTurn);
        var steps = Math.Max(2, (int)(arcFraction * stepsPerTurn));

        _length = 0;
        _isClosed = false;
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos((ring.Arc.Start + arcFraction * i / steps) * MathF.Tau);
            var outwards = new Vector2(sin, -cos);
            var position = new Vector2(ring.Side / 2) + outwards * radius;
            _points[_length++] = new(Vector2.Transform(position, transform), Vector2.TransformNormal(outwards, transform));
        }
    }

    /// <summary>Fills the area inside the outline, which has to be closed and convex.</summary>
    public void Fill(in ShapeTarget target, Color color)
    {
        var (solidColor, clearColor) = (WidgetSurface.PackColor(color), WidgetSurface.PackColor(color with { A = 0 }));
        // A fan of triangles around the first point, two at a time. The last quad may only have one.
        for (var i = 1; i + 1 < _length; i += 2)
        {
            var last = Math.Min(i + 2, _length - 1);
            target.AddQuad(
                GetPoint(0, -HalfEdgeWidth, solidColor), GetPoint(i, -HalfEdgeWidth, solidColor),
                GetPoint(i + 1, -HalfEdgeWidth, solidColor), GetPoint(last, -HalfEdgeWidth, solidColor));
        }
        for (var i = 0; i < _length; i++)
            AddStrip(target, i, innerDistance: -HalfEdgeWidth, solidColor, outerDistance: HalfEdgeWidth, clearColor);
    }

    /// <summary>Draws a line along the outline: an opaque core, and on each side an edge that fades out.</summary>
    public void Stroke(in ShapeTarget target, float width, Color color)
    {
        var halfWidth = width / 2;
        var coreDistance = MathF.Max(halfWidth - HalfEdgeWidth, 0);
        var edgeDistance = halfWidth + HalfEdgeWidth;
        if (halfWidth < HalfEdgeWidth) color = color.Fade(halfWidth / HalfEdgeWidth); // thinner than a pixel
        var (solidColor, clearColor) = (WidgetSurface.PackColor(color), WidgetSurface.PackColor(color with { A = 0 }));
        var segmentCount = _isClosed ? _length : _length - 1;
        for (var i = 0; i < segmentCount; i++)
        {
            AddStrip(target, i, innerDistance: coreDistance, solidColor, outerDistance: edgeDistance, clearColor);
            if (coreDistance > 0)
                AddStrip(target, i, innerDistance: -coreDistance, solidColor, outerDistance: coreDistance, solidColor);
            AddStrip(target, i, innerDistance: -edgeDistance, clearColor, outerDistance: -coreDistance, solidColor);
        }
    }

    /// <summary>Returns the edge that begins at a point or, at the ends of an open outline, the nearest one.</summary>
    private static Vector2 GetEdge(ReadOnlySpan<Vector2> points, int start, bool isClosed)
    {
        if (!isClosed) start = Math.Clamp(start, 0, points.Length - 2);
        else if (start < 0) start += points.Length;
        return points[(start + 1) % points.Length] - points[start];
    }

    /// <summary>Draws a strip along a segment, between two distances from it, which are negative inside.</summary>
    private void AddStrip(
        in ShapeTarget target, int segment, float innerDistance, uint innerColor, float outerDistance, uint outerColor)
    {
        var nextPoint = (segment + 1) % _length;
        target.AddQuad(
            GetPoint(segment, innerDistance, innerColor), GetPoint(segment, outerDistance, outerColor),
            GetPoint(nextPoint, outerDistance, outerColor), GetPoint(nextPoint, innerDistance, innerColor));
    }

    private ColorPoint GetPoint(int index, float distance, uint color) =>
        new(_points[index].Position + _points[index].Outwards * distance, color);
}
