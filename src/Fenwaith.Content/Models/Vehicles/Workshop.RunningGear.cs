namespace Fenwaith.Content;

public sealed partial class Workshop
{
    /// <summary>A tyre with a colored hub, turning about its own joint.</summary>
    private void Wheel(Vector3 centre, float radius, float width, string name = "Wheel")
    {
        byte keep = _mesh.Joint;
        _mesh.Joint = NewJoint(name, Body, centre);
        var rim = _paints.Light;
        _mesh.Use(Paints.Rubber);
        if (_isFar)
        {
            _mesh.Turned(centre, Vector3.UnitX, 8, new Vector2(-width / 2, radius), new Vector2(width / 2, radius));
            _mesh.Use(rim);
            _mesh.Dot(centre + Vector3.UnitX * (width / 2 + 0.02f), Vector3.UnitX, radius * 0.58f, 8);
            _mesh.Use(Paints.Gap);
            _mesh.Dot(centre - Vector3.UnitX * width / 2, -Vector3.UnitX, radius, 8);
            _mesh.Joint = keep;
            return;
        }
        _mesh.Turned(centre, Vector3.UnitX, 12, i => i switch { 0 => null, 1 => Paints.Gunmetal, 2 => Paints.Gap, _ => rim },
            new(-width / 2, radius), new(width * 0.34f, radius), new(width / 2, radius * 0.82f), new(width * 0.47f, radius * 0.6f), new(width * 0.36f, radius * 0.54f), new(width * 0.52f, radius * 0.2f));
        _mesh.Use(Paints.Gap);
        _mesh.Dot(centre - Vector3.UnitX * width / 2, -Vector3.UnitX, radius, 12);
        for (int i = 0; i < 5; i++)
        {
            float a = i * MathF.Tau / 5;
            _mesh.Use(Paints.Gap);
            _mesh.Dot(centre + new Vector3(width * 0.46f, MathF.Cos(a) * radius * 0.4f, MathF.Sin(a) * radius * 0.4f), Vector3.UnitX, radius * 0.08f, 4);
        }
        _mesh.Joint = keep;
    }

    /// <summary>A track around a row of road wheels, seen from the side as a flat loop.</summary>
    private void Track(float inner, float outer, float front, float rear, float top, int roadWheels)
    {
        float end = 0.4f, road = 0.34f;
        var circles = new List<(Vector2 C, float R)> { (new(front - end, top - end), end), (new(rear + end, top - end), end), (new(front - 0.95f, road), road), (new(rear + 0.95f, road), road) };
        int links = 2 * (int)MathF.Round((front - rear) * (_isFar ? 0.85f : 2.05f)); // of two kinds by turns, as long on every track
        var fine = Outline(circles, TrackPlaces * links);
        var centre = new Vector2((front + rear) / 2, top / 2);
        var loop = fine.Where(static (_, i) => i % TrackPlaces == 0).ToArray();
        Vector3 P(Vector2 q, float x) => new(x, q.Y, q.X);
        byte keep = _mesh.Joint;
        for (int place = 0; place < TrackPlaces; place++) // the links in all places through which they go when the track runs
        {
            _mesh.Joint = NewJoint("Track", Body, new((inner + outer) / 2, centre.Y, centre.X));
            for (int i = 0; i < loop.Length; i++)
            {
                int from = i * TrackPlaces + 2 * (TrackPlaces - place); // after the last place a link stands where the next one began
                var (a, b) = (fine[from % fine.Length], fine[(from + TrackPlaces) % fine.Length]); // counter-clockwise in (z, y)
                Vector2 In(Vector2 q) => q + Vector2.Normalize(centre - q) * 0.13f;
                bool isLink = i % 2 == 0;
                _mesh.Use(isLink ? Paints.Gunmetal : Paints.Rubber);
                float x = outer + (isLink ? 0.025f : 0);
                _mesh.Quad(P(a, inner), P(b, inner), P(b, x), P(a, x));
                _mesh.Quad(P(a, x), P(b, x), P(In(b), x), P(In(a), x));
            }
        }
        _mesh.Joint = keep;
        void Disc(Vector2 c, float r)
        {
            _mesh.Use(_paints.Second);
            if (_isFar) _mesh.Dot(new(outer - 0.03f, c.Y, c.X), Vector3.UnitX, r, 6);
            else _mesh.Turned(new(outer - 0.05f, c.Y, c.X), Vector3.UnitX, 7, i => i == 0 ? null : _paints.Light.Shade(0.85f), new(0, r), new(0.03f, r * 0.66f), new(0.1f, r * 0.4f));
        }
        // Wherever the links are, the outer side ends within them and the inner one beyond, so that no light shines through.
        Vector2 Moved(Vector2 q, float inwards) => q + Vector2.Normalize(centre - q) * inwards;
        _mesh.Use(Paints.Gap); // darkness behind the wheels, and the inner side: without it the outline would fill the gap below the hull
        for (int i = 1; i + 1 < loop.Length; i++)
        {
            var (a, b, c) = (loop[0], loop[i], loop[i + 1]);
            _mesh.Triangle(P(Moved(a, 0.05f), outer - 0.05f), P(Moved(b, 0.05f), outer - 0.05f), P(Moved(c, 0.05f), outer - 0.05f));
            _mesh.Triangle(P(Moved(a, -0.04f), inner), P(Moved(c, -0.04f), inner), P(Moved(b, -0.04f), inner));
        }
        foreach (var (c, r) in circles.Take(2)) Disc(c, r - 0.08f);
        for (int i = 0; i < roadWheels; i++)
        {
            var hub = new Vector2(float.Lerp(front - 0.95f, rear + 0.95f, i / (roadWheels - 1f)), road);
            _mesh.Joint = NewJoint("Wheel", Body, new(outer - 0.05f, hub.Y, hub.X));
            Disc(hub, road - 0.03f);
            _mesh.Use(Paints.Gap);
            for (int hole = 0; hole < 5 && !_isFar; hole++) // they show that it turns
                _mesh.Dot(new Vector3(outer + 0.015f, hub.Y, hub.X) + 0.19f * new Vector3(0, MathF.Cos(hole * MathF.Tau / 5), MathF.Sin(hole * MathF.Tau / 5)), Vector3.UnitX, 0.05f, 4);
            _mesh.Joint = keep;
        }
    }

    /// <summary>An arm or leg bone between two points.</summary>
    private void Limb(Vector3 from, Vector3 to, float width, float depth, float taper = 0.75f)
    {
        var up = Vector3.Normalize(to - from);
        var side = Vector3.Normalize(Vector3.Cross(up, MathF.Abs(up.Z) > 0.9f ? Vector3.UnitY : Vector3.UnitZ));
        var fore = Vector3.Cross(side, up);
        Vector3[] Ring(Vector3 c, float k)
        {
            var (w, f) = (side * width / 2 * k, fore * depth / 2 * k);
            return [c + w * 0.6f + f, c + w + f * 0.6f, c + w - f * 0.6f, c + w * 0.6f - f, c - w * 0.6f - f, c - w - f * 0.6f, c - w + f * 0.6f, c - w * 0.6f + f];
        }
        if (_isFar)
        {
            Vector3[] Four(Vector3 c, float k) => [c + (side * width + fore * depth) / 2 * k, c + (side * width - fore * depth) / 2 * k, c - (side * width + fore * depth) / 2 * k, c - (side * width - fore * depth) / 2 * k];
            _mesh.Loft([Four(from, 0.9f), Four(to, taper)]);
        }
        else _mesh.Loft([Ring(from, 0.8f), Ring(Vector3.Lerp(from, to, 0.16f), 1), Ring(Vector3.Lerp(from, to, 0.8f), taper), Ring(to, taper * 0.8f)], (_, i) => i is 0 or 2 or 4 or 6);
    }

    private void Knuckle(Vector3 at, float radius, float width, Color? color = null)
    {
        _mesh.Use(color ?? Paints.Gunmetal);
        if (_isFar) { _mesh.Box(at, new(width, radius * 1.7f, radius * 1.7f)); return; }
        foreach (float s in new[] { -1f, 1f }) _mesh.Turned(at, Vector3.UnitX * s, 8, new Vector2(0, radius), new Vector2(width * 0.42f, radius), new Vector2(width * 0.5f, radius * 0.7f));
    }

    /// <summary>The line of a belt around some wheels, in so many equal steps.</summary>
    private static Vector2[] Outline(List<(Vector2 Centre, float Radius)> wheels, int steps)
    {
        const int points = 24;
        Vector2[] cloud = [.. wheels.SelectMany(static wheel => Enumerable.Range(0, points).Select(i => wheel.Centre + new Vector2(MathF.Cos(i * MathF.Tau / points), MathF.Sin(i * MathF.Tau / points)) * (wheel.Radius + 0.05f)))];
        var hull = new Vector2[cloud.Length * 2];
        return Flat.Resample(hull.AsSpan(0, Flat.Hull(cloud, hull)), steps);
    }
}
