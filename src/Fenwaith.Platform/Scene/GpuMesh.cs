namespace Fenwaith.Platform;

/// <summary>A mesh on the graphics card. Large ones are split, because indices have only 16 bits.</summary>
internal sealed unsafe class GpuMesh
{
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
    public Vector3[][] ShadowOutlines => field ??= Platform.ShadowOutlines.Find(_mesh);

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

    /// <param name="fraction">Fraction of the mesh to draw, from its start. Only for meshes with one piece.</param>
    public void Draw(float fraction = 1)
    {
        foreach (var piece in _pieces)
        {
            Rlgl.EnableVertexArray(piece.VertexArray);
            // Rounded, because the fraction stands for whole copies of a shape.
            var indexCount = (int)(piece.IndexCount * fraction + 0.5f);
            Rlgl.DrawVertexArrayElements(0, indexCount, null);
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
        DescribeAttributes();
        if (_mesh.TextureCoordinates is { } coordinates)
        {
            fixed (Vector2* data = SelectItems(coordinates, piece.SourceIndices))
                coordinateBuffer = Rlgl.LoadVertexBuffer(data, vertexCount * sizeof(Vector2), isDynamic);
            OpenGl.DescribeAttribute(4, 2, OpenGl.Float, sizeof(Vector2), offset: 0);
        }
        Rlgl.DisableVertexArray();
        return new(vertexArray, vertexBuffer, coordinateBuffer, indexBuffer, piece.Indices.Length, piece.SourceIndices);
    }

    private static void DescribeAttributes()
    {
        // The location in the shaders, the number of values, and where they are in a vertex
        OpenGl.DescribeAttribute(0, 3, OpenGl.Float, sizeof(Vertex), GetOffset(nameof(Vertex.Position)));
        OpenGl.DescribeAttribute(1, 4, OpenGl.SignedByte, sizeof(Vertex), GetOffset(nameof(Vertex.NormalX)));
        OpenGl.DescribeAttribute(2, 4, OpenGl.UnsignedByte, sizeof(Vertex), GetOffset(nameof(Vertex.Red)));
        // The light and the glow follow the joint.
        OpenGl.DescribeAttribute(3, 4, OpenGl.UnsignedByte, sizeof(Vertex), GetOffset(nameof(Vertex.Joint)));

        static int GetOffset(string firstField) => (int)Marshal.OffsetOf<Vertex>(firstField);
    }

    private static T[] SelectItems<T>(T[] items, int[]? sourceIndices)
    {
        // Don't copy: a mesh that keeps changing would allocate memory in each frame.
        if (sourceIndices == null) return items;
        var selectedItems = new T[sourceIndices.Length];
        for (var i = 0; i < selectedItems.Length; i++) selectedItems[i] = items[sourceIndices[i]];
        return selectedItems;
    }

    private static void UpdateBuffer<T>(uint buffer, T[] values) where T : unmanaged
    {
        fixed (T* data = values) Rlgl.UpdateVertexBuffer(buffer, data, values.Length * sizeof(T), 0);
    }
}
