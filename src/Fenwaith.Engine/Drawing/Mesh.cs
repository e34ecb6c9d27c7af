using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>A corner of a mesh as the graphics card takes it. Light and shade that never change are baked into it.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 1)]
public record struct Corner
{
    public Vector3 Position;
    public sbyte NormalX, NormalY, NormalZ;

    /// <summary>1: too thin to throw a shadow, such as an antenna.</summary>
    public sbyte Thin;
    public byte Red, Green, Blue;

    /// <summary>255: the painted colour; 0: tinted with the material's colour, for lamps and smoke.</summary>
    public byte Paint;

    /// <summary>Which of the model's <see cref="Model.Joints"/> moves it; its position is relative to that one.</summary>
    public byte Joint;

    /// <summary>Light that reaches it from the sky and from the sun; 255 is all of it.</summary>
    public byte Ambient, Sun;

    /// <summary>0: lit by the scene; 255: shines by itself.</summary>
    public byte Glow;

    public Vector3 Normal
    {
        readonly get => new(NormalX / 127f, NormalY / 127f, NormalZ / 127f);
        set => (NormalX, NormalY, NormalZ) = ((sbyte)(value.X * 127), (sbyte)(value.Y * 127), (sbyte)(value.Z * 127));
    }

    public Color Color
    {
        readonly get => new(Red / 255f, Green / 255f, Blue / 255f);
        set => (Red, Green, Blue) = (Byte(value.R), Byte(value.G), Byte(value.B));
    }

    internal static byte Byte(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
}

/// <summary>Triangles in game coordinates. Corners run counter-clockwise as seen from outside.</summary>
public sealed class Mesh(Corner[] corners, int[] indices)
{
    private (Vector3, Vector3)? _box;
    private Vector3[]? _outermost;

    public Corner[] Corners { get; } = corners;
    public int[] Indices { get; } = indices;

    /// <summary>A place on the material's picture for each corner, 0 to 1; none without a picture.</summary>
    public Vector2[]? PicturePoints { get; init; }

    /// <summary>The box around all corners; those of joints count as if the joints stood at the origin.</summary>
    public (Vector3 Low, Vector3 High) Box => _box ??= BoxAround();

    /// <summary>The same surface inside out, with one corner and one normal where several lie: pushed outwards it stays closed.</summary>
    internal Mesh Hull => field ??= MakeHull();

    /// <summary>The few corners that stand for the tight skin around all.</summary>
    internal Vector3[] Outermost => _outermost ??= FindOutermost();

    internal int Version { get; private set; }

    /// <summary>Sends the arrays again. Their length stays.</summary>
    public void Changed()
    {
        Version++;
        (_box, _outermost) = (null, null);
    }

    /// <summary>The nearest triangle that a ray meets from outside.</summary>
    /// <param name="lambda">How often the direction leads there.</param>
    public bool Ray(Vector3 origin, Vector3 direction, out Vector3 normal, out float lambda)
    {
        (normal, lambda) = (Vector3.UnitY, float.MaxValue);
        for (var i = 0; i + 2 < Indices.Length; i += 3)
        {
            var a = Corners[Indices[i]].Position;
            var (ab, ac) = (Corners[Indices[i + 1]].Position - a, Corners[Indices[i + 2]].Position - a);
            var aside = Vector3.Cross(direction, ac);
            var slope = Vector3.Dot(ab, aside);
            if (slope >= 0) continue; // its back
            var from = origin - a;
            var alongAb = Vector3.Dot(from, aside) / slope;
            if (alongAb is < 0 or > 1) continue;
            var over = Vector3.Cross(from, ab);
            var alongAc = Vector3.Dot(direction, over) / slope;
            if (alongAc < 0 || alongAb + alongAc > 1) continue;
            var at = Vector3.Dot(ac, over) / slope;
            if (at >= 0 && at < lambda) (normal, lambda) = (Vector3.Cross(ac, ab), at);
        }
        return lambda < float.MaxValue;
    }

    private (Vector3, Vector3) BoxAround()
    {
        if (Corners.Length == 0) return default;
        var (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var corner in Corners.AsSpan())
            (low, high) = (Vector3.Min(low, corner.Position), Vector3.Max(high, corner.Position));
        return (low, high);
    }

    /// <summary>Evenly spread over the ball; each finds the outermost corner its way.</summary>
    private static readonly ImmutableArray<Vector3> Ways = [.. Enumerable.Range(0, 256).Select(static i =>
    {
        float y = 1 - (i + 0.5f) / 128, angle = i * 2.399963f, flat = MathF.Sqrt(1 - y * y);
        return new Vector3(flat * MathF.Cos(angle), y, flat * MathF.Sin(angle));
    })];

    private Vector3[] FindOutermost()
    {
        if (Corners.Length == 0) return [Vector3.Zero];
        const int few = 24;
        Vector3[] places = [.. Corners.Select(static corner => corner.Position).Distinct()];
        if (places.Length <= few) return places; // a plain thing keeps its true form

        List<Vector3> found = [];
        var (low, high) = Box;
        var size = Vector3.Max(high - low, new(0.001f)); // measured by it, a long wall keeps the corners of its ends
        foreach (var ball in Ways)
        {
            var way = ball / size;
            var (farthest, best) = (float.MinValue, Vector3.Zero);
            foreach (var place in places)
            {
                var distance = Vector3.Dot(place, way);
                if (distance > farthest) (farthest, best) = (distance, place);
            }
            if (!found.Contains(best)) found.Add(best);
        }
        return [.. found];
    }

    private Mesh MakeHull()
    {
        var places = new Dictionary<(Vector3, byte), int>();
        var (corners, normals, order) = (new List<Corner>(), new List<Vector3>(), new int[Indices.Length]);
        for (var i = 0; i < order.Length; i++)
        {
            ref readonly var corner = ref Corners[Indices[i]];
            var key = (Rounded(corner.Position), corner.Joint);
            if (!places.TryGetValue(key, out var place))
            {
                places[key] = place = corners.Count;
                corners.Add(corner);
                normals.Add(default);
            }
            normals[place] += corner.Normal;
            order[i - i % 3 + 2 - i % 3] = place;
        }
        for (var i = 0; i < corners.Count; i++)
            if (normals[i].LengthSquared() > 1e-6f) corners[i] = corners[i] with { Normal = Vector3.Normalize(normals[i]) };
        return new([.. corners], order);

        static Vector3 Rounded(Vector3 at) => new(MathF.Round(at.X, 3), MathF.Round(at.Y, 3), MathF.Round(at.Z, 3));
    }
}
