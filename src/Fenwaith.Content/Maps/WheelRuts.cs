namespace Fenwaith.Content;

/// <summary>The ruts of wheels and tracks on the ground. They are too shallow to affect vehicles.</summary>
internal sealed class WheelRuts(Ground ground, MapSymmetry symmetry)
{
    private readonly List<MeshBuilder> _meshes = [];

    public IEnumerable<List<Vertex>> Vertices => _meshes.Select(static ruts => ruts.Vertices);

    /// <summary>Adds the ruts of wheels or tracks along a path, in both halves of the map.</summary>
    /// <param name="spacing">Metres between the centres of the two ruts.</param>
    public void Add(float spacing, float width, Vector2[] path)
    {
        const float heightAboveGround = 0.08f, taperPointCount = 9, maxStepLength = 2;
        for (var pass = 0; pass < 3; pass++) path = CutCorners(path);
        path = [.. path.Zip(path.Skip(1), SplitSegment).SelectMany(static steps => steps), path[^1]];
        foreach (var points in new[] { path, [.. path.Select(point => symmetry.GetCounterpart(point.X, point.Z))] })
        {
            var ruts = new MeshBuilder();
            for (var i = 1; i + 2 < points.Length; i++)
                foreach (var rutOffset in new[] { -spacing / 2, spacing / 2 })
                    ruts.AddQuad(GetEdgePoint(i, rutOffset, -1), GetEdgePoint(i, rutOffset, 1), GetEdgePoint(i + 1, rutOffset, 1),
                        GetEdgePoint(i + 1, rutOffset, -1));
            _meshes.Add(ruts);

            Vector3 GetEdgePoint(int i, float rutOffset, int side)
            {
                var direction = Vector2.Normalize(points[i + 1] - points[i - 1]);
                var pointsToEnd = Math.Min(i, points.Length - 1 - i); // ruts get narrower towards their ends, until nothing is left
                var offset = rutOffset + side * width / 2 * MathF.Min(pointsToEnd / taperPointCount, 1);
                var position = points[i] + new Vector2(direction.Z, -direction.X) * offset;
                return ground.GetPoint(position.X, position.Z, heightAboveGround);
            }
        }

        // Splits the path into pieces short enough to follow the ground, which would hide longer ones.
        static IEnumerable<Vector2> SplitSegment(Vector2 start, Vector2 end)
        {
            var count = (int)MathF.Ceiling(Vector2.Distance(start, end) / maxStepLength);
            return Enumerable.Range(0, count).Select(i => Vector2.Lerp(start, end, (float)i / count));
        }

        static Vector2[] CutCorners(Vector2[] path) => [.. path.Zip(path.Skip(1), GetQuarterPoints).SelectMany(static pair => pair)];
        static Vector2[] GetQuarterPoints(Vector2 start, Vector2 end) => [Vector2.Lerp(start, end, 0.25f), Vector2.Lerp(start, end, 0.75f)];
    }

    public IEnumerable<Mesh> BuildMeshes(GroundColoring getGroundColor, Color shadowColor)
    {
        const float shadowFraction = 0.12f;
        foreach (var ruts in _meshes)
        {
            ruts.Repaint(0, vertex => getGroundColor(vertex.Position, vertex.Normal).Mix(shadowColor, shadowFraction));
            yield return ruts.ToMesh();
        }
    }
}
