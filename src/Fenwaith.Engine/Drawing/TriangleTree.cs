using System.Runtime.CompilerServices;

namespace Fenwaith.Engine;

/// <summary>Finds the nearest triangles that rays hit, for several rays at once.</summary>
/// <remarks>
/// The triangles are in a tree of boxes, so that most needn't be tested. All rays of a call have the same origin. Their
/// directions and distances are passed as vectors, in which each position belongs to one ray.
/// </remarks>
internal sealed class TriangleTree
{
    /// <summary>Maximum number of boxes that wait to be tested: one for each level of the tree.</summary>
    private const int MaxStackSize = 64;

    // Rays don't hit triangles at their own origin, nor those that they are parallel to.
    private static readonly Vector<float> _minDistance = new(1e-4f), _minDeterminant = new(1e-8f);

    private readonly TriangleBox[] _boxes;
    private readonly Triangle[] _triangles;

    /// <param name="vertices">Three vertices for each triangle.</param>
    public TriangleTree(ReadOnlySpan<Vertex> vertices)
    {
        var builder = new TriangleTreeBuilder(vertices);
        (_boxes, _triangles) = ([.. builder.Boxes], builder.Triangles);
    }

    /// <summary>Returns how far each ray gets before it hits a triangle: at most its maximum distance.</summary>
    /// <param name="x">The x component of each ray's direction.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // fully optimised from the first call
    public Vector<float> FindDistances(
        Vector3 origin, Vector<float> x, Vector<float> y, Vector<float> z, Vector<float> maxDistances)
    {
        if (_triangles.Length == 0) return maxDistances;
        var distances = maxDistances; // to the nearest triangles found so far
        var (inverseX, inverseY, inverseZ) = (Vector<float>.One / x, Vector<float>.One / y, Vector<float>.One / z);
        Span<int> stack = stackalloc int[MaxStackSize];
        var stackSize = 1; // starts with the box around all triangles
        while (stackSize > 0)
        {
            var boxIndex = stack[--stackSize];
            ref readonly var box = ref _boxes[boxIndex];
            if (!HitsBox(box.Min - origin, box.Max - origin, inverseX, inverseY, inverseZ, distances)) continue;
            if (!box.IsLeaf)
            {
                stack[stackSize++] = box.RightChild;
                stack[stackSize++] = boxIndex + 1; // the left child, which follows its parent in the list
                continue;
            }
            for (var i = box.FirstTriangle; i < box.FirstTriangle + box.TriangleCount; i++)
                distances = LimitToTriangle(_triangles[i], origin, x, y, z, distances);
        }
        return distances;
    }

    /// <summary>Whether any ray hits a box, by the slab test. The corners are relative to the rays' origin.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static bool HitsBox(
        Vector3 min, Vector3 max, Vector<float> inverseX, Vector<float> inverseY, Vector<float> inverseZ,
        Vector<float> maxDistances)
    {
        var (minX, minY, minZ) = (inverseX * min.X, inverseY * min.Y, inverseZ * min.Z);
        var (maxX, maxY, maxZ) = (inverseX * max.X, inverseY * max.Y, inverseZ * max.Z);
        var (entryX, exitX) = (Vector.Min(minX, maxX), Vector.Max(minX, maxX));
        var (entryY, exitY) = (Vector.Min(minY, maxY), Vector.Max(minY, maxY));
        var (entryZ, exitZ) = (Vector.Min(minZ, maxZ), Vector.Max(minZ, maxZ));

        // A ray is inside the box from the last of its three entries to the first of its exits.
        var entryDistance = Vector.Max(Vector.Max(entryX, entryY), Vector.Max(entryZ, Vector<float>.Zero));
        var exitDistance = Vector.Min(Vector.Min(exitX, exitY), Vector.Min(exitZ, maxDistances));
        return Vector.LessThanOrEqualAny(entryDistance, exitDistance);
    }

    /// <summary>Limits the distances of the rays that hit a triangle, by the Möller-Trumbore test.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static Vector<float> LimitToTriangle(
        in Triangle triangle, Vector3 origin, Vector<float> x, Vector<float> y, Vector<float> z,
        Vector<float> maxDistances)
    {
        var (corner, edge1, edge2) = triangle;
        var offset = origin - corner;
        var offsetCross = Vector3.Cross(offset, edge1);

        // The cross product of each ray's direction and the second edge.
        var crossX = y * edge2.Z - z * edge2.Y;
        var crossY = z * edge2.X - x * edge2.Z;
        var crossZ = x * edge2.Y - y * edge2.X;
        var determinant = crossX * edge1.X + crossY * edge1.Y + crossZ * edge1.Z;
        var inverse = Vector<float>.One / determinant; // infinite for a ray parallel to the triangle, which is a miss

        // The ray meets the plane of the triangle at corner + u * edge1 + v * edge2.
        var u = (crossX * offset.X + crossY * offset.Y + crossZ * offset.Z) * inverse;
        var v = (x * offsetCross.X + y * offsetCross.Y + z * offsetCross.Z) * inverse;
        var distance = inverse * Vector3.Dot(edge2, offsetCross);
        var isInside = Vector.GreaterThanOrEqual(Vector.Min(u, v), Vector<float>.Zero)
            & Vector.LessThanOrEqual(u + v, Vector<float>.One);
        var isInFront = Vector.GreaterThan(distance, _minDistance)
            & Vector.GreaterThan(Vector.Abs(determinant), _minDeterminant);
        return Vector.ConditionalSelect(isInside & isInFront, Vector.Min(maxDistances, distance), maxDistances);
    }
}
