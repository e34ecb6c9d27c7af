using System.Runtime.CompilerServices;

namespace Fenwaith.Engine;

/// <summary>Finds the nearest triangle that a ray hits, for several rays at once. A tree of boxes around them saves time.</summary>
/// <remarks>The rays have one origin. Their numbers are passed as vectors, in which each position belongs to one ray.</remarks>
internal sealed class TriangleTree
{
    private const int MaxLeafSize = 6; // boxes with more triangles than this are split into two smaller ones

    /// <summary>Maximum number of boxes that wait to be tested: one for each level of the tree, which halves the triangles.</summary>
    private const int MaxStackSize = 64;

    // Rays don't hit triangles at their own origin, nor those that they are parallel to.
    private static readonly Vector<float> _minDistance = new(1e-4f), _minDeterminant = new(1e-8f);

    private readonly TreeNode[] _nodes;
    private readonly Triangle[] _triangles;

    /// <param name="vertices">Three vertices for each triangle.</param>
    public TriangleTree(ReadOnlySpan<Vertex> vertices)
    {
        _triangles = new Triangle[vertices.Length / 3];
        var centres = new Vector3[_triangles.Length];
        for (var i = 0; i < _triangles.Length; i++)
        {
            var (a, b, c) = (vertices[i * 3].Position, vertices[i * 3 + 1].Position, vertices[i * 3 + 2].Position);
            _triangles[i] = new(a, b - a, c - a);
            centres[i] = (a + b + c) / 3;
        }
        List<TreeNode> nodes = [];
        if (_triangles.Length > 0) AddNode(nodes, centres, firstTriangle: 0, _triangles.Length);
        _nodes = [.. nodes];
    }

    /// <summary>Adds the box around some triangles, and everything below it. Sorts these triangles and their centres.</summary>
    private void AddNode(List<TreeNode> nodes, Vector3[] centres, int firstTriangle, int count)
    {
        var nodeIndex = nodes.Count;
        var (min, max) = FindBounds(firstTriangle, count);
        nodes.Add(new(min, max, RightChild: -1, firstTriangle, count));
        if (count <= MaxLeafSize) return;

        var axis = FindLongestAxis(max - min);
        Array.Sort(centres, _triangles, firstTriangle, count, Comparer<Vector3>.Create((a, b) => a[axis].CompareTo(b[axis])));
        var leftCount = count / 2;
        AddNode(nodes, centres, firstTriangle, leftCount);
        var rightChild = nodes.Count;
        AddNode(nodes, centres, firstTriangle + leftCount, count - leftCount);
        nodes[nodeIndex] = nodes[nodeIndex] with { RightChild = rightChild, TriangleCount = 0 }; // no longer a leaf
    }

    private (Vector3 Min, Vector3 Max) FindBounds(int firstTriangle, int count)
    {
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        for (var i = firstTriangle; i < firstTriangle + count; i++)
        {
            var (a, edge1, edge2) = _triangles[i];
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

    /// <summary>Returns the distance at which each ray hits the nearest triangle, or its maximum distance if it hits none.</summary>
    /// <param name="x">The x component of each ray's direction.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // fully optimised from the first call, because it runs very often
    public Vector<float> FindDistances(Vector3 origin, Vector<float> x, Vector<float> y, Vector<float> z, Vector<float> maxDistances)
    {
        if (_triangles.Length == 0) return maxDistances;
        var (inverseX, inverseY, inverseZ) = (Vector<float>.One / x, Vector<float>.One / y, Vector<float>.One / z);
        Span<int> stack = stackalloc int[MaxStackSize];
        var stackSize = 1; // starts with the root node
        while (stackSize > 0)
        {
            var nodeIndex = stack[--stackSize];
            ref readonly var node = ref _nodes[nodeIndex];
            if (!HitsBox(node.Min - origin, node.Max - origin, inverseX, inverseY, inverseZ, maxDistances)) continue;
            if (!node.IsLeaf)
            {
                stack[stackSize++] = node.RightChild;
                stack[stackSize++] = nodeIndex + 1;
                continue;
            }
            for (var i = node.FirstTriangle; i < node.FirstTriangle + node.TriangleCount; i++)
                maxDistances = LimitToTriangle(_triangles[i], origin, x, y, z, maxDistances);
        }
        return maxDistances;
    }

    /// <summary>Whether any of the rays hits a box, with the slab test. The box's corners are relative to the origin of the rays.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool HitsBox(
        Vector3 min, Vector3 max, Vector<float> inverseX, Vector<float> inverseY, Vector<float> inverseZ, Vector<float> maxDistances)
    {
        var (minX, minY, minZ) = (inverseX * min.X, inverseY * min.Y, inverseZ * min.Z);
        var (maxX, maxY, maxZ) = (inverseX * max.X, inverseY * max.Y, inverseZ * max.Z);
        var entryDistance = Vector.Max(Vector.Min(minX, maxX), Vector.Min(minY, maxY));
        entryDistance = Vector.Max(entryDistance, Vector.Max(Vector.Min(minZ, maxZ), Vector<float>.Zero));
        var exitDistance = Vector.Min(Vector.Max(minX, maxX), Vector.Max(minY, maxY));
        exitDistance = Vector.Min(exitDistance, Vector.Min(Vector.Max(minZ, maxZ), maxDistances));
        return Vector.LessThanOrEqualAny(entryDistance, exitDistance);
    }

    /// <summary>Shortens the maximum distances of the rays that hit a triangle, with the Möller-Trumbore test.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<float> LimitToTriangle(
        in Triangle triangle, Vector3 origin, Vector<float> x, Vector<float> y, Vector<float> z, Vector<float> maxDistances)
    {
        var (corner, edge1, edge2) = triangle;
        var offset = origin - corner;
        var offsetCross = Vector3.Cross(offset, edge1);
        var (crossX, crossY, crossZ) = (y * edge2.Z - z * edge2.Y, z * edge2.X - x * edge2.Z, x * edge2.Y - y * edge2.X);
        var determinant = crossX * edge1.X + crossY * edge1.Y + crossZ * edge1.Z;
        var inverse = Vector<float>.One / determinant; // infinite for a ray parallel to the triangle, which counts as a miss
        // The ray meets the plane of the triangle at corner + u * edge1 + v * edge2.
        var u = (crossX * offset.X + crossY * offset.Y + crossZ * offset.Z) * inverse;
        var v = (x * offsetCross.X + y * offsetCross.Y + z * offsetCross.Z) * inverse;
        var distance = inverse * Vector3.Dot(edge2, offsetCross);
        var isInside = Vector.GreaterThanOrEqual(Vector.Min(u, v), Vector<float>.Zero)
            & Vector.LessThanOrEqual(u + v, Vector<float>.One);
        var isInFront = Vector.GreaterThan(distance, _minDistance) & Vector.GreaterThan(Vector.Abs(determinant), _minDeterminant);
        return Vector.ConditionalSelect(isInside & isInFront, Vector.Min(maxDistances, distance), maxDistances);
    }

    /// <summary>A box around some triangles. It is either a leaf with these triangles, or has two smaller boxes.</summary>
    /// <param name="RightChild">Index of the second smaller box, or -1 for a leaf. The first one directly follows this box.</param>
    /// <param name="TriangleCount">Number of triangles of a leaf; otherwise 0.</param>
    private readonly record struct TreeNode(Vector3 Min, Vector3 Max, int RightChild, int FirstTriangle, int TriangleCount)
    {
        public bool IsLeaf => TriangleCount > 0;
    }

    private readonly record struct Triangle(Vector3 Corner, Vector3 Edge1, Vector3 Edge2);
}
