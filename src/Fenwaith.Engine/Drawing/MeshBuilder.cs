using System.Runtime.InteropServices;

namespace Fenwaith.Engine;

/// <summary>
/// Builds flat-shaded triangles from a few solids, in game coordinates (x right, y up, z forward). Corners run counter-clockwise
/// as seen from outside; the solids sort that out for themselves by their volume.
/// </summary>
public sealed partial class MeshBuilder
{
    private bool _isThin;

    public List<Corner> Corners { get; } = [];

    /// <summary>Where the next solids stand.</summary>
    public Matrix4x4 Transform { get; set; } = Matrix4x4.Identity;

    /// <summary>Which joint they follow.</summary>
    public byte Joint { get; set; }
    public Color Paint { get; set; } = Color.White;

    /// <summary>Colour of chamfers: a little lighter than the paint, it draws the edges of a solid.</summary>
    public Color Edge { get; set; } = Color.White;
    public float Glow { get; set; }

    /// <summary>Takes its colour from the material when it is drawn.</summary>
    public bool IsTinted { get; set; }

    /// <summary>Also closes what boxes and turned solids usually stand on, for things that hang, lie about or fall over.</summary>
    public bool HasUndersides { get; set; }

    /// <summary>Off for meshes that are only seen from far away.</summary>
    public bool HasBevels { get; set; } = true;

    public MeshBuilder Use(Color paint, float edge = 1.16f)
    {
        (Paint, Edge, Glow, IsTinted) = (paint, paint.Shade(edge), 0, false);
        return this;
    }

    public MeshBuilder Shine(Color paint, float glow = 1)
    {
        Use(paint, 1);
        Glow = glow;
        return this;
    }

    /// <summary>A lamp in the material's colour, such as that of a vehicle's side.</summary>
    public MeshBuilder Lamp()
    {
        Shine(Color.White);
        IsTinted = true;
        return this;
    }

    /// <summary>Runs the same building steps for the right side and, mirrored, for the left.</summary>
    public void BothSides(Action build)
    {
        build();
        At(Matrix4x4.CreateScale(-1, 1, 1), build);
    }

    /// <summary>Whether the steps that run now are mirrored.</summary>
    public bool IsMirrored => Transform.GetDeterminant() < 0;

    /// <summary>For parts of a thing that stands: they hang, jut out or lie aslant.</summary>
    public void WithUndersides(Action build)
    {
        var before = HasUndersides;
        HasUndersides = true;
        build();
        HasUndersides = before;
    }

    /// <summary>For parts that throw no shadow and, on a map, stop nobody.</summary>
    public void Thinly(Action build)
    {
        var before = _isThin;
        _isThin = true;
        build();
        _isThin = before;
    }

    public void At(Matrix4x4 local, Action build)
    {
        var before = Transform;
        Transform = local * Transform;
        build();
        Transform = before;
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, bool isEdge = false)
    {
        (a, b, c) = (Vector3.Transform(a, Transform), Vector3.Transform(b, Transform), Vector3.Transform(c, Transform));
        if (IsMirrored) (b, c) = (c, b);
        var normal = Vector3.Cross(c - a, b - a); // in a left-handed frame this order points outwards
        if (normal.LengthSquared() < 1e-12f) return;
        normal = Vector3.Normalize(normal);
        Add(a, normal, isEdge);
        Add(b, normal, isEdge);
        Add(c, normal, isEdge);
    }

    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, bool isEdge = false)
    {
        Triangle(a, b, c, isEdge);
        Triangle(a, c, d, isEdge);
    }

    private void Add(Vector3 position, Vector3 normal, bool isEdge)
    {
        Corners.Add(new Corner
        {
            Position = position,
            Normal = normal,
            Thin = (sbyte)(_isThin ? 1 : 0),
            Color = isEdge ? Edge : Paint,
            Paint = (byte)(IsTinted ? 0 : 255),
            Joint = Joint,
            Ambient = 255,
            Sun = 255,
            Glow = Corner.Byte(Glow),
        });
    }

    /// <summary>Changes the colour of corners that are there already, from a place on; none leaves one as it is.</summary>
    public void Repaint(int start, Func<Corner, Color?> paint)
    {
        foreach (ref var corner in CollectionsMarshal.AsSpan(Corners)[start..])
            if (paint(corner) is { } color) corner.Color = color;
    }

    /// <summary>Turns the faces added since a place outwards if they came out inside out.</summary>
    private void TurnOutwards(int start)
    {
        var corners = CollectionsMarshal.AsSpan(Corners)[start..];
        var centre = Vector3.Zero;
        foreach (ref readonly var corner in corners) centre += corner.Position / corners.Length;
        var volume = 0f;
        for (var i = 0; i < corners.Length; i += 3)
        {
            var (a, b, c) = (corners[i].Position - centre, corners[i + 1].Position - centre, corners[i + 2].Position - centre);
            volume += Vector3.Dot(a, Vector3.Cross(c, b));
        }
        if (volume >= 0) return;
        for (var i = 0; i < corners.Length; i += 3)
        {
            (corners[i + 1], corners[i + 2]) = (corners[i + 2], corners[i + 1]);
            for (var k = i; k < i + 3; k++) corners[k].Normal = -corners[k].Normal;
        }
    }

    /// <summary>The finished mesh. Equal corners are stored and lit only once.</summary>
    public Mesh ToMesh() => ToMesh(CollectionsMarshal.AsSpan(Corners));

    /// <param name="triangles">Three corners for each triangle.</param>
    public static Mesh ToMesh(ReadOnlySpan<Corner> triangles)
    {
        var places = new Dictionary<Corner, int>(triangles.Length / 2);
        var corners = new List<Corner>(triangles.Length / 2);
        var indices = new int[triangles.Length];
        for (var i = 0; i < triangles.Length; i++)
        {
            ref var place = ref CollectionsMarshal.GetValueRefOrAddDefault(places, triangles[i], out var isKnown);
            if (!isKnown)
            {
                place = corners.Count;
                corners.Add(triangles[i]);
            }
            indices[i] = place;
        }
        return new Mesh([.. corners], indices);
    }
}
