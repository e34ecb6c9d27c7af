using Fenwaith.Engine;

namespace Fenwaith.Platform;

// Draws arbitrary shapes. Their edges fade out over one pixel, so they are smooth without anti-aliasing by the graphics card.
internal sealed partial class Canvas
{
    private const float HalfEdge = 0.5f; // an edge fades out over this many pixels on each side
    private readonly (Vector2 Point, Vector2 Normal)[] _outlinePoints = new (Vector2, Vector2)[130];
    private int _outlineLength;

    /// <summary>The mask that shapes are drawn into, or null to draw them to the window.</summary>
    private Mask? _mask;

    private void Draw(Icon sign)
    {
        if (sign.Shape is not { } sketch) return;
        var (side, color) = (SquareSizeOf(sign.Node), sign.Color);
        foreach (var part in sketch.Parts)
        {
            var tone = color.Mix((part.Light > 0 ? Color.White : Color.Black) with { A = color.A }, MathF.Abs(part.Light));
            Draw(
                new VectorShape(part, part.Width * side / VectorIcon.Grid, From: 0, To: 0, side, Shift: default),
                sign.Node, tone);
        }
    }

    private void Draw(Arc arc)
    {
        if (arc.To > arc.From)
        {
            var (width, end) = (arc.Width * ScaleOf(arc.Node), MathF.Min(arc.To, arc.From + 1));
            Draw(new VectorShape(Part: null, width, arc.From, end, SquareSizeOf(arc.Node), Shift: default), arc.Node, arc.Color);
        }
    }

    private void Draw(Slice slice)
    {
        const int steps = 16;
        var side = SquareSizeOf(slice.Node);
        var frame = TransformOf(slice.Node, side);
        var opening = float.DegreesToRadians(slice.AngleDegrees);
        Span<Vector2> points = stackalloc Vector2[steps + 2];
        points[0] = Vector2.Transform(new(side / 2), frame);
        for (var i = 0; i <= steps; i++)
        {
            var (sine, cosine) = MathF.SinCos(((float)i / steps - 0.5f) * opening);
            points[i + 1] = Vector2.Transform(new Vector2(1 + sine, 1 - cosine) * (side / 2), frame);
        }
        SetOutline(points, isClosed: true);
        if (slice.Color.A > 0) FillOutline(slice.Color);
        if (slice.BorderColor.A <= 0) return;
        var width = MathF.Max(1, slice.LineWidth * ScaleOf(slice.Node));
        // A dark outline keeps the border visible on snow.
        Stroke(width + 2 * MathF.Max(1, _viewport.Zoom), _outline.Fade(slice.BorderColor.A * 0.5f), isClosed: true);
        Stroke(width, slice.BorderColor, isClosed: true);
    }

    /// <summary>Returns the side of the largest square that fits into a widget, in window pixels.</summary>
    private float SquareSizeOf(Node node) => MathF.Min(node.Area.Size.X, node.Area.Size.Y) * ScaleOf(node);

    /// <summary>Returns the transformation from a widget's largest square to window pixels.</summary>
    private Matrix3x2 TransformOf(Node node, float side)
    {
        var (upper, lower, opposite) =
            (ToWindow(node.Area.Corner(1)), ToWindow(node.Area.Corner(0)), ToWindow(node.Area.Corner(3)));
        var down = upper == lower ? Vector2.UnitY : Vector2.Normalize(lower - upper);
        var corner = (upper + opposite) / 2 - (down + new Vector2(down.Y, -down.X)) * side / 2;
        return new(down.Y, -down.X, down.X, down.Y, corner.X, corner.Y);
    }

    /// <summary>
    /// Draws a shape. If it doesn't move, it is rendered only once and then drawn as an image, because it has hundreds of vertices.
    /// </summary>
    private void Draw(VectorShape drawing, Node node, Color color)
    {
        if (color.A <= 0) return;
        var frame = TransformOf(node, drawing.Side);
        if (IsUpright(node))
        {
            var corner = new Vector2(MathF.Floor(frame.M31), MathF.Floor(frame.M32));
            drawing = drawing with { Shift = frame.Translation - corner };
            var kept = _atlas.FindShape(drawing) ?? (_atlas.IsSeenAgain(drawing) ? CacheShape(drawing) : null);
            if (kept is { } picture)
            {
                _quads.Use(_atlas.Texture);
                Draw(picture, corner + picture.Offset, Pack(color));
                return;
            }
        }
        Trace(drawing, frame, color);
    }

    private Atlas.Sprite CacheShape(in VectorShape drawing)
    {
        _mask = new(drawing);
        Trace(drawing, Matrix3x2.CreateTranslation(drawing.Shift), Color.White);
        var picture = _atlas.Add(drawing, _mask);
        _mask = null;
        return picture;
    }

    private void Trace(in VectorShape drawing, in Matrix3x2 frame, Color color)
    {
        if (drawing.Part is not { } part)
        {
            TraceRing(drawing, frame, color);
            return;
        }
        Span<Vector2> points = stackalloc Vector2[64];
        var count = Math.Min(part.Points.Length, points.Length);
        for (var i = 0; i < count; i++) points[i] = Vector2.Transform(part.Points[i] * (drawing.Side / VectorIcon.Grid), frame);
        SetOutline(points[..count], part.IsClosed || part.Width == 0);
        if (part.Width == 0) FillOutline(color);
        else Stroke(drawing.Width, color, part.IsClosed);
    }

    private void TraceRing(in VectorShape ring, in Matrix3x2 frame, Color color)
    {
        var (radius, turns) = ((ring.Side - ring.Width) / 2, ring.To - ring.From);
        var steps = Math.Max(2, (int)(turns * Math.Clamp(radius * 1.1f, 14, 96)));
        _outlineLength = 0;
        for (var i = 0; i <= steps; i++)
        {
            var (sine, cosine) = MathF.SinCos((ring.From + turns * i / steps) * MathF.Tau);
            var outwards = new Vector2(sine, -cosine);
            var place = new Vector2(ring.Side / 2) + outwards * radius;
            _outlinePoints[_outlineLength++] = (Vector2.Transform(place, frame), Vector2.TransformNormal(outwards, frame));
        }
        Stroke(ring.Width, color, isClosed: false);
    }

    /// <summary>Calculates the normal at each point of a line, so that its segments join without gaps.</summary>
    private void SetOutline(ReadOnlySpan<Vector2> points, bool isClosed)
    {
        var area = 0f;
        for (var i = 0; i < points.Length; i++) area += Engine.Geometry2D.Cross(points[i], points[(i + 1) % points.Length]);
        var sign = area >= 0 ? 1 : -1;
        _outlineLength = 0;
        for (var i = 0; i < points.Length; i++)
        {
            var back = i > 0 ? points[i] - points[i - 1] : isClosed ? points[i] - points[^1] : points[1] - points[0];
            var ahead = i + 1 < points.Length ? points[i + 1] - points[i] : isClosed ? points[0] - points[i] : points[i] - points[i - 1];
            var (before, after) = (GetNormal(back) * sign, GetNormal(ahead) * sign);
            var mitre = before + after;
            mitre = mitre.LengthSquared() < 1e-4f ? before : Vector2.Normalize(mitre);
            _outlinePoints[_outlineLength++] = (points[i], mitre / MathF.Max(Vector2.Dot(mitre, before), 0.35f));
        }
    }

    private static Vector2 GetNormal(Vector2 way) =>
        way == default ? Vector2.UnitY : Vector2.Normalize(new(way.Y, -way.X));

    private void FillOutline(Color color)
    {
        var (full, clear) = (Pack(color), Pack(color with { A = 0 }));
        for (var i = 1; i + 1 < _outlineLength; i += 2)
        {
            var last = Inner(Math.Min(i + 2, _outlineLength - 1));
            AddQuad(Inner(0), full, Inner(i), full, Inner(i + 1), full, last, full);
        }
        for (var i = 0; i < _outlineLength; i++) AddEdgeStrip(i, -HalfEdge, full, HalfEdge, clear);

        Vector2 Inner(int i) => _outlinePoints[i].Point - _outlinePoints[i].Normal * HalfEdge;
    }

    private void Stroke(float width, Color color, bool isClosed)
    {
        var half = width / 2;
        var (core, edge) = (MathF.Max(half - HalfEdge, 0), half + HalfEdge);
        if (half < HalfEdge) color = color.Fade(half / HalfEdge);
        var (full, clear) = (Pack(color), Pack(color with { A = 0 }));
        for (var i = 0; i + (isClosed ? 0 : 1) < _outlineLength; i++)
        {
            AddEdgeStrip(i, core, full, edge, clear);
            if (core > 0) AddEdgeStrip(i, -core, full, core, full);
            AddEdgeStrip(i, -edge, clear, -core, full);
        }
    }

    /// <summary>Draws a strip along one segment of the line, between two distances from it.</summary>
    private void AddEdgeStrip(int piece, float near, uint colorNear, float far, uint colorFar)
    {
        var (from, to) = (_outlinePoints[piece], _outlinePoints[(piece + 1) % _outlineLength]);
        AddQuad(
            from.Point + from.Normal * near, colorNear, from.Point + from.Normal * far, colorFar,
            to.Point + to.Normal * far, colorFar, to.Point + to.Normal * near, colorNear);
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
