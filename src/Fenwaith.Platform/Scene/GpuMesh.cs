using Fenwaith.Engine;
using Raylib_cs;

namespace Fenwaith.Platform;

/// <summary>A mesh on the graphics card. Large meshes are split into several pieces, because indices have only 16 bits.</summary>
internal sealed unsafe class GpuMesh
{
    private const int MaxVertices = 65536, Float = 0x1406, SignedByte = 0x1400, UnsignedByte = 0x1401;

    /// <param name="Sources">Index of each vertex in the mesh, or null if the piece contains all vertices in the same order.</param>
    private readonly record struct Piece(
        uint VertexArray, uint VertexBuffer, uint TextureCoordinateBuffer, uint IndexBuffer, int Count, int[]? Sources);

    private readonly List<Piece> _pieces = [];
    private readonly Mesh _mesh;
    private Vector3[][]? _shadowOutlines;
    private int _version;

    public GpuMesh(Mesh mesh)
    {
        (_mesh, _version) = (mesh, mesh.Version);
        if (mesh.Vertices.Length <= MaxVertices)
        {
            Upload(Array.ConvertAll(mesh.Indices, static index => (ushort)index), sources: null);
            return;
        }
        var places = new Dictionary<int, ushort>();
        var order = new List<ushort>();
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
        {
            if (places.Count > MaxVertices - 3) SendPiece();
            for (var k = i; k < i + 3; k++)
            {
                if (!places.TryGetValue(mesh.Indices[k], out var place))
                    places[mesh.Indices[k]] = place = (ushort)places.Count;
                order.Add(place);
            }
        }
        SendPiece();

        void SendPiece()
        {
            var sources = new int[places.Count];
            foreach (var (source, place) in places) sources[place] = source;
            Upload([.. order], sources);
            places.Clear();
            order.Clear();
        }
    }

    /// <summary>Frame in which the mesh was last drawn, so that unused meshes can be deleted.</summary>
    public long LastUsedFrame { get; set; }
    public int Triangles => _mesh.Indices.Length / 3;

    private void Upload(ushort[] order, int[]? sources)
    {
        if (order.Length == 0) return;
        var count = sources?.Length ?? _mesh.Vertices.Length;
        var array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        uint corners, indices, points = 0;
        fixed (Vertex* data = Gather(_mesh.Vertices, sources))
            corners = Rlgl.LoadVertexBuffer(data, count * sizeof(Vertex), dynamic: _mesh.Version > 0);
        fixed (ushort* data = order)
            indices = Rlgl.LoadVertexBufferElement(data, order.Length * sizeof(ushort), dynamic: false);
        SetAttribute(0, 3, Float, isShare: false, sizeof(Vertex), 0);
        SetAttribute(1, 4, SignedByte, isShare: true, sizeof(Vertex), 12);
        SetAttribute(2, 4, UnsignedByte, isShare: true, sizeof(Vertex), 16);
        SetAttribute(3, 4, UnsignedByte, isShare: true, sizeof(Vertex), 20);
        if (_mesh.TextureCoordinates is { } all)
        {
            fixed (Vector2* data = Gather(all, sources))
                points = Rlgl.LoadVertexBuffer(data, count * sizeof(Vector2), dynamic: _mesh.Version > 0);
            SetAttribute(4, 2, Float, isShare: false, sizeof(Vector2), 0);
        }
        Rlgl.DisableVertexArray();
        _pieces.Add(new(array, corners, points, indices, order.Length, sources));
    }

    private static T[] Gather<T>(T[] all, int[]? sources)
    {
        if (sources == null) return all; // avoids allocations for a mesh that changes in every frame
        var some = new T[sources.Length];
        for (var i = 0; i < some.Length; i++) some[i] = all[sources[i]];
        return some;
    }

    private static void SetAttribute(uint index, int size, int type, bool isShare, int stride, int offset)
    {
        Rlgl.SetVertexAttribute(index, size, type, isShare, stride, offset);
        Rlgl.EnableVertexAttribute(index);
    }

    /// <summary>Sends the vertices to the graphics card again if the game has changed them.</summary>
    public void Refresh()
    {
        if (_version == _mesh.Version) return;
        _version = _mesh.Version;
        foreach (var piece in _pieces)
        {
            UpdateBuffer(piece.VertexBuffer, Gather(_mesh.Vertices, piece.Sources));
            if (piece.TextureCoordinateBuffer != 0)
                UpdateBuffer(piece.TextureCoordinateBuffer, Gather(_mesh.TextureCoordinates!, piece.Sources));
        }
    }

    private static void UpdateBuffer<T>(uint buffer, T[] values) where T : unmanaged
    {
        fixed (T* data = values) Rlgl.UpdateVertexBuffer(buffer, data, values.Length * sizeof(T), 0);
    }

    /// <param name="share">Fraction of the mesh to draw, from its start.</param>
    public void Draw(float share = 1)
    {
        foreach (var piece in _pieces)
        {
            Rlgl.EnableVertexArray(piece.VertexArray);
            Rlgl.DrawVertexArrayElements(0, (int)(piece.Count * share + 0.5f), null);
        }
    }

    /// <summary>The outermost vertices of each joint, from which its shadow is made.</summary>
    public Vector3[][] ShadowOutlines => _shadowOutlines ??= FindShadowOutlines();

    private Vector3[][] FindShadowOutlines()
    {
        var directions = Enumerable.Range(0, 26).Select(static i =>
        {
            float y = 1 - (i + 0.5f) / 13, angle = i * 2.399963f, flat = MathF.Sqrt(1 - y * y);
            return new Vector3(flat * MathF.Cos(angle), y, flat * MathF.Sin(angle));
        }).ToArray();
        var byJoint = _mesh.Vertices
            .Where(static corner => corner.Thin == 0)
            .GroupBy(static corner => corner.Joint, static corner => corner.Position)
            .ToDictionary(static group => group.Key, static group => group.ToArray());
        var rims = new Vector3[byJoint.Count == 0 ? 0 : byJoint.Keys.Max() + 1][];
        for (var joint = 0; joint < rims.Length; joint++)
            rims[joint] = byJoint.TryGetValue((byte)joint, out var points) ? RimOf(points) : [];
        return rims;

        Vector3[] RimOf(Vector3[] points) =>
            [.. directions.Select(direction => points.MaxBy(point => Vector3.Dot(point, direction))).Distinct()];
    }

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
