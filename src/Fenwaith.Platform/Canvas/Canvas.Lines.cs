using Fenwaith.Engine;

namespace Fenwaith.Platform;

/// <summary>Free shapes: each edge carries its own fade of one pixel, so they are smooth without help of the graphics card.</summary>
internal sealed partial class Canvas
{
    private const float Soft = 0.5f; // half a pixel to each side of an edge
    private readonly (Vector2 Point, Vector2 Normal)[] _line = new (Vector2, Vector2)[130];
    private int _length;

    private void Draw(Sign sign)
    {
        if (sign.Sketch is not { } sketch) return;
        var size = sign.Node.Area.Size;
        var unit = MathF.Min(size.X, size.Y) / Sketch.Grid;
        var offset = (new Vector2(0.5f) - sign.Node.Area.Pivot) * size;
        Span<Vector2> points = stackalloc Vector2[64];
        foreach (var part in sketch.Parts)
        {
            var count = Math.Min(part.Points.Length, points.Length);
            for (var i = 0; i < count; i++)
            {
                var local = (part.Points[i] - new Vector2(Sketch.Grid / 2)) * new Vector2(unit, -unit) + offset;
                var world = sign.Node.ToWorld(new(local, 0));
                points[i] = ToWindow(new(world.X, world.Y));
            }
            var color = sign.Color.Mix((part.Light > 0 ? Color.White : Color.Black) with { A = sign.Color.A }, MathF.Abs(part.Light));
            Join(points[..count], part.IsClosed || part.Width == 0);
            if (part.Width == 0) Fill(color);
            else Stroke(part.Width * unit * ScaleOf(sign.Node), color, part.IsClosed);
        }
    }

    private void Draw(Arc arc)
    {
        var turns = MathF.Min(arc.To - arc.From, 1);
        if (turns <= 0) return;
        var (node, scale) = (arc.Node, ScaleOf(arc.Node));
        var radius = MathF.Min(node.Area.Size.X, node.Area.Size.Y) / 2 * scale - arc.Width * scale / 2;
        var (corner, above) = (ToWindow(node.Area.Corner(0)), ToWindow(node.Area.Corner(1)));
        var (centre, up) = ((corner + ToWindow(node.Area.Corner(2))) / 2, above == corner ? -Vector2.UnitY : Vector2.Normalize(above - corner));
        var steps = Math.Max(2, (int)(turns * Math.Clamp(radius * 1.1f, 14, 96)));
        _length = 0;
        for (var i = 0; i <= steps; i++)
        {
            var (sine, cosine) = MathF.SinCos((arc.From + turns * i / steps) * MathF.Tau);
            var outwards = new Vector2(-up.Y, up.X) * sine + up * cosine;
            _line[_length++] = (centre + outwards * radius, outwards);
        }
        Stroke(arc.Width * scale, arc.Color, isClosed: false);
    }

    /// <summary>Finds the mitred normal of each corner.</summary>
    private void Join(ReadOnlySpan<Vector2> points, bool isClosed)
    {
        var area = 0f;
        for (var i = 0; i < points.Length; i++) area += Engine.Flat.Cross(points[i], points[(i + 1) % points.Length]);
        var sign = area >= 0 ? 1 : -1;
        _length = 0;
        for (var i = 0; i < points.Length; i++)
        {
            var back = i > 0 ? points[i] - points[i - 1] : isClosed ? points[i] - points[^1] : points[1] - points[0];
            var ahead = i + 1 < points.Length ? points[i + 1] - points[i] : isClosed ? points[0] - points[i] : points[i] - points[i - 1];
            var (before, after) = (Normal(back) * sign, Normal(ahead) * sign);
            var mitre = before + after;
            mitre = mitre.LengthSquared() < 1e-4f ? before : Vector2.Normalize(mitre);
            _line[_length++] = (points[i], mitre / MathF.Max(Vector2.Dot(mitre, before), 0.35f));
        }
    }

    private static Vector2 Normal(Vector2 way) => way == default ? Vector2.UnitY : Vector2.Normalize(new(way.Y, -way.X));

    private void Fill(Color color)
    {
        var (full, clear) = (Pack(color), Pack(color with { A = 0 }));
        for (var i = 1; i + 1 < _length; i += 2) Flat(Inner(0), full, Inner(i), full, Inner(i + 1), full, Inner(Math.Min(i + 2, _length - 1)), full);
        for (var i = 0; i < _length; i++)
        {
            var (from, to) = (_line[i], _line[(i + 1) % _length]);
            Flat(from.Point - from.Normal * Soft, full, from.Point + from.Normal * Soft, clear, to.Point + to.Normal * Soft, clear, to.Point - to.Normal * Soft, full);
        }

        Vector2 Inner(int i) => _line[i].Point - _line[i].Normal * Soft;
    }

    private void Stroke(float width, Color color, bool isClosed)
    {
        var half = width / 2;
        var (core, edge) = (MathF.Max(half - Soft, 0), half + Soft);
        if (half < Soft) color = color.Fade(half / Soft);
        var (full, clear) = (Pack(color), Pack(color with { A = 0 }));
        for (var i = 0; i + (isClosed ? 0 : 1) < _length; i++)
        {
            var (from, to) = (_line[i], _line[(i + 1) % _length]);
            Flat(from.Point + from.Normal * core, full, from.Point + from.Normal * edge, clear, to.Point + to.Normal * edge, clear, to.Point + to.Normal * core, full);
            if (core > 0) Flat(from.Point - from.Normal * core, full, from.Point + from.Normal * core, full, to.Point + to.Normal * core, full, to.Point - to.Normal * core, full);
            Flat(from.Point - from.Normal * edge, clear, from.Point - from.Normal * core, full, to.Point - to.Normal * core, full, to.Point - to.Normal * edge, clear);
        }
    }
}
