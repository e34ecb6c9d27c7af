namespace Fenwaith.Game;

/// <summary>A mesh with a rectangle for each mark on the ground.</summary>
internal sealed class MarkMesh(int markCount, bool hasPicture)
{
    private const int CornersPerMark = 4;

    public Mesh Mesh { get; } = Create(markCount, hasPicture);

    /// <summary>Returns the corners of a mark: front left, front right, back left, back right.</summary>
    public Span<Vertex> GetCorners(int index) => Mesh.Vertices.AsSpan(CornersPerMark * index, CornersPerMark);

    private static Mesh Create(int markCount, bool hasPicture)
    {
        var vertices = new Vertex[CornersPerMark * markCount];
        Array.Fill(vertices, new Vertex { Normal = Vector3.UnitY, Red = 255, Green = 255, Blue = 255 });
        ReadOnlySpan<int> cornersOfTriangles = [0, 1, 2, 2, 1, 3];
        var indices = new int[cornersOfTriangles.Length * markCount];
        for (var i = 0; i < indices.Length; i++)
            indices[i] = CornersPerMark * (i / cornersOfTriangles.Length) + cornersOfTriangles[i % cornersOfTriangles.Length];
        if (!hasPicture) return new(vertices, indices);
        ReadOnlySpan<Vector2> cornersOfPicture = [new(0, 0), new(1, 0), new(0, 1), new(1, 1)];
        var textureCoordinates = new Vector2[vertices.Length];
        for (var i = 0; i < vertices.Length; i++) textureCoordinates[i] = cornersOfPicture[i % CornersPerMark];
        return new(vertices, indices) { TextureCoordinates = textureCoordinates };
    }
}
