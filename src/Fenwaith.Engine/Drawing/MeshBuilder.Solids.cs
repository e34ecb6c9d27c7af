namespace Fenwaith.Engine;

/// <summary>An octagonal cross-section of a vehicle's hull at a given z: a rectangle with its corners cut off.</summary>
public readonly record struct Section(float Z, float HalfWidth, float Bottom, float Top, Vector2 TopCut, Vector2 BottomCut)
{
    public Section(float z, float halfWidth, float bottom, float top, float cut)
        : this(z, halfWidth, bottom, top, new(cut), new(cut)) { }
}

public sealed partial class MeshBuilder
{
    /// <summary>Connects closed rings with the same number of points into a solid with flat ends.</summary>
    public void Loft(IReadOnlyList<Vector3[]> rings, Func<int, int, bool>? isEdge = null, bool hasFirstCap = true)
    {
        var (start, count) = (Vertices.Count, rings[0].Length);
        for (var ring = 0; ring + 1 < rings.Count; ring++)
            for (var i = 0; i < count; i++)
            {
                var next = (i + 1) % count;
                Quad(rings[ring][i], rings[ring][next], rings[ring + 1][next], rings[ring + 1][i], isEdge?.Invoke(ring, i) ?? false);
            }
        for (var i = 1; i + 1 < count; i++)
        {
            if (hasFirstCap) Triangle(rings[0][0], rings[0][i + 1], rings[0][i]);
            Triangle(rings[^1][0], rings[^1][i], rings[^1][i + 1]);
        }
        TurnOutwards(start);
    }

    /// <summary>Adds the main body of a vehicle by connecting octagonal sections along z.</summary>
    public void Hull(params Section[] sections) => Loft([.. sections.Select(static section =>
    {
        var (width, bottom, top, z) = (section.HalfWidth, section.Bottom, section.Top, section.Z);
        var (upper, lower) = (section.TopCut, section.BottomCut);
        return new Vector3[]
        {
            new(width - lower.X, bottom, z), new(width, bottom + lower.Y, z),
            new(width, top - upper.Y, z), new(width - upper.X, top, z),
            new(-width + upper.X, top, z), new(-width, top - upper.Y, z),
            new(-width, bottom + lower.Y, z), new(-width + lower.X, bottom, z),
        };
    })], static (_, side) => side is 0 or 2 or 4 or 6);

    /// <summary>Height in metres above which the underside of a box is visible.</summary>
    private const float UndersideVisibleFrom = 3;

    /// <summary>
    /// Adds a box. Its underside is left out unless it's high enough to be seen from below. A bevel cuts off the top edges, so that they
    /// catch the light.
    /// </summary>
    public void Box(Vector3 centre, Vector3 size, float bevel = 0, float taper = 1) =>
        At(Matrix4x4.CreateTranslation(centre), () =>
        {
            var half = size / 2;
            var (x, z) = (half.X * taper, half.Z * taper);
            var isSeenFromBelow = HasUndersides || Vector3.Transform(new(0, -half.Y, 0), Transform).Y > UndersideVisibleFrom;
            var foot = CreateRing(-half.Y, half.X, half.Z);
            if (bevel <= 0 || !HasBevels)
            {
                Loft([foot, CreateRing(half.Y, x, z)], hasFirstCap: isSeenFromBelow);
                return;
            }
            var (rim, top) = (CreateRing(half.Y - bevel, x, z), CreateRing(half.Y, x - bevel, z - bevel));
            Loft([foot, rim, top], static (band, _) => band == 1, hasFirstCap: isSeenFromBelow);
        });

    private static Vector3[] CreateRing(float y, float x, float z) => [new(x, y, z), new(x, y, -z), new(-x, y, -z), new(-x, y, z)];

    /// <summary>Adds a flat disc, such as a rivet, a lamp or the mouth of a tube.</summary>
    public void Dot(Vector3 centre, Vector3 facing, float radius, int sides)
    {
        var (across, along) = Perpendiculars(facing);
        for (var i = 1; i + 1 < sides; i++) Triangle(On(0), On(i + 1), On(i));

        Vector3 On(int i)
        {
            var (sine, cosine) = MathF.SinCos((i + 0.5f) * MathF.Tau / sides);
            return centre + (across * cosine + along * sine) * radius;
        }
    }

    /// <summary>Returns two directions that are perpendicular to an axis and to each other.</summary>
    internal static (Vector3, Vector3) Perpendiculars(Vector3 axis)
    {
        var across = Vector3.Normalize(Vector3.Cross(MathF.Abs(axis.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY, axis));
        return (across, Vector3.Cross(axis, across));
    }

    /// <summary>Adds a plate: a side view (z, y) extruded along x, with chamfered edges.</summary>
    public void Slab(float from, float to, float chamfer, params Vector2[] sideView)
    {
        var (middle, half) = ((from + to) / 2, MathF.Abs(to - from) / 2);
        var (low, high) = (middle - half, middle + half);
        if (!HasBevels)
        {
            Loft([At(sideView, from), At(sideView, to)]);
            return;
        }
        var inner = Inset(sideView, chamfer);
        Loft([At(inner, low), At(sideView, low + chamfer),
            At(sideView, high - chamfer), At(inner, high)]);

        static Vector3[] At(Vector2[] view, float x) => [.. view.Select(point => new Vector3(x, point.Y, point.X))];
    }

    private static Vector2[] Inset(Vector2[] points, float depth)
    {
        var area = 0f;
        for (var i = 0; i < points.Length; i++) area += Geometry2D.Cross(points[i], points[(i + 1) % points.Length]);
        var result = new Vector2[points.Length];
        for (var i = 0; i < points.Length; i++)
        {
            var before = Vector2.Normalize(points[i] - points[(i + points.Length - 1) % points.Length]);
            var after = Vector2.Normalize(points[(i + 1) % points.Length] - points[i]);
            var (inwards, next) =
                (new Vector2(-before.Y, before.X) * MathF.Sign(area), new Vector2(-after.Y, after.X) * MathF.Sign(area));
            var mitre = Vector2.Normalize(inwards + next);
            result[i] = points[i] + mitre * depth / MathF.Max(Vector2.Dot(mitre, inwards), 0.4f);
        }
        return result;
    }

    /// <summary>
    /// Adds a solid of revolution. Each point of the profile consists of a distance along the axis and the radius at that distance.
    /// </summary>
    public void Lathe(Vector3 origin, Vector3 axis, int sides, params Vector2[] profile) =>
        Lathe(origin, axis, sides, ringPaint: null, profile);

    public void Lathe(Vector3 origin, Vector3 axis, int sides, Func<int, Color?>? ringPaint, params Vector2[] profile)
    {
        axis = Vector3.Normalize(axis);
        var (across, along) = Perpendiculars(axis);
        var (start, paint) = (Vertices.Count, Paint);
        for (var ring = 0; ring + 1 < profile.Length; ring++)
        {
            Paint = ringPaint?.Invoke(ring) ?? paint;
            var (near, far) = (profile[ring], profile[ring + 1]);
            for (var i = 0; i < sides; i++)
                Quad(On(near, i), On(near, i + 1), On(far, i + 1), On(far, i));
        }
        Paint = paint;
        // Close the far end. The near end usually stands on something, so it stays open by default. A closed profile, such as that of a
        // duct, has no ends.
        for (var i = 1; i + 1 < sides && profile[0] != profile[^1]; i++)
        {
            if (profile[^1].Y > 0.001f) Triangle(On(profile[^1], 0), On(profile[^1], i), On(profile[^1], i + 1));
            if (HasUndersides && profile[0].Y > 0.001f)
                Triangle(On(profile[0], 0), On(profile[0], i + 1), On(profile[0], i));
        }
        TurnOutwards(start);

        Vector3 On(Vector2 point, int i)
        {
            var (sine, cosine) = MathF.SinCos((i + 0.5f) * MathF.Tau / sides);
            return origin + axis * point.X + (across * cosine + along * sine) * point.Y;
        }
    }

    /// <summary>Adds a faceted ball. An optional shape function moves each vertex in or out.</summary>
    public void Ball(Vector3 centre, Vector3 radius, int detail = 1, Func<Vector3, float>? shape = null)
    {
        var start = Vertices.Count;
        foreach (var (a, b, c) in Facets(detail)) Triangle(On(a), On(b), On(c));
        TurnOutwards(start);

        Vector3 On(Vector3 direction) => centre + direction * radius * (shape?.Invoke(direction) ?? 1);
    }

    /// <summary>Returns the triangles of an octahedron whose faces are split 0, 1 or 2 times: 8, 32 or 128 triangles.</summary>
    private static IEnumerable<(Vector3, Vector3, Vector3)> Facets(int detail)
    {
        if (detail == 0)
        {
            Vector3[] belt = [new(0.8f, 0, 0.6f), new(0.6f, 0, -0.8f), new(-0.8f, 0, -0.6f), new(-0.6f, 0, 0.8f)];
            return Enumerable.Range(0, 4).SelectMany(i =>
            {
                var (here, next) = (belt[i], belt[(i + 1) % 4]);
                return new[] { (Vector3.UnitY, here, next), (-Vector3.UnitY, next, here) };
            });
        }
        return Facets(detail - 1).SelectMany(static face =>
        {
            var (a, b, c) = face;
            var (ab, bc, ca) = (Vector3.Normalize(a + b), Vector3.Normalize(b + c), Vector3.Normalize(c + a));
            return new[] { (a, ab, ca), (ab, b, bc), (ca, bc, c), (ab, bc, ca) };
        });
    }
}
