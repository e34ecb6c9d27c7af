namespace Fenwaith.Content;

/// <summary>A point where a large prop meets the ground.</summary>
/// <param name="Thing">Name of the prop.</param>
/// <param name="At">The point on the wall of the prop.</param>
/// <param name="Away">Direction away from the wall.</param>
/// <param name="Size">Circumference of the prop in metres.</param>
/// <param name="Lean">Metres by which the wall leans back for each metre of height.</param>
/// <param name="IsInCorner">Whether another prop stands a few metres in front of this point.</param>
/// <param name="IsHidden">Whether another prop touches the wall here.</param>
internal readonly record struct GroundContact(
    string Thing, Vector2 At, Vector2 Away, float Size, float Lean, bool IsInCorner, bool IsHidden);

// This part finds the points where large props meet the ground.
public sealed partial class Scenery
{
    /// <summary>The line along which a triangle cuts through the ground.</summary>
    private readonly record struct GroundCut(Vector2 From, Vector2 To, float Lean);

    /// <summary>The outline of a prop at ground level, seen from above. It is convex.</summary>
    private sealed class Outline
    {
        private readonly Vector2 _middle;
        private readonly float _radius;

        public Outline(List<GroundCut> cuts)
        {
            Cuts = cuts;
            Vector2[] points = [.. cuts.SelectMany(static cut => new[] { cut.From, cut.To })];
            var hull = new Vector2[2 * points.Length + 2];
            Points = hull[..Geometry2D.ConvexHull(points, hull)];
            foreach (var point in Points) _middle += point / Points.Length;
            foreach (var point in Points) _radius = MathF.Max(_radius, Vector2.Distance(_middle, point));
        }

        public List<GroundCut> Cuts { get; }
        public Vector2[] Points { get; }

        public bool Contains(Vector2 at)
        {
            if (Vector2.DistanceSquared(at, _middle) >= _radius * _radius) return false;
            for (var (i, before) = (0, Points.Length - 1); i < Points.Length; before = i++)
                if (Geometry2D.Cross(Points[i] - Points[before], at - Points[before]) < 0) return false;
            return true;
        }
    }

    /// <summary>
    /// Places a small prop beside some of the large props of one kind, at the same positions in both halves of the map. Vehicles can drive
    /// through it.
    /// </summary>
    /// <param name="thing">The beginning of the large props' names.</param>
    /// <param name="aside">Metres to the right of the large prop, and metres in front of it.</param>
    public void PlaceBeside(string thing, string name, Action<MeshBuilder> build, Vector2 aside, float share = 0.4f)
    {
        foreach (var stand in _placedProps.Where(stand => stand.Prop.StartsWith(thing, StringComparison.Ordinal)).ToArray())
        {
            var near = halves.ToNearHalf(stand.Transform.M41, stand.Transform.M43);
            if (Noise.At((int)(near.X + 0.3f), (int)(near.Y + 0.3f), 141) > share) continue;
            var at = Vector3.Transform(new(aside.X, 0, aside.Y), stand.Transform);
            Place(name, build, at.X, at.Z, MathF.Atan2(stand.Transform.M31, stand.Transform.M33), reach: 0.4f,
                sight: Tiny);
        }
    }

    internal bool IsNearPad(Vector2 at, float metres) =>
        pads.Any(pad => Vector2.DistanceSquared(pad, at) < metres * metres);

    /// <summary>Returns points all around each chosen prop, with null where the prop doesn't touch the ground.</summary>
    internal GroundContact?[][] FindGroundContacts(Func<string, bool> isChosen)
    {
        PlacedProp[] stands = [.. _placedProps.Where(stand => stand.Sight == Always && isChosen(stand.Prop))];
        string[] names = [.. stands.Select(static stand => stand.Prop).Distinct()];
        var props = new List<Vertex>[names.Length];
        Workers.Each(names.Length, i =>
        {
            var mesh = new MeshBuilder { HasBevels = false };
            _templates[names[i]].Build(mesh);
            props[i] = mesh.Vertices;
        });
        var outlines = new Outline[stands.Length];
        Workers.Each(stands.Length, i =>
            outlines[i] = new(FindGroundCuts(props[Array.IndexOf(names, stands[i].Prop)], stands[i].Transform)));
        var feet = new GroundContact?[stands.Length][];
        Workers.Each(stands.Length, i => feet[i] = FindContactsAround(stands[i].Prop, outlines[i], outlines));
        return feet;
    }

    private List<GroundCut> FindGroundCuts(List<Vertex> prop, Matrix4x4 place)
    {
        var cuts = new List<GroundCut>();
        for (var i = 0; i + 2 < prop.Count; i += 3)
        {
            if (prop[i].Thin != 0) continue;
            var (a, b, c) = (World(prop[i]), World(prop[i + 1]), World(prop[i + 2]));
            float aboveA = Above(a), aboveB = Above(b), aboveC = Above(c);
            if (aboveA > 0 == aboveB > 0) (a, b, c, aboveA, aboveB, aboveC) = (c, a, b, aboveC, aboveA, aboveB);
            else if (aboveA > 0 == aboveC > 0) (a, b, c, aboveA, aboveB, aboveC) = (b, c, a, aboveB, aboveC, aboveA);
            // all corners are on the same side of the ground; otherwise, a is now the only one on its side
            if (aboveA > 0 == aboveB > 0) continue;
            var facing = Vector3.TransformNormal(prop[i].Normal, place);
            var lean = facing.Y / MathF.Max(new Vector2(facing.X, facing.Z).Length(), 0.01f);
            cuts.Add(new(Between(a, b, aboveA, aboveB), Between(a, c, aboveA, aboveC), lean));
        }
        return cuts;

        Vector3 World(in Vertex corner) => Vector3.Transform(corner.Position, place);
        float Above(Vector3 point) => point.Y - Ground.Height(point.X, point.Z);

        static Vector2 Between(Vector3 from, Vector3 to, float here, float there)
        {
            var at = Vector3.Lerp(from, to, here / (here - there));
            return new(at.X, at.Z);
        }
    }

    private static GroundContact?[] FindContactsAround(string thing, Outline outline, Outline[] all)
    {
        const float step = 6, shortest = 0.5f, touching = 0.4f, corner = 3.4f;
        List<GroundContact?> feet = [];
        var corners = outline.Points;
        var size = corners.Select((at, i) => Vector2.Distance(at, corners[(i + 1) % corners.Length]))
            .Sum();
        var last = new Vector2(float.MaxValue);
        for (var i = 0; i < corners.Length; i++)
        {
            var (from, to) = (corners[i], corners[(i + 1) % corners.Length]);
            var before = Outwards(corners[(i + corners.Length - 1) % corners.Length], from);
            var away = Outwards(from, to);
            var pieces = (int)MathF.Ceiling(Vector2.Distance(from, to) / step);
            for (var k = 0; k < pieces; k++)
            {
                var at = Vector2.Lerp(from, to, (float)k / pieces);
                if (Vector2.Distance(at, last) < shortest) continue;
                last = at;
                feet.Add(Find(at, k == 0 ? Vector2.Normalize(before + away) : away, away));
                // a gap in the wall, such as a recess or a passage
                if (FindWall(Vector2.Lerp(from, to, (k + 0.5f) / pieces)) == null) feet.Add(null);
            }
        }
        // The last point may be right beside the first one.
        if (feet is [{ } first, .., { } end] && Vector2.Distance(first.At, end.At) < shortest)
            feet.RemoveAt(feet.Count - 1);
        return [.. feet];

        static Vector2 Outwards(Vector2 from, Vector2 to) =>
            Vector2.Normalize(new(to.Y - from.Y, from.X - to.X));

        // At a corner, the edge leans back farther than the walls beside it.
        GroundContact? Find(Vector2 at, Vector2 away, Vector2 fromWall) =>
            FindWall(at) is var (wall, lean)
                ? new(thing, wall, away, size, MathF.Max(lean, 0) / Vector2.Dot(away, fromWall),
                    IsCovered(wall + away * corner), IsCovered(wall + away * touching))
                : null;

        (Vector2 At, float Lean)? FindWall(Vector2 at)
        {
            var (nearest, wall) = (touching, default((Vector2, float)?));
            foreach (var cut in outline.Cuts)
            {
                var along = cut.To - cut.From;
                var share = Math.Clamp(Vector2.Dot(at - cut.From, along) / MathF.Max(along.LengthSquared(), 1e-6f), 0, 1);
                var point = cut.From + along * share;
                if (Vector2.Distance(point, at) < nearest)
                    (nearest, wall) = (Vector2.Distance(point, at), (point, cut.Lean));
            }
            return wall;
        }

        bool IsCovered(Vector2 at)
        {
            foreach (var other in all)
                if (other != outline && other.Contains(at)) return true;
            return false;
        }
    }
}
