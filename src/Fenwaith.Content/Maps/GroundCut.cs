namespace Fenwaith.Content;

/// <summary>The line along which one triangle of a prop cuts through the ground, seen from above.</summary>
/// <param name="WallLean">Metres by which the triangle leans back for each metre of height.</param>
internal readonly record struct GroundCut(Vector2 Start, Vector2 End, float WallLean)
{
    public static List<GroundCut> FindCuts(List<Vertex> propVertices, Matrix4x4 transform, Ground ground)
    {
        var cuts = new List<GroundCut>();
        for (var i = 0; i + 2 < propVertices.Count; i += 3)
        {
            if (propVertices[i].IsThin) continue; // cables and grilles hold nothing back
            var (a, b, c) = (GetCorner(i), GetCorner(i + 1), GetCorner(i + 2));
            if (a.IsAbove == b.IsAbove && b.IsAbove == c.IsAbove) continue;
            var (start, end) = FindEnds(a, b, c);
            var normal = Vector3.TransformNormal(propVertices[i].Normal, transform);
            var horizontalLength = MathF.Max(new Vector2(normal.X, normal.Z).Length(), 0.01f);
            cuts.Add(new(start, end, WallLean: normal.Y / horizontalLength));
        }
        return cuts;

        Corner GetCorner(int vertexIndex)
        {
            var position = Vector3.Transform(propVertices[vertexIndex].Position, transform);
            return new(position, position.Y - ground.GetHeight(position.X, position.Z));
        }
    }

    /// <summary>Finds the corner that is alone on its side of the ground. The cut crosses both edges that meet there.</summary>
    private static (Vector2 Start, Vector2 End) FindEnds(Corner a, Corner b, Corner c)
    {
        if (a.IsAbove == b.IsAbove) return (c.GetCrossing(a), c.GetCrossing(b));
        if (a.IsAbove == c.IsAbove) return (b.GetCrossing(c), b.GetCrossing(a));
        return (a.GetCrossing(b), a.GetCrossing(c));
    }

    private readonly record struct Corner(Vector3 Position, float Height)
    {
        public bool IsAbove => Height > 0;

        public Vector2 GetCrossing(Corner other)
        {
            var crossing = Vector3.Lerp(Position, other.Position, Height / (Height - other.Height));
            return new(crossing.X, crossing.Z);
        }
    }
}
