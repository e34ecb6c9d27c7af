namespace Fenwaith.Platform;

/// <summary>A mesh on the graphics card. Large meshes are split into several pieces, because indices have only 16 bits.</summary>
internal sealed unsafe class GpuMesh
{
    /// <summary>The buffers of one piece on the graphics card.</summary>
    /// <param name="SourceIndices">Index of each vertex in the mesh, or null if the piece contains all vertices in the same order.</param>
    private readonly record struct PieceBuffers(
        uint VertexArray, uint Vertices, uint TextureCoordinates, uint Indices, int IndexCount, int[]? SourceIndices);

    private readonly List<PieceBuffers> _pieces = [];
    private readonly Mesh _mesh;

    private int _uploadedVersion;

    public GpuMesh(Mesh mesh)
    {
        _mesh = mesh;
        _uploadedVersion = mesh.Version;
        foreach (var piece in MeshPiece.Split(mesh)) _pieces.Add(Upload(piece));
    }

    public int TriangleCount => _mesh.Indices.Length / 3;

    /// <summary>The outermost vertices of each joint, from which its shadow is made.</summary>
    public Vector3[][] ShadowOutlines => field ??= Platform.ShadowOutlines.Find(_mesh);

    /// <summary>Sends the vertices to the graphics card again if the game has changed them.</summary>
    public void UploadChanges()
    {
        if (_uploadedVersion == _mesh.Version) return;
        _uploadedVersion = _mesh.Version;
        foreach (var piece in _pieces)
        {
            UpdateBuffer(piece.Vertices, SelectItems(_mesh.Vertices, piece.SourceIndices));
            if (piece.TextureCoordinates != 0)
                UpdateBuffer(piece.TextureCoordinates, SelectItems(_mesh.TextureCoordinates!, piece.SourceIndices));
        }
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

    public void Unload()
    {
        foreach (var piece in _pieces)
        {
            Rlgl.UnloadVertexArray(piece.VertexArray);
            Rlgl.UnloadVertexBuffer(piece.Vertices);
            Rlgl.UnloadVertexBuffer(piece.Indices);
            if (piece.TextureCoordinates != 0) Rlgl.UnloadVertexBuffer(piece.TextureCoordinates);
        }
    }

    private PieceBuffers Upload(MeshPiece piece)
    {
        var vertexCount = piece.SourceIndices?.Length ?? _mesh.Vertices.Length;
        var isDynamic = _mesh.Version > 0; // a mesh that has changed before will probably change again
        var vertexArray = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(vertexArray);
        uint vertexBuffer, indexBuffer, coordinateBuffer = 0;
        fixed (Vertex* data = SelectItems(_mesh.Vertices, piece.SourceIndices))
            vertexBuffer = Rlgl.LoadVertexBuffer(data, vertexCount * sizeof(Vertex), isDynamic);
        fixed (ushort* data = piece.Indices)
            indexBuffer = Rlgl.LoadVertexBufferElement(data, piece.Indices.Length * sizeof(ushort), dynamic: false);
        DescribeVertex();
        if (_mesh.TextureCoordinates is { } coordinates)
        {
            fixed (Vector2* data = SelectItems(coordinates, piece.SourceIndices))
                coordinateBuffer = Rlgl.LoadVertexBuffer(data, vertexCount * sizeof(Vector2), isDynamic);
            SetAttribute(number: 4, valueCount: 2, OpenGl.Float, isNormalized: false, sizeof(Vector2), offset: 0);
        }
        Rlgl.DisableVertexArray();
        return new(vertexArray, vertexBuffer, coordinateBuffer, indexBuffer, piece.Indices.Length, piece.SourceIndices);
    }

    /// <summary>Tells the graphics card where the fields of <see cref="Vertex"/> are in the buffer that was loaded last.</summary>
    private static void DescribeVertex()
    {
        SetVertexField(number: 0, valueCount: 3, OpenGl.Float, nameof(Vertex.Position));
        SetVertexField(number: 1, valueCount: 4, OpenGl.SignedByte, nameof(Vertex.NormalX));
        SetVertexField(number: 2, valueCount: 4, OpenGl.UnsignedByte, nameof(Vertex.Red));
        SetVertexField(number: 3, valueCount: 4, OpenGl.UnsignedByte, nameof(Vertex.Joint)); // also the light and the glow
    }

    /// <param name="firstField">The first of the neighbouring fields that make up the attribute. Bytes stand for fractions.</param>
    private static void SetVertexField(uint number, int valueCount, int type, string firstField) => SetAttribute(
        number, valueCount, type, isNormalized: type != OpenGl.Float, sizeof(Vertex), (int)Marshal.OffsetOf<Vertex>(firstField));

    private static void SetAttribute(uint number, int valueCount, int type, bool isNormalized, int stride, int offset)
    {
        Rlgl.SetVertexAttribute(number, valueCount, type, isNormalized, stride, offset);
        Rlgl.EnableVertexAttribute(number);
    }

    private static T[] SelectItems<T>(T[] items, int[]? sourceIndices)
    {
        if (sourceIndices == null) return items; // don't copy: a mesh that keeps changing would allocate memory in each frame
        var selectedItems = new T[sourceIndices.Length];
        for (var i = 0; i < selectedItems.Length; i++) selectedItems[i] = items[sourceIndices[i]];
        return selectedItems;
    }

    private static void UpdateBuffer<T>(uint buffer, T[] values) where T : unmanaged
    {
        fixed (T* data = values) Rlgl.UpdateVertexBuffer(buffer, data, values.Length * sizeof(T), 0);
    }
}
