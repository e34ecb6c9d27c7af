using Fenwaith.Engine;

namespace Fenwaith.Platform;

// Draws arbitrary shapes. Their edges fade out over one pixel, so they are smooth without anti-aliasing by the graphics card.
internal sealed partial class Canvas
{
    private const float HalfEdgeWidth = 0.5f; // an edge fades out over this many pixels on each side
    private readonly (Vector2 Point, Vector2 Normal)[] _outlinePoints = new (Vector2, Vector2)[130];
    private int _outlineLength;

    /// <summary>The mask that shapes are drawn into, or null to draw them to the window.</summary>
    private Mask? _mask;

    private void Draw(Icon icon)
    {
        if (icon.Shape is not { } vectorIcon) return;
        var (size, color) = (GetSquareSize(icon.Node), icon.Color);
        foreach (var part in vectorIcon.Parts)
        {
            var partColor = color.Mix((part.Brightness > 0 ? Color.White : Color.Black) with { A = color.A }, MathF.Abs(part.Brightness));
            Draw(
                new VectorShape(part, part.Width * size / VectorIcon.GridSize, ArcStart: 0, ArcEnd: 0, size, SubpixelOffset: default),
                icon.Node, partColor);
        }
    }

    private void Draw(Arc arc)
    {
        if (arc.EndFraction > arc.StartFraction)
        {
            var (width, end) = (arc.Width * GetScale(arc.Node), MathF.Min(arc.EndFraction, arc.StartFraction + 1));
            Draw(
                new VectorShape(Part: null, width, arc.StartFraction, end, GetSquareSize(arc.Node), SubpixelOffset: default),
                arc.Node, arc.Color);
        }
    }

    private void Draw(CircleSector slice)
    {
        const int steps = 16;
        var size = GetSquareSize(slice.Node);
        var transform = GetTransform(slice.Node, size);
        var openingAngle = float.DegreesToRadians(slice.AngleDegrees);
        Span<Vector2> points = stackalloc Vector2[steps + 2];
        points[0] = Vector2.Transform(new(size / 2), transform);
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(((float)i / steps - 0.5f) * openingAngle);
            points[i + 1] = Vector2.Transform(new Vector2(1 + sin, 1 - cos) * (size / 2), transform);
        }
        SetOutline(points, isClosed: true);
        if (slice.Color.A > 0) FillOutline(slice.Color);
        if (slice.BorderColor.A <= 0) return;
        var width = MathF.Max(1, slice.BorderWidth * GetScale(slice.Node));
        // A dark outline keeps the border visible on snow.
        StrokeOutline(width + 2 * MathF.Max(1, _viewport.Zoom), _outlineColor.Fade(slice.BorderColor.A * 0.5f), isClosed: true);
        StrokeOutline(width, slice.BorderColor, isClosed: true);
    }

    /// <summary>Returns the side of the largest square that fits into a widget, in window pixels.</summary>
    private float GetSquareSize(Node node) => MathF.Min(node.Area.Size.X, node.Area.Size.Y) * GetScale(node);

    /// <summary>Returns the transformation from a widget's largest square to window pixels.</summary>
    private Matrix3x2 GetTransform(Node node, float size)
    {
        var (upperLeft, lowerLeft, lowerRight) =
            (ToWindow(node.Area.Corner(1)), ToWindow(node.Area.Corner(0)), ToWindow(node.Area.Corner(3)));
        var down = upperLeft == lowerLeft ? Vector2.UnitY : Vector2.Normalize(lowerLeft - upperLeft);
        var corner = (upperLeft + lowerRight) / 2 - (down + new Vector2(down.Y, -down.X)) * size / 2;
        return new(down.Y, -down.X, down.X, down.Y, corner.X, corner.Y);
    }

    /// <summary>
    /// Draws a shape. If it doesn't move, it is rendered only once and then drawn as an image, because it has hundreds of vertices.
    /// </summary>
    private void Draw(VectorShape shape, Node node, Color color)
    {
        if (color.A <= 0) return;
        var transform = GetTransform(node, shape.Side);
        if (IsUpright(node))
        {
            var corner = new Vector2(MathF.Floor(transform.M31), MathF.Floor(transform.M32));
            shape = shape with { SubpixelOffset = transform.Translation - corner };
            var cachedSprite = _atlas.FindShape(shape) ?? (_atlas.HasSeenBefore(shape) ? CacheShape(shape) : null);
            if (cachedSprite is { } sprite)
            {
                _quads.Use(_atlas.Texture);
                Draw(sprite, corner + sprite.Offset, PackColor(color));
                return;
            }
        }
        TraceShape(shape, transform, color);
    }

    private TextureAtlas.Sprite CacheShape(in VectorShape shape)
    {
        _mask = new(shape);
        TraceShape(shape, Matrix3x2.CreateTranslation(shape.SubpixelOffset), Color.White);
        var sprite = _atlas.Add(shape, _mask);
        _mask = null;
        return sprite;
    }

    private void TraceShape(in VectorShape shape, in Matrix3x2 transform, Color color)
    {
        if (shape.Part is not { } part)
        {
            TraceRing(shape, transform, color);
            return;
        }
        Span<Vector2> points = stackalloc Vector2[64];
        var count = Math.Min(part.Points.Length, points.Length);
        for (var i = 0; i < count; i++) points[i] = Vector2.Transform(part.Points[i] * (shape.Side / VectorIcon.GridSize), transform);
        SetOutline(points[..count], part.IsClosed || part.Width == 0);
        if (part.Width == 0) FillOutline(color);
        else StrokeOutline(shape.Width, color, part.IsClosed);
    }

    private void TraceRing(in VectorShape ring, in Matrix3x2 transform, Color color)
    {
        var (radius, arcFraction) = ((ring.Side - ring.Width) / 2, ring.ArcEnd - ring.ArcStart);
        var steps = Math.Max(2, (int)(arcFraction * Math.Clamp(radius * 1.1f, 14, 96)));
        _outlineLength = 0;
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos((ring.ArcStart + arcFraction * i / steps) * MathF.Tau);
            var outwards = new Vector2(sin, -cos);
            var position = new Vector2(ring.Side / 2) + outwards * radius;
            _outlinePoints[_outlineLength++] = (Vector2.Transform(position, transform), Vector2.TransformNormal(outwards, transform));
        }
        StrokeOutline(ring.Width, color, isClosed: false);
    }

    /// <summary>Calculates the normal at each point of a line, so that its segments join without gaps.</summary>
    private void SetOutline(ReadOnlySpan<Vector2> points, bool isClosed)
    {
        var area = 0f;
        for (var i = 0; i < points.Length; i++) area += Engine.Geometry2D.Cross(points[i], points[(i + 1) % points.Length]);
        var orientation = area >= 0 ? 1 : -1;
        _outlineLength = 0;
        for (var i = 0; i < points.Length; i++)
        {
            var previousEdge = i > 0 ? points[i] - points[i - 1] : isClosed ? points[i] - points[^1] : points[1] - points[0];
            var nextEdge = i + 1 < points.Length ? points[i + 1] - points[i] : isClosed ? points[0] - points[i] : points[i] - points[i - 1];
            var (previousNormal, nextNormal) = (GetNormal(previousEdge) * orientation, GetNormal(nextEdge) * orientation);
            var mitre = previousNormal + nextNormal;
            mitre = mitre.LengthSquared() < 1e-4f ? previousNormal : Vector2.Normalize(mitre);
            _outlinePoints[_outlineLength++] = (points[i], mitre / MathF.Max(Vector2.Dot(mitre, previousNormal), 0.35f));
        }
    }

    private static Vector2 GetNormal(Vector2 direction) =>
        direction == default ? Vector2.UnitY : Vector2.Normalize(new(direction.Y, -direction.X));

    private void FillOutline(Color color)
    {
        var (solidColor, clearColor) = (PackColor(color), PackColor(color with { A = 0 }));
        for (var i = 1; i + 1 < _outlineLength; i += 2)
        {
            var lastPoint = GetInnerPoint(Math.Min(i + 2, _outlineLength - 1));
            AddQuad(GetInnerPoint(0), solidColor, GetInnerPoint(i), solidColor, GetInnerPoint(i + 1), solidColor, lastPoint, solidColor);
        }
        for (var i = 0; i < _outlineLength; i++) AddEdgeStrip(i, -HalfEdgeWidth, solidColor, HalfEdgeWidth, clearColor);

        Vector2 GetInnerPoint(int i) => _outlinePoints[i].Point - _outlinePoints[i].Normal * HalfEdgeWidth;
    }

    private void StrokeOutline(float width, Color color, bool isClosed)
    {
        var halfWidth = width / 2;
        var (coreDistance, edgeDistance) = (MathF.Max(halfWidth - HalfEdgeWidth, 0), halfWidth + HalfEdgeWidth);
        if (halfWidth < HalfEdgeWidth) color = color.Fade(halfWidth / HalfEdgeWidth);
        var (solidColor, clearColor) = (PackColor(color), PackColor(color with { A = 0 }));
        for (var i = 0; i + (isClosed ? 0 : 1) < _outlineLength; i++)
        {
            AddEdgeStrip(i, coreDistance, solidColor, edgeDistance, clearColor);
            if (coreDistance > 0) AddEdgeStrip(i, -coreDistance, solidColor, coreDistance, solidColor);
            AddEdgeStrip(i, -edgeDistance, clearColor, -coreDistance, solidColor);
        }
    }

    /// <summary>Draws a strip along one segment of the line, between two distances from it.</summary>
    private void AddEdgeStrip(int segment, float nearDistance, uint nearColor, float farDistance, uint farColor)
    {
        var (start, end) = (_outlinePoints[segment], _outlinePoints[(segment + 1) % _outlineLength]);
        AddQuad(
            start.Point + start.Normal * nearDistance, nearColor, start.Point + start.Normal * farDistance, farColor,
            end.Point + end.Normal * farDistance, farColor, end.Point + end.Normal * nearDistance, nearColor);
    }

    private void AddQuad(Vector2 a, uint colorA, Vector2 b, uint colorB, Vector2 c, uint colorC, Vector2 d, uint colorD)
    {
        if (_mask == null) AddPlainQuad(a, colorA, b, colorB, c, colorC, d, colorD);
        else
        {
            _mask.Add(a, colorA >> 24, b, colorB >> 24, c, colorC >> 24);
            _mask.Add(a, colorA >> 24, c, colorC >> 24, d, colorD >> 24);
        }
    }
}
