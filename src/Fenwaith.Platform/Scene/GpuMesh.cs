namespace Fenwaith.Platform;

/// <summary>A mesh on the graphics card. Large meshes are split into several pieces, because indices have only 16 bits.</summary>
internal sealed unsafe class GpuMesh
{
    /// <param name="SourceIndices">Index of each vertex in the mesh, or null if the piece contains all vertices in the same order.</param>
    private readonly record struct Piece(
        uint VertexArray, uint VertexBuffer, uint TextureCoordinateBuffer, uint IndexBuffer, int IndexCount, int[]? SourceIndices);

    private readonly List<Piece> _pieces = [];
    private readonly Mesh _mesh;

    private int _version;

    public GpuMesh(Mesh mesh)
    {
        _mesh = mesh;
        _version = mesh.Version;
        foreach (var piece in MeshPiece.Split(mesh)) Upload(piece.Indices, piece.SourceIndices);
    }

    public int TriangleCount => _mesh.Indices.Length / 3;

    private void Upload(ushort[] pieceIndices, int[]? sourceIndices)
    {
        var count = sourceIndices?.Length ?? _mesh.Vertices.Length;
        var keepsChanging = _mesh.Version > 0; // it has changed before
        var vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(vertexArray);
        uint vertexBuffer, indexBuffer, coordinateBuffer = 0;
        fixed (Vertex* data = SelectVertices(_mesh.Vertices, sourceIndices))
            vertexBuffer = Rlgl.LoadVertexBuffer(data, count * sizeof(Vertex), keepsChanging);
        fixed (ushort* data = pieceIndices)
            indexBuffer = Rlgl.LoadVertexBufferElement(data, pieceIndices.Length * sizeof(ushort), dynamic: false);
        DescribeVertex();
        if (_mesh.TextureCoordinates is { } coordinates)
        {
            fixed (Vector2* data = SelectVertices(coordinates, sourceIndices))
                coordinateBuffer = Rlgl.LoadVertexBuffer(data, count * sizeof(Vector2), keepsChanging);
            SetAttribute(4, 2, OpenGl.Float, isNormalized: false, sizeof(Vector2), offset: 0);
        }
        Rlgl.DisableVertexArray();
        _pieces.Add(new(vertexArray, vertexBuffer, coordinateBuffer, indexBuffer, pieceIndices.Length, sourceIndices));
    }

    /// <summary>Tells the graphics card where the fields of <see cref="Vertex"/> are in the buffer that was loaded last.</summary>
    private static void DescribeVertex()
    {
        // The first arguments are the attributes' numbers in the shaders.
        const int normal = 12, color = 16, joint = 20; // offsets; the last group also contains light and glow
        SetAttribute(0, 3, OpenGl.Float, isNormalized: false, sizeof(Vertex), offset: 0);
        SetAttribute(1, 4, OpenGl.SignedByte, isNormalized: true, sizeof(Vertex), normal);
        SetAttribute(2, 4, OpenGl.UnsignedByte, isNormalized: true, sizeof(Vertex), color);
        SetAttribute(3, 4, OpenGl.UnsignedByte, isNormalized: true, sizeof(Vertex), joint);
    }

    private static T[] SelectVertices<T>(T[] items, int[]? sourceIndices)
    {
        if (sourceIndices == null) return items; // don't copy: a mesh that keeps changing would allocate memory in each frame
        var selectedItems = new T[sourceIndices.Length];
        for (var i = 0; i < selectedItems.Length; i++) selectedItems[i] = items[sourceIndices[i]];
        return selectedItems;
    }

    private static void SetAttribute(uint index, int size, int type, bool isNormalized, int stride, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, type, isNormalized, stride, offset);
        Rlgl.EnableVertexAttribute(index);
    }

    /// <summary>Sends the vertices to the graphics card again if the game has changed them.</summary>
    public void UploadChanges()
    {
        if (_version == _mesh.Version) return;
        _version = _mesh.Version;
        foreach (var piece in _pieces)
        {
            UpdateBuffer(piece.VertexBuffer, SelectVertices(_mesh.Vertices, piece.SourceIndices));
            if (piece.TextureCoordinateBuffer != 0)
                UpdateBuffer(piece.TextureCoordinateBuffer, SelectVertices(_mesh.TextureCoordinates!, piece.SourceIndices));
        }
    }

    private static void UpdateBuffer<T>(uint buffer, T[] values) where T : unmanaged
    {
        fixed (T* data = values) Rlgl.UpdateVertexBuffer(buffer, data, values.Length * sizeof(T), 0);
    }

    /// <param name="fraction">Fraction of the mesh to draw, from its start. Only for meshes with a single piece.</param>
    public void Draw(float fraction = 1)
    {
        foreach (var piece in _pieces)
        {
            Rlgl.EnableVertexArray(piece.VertexArray);
            Rlgl.DrawVertexArrayElements(0, (int)(piece.IndexCount * fraction + 0.5f), null);
        }
    }

    /// <summary>The outermost vertices of each joint, from which its shadow is made.</summary>
    public Vector3[][] ShadowOutlines => field ??= Platform.ShadowOutlines.Find(_mesh);

    public void Unload()
    {
        foreach (var piece in _pieces)
        {
            Rlgl.UnloadVertexArray(piece.VertexArray);
            Rlgl.UnloadVertexBuffer(piece.VertexBuffer);
            Rlgl.UnloadVertexBuffer(piece.IndexBuffer);
            if (piece.TextureCoordinateBuffer != 0) Rlgl.UnloadVertexBuffer(piece.TextureCoordinateBuffer);
        }
    }
}

/// <summary>Part of a mesh that is small enough for indices with 16 bits.</summary>
/// <param name="Indices">Three indices into the vertices of the piece for each triangle.</param>
/// <param name="SourceIndices">Index of each vertex in the mesh, or null if the piece contains all vertices in the same order.</param>
internal readonly record struct MeshPiece(ushort[] Indices, int[]? SourceIndices)
{
    private const int MaxVertices = 65536;

    public static IEnumerable<MeshPiece> Split(Mesh mesh)
    {
        if (mesh.Indices.Length == 0) yield break;
        if (mesh.Vertices.Length <= MaxVertices)
        {
            yield return new(Array.ConvertAll(mesh.Indices, static index => (ushort)index), SourceIndices: null);
            yield break;
        }
        var newIndices = new Dictionary<int, ushort>();
        var pieceIndices = new List<ushort>();
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            if (newIndices.Count > MaxVertices - 3)
            {
                yield return Create(pieceIndices, newIndices);
                newIndices.Clear();
                pieceIndices.Clear();
            }
            foreach (var sourceIndex in mesh.Indices.AsSpan(i, 3))
            {
                if (!newIndices.TryGetValue(sourceIndex, out var newIndex)) newIndices[sourceIndex] = newIndex = (ushort)newIndices.Count;
                pieceIndices.Add(newIndex);
            }
        }
        yield return Create(pieceIndices, newIndices);
    }

    private static MeshPiece Create(List<ushort> indices, Dictionary<int, ushort> newIndices)
    {
        var sourceIndices = new int[newIndices.Count];
        foreach (var (sourceIndex, newIndex) in newIndices) sourceIndices[newIndex] = sourceIndex;
        return new([.. indices], sourceIndices);
    }
}
