namespace Fenwaith.Content;

public sealed partial class VehicleBuilder
{
    /// <summary>Adds a tyre with a coloured hub, which turns about its own joint.</summary>
    private void Wheel(Vector3 centre, float radius, float width, string name = "Wheel")
    {
        var keep = _mesh.Joint;
        _mesh.Joint = AddJoint(name, Body, centre);
        var rim = _paints.Light;
        _mesh.Use(Paints.Rubber);
        if (_isFar)
        {
            _mesh.Lathe(centre, Vector3.UnitX, 8, new Vector2(-width / 2, radius), new(width / 2, radius));
            _mesh.Use(rim);
            _mesh.Dot(centre + Vector3.UnitX * (width / 2 + 0.02f), Vector3.UnitX, radius * 0.58f, 8);
            _mesh.Joint = keep;
            return;
        }
        _mesh.Lathe(centre, Vector3.UnitX, 12,
            i => i switch { 0 => null, 1 => Paints.Gunmetal, 2 => Paints.Gap, _ => rim },
            new(-width / 2, radius),
            new(width * 0.34f, radius),
            new(width / 2, radius * 0.82f),
            new(width * 0.47f, radius * 0.6f),
            new(width * 0.36f, radius * 0.54f),
            new(width * 0.52f, radius * 0.2f));
        for (var i = 0; i < 5; i++)
        {
            var a = i * MathF.Tau / 5;
            var hole = centre + new Vector3(width * 0.46f, MathF.Cos(a) * radius * 0.4f, MathF.Sin(a) * radius * 0.4f);
            _mesh.Use(Paints.Gap);
            _mesh.Dot(hole, Vector3.UnitX, radius * 0.08f, 4);
        }
        _mesh.Joint = keep;
    }

    /// <summary>Adds a track around a row of road wheels. Seen from the side, it is a flat loop.</summary>
    private void Track(float inner, float outer, float front, float rear, float top, int roadWheels)
    {
        float end = 0.4f, road = 0.34f, firstHub = front - 0.95f, lastHub = rear + 0.95f;
        List<(Vector2 Centre, float Radius)> wheels =
        [
            (new(front - end, top - end), end),
            (new(rear + end, top - end), end),
            (new(firstHub, road), road),
            (new(lastHub, road), road),
        ];
        // an even number, because two kinds of links alternate
        var links = 2 * (int)MathF.Round((front - rear) * (_isFar ? 0.85f : 2.05f));
        var fine = Outline(wheels, LinkPositions * links);
        var centre = new Vector2((front + rear) / 2, top / 2);
        var loop = fine.Where(static (_, i) => i % LinkPositions == 0).ToArray();
        var keep = _mesh.Joint;
        // one copy of the links for each step of the track's animation
        for (var place = 0; place < LinkPositions; place++)
        {
            _mesh.Joint = AddJoint("Track", Body, new((inner + outer) / 2, centre.Y, centre.X));
            for (var i = 0; i < loop.Length; i++)
            {
                // in the step after its last position, a link would be where the next link began
                var from = i * LinkPositions + 2 * (LinkPositions - place);
                // counter-clockwise in the (z, y) plane
                var (a, b) = (fine[from % fine.Length], fine[(from + LinkPositions) % fine.Length]);
                var isLink = i % 2 == 0;
                _mesh.Use(isLink ? Paints.Gunmetal : Paints.Rubber);
                var x = outer + (isLink ? 0.025f : 0);
                _mesh.Quad(At(a, inner), At(b, inner), At(b, x), At(a, x));
                _mesh.Quad(At(a, x), At(b, x), At(Inwards(b, 0.13f), x), At(Inwards(a, 0.13f), x));
            }
        }
        _mesh.Joint = keep;
        // Dark surfaces behind the wheels and on the inner side. Without them, the vehicle's outline would fill the gap below the hull.
        _mesh.Use(Paints.Gap);
        // The outer surface always ends inside the links and the inner one beyond them, so that no light shines through.
        Vector3[] outerSide = [.. loop.Select(point => At(Inwards(point, 0.05f), outer - 0.05f))];
        Vector3[] innerSide = [.. loop.Select(point => At(Inwards(point, -0.04f), inner))];
        for (var i = 1; i + 1 < loop.Length; i++)
        {
            _mesh.Triangle(outerSide[0], outerSide[i], outerSide[i + 1]);
            _mesh.Triangle(innerSide[0], innerSide[i + 1], innerSide[i]);
        }
        foreach (var (hub, radius) in wheels.Take(2)) TrackWheel(At(hub, outer), radius - 0.08f);
        for (var i = 0; i < roadWheels; i++)
        {
            var hub = At(new(float.Lerp(firstHub, lastHub, i / (roadWheels - 1f)), road), outer);
            _mesh.Joint = AddJoint("Wheel", Body, hub with { X = outer - 0.05f });
            TrackWheel(hub, road - 0.03f);
            if (!_isFar) Holes(hub with { X = outer + 0.015f });
            _mesh.Joint = keep;
        }

        static Vector3 At(Vector2 point, float x) => new(x, point.Y, point.X);
        Vector2 Inwards(Vector2 point, float way) => point + Vector2.Normalize(centre - point) * way;
    }

    /// <param name="hub">Centre of the wheel, on the outer side of the track.</param>
    private void TrackWheel(Vector3 hub, float radius)
    {
        _mesh.Use(_paints.Second);
        if (_isFar) _mesh.Dot(hub with { X = hub.X - 0.03f }, Vector3.UnitX, radius, 6);
        else
            _mesh.Lathe(hub with { X = hub.X - 0.05f }, Vector3.UnitX, 7, i => i == 0 ? null : _paints.Light.Shade(0.85f),
                new(0, radius), new(0.03f, radius * 0.66f), new(0.1f, radius * 0.4f));
    }

    /// <summary>Adds holes to a wheel, which show that it is turning.</summary>
    private void Holes(Vector3 hub)
    {
        _mesh.Use(Paints.Gap);
        for (var i = 0; i < 5; i++)
        {
            var angle = i * MathF.Tau / 5;
            _mesh.Dot(hub + 0.19f * new Vector3(0, MathF.Cos(angle), MathF.Sin(angle)), Vector3.UnitX, 0.05f, 4);
        }
    }

    /// <summary>Adds a piece of an arm or a leg between two points.</summary>
    private void Limb(Vector3 from, Vector3 to, float width, float depth, float taper = 0.75f)
    {
        var up = Vector3.Normalize(to - from);
        var side = Vector3.Normalize(Vector3.Cross(up, MathF.Abs(up.Z) > 0.9f ? Vector3.UnitY : Vector3.UnitZ));
        var fore = Vector3.Cross(side, up);
        if (_isFar)
        {
            _mesh.Loft([Square(from, 0.9f), Square(to, taper)]);
            return;
        }
        Vector3[][] rings =
        [
            Octagon(from, 0.8f),
            Octagon(Vector3.Lerp(from, to, 0.16f), 1),
            Octagon(Vector3.Lerp(from, to, 0.8f), taper),
            Octagon(to, taper * 0.8f),
        ];
        _mesh.Loft(rings, static (_, i) => i is 0 or 2 or 4 or 6);

        Vector3[] Square(Vector3 c, float k)
        {
            var (a, b) = (side * width + fore * depth, side * width - fore * depth);
            return [c + a / 2 * k, c + b / 2 * k, c - a / 2 * k, c - b / 2 * k];
        }

        Vector3[] Octagon(Vector3 c, float k)
        {
            var (w, f) = (side * width / 2 * k, fore * depth / 2 * k);
            return
            [
                c + w * 0.6f + f, c + w + f * 0.6f,
                c + w - f * 0.6f, c + w * 0.6f - f,
                c - w * 0.6f - f, c - w - f * 0.6f,
                c - w + f * 0.6f, c - w * 0.6f + f,
            ];
        }
    }

    private void Knuckle(Vector3 at, float radius, float width, Color? color = null)
    {
        _mesh.Use(color ?? Paints.Gunmetal);
        if (_isFar)
        {
            _mesh.Box(at, new(width, radius * 1.7f, radius * 1.7f));
            return;
        }
        _mesh.Lathe(at, Vector3.UnitX, 8,
            new Vector2(-width * 0.5f, radius * 0.7f), new(-width * 0.42f, radius),
            new(width * 0.42f, radius), new(width * 0.5f, radius * 0.7f));
    }

    /// <summary>Returns the outline of a belt around some wheels, divided into equal steps.</summary>
    private static Vector2[] Outline(List<(Vector2 Centre, float Radius)> wheels, int steps)
    {
        const int points = 24;
        Vector2[] cloud = [.. wheels.SelectMany(static wheel =>
            Enumerable.Range(0, points).Select(i => On(wheel.Centre, wheel.Radius + 0.05f, i)))];
        var hull = new Vector2[cloud.Length * 2];
        return Geometry2D.Resample(hull.AsSpan(0, Geometry2D.ConvexHull(cloud, hull)), steps);

        static Vector2 On(Vector2 centre, float radius, int point)
        {
            var angle = point * MathF.Tau / points;
            return centre + new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * radius;
        }
    }
}
