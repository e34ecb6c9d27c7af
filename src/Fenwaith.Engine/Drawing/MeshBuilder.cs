namespace Fenwaith.Engine;

/// <summary>Builds flat-shaded meshes from triangles. Extension methods add whole solids, such as boxes.</summary>
/// <remarks>
/// The paint and all other properties apply to whatever is added after they were set. Use... methods change them for
/// good, and With... methods only while an action runs. Triangles are counter-clockwise as seen from outside. x points
/// right, y up and z forward.
/// </remarks>
public sealed class MeshBuilder
{
    // Fields, because RunWith needs references to them.
    private bool _isThin, _hasUndersides;
    private byte _joint;
    private Matrix4x4 _transform = Matrix4x4.Identity;

    public List<Vertex> Vertices { get; } = [];
    public Matrix4x4 Transform { get => _transform; set => _transform = value; }
    public byte Joint => _joint;

    /// <summary>Colour of new surfaces. Setting it directly keeps the <see cref="EdgeColor"/>.</summary>
    public Color Paint { get; set; } = Color.White;

    /// <summary>Colour of bevelled edges. Usually slightly lighter than the paint, to make them visible.</summary>
    public Color EdgeColor { get; private set; } = Color.White;

    public float Glow { get; set; }

    /// <summary>Whether new solids get their colour from the material when they are drawn.</summary>
    public bool IsTinted { get; set; }

    /// <summary>Whether boxes and round solids get an underside. Only needed if they hang or can tip over.</summary>
    public bool HasUndersides { get => _hasUndersides; set => _hasUndersides = value; }

    /// <summary>Whether to add bevelled edges and small parts, which can't be seen from far away.</summary>
    public bool IsDetailed { get; set; } = true;

    /// <summary>Switches to a surface that is only lit by the scene.</summary>
    public MeshBuilder UsePaint(Color paint, float edgeBrightness = 1.16f)
    {
        Paint = paint;
        EdgeColor = paint.Shade(edgeBrightness);
        Glow = 0;
        IsTinted = false;
        return this;
    }

    public MeshBuilder UseFlatPaint(Color paint) => UsePaint(paint, edgeBrightness: 1);

    public MeshBuilder UsePaintWithEdges(Color paint, Color edgeColor)
    {
        UsePaint(paint);
        EdgeColor = edgeColor;
        return this;
    }

    public MeshBuilder UseGlow(Color paint, float glow = 1)
    {
        UseFlatPaint(paint);
        Glow = glow;
        return this;
    }

    /// <summary>Switches to a surface that glows in the material's colour, such as the team's.</summary>
    public MeshBuilder UseTintedGlow(float glow = 1)
    {
        UseGlow(Color.White, glow);
        IsTinted = true;
        return this;
    }

    /// <summary>Runs the same build steps twice: for the right side and, mirrored, for the left.</summary>
    public void WithMirroredCopy(Action build)
    {
        build();
        WithTransform(Matrix4x4.CreateScale(-1, 1, 1), build);
    }

    public bool IsMirrored => Transform.GetDeterminant() < 0;

    /// <summary>Runs build steps with <see cref="HasUndersides"/>, for parts that hang, jut out or tilt.</summary>
    public void WithUndersides(Action build) => RunWith(ref _hasUndersides, true, build);

    /// <summary>Runs build steps for thin parts, which cast no shadow and, on a map, don't block vehicles.</summary>
    public void WithThinParts(Action build) => RunWith(ref _isThin, true, build);

    public void WithJoint(int joint, Action build) => RunWith(ref _joint, (byte)joint, build);

    public void WithTransform(Matrix4x4 transform, Action build) =>
        RunWith(ref _transform, transform * _transform, build);

    private static void RunWith<T>(ref T property, T value, Action build)
    {
        var previousValue = property;
        property = value;
        build();
        property = previousValue;
    }

    public void AddTriangle(Vector3 a, Vector3 b, Vector3 c, bool isEdge = false)
    {
        (a, b, c) = (Vector3.Transform(a, Transform), Vector3.Transform(b, Transform), Vector3.Transform(c, Transform));
        if (IsMirrored) (b, c) = (c, b); // otherwise, the triangle would face inwards
        var normal = Vector3.Cross(c - a, b - a); // the normal points outwards in a left-handed system
        if (normal.LengthSquared() < 1e-12f) return; // the triangle has no area
        normal = Vector3.Normalize(normal);
        Add(a, normal, isEdge);
        Add(b, normal, isEdge);
        Add(c, normal, isEdge);
    }

    public void AddQuad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, bool isEdge = false)
    {
        AddTriangle(a, b, c, isEdge);
        AddTriangle(a, c, d, isEdge);
    }

    private void Add(Vector3 position, Vector3 normal, bool isEdge)
    {
        Vertices.Add(new Vertex
        {
            Position = position,
            Normal = normal,
            IsThin = _isThin,
            Color = isEdge ? EdgeColor : Paint,
            OwnColorWeight = (byte)(IsTinted ? 0 : 255),
            Joint = Joint,
            AmbientLight = 255,
            SunLight = 255,
            Glow = Vertex.ToByte(Glow),
        });
    }

    /// <summary>Recolours all vertices from a given index on.</summary>
    /// <param name="getColor">Returns the new colour of a vertex, or null to keep the old one.</param>
    public void Repaint(int firstVertex, Func<Vertex, Color?> getColor)
    {
        foreach (ref var vertex in CollectionsMarshal.AsSpan(Vertices)[firstVertex..])
            if (getColor(vertex) is { } color) vertex.Color = color;
    }

    public Mesh ToMesh() => Mesh.FromTriangles(CollectionsMarshal.AsSpan(Vertices));
}
