using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>
/// The outline of a shape, which can be filled or drawn as a line. Its edges fade out over one pixel, so they are smooth without
/// anti-aliasing by the graphics card. The painter uses one object for all shapes, so that drawing creates no garbage.
/// </summary>
internal sealed class Outline
{
    private const float HalfEdgeWidth = 0.5f; // an edge fades out over this many pixels on each side

    /// <summary>At a sharp corner, the outline extends at most 1 / this value times as far as on a straight line.</summary>
    private const float MinMitreFactor = 0.35f;

    /// <summary>More points than any icon or ring has.</summary>
    private const int MaxPoints = 130;

    private readonly (Vector2 Position, Vector2 Normal)[] _points = new (Vector2, Vector2)[MaxPoints];
    private int _length;
    private bool _isClosed;

    /// <summary>Calculates the normal at each point, so that the segments of the outline join without gaps.</summary>
    public void SetPoints(ReadOnlySpan<Vector2> points, bool isClosed)
    {
        var area = 0f;
        for (var i = 0; i < points.Length; i++) area += Geometry2D.Cross(points[i], points[(i + 1) % points.Length]);
        var orientation = area >= 0 ? 1 : -1;
        (_length, _isClosed) = (0, isClosed);
        for (var i = 0; i < points.Length; i++)
        {
            var (previousEdge, nextEdge) = (GetEdge(points, i - 1), GetEdge(points, i));
            var (previousNormal, nextNormal) = (GetNormal(previousEdge) * orientation, GetNormal(nextEdge) * orientation);
            var mitre = previousNormal + nextNormal;
            mitre = mitre.LengthSquared() < 1e-4f ? previousNormal : Vector2.Normalize(mitre);
            _points[_length++] = (points[i], mitre / MathF.Max(Vector2.Dot(mitre, previousNormal), MinMitreFactor));
        }
    }

    /// <summary>
    /// Returns the edge that begins at a point. An open outline has none before its first and after its last point, so these return the
    /// nearest one.
    /// </summary>
    private Vector2 GetEdge(ReadOnlySpan<Vector2> points, int start)
    {
        if (!_isClosed) start = Math.Clamp(start, 0, points.Length - 2);
        else if (start < 0) start += points.Length;
        return points[(start + 1) % points.Length] - points[start];
    }

    private static Vector2 GetNormal(Vector2 direction) =>
        direction == default ? Vector2.UnitY : Vector2.Normalize(new(direction.Y, -direction.X));

    /// <summary>Sets the outline to the middle line of a ring segment.</summary>
    public void SetRing(in VectorShape ring, in Matrix3x2 transform)
    {
        var (radius, arcFraction) = ((ring.Side - ring.Width) / 2, ring.ArcEnd - ring.ArcStart);
        var steps = Math.Max(2, (int)(arcFraction * Math.Clamp(radius * 1.1f, 14, 96)));
        (_length, _isClosed) = (0, false);
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos((ring.ArcStart + arcFraction * i / steps) * MathF.Tau);
            var outwards = new Vector2(sin, -cos);
            var position = new Vector2(ring.Side / 2) + outwards * radius;
            _points[_length++] = (Vector2.Transform(position, transform), Vector2.TransformNormal(outwards, transform));
        }
    }

    /// <summary>Fills the area inside the outline, which has to be convex.</summary>
    public void Fill(in ShapeTarget target, Color color)
    {
        var (solidColor, clearColor) = (WidgetSurface.PackColor(color), WidgetSurface.PackColor(color with { A = 0 }));
        for (var i = 1; i + 1 < _length; i += 2)
        {
            var lastPoint = GetInnerPoint(Math.Min(i + 2, _length - 1));
            target.AddQuad(
                GetInnerPoint(0), solidColor, GetInnerPoint(i), solidColor, GetInnerPoint(i + 1), solidColor, lastPoint, solidColor);
        }
        for (var i = 0; i < _length; i++) AddStrip(target, i, -HalfEdgeWidth, solidColor, HalfEdgeWidth, clearColor);
    }

    private Vector2 GetInnerPoint(int i) => _points[i].Position - _points[i].Normal * HalfEdgeWidth;

    /// <summary>Draws the outline as a line.</summary>
    public void Stroke(in ShapeTarget target, float width, Color color)
    {
        var halfWidth = width / 2;
        var (coreDistance, edgeDistance) = (MathF.Max(halfWidth - HalfEdgeWidth, 0), halfWidth + HalfEdgeWidth);
        if (halfWidth < HalfEdgeWidth) color = color.Fade(halfWidth / HalfEdgeWidth);
        var (solidColor, clearColor) = (WidgetSurface.PackColor(color), WidgetSurface.PackColor(color with { A = 0 }));
        var segmentCount = _isClosed ? _length : _length - 1;
        for (var i = 0; i < segmentCount; i++)
        {
            AddStrip(target, i, coreDistance, solidColor, edgeDistance, clearColor);
            if (coreDistance > 0) AddStrip(target, i, -coreDistance, solidColor, coreDistance, solidColor);
            AddStrip(target, i, -edgeDistance, clearColor, -coreDistance, solidColor);
        }
    }

    /// <summary>Draws a strip along one segment of the outline, between two distances from it.</summary>
    private void AddStrip(in ShapeTarget target, int segment, float nearDistance, uint nearColor, float farDistance, uint farColor)
    {
        var (start, end) = (_points[segment], _points[(segment + 1) % _length]);
        target.AddQuad(
            start.Position + start.Normal * nearDistance, nearColor, start.Position + start.Normal * farDistance, farColor,
            end.Position + end.Normal * farDistance, farColor, end.Position + end.Normal * nearDistance, nearColor);
    }
}

/// <summary>What a shape is drawn to: the window, or a mask that is stored in the texture atlas.</summary>
internal readonly struct ShapeTarget(WidgetSurface surface, Mask? mask = null)
{
    public void AddQuad(Vector2 a, uint colorA, Vector2 b, uint colorB, Vector2 c, uint colorC, Vector2 d, uint colorD)
    {
        if (mask == null)
        {
            surface.AddPlainQuad(a, colorA, b, colorB, c, colorC, d, colorD);
            return;
        }
        mask.Add(a, GetOpacity(colorA), b, GetOpacity(colorB), c, GetOpacity(colorC));
        mask.Add(a, GetOpacity(colorA), c, GetOpacity(colorC), d, GetOpacity(colorD));
    }

    private static uint GetOpacity(uint packedColor) => packedColor >> 24;
}
