namespace Fenwaith.Engine;

/// <summary>Sorts triangles into a tree of boxes. Each box with too many triangles contains two smaller ones.</summary>
internal sealed class TriangleTreeBuilder
{
    private const int MaxLeafSize = 6; // maximum number of triangles in a box that isn't split

    private readonly Vector3[] _centres;

    /// <param name="vertices">Three vertices for each triangle.</param>
    public TriangleTreeBuilder(ReadOnlySpan<Vertex> vertices)
    {
        Triangles = new Triangle[vertices.Length / 3];
        _centres = new Vector3[Triangles.Length];
        for (var i = 0; i < Triangles.Length; i++)
        {
            var (a, b, c) = (vertices[i * 3].Position, vertices[i * 3 + 1].Position, vertices[i * 3 + 2].Position);
            Triangles[i] = new(a, b - a, c - a);
            _centres[i] = (a + b + c) / 3;
        }
        if (Triangles.Length > 0) AddBox(firstTriangle: 0, Triangles.Length);
    }

    /// <summary>All boxes, of which the first contains all others.</summary>
    public List<TriangleBox> Boxes { get; } = [];

    /// <summary>All triangles, sorted so that those of each box follow one another.</summary>
    public Triangle[] Triangles { get; }

    /// <summary>Adds the box around some triangles, and all smaller ones inside it.</summary>
    private void AddBox(int firstTriangle, int count)
    {
        var boxIndex = Boxes.Count;
        var (min, max) = FindBounds(firstTriangle, count);
        Boxes.Add(new(min, max, RightChild: -1, firstTriangle, count));
        if (count <= MaxLeafSize) return;

        var axis = FindLongestAxis(max - min);
        var alongAxis = Comparer<Vector3>.Create((a, b) => a[axis].CompareTo(b[axis]));
        Array.Sort(_centres, Triangles, firstTriangle, count, alongAxis);
        var leftCount = count / 2;
        AddBox(firstTriangle, leftCount);
        var rightChild = Boxes.Count;
        AddBox(firstTriangle + leftCount, count - leftCount);
        Boxes[boxIndex] = Boxes[boxIndex] with { RightChild = rightChild, TriangleCount = 0 }; // no longer a leaf
    }

    private (Vector3 Min, Vector3 Max) FindBounds(int firstTriangle, int count)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var i = firstTriangle; i < firstTriangle + count; i++)
        {
            var (a, edge1, edge2) = Triangles[i];
            min = Vector3.Min(min, Vector3.Min(a, Vector3.Min(a + edge1, a + edge2)));
            max = Vector3.Max(max, Vector3.Max(a, Vector3.Max(a + edge1, a + edge2)));
        }
        return (min, max);
    }

    private static int FindLongestAxis(Vector3 size)
    {
        if (size.X > size.Y && size.X > size.Z) return 0;
        return size.Y > size.Z ? 1 : 2;
    }
}

/// <summary>A box around some triangles. It is either a leaf with these triangles, or has two smaller boxes.</summary>
/// <param name="RightChild">Index of the second smaller box, or -1 for a leaf. The first one follows this box.</param>
/// <param name="TriangleCount">Number of triangles of a leaf; otherwise 0.</param>
internal readonly record struct TriangleBox(
    Vector3 Min, Vector3 Max, int RightChild, int FirstTriangle, int TriangleCount)
{
    public bool IsLeaf => TriangleCount > 0;
}

internal readonly record struct Triangle(Vector3 Corner, Vector3 Edge1, Vector3 Edge2);
